#pragma once

#include "core/CharString.h"
#include "serialization/DataStream.h"

#include <concepts>
#include <optional>
#include <type_traits>
#include <vector>

namespace Orvel::Serialization {

constexpr int kMaxNumbers = 1 << 20;
constexpr int kMaxObjects = 1 << 16;

/// Reads a count. Use this for every count in a stream: it returns nothing if the count is missing,
/// or if it is negative or above `max`, as in damaged files.
std::optional<int> ReadCount(const IReadDataStream& stream, const char* name,
                             int max = kMaxObjects);

/// The name of one element of a stored list: "item0", "item1", ...
Core::CCharString GetItemName(const char* item, int index);

// If there is nothing to read, these functions return false and do not change the variable.
bool ReadText(const IReadDataStream& stream, const char* name, Core::CCharString& text);
bool ReadBlock(const IReadDataStream& stream, const char* name, std::vector<unsigned char>& block);

// Overloads for templates: each calls the stream's function for its type of value.

inline bool WriteValue(IWriteDataStream& stream, const char* name, const ISerialize& object) {
    return stream.WriteObject(name, object);
}
inline bool WriteValue(IWriteDataStream& stream, const char* name, const Core::CCharString& text) {
    return stream.WriteString(name, text.GetString());
}
inline bool WriteValue(IWriteDataStream& stream, const char* name, const double& value) {
    return stream.WriteDouble(name, value);
}
inline bool WriteValue(IWriteDataStream& stream, const char* name, const float& value) {
    return stream.WriteFloat(name, value);
}
inline bool WriteValue(IWriteDataStream& stream, const char* name, const int& value) {
    return stream.WriteInt(name, value);
}
/// A template, so that pointers are not converted to bool.
template <std::same_as<bool> T>
bool WriteValue(IWriteDataStream& stream, const char* name, const T& value) {
    return stream.WriteBool(name, value);
}

inline bool ReadValue(const IReadDataStream& stream, const char* name, IDeSerialize& object) {
    return stream.ReadObject(name, object);
}
inline bool ReadValue(const IReadDataStream& stream, const char* name, Core::CCharString& text) {
    return ReadText(stream, name, text);
}
inline bool ReadValue(const IReadDataStream& stream, const char* name, double& value) {
    return stream.ReadDouble(name, value);
}
inline bool ReadValue(const IReadDataStream& stream, const char* name, float& value) {
    return stream.ReadFloat(name, value);
}
inline bool ReadValue(const IReadDataStream& stream, const char* name, int& value) {
    return stream.ReadInt(name, value);
}
inline bool ReadValue(const IReadDataStream& stream, const char* name, bool& value) {
    return stream.ReadBool(name, value);
}

/// Reads the elements of a stored list in order. The count in a damaged file can be much too high,
/// so the list ends after 64 missing elements in a row.
class CElementsReader {
public:
    CElementsReader(const IReadDataStream& stream, const char* item)
        : stream_(stream), item_(item) {}

    /// Reads the next element. Returns false if it is missing or incomplete.
    bool ReadNext(IDeSerialize& object);
    template <class T>
    requires std::is_arithmetic_v<T> || std::same_as<T, Core::CCharString>
    bool ReadNext(T& value) {
        return NoteFound(ReadValue(stream_, GetItemName(item_, next_++).GetString(), value));
    }
    bool IsAtEnd() const { return missing_ == 64; }

private:
    bool NoteFound(bool found) {
        missing_ = found ? 0 : missing_ + 1;
        return found;
    }

    const IReadDataStream& stream_;
    const char* item_;
    int next_ = 0;
    int missing_ = 0;  // since the last element that was found
};

}  // namespace Orvel::Serialization
