#pragma once

#include "runtime/InterfaceIds.h"
#include "runtime/ObjectsFactory.h"
#include "serialization/Serializable.h"
#include "serialization/StreamUtilities.h"

#include <memory>
#include <utility>

namespace Orvel::Serialization {

/// Writes an object, which may be null, together with its class id, so that it can be created
/// again.
class CTypeSerializer : public virtual ISerialize {
public:
    explicit CTypeSerializer(const ITypeSerializable* object = nullptr) : object_(object) {}

    bool Serialize(IWriteDataStream& stream) const override;

private:
    const ITypeSerializable* object_;
};

/// Creates and reads the object that a `CTypeSerializer` wrote. If that object was null, reading
/// also succeeds, so callers must check the object, too.
template <class I>
class TRuntimeDeSerializer : public virtual IDeSerialize {
public:
    bool DeSerialize(const IReadDataStream& stream) override;

    std::unique_ptr<I> TakeObject() { return std::move(object_); }

private:
    std::unique_ptr<I> object_;
};

template <class I>
bool TRuntimeDeSerializer<I>::DeSerialize(const IReadDataStream& stream) {
    object_.reset();
    bool isNull = false;
    if (!stream.ReadBool("isNull", isNull)) return false;
    if (isNull) return true;

    Core::CCharString classId;
    if (!ReadText(stream, "type", classId)) return false;
    auto object = Runtime::CreateObject<I>(classId.GetString());
    if (!object || !stream.ReadObject("content", *object)) return false;
    object_ = std::move(object);
    return true;
}

}  // namespace Orvel::Serialization
