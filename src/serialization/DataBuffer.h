#pragma once

#include "runtime/ClassIds.h"
#include "serialization/MemDataObject.h"
#include "serialization/TypedValue.h"

namespace Orvel::Serialization {

/// One value of any kind, or none. An object is stored as the values that it writes.
class CDataBuffer : public TTypedValue<CMemDataObject>, public virtual ITypeSerializable {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kDataBuffer;
    const char* GetClassId() const override { return kClassId; }

    /// Returns true even if the object's `Serialize` returns false.
    bool SetObject(const ISerialize& object) override;

    bool Serialize(IWriteDataStream& stream) const override;
    bool DeSerialize(const IReadDataStream& stream) override;
};

}  // namespace Orvel::Serialization
