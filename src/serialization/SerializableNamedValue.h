#pragma once

#include "core/CharString.h"
#include "serialization/StreamUtilities.h"
#include "serialization/TypeSerializer.h"

#include <type_traits>

namespace Orvel::Serialization {

// Pairs of a name and something else, as they are kept in stored lists.

/// A name and a value: `int`, `double` or, as `char*`, a text.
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

/// A name and an object that is made again when it is read. Copies share the object, and none
/// deletes it: the list that holds the pairs does, with `DestroyObject`.
template <class I>
class TSerializableNamedTypedPointer : public virtual ISerializable {
public:
    bool Serialize(IWriteDataStream& stream) const override {
        const bool named = WriteValue(stream, "name", name);
        return stream.WriteObject("value", CTypeSerializer(value)) && named;
    }
    /// Deletes the present object first. A pair without an object counts as a failure.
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

/// A name and somebody's object, which must be set before the pair is written or read.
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
