#pragma once

#include "core/CharString.h"

#include <vector>

namespace Orvel::Core {

void ToString(int value, CCharString& out, bool allowShrink);
/// Writes enough digits to read the number back without loss, and no exponent.
void ToString(double value, CCharString& out, bool allowShrink);

}  // namespace Orvel::Core

namespace Orvel::CoreUtilities {

/// Concatenates the texts. Null counts as "".
Core::CCharString Join(const std::vector<const char*>& texts);

bool HasWildcard(const char* text);
/// Whether the whole text matches the pattern, in which '*' stands for any run of characters.
bool WildcardMatch(const char* text, const char* pattern);

// Numbers are read and printed independently of the host's locale. The parsers return the length of
// the number, including the white space before it. If there is no number, they return 0 and set the
// value to 0.
int ParseDouble(const char* text, double& value);
/// Prints one number like `snprintf`. Writes "" if that fails.
void PrintDouble(char* text, int size, const char* format, double value);
/// Clamps the number to the range of int.
int ParseInt(const char* text, int& value);

/// Null equals only null.
bool StringEquals(const char* a, const char* b);
/// Returns 0 for null.
int StringLength(const char* text);

// These functions return an index, or -1 if nothing was found. The text may be null, and `c` may be
// the terminating zero.
int FindChar(const char* text, char c);
/// Finds the last occurrence at or before `from`. If `from` is -1, searches from the end.
int FindLastChar(const char* text, char c, int from);

/// Returns the index of the first character that can begin a number (a digit, sign, point or
/// space), or the length if there is none. Returns -1 if the text is empty or null.
int FindNumberStart(const char* text);

/// Compares the keys of hash maps whose keys are `const char*`. Use it together with
/// `CCharStringHash`.
struct CCharEquals {
    bool operator()(const char* a, const char* b) const;
};

/// Splits a text at each ';'. Parts may be empty, but an empty text has no parts.
///
/// Call `MoveToBegin`, then `GetCurrent` and `MoveNext` until `IsAtEnd`. The text must not change
/// meanwhile.
class CCharStringTokenizer {
public:
    explicit CCharStringTokenizer(const Core::CCharString& source) : source_(source) {}
    explicit CCharStringTokenizer(const Core::CCharString&& temporary) = delete;

    void MoveToBegin();
    void MoveNext();
    bool IsAtEnd() const { return atEnd_; }
    const Core::CCharString& GetCurrent() const { return current_; }

private:
    const Core::CCharString& source_;
    Core::CCharString current_;
    int separator_ = 0;  // where the current part ends
    bool atEnd_ = false;
};

}  // namespace Orvel::CoreUtilities
