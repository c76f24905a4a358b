#pragma once

#include "serialization/SerializableNamedValue.h"
#include "serialization/StreamUtilities.h"

#include <map>
#include <memory>
#include <string>

namespace Orvel::Serialization {

// A map of objects is stored as the count "itemsCount" and a pair of name and object for each
// element: "item0", "item1" and so on. TView is the type that writes and reads the objects: a
// reference to T, or a serializer that is constructed from a T.

template <class T>
using TNamedObjects = std::map<std::string, std::unique_ptr<T>, std::less<>>;

/// Writes the objects. Stops and returns false at the first one that cannot be written.
template <class TView, class T>
bool WriteNamedObjects(IWriteDataStream& stream, const TNamedObjects<T>& objects) {
    if (!stream.WriteInt("itemsCount", static_cast<int>(objects.size()))) return false;
    int i = 0;
    for (const auto& [name, object] : objects) {
        TView view(*object);
        TSerializableNamedPointer<std::remove_reference_t<TView>> item;
        item.name = name.c_str();
        item.value = &view;
        if (!stream.WriteObject(GetItemName("item", i++).GetString(), item)) return false;
    }
    return true;
}

/// Adds the stored objects. Stops and returns false at the first one that cannot be read.
template <class TView, class T>
bool ReadNamedObjects(const IReadDataStream& stream, TNamedObjects<T>& objects) {
    const std::optional<int> count = ReadCount(stream, "itemsCount");
    if (!count) return false;
    for (int i = 0; i < *count; ++i) {
        auto object = std::make_unique<T>();
        TView view(*object);
        TSerializableNamedPointer<std::remove_reference_t<TView>> item;
        item.value = &view;
        if (!stream.ReadObject(GetItemName("item", i).GetString(), item)) return false;
        objects.insert_or_assign(item.name.GetString(), std::move(object));
    }
    return true;
}

}  // namespace Orvel::Serialization
