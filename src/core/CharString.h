#pragma once

#include "core/DynamicVector.h"

#include <cstddef>
#include <memory>

namespace Orvel::Core {

/// The text type of the framework: 8-bit, zero-terminated, UTF-8. It never yields a null pointer.
///
/// An empty string without a buffer and one with a buffer behave alike. `allowShrink` lets a
/// shorter text give room back.
class CCharString {
public:
    CCharString() = default;
    CCharString(const char* text) { Assign(text, true); }
    CCharString(const CCharString& other) { Assign(other.GetString(), true); }
    CCharString& operator=(const CCharString& other) {
        Assign(other.GetString(), true);
        return *this;
    }

    /// Holds until the string changes.
    const char* GetString() const { return buffer_.GetSize() >= 2 ? buffer_.GetBuffer() : ""; }
    int GetLength() const { return std::max(buffer_.GetSize() - 1, 0); }
    /// The bytes allocated.
    int GetCapacity() const { return buffer_.GetCapacity(); }
    /// The character at `index`, up to the terminating zero, which must not be overwritten; else
    /// null.
    char* GetAt(int index);
    const char* GetAt(int index) const;
    std::unique_ptr<char[]> Duplicate() const;

    /// Occurrences that do not overlap.
    int Count(const char* what) const;
    /// The first occurrence at or after `from`, or -1. The character may be the terminating zero.
    int Find(const char* what, int from) const;
    int Find(char c, int from) const;
    /// The last occurrence at or before `from` (-1: the end), or -1.
    int ReverseFind(char c, int from) const;
    /// Reads the number that the text begins with; false and 0 when there is none.
    bool ToDouble(double& value) const;

    /// A null text counts as "".
    bool operator==(const char* text) const;
    bool operator==(const CCharString& other) const { return *this == other.GetString(); }
    bool operator<(const CCharString& other) const;

    // These accept text that lies in the string itself.
    void Assign(const char* text, bool allowShrink);
    void Append(const char* text, bool allowShrink);
    void AppendString(const CCharString& other);
    void AppendChars(const char* chars, int count);
    /// Does nothing when `index` lies outside 0 .. length.
    void Insert(const char* text, int index);
    /// Like `printf`, into this string.
    [[gnu::format(printf, 2, 3)]] void Format(const char* format, ...);
    /// Returns the number of replacements.
    int Replace(const char* what, const char* with);

    /// Takes over a text, or null.
    void Attach(std::unique_ptr<char[]> text);
    /// Makes room for `length` characters; a longer text is cut.
    void Reserve(int length, bool allowShrink);
    void Truncate(int length, bool allowShrink);
    /// Changes A to Z only, whatever the language of the host.
    void ToLower();

    /// The characters `first` .. `last` of `source`, as far as it has them.
    void AssignSubString(const CCharString& source, int first, int last);
    void AssignLeft(const CCharString& source, int count);
    void GetSubString(int first, int last, CCharString& out) const {
        out.AssignSubString(*this, first, last);
    }

private:
    bool Holds(const char* text) const;
    void AssignChars(const char* chars, int count, bool allowShrink);
    void AppendChars(const char* chars, int count, bool allowShrink);

    // The terminating zero included.
    TDynamicVector<char, CExpGrowthStrategy, TMemoryCopier> buffer_;
};

}  // namespace Orvel::Core

namespace Orvel::CoreUtilities {

// For hash maps with texts as keys; both also look up a `const char*` without making a string.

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
