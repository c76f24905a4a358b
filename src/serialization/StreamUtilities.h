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

/// Every count from a stream is read here. There is none when it is missing, and neither when it is
/// negative or above `max`, as only damaged files have it.
std::optional<int> ReadCount(const IReadDataStream& stream, const char* name,
                             int max = kMaxObjects);

/// The name of one element of a stored list: "item0", "item1", ...
Core::CCharString GetItemName(const char* item, int index);

// When there is nothing to read, these leave the variable as it is.
bool ReadText(const IReadDataStream& stream, const char* name, Core::CCharString& text);
bool ReadBlock(const IReadDataStream& stream, const char* name, std::vector<unsigned char>& block);

// For templates: each kind of value with the operation of its kind.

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
/// A template, so that no pointer turns into a bool.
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

/// Reads the elements of a stored list one after the other. A damaged count promises more than
/// there are, so the list ends after 64 missing ones in a row.
class CElementsReader {
public:
    CElementsReader(const IReadDataStream& stream, const char* item)
        : stream_(stream), item_(item) {}

    /// False when the next element is missing or incomplete.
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
    int missing_ = 0;  // in a row
};

}  // namespace Orvel::Serialization
