#pragma once

#include "core/CharString.h"
#include "serialization/StreamUtilities.h"
#include "serialization/TypeSerializer.h"

#include <type_traits>

namespace Orvel::Serialization {

// Pairs of a name and a value or an object, for stored lists.

/// A name and a value: an `int`, a `double` or a text, for which T is `char*`.
template <class T>
class TSerializableNamedValue : public virtual ISerializable {
public:
    bool Serialize(IWriteDataStream& stream) const override {
        const bool named = WriteValue(stream, "name", name);
        return WriteValue(stream, "value", value) && named;
    }
    bool DeSerialize(const IReadDataStream& stream) override {
        const bool named = ReadValue(stream, "name", name);
        return ReadValue(stream, "value", value) && named;
    }

    Core::CCharString name;
    std::conditional_t<std::is_same_v<T, char*>, Core::CCharString, T> value{};
};

/// A name and an object, which is created when the pair is read. Copies of the pair share the
/// object, and do not delete it: the owner of the pairs must call `DestroyObject`.
template <class I>
class TSerializableNamedTypedPointer : public virtual ISerializable {
public:
    bool Serialize(IWriteDataStream& stream) const override {
        const bool named = WriteValue(stream, "name", name);
        return stream.WriteObject("value", CTypeSerializer(value)) && named;
    }
    /// Deletes the old object first. Returns false if the stored pair has no object.
    bool DeSerialize(const IReadDataStream& stream) override {
        DestroyObject();
        const bool named = ReadValue(stream, "name", name);
        TRuntimeDeSerializer<I> reader;
        const bool read = stream.ReadObject("value", reader);
        value = reader.TakeObject().release();
        return named && read && value;
    }

    void DestroyObject() {
        delete value;
        value = nullptr;
    }

    Core::CCharString name;
    I* value = nullptr;
};

/// A name and a borrowed object. Set `value` before writing or reading the pair.
template <class T>
class TSerializableNamedPointer : public virtual ISerializable {
public:
    bool Serialize(IWriteDataStream& stream) const override {
        const bool named = WriteValue(stream, "name", name);
        return stream.WriteObject("value", *value) && named;
    }
    bool DeSerialize(const IReadDataStream& stream) override {
        const bool named = ReadValue(stream, "name", name);
        return stream.ReadObject("value", *value) && named;
    }

    Core::CCharString name;
    T* value = nullptr;
};

}  // namespace Orvel::Serialization
