#pragma once

#include "serialization/TypedValue.h"
#include "serialization/incremental/IncrementalMemDataObject.h"

namespace Orvel::Serialization {

/// One value of a state in the undo history.
class CIncrementalDataBuffer final : public TTypedValue<CIncrementalMemDataObject> {
public:
    bool SetObject(const ISerialize& object) override;
    /// Stores an object, and shares all values that equal those of the object in `previous`, which
    /// may be null or contain another type of value. Sets `identical` if all values are equal.
    /// Returns the result of the object's `Serialize`.
    bool SetObject(const ISerialize& object, const CIncrementalDataBuffer* previous,
                   bool& identical);
};

}  // namespace Orvel::Serialization
