#pragma once

#include "serialization/TypedValue.h"
#include "serialization/incremental/IncrementalMemDataObject.h"

namespace Orvel::Serialization {

/// One value of a state.
class CIncrementalDataBuffer final : public TTypedValue<CIncrementalMemDataObject> {
public:
    bool SetObject(const ISerialize& object) override;
    /// Writes the object against the one in `previous`, which may be null or hold something else,
    /// and tells whether they are equal. Returns what the object says.
    bool SetObject(const ISerialize& object, const CIncrementalDataBuffer* previous,
                   bool& identical);
};

}  // namespace Orvel::Serialization
