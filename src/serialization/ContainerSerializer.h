#pragma once

#include "serialization/Serializable.h"
#include "serialization/StreamUtilities.h"

#include <iterator>
#include <type_traits>
#include <utility>

namespace Orvel::Serialization {

// Containers are stored as a count and one value for each element. With the item name "setting"
// these are settingCount, setting0, setting1 and so on. Item names must start with a letter to be
// valid in XML. The container and the item name must outlive the serializer.

inline Core::CCharString GetCountName(const char* item) {
    Core::CCharString name(item);
    name.Append("Count", true);
    return name;
}

/// Writes a container of numbers or of objects.
template <class V>
class TVectorSerializer : public virtual ISerialize {
public:
    TVectorSerializer(const V& container, const char* item) : container_(container), item_(item) {}

    bool Serialize(IWriteDataStream& stream) const override {
        const int count = std::distance(container_.begin(), container_.end());
        bool written = stream.WriteInt(GetCountName(item_).GetString(), count);
        int i = 0;
        for (const auto& element : container_) {
            written &= WriteValue(stream, GetItemName(item_, i++).GetString(), element);
        }
        return written;
    }

private:
    const V& container_;
    const char* item_;
};

template <class C>
using TStdContainerSerializer = TVectorSerializer<C>;

/// Reads the elements of a vector that already has its size.
template <class V>
class TVectorDeSerializer : public virtual IDeSerialize {
public:
    TVectorDeSerializer(V& vector, const char* item) : vector_(vector), item_(item) {}

    bool DeSerialize(const IReadDataStream& stream) override {
        CElementsReader elements(stream, item_);
        bool read = true;
        for (auto& element : vector_) {
            read &= elements.ReadNext(element);
            if (elements.IsAtEnd()) break;
        }
        return read;
    }

protected:
    V& vector_;
    const char* item_;
};

/// Sets the vector to its stored size, then reads the elements. Without a valid count, the vector
/// does not change.
template <class V>
class TDynamicVectorDeSerializer : public TVectorDeSerializer<V> {
public:
    TDynamicVectorDeSerializer(V& vector, const char* item)
        : TVectorDeSerializer<V>(vector, item) {}

    bool DeSerialize(const IReadDataStream& stream) override {
        constexpr bool kObjects = std::is_base_of_v<IDeSerialize, typename V::value_type>;
        const auto count = ReadCount(stream, GetCountName(this->item_).GetString(),
                                     kObjects ? kMaxObjects : kMaxNumbers);
        if (!count) return false;
        this->vector_.SetSize(*count, true);
        return TVectorDeSerializer<V>::DeSerialize(stream);
    }
};

/// Appends the stored elements to a standard list, up to the first that cannot be read.
template <class T, class C>
class TStdContainerDeSerializer : public virtual IDeSerialize {
public:
    TStdContainerDeSerializer(C& container, const char* item)
        : container_(container), item_(item) {}

    bool DeSerialize(const IReadDataStream& stream) override {
        const auto count = ReadCount(stream, GetCountName(item_).GetString());
        if (!count) return false;
        for (int i = 0; i < *count; ++i) {
            T element;
            if (!stream.ReadObject(GetItemName(item_, i).GetString(), element)) {
                // The element may already have created its object, for example if only the name
                // could not be read.
                if constexpr (requires { element.DestroyObject(); }) element.DestroyObject();
                return false;
            }
            container_.push_back(std::move(element));
        }
        return true;
    }

private:
    C& container_;
    const char* item_;
};

}  // namespace Orvel::Serialization
