#pragma once

#include "core/DynamicVector.h"

#include <cstddef>
#include <memory>

namespace Orvel::Core {

/// The text type of the framework: 8-bit, zero-terminated, UTF-8. `GetString` never returns null.
///
/// `allowShrink` says whether memory may be freed when the text gets shorter.
class CCharString {
public:
    CCharString() = default;
    CCharString(const char* text) { Assign(text, true); }
    CCharString(const CCharString& other) { Assign(other.GetString(), true); }
    CCharString& operator=(const CCharString& other) {
        Assign(other.GetString(), true);
        return *this;
    }

    /// Valid until the string changes.
    const char* GetString() const { return buffer_.GetSize() >= 2 ? buffer_.GetBuffer() : ""; }
    int GetLength() const { return std::max(buffer_.GetSize() - 1, 0); }
    /// The number of allocated bytes.
    int GetCapacity() const { return buffer_.GetCapacity(); }
    /// Returns the character at `index`, or null if `index` is out of range. The terminating zero
    /// is in range, but must not be overwritten.
    char* GetAt(int index);
    const char* GetAt(int index) const;
    std::unique_ptr<char[]> Duplicate() const;

    /// Counts occurrences that do not overlap.
    int Count(const char* what) const;
    /// Returns the index of the first occurrence at or after `from`, or -1. `c` may be the
    /// terminating zero.
    int Find(const char* what, int from) const;
    int Find(char c, int from) const;
    /// Returns the index of the last occurrence at or before `from`, or -1. If `from` is -1,
    /// searches from the end.
    int ReverseFind(char c, int from) const;
    /// Reads the number at the start of the text. Without one, returns false and sets `value` to 0.
    bool ToDouble(double& value) const;

    /// A null text counts as "".
    bool operator==(const char* text) const;
    bool operator==(const CCharString& other) const { return *this == other.GetString(); }
    bool operator<(const CCharString& other) const;

    // The arguments of these functions may point into this string.
    void Assign(const char* text, bool allowShrink);
    void Append(const char* text, bool allowShrink);
    void AppendString(const CCharString& other);
    void AppendChars(const char* chars, int count);
    /// Does nothing if `index` is outside [0, length].
    void Insert(const char* text, int index);
    /// Like `printf`, into this string.
    [[gnu::format(printf, 2, 3)]] void Format(const char* format, ...);
    /// Returns the number of replacements.
    int Replace(const char* what, const char* with);

    /// Takes ownership of the text. Null makes this string empty.
    void Attach(std::unique_ptr<char[]> text);
    /// Makes room for `length` characters; a longer text is cut.
    void Reserve(int length, bool allowShrink);
    void Truncate(int length, bool allowShrink);
    /// Changes only A to Z, whatever the host's locale is.
    void ToLower();

    /// Copies the characters [first, last] of `source`, as far as they exist.
    void AssignSubString(const CCharString& source, int first, int last);
    void AssignLeft(const CCharString& source, int count);
    void GetSubString(int first, int last, CCharString& out) const {
        out.AssignSubString(*this, first, last);
    }

private:
    bool Holds(const char* text) const;
    void AssignChars(const char* chars, int count, bool allowShrink);
    void AppendChars(const char* chars, int count, bool allowShrink);

    // Includes the terminating zero.
    TDynamicVector<char, CExpGrowthStrategy, TMemoryCopier> buffer_;
};

}  // namespace Orvel::Core

namespace Orvel::CoreUtilities {

// For hash maps with texts as keys, which can then find a `const char*` without creating a string.

struct CCharStringHash {
    using is_transparent = void;

    std::size_t operator()(const char* text) const;
    std::size_t operator()(const Core::CCharString& text) const {
        return (*this)(text.GetString());
    }
};

struct CCharStringEquals {
    using is_transparent = void;

    bool operator()(const Core::CCharString& a, const Core::CCharString& b) const { return a == b; }
    bool operator()(const char* a, const Core::CCharString& b) const { return b == a; }
    bool operator()(const Core::CCharString& a, const char* b) const { return a == b; }
};

}  // namespace Orvel::CoreUtilities
