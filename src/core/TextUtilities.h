#pragma once

#include "core/CharString.h"

#include <vector>

namespace Orvel::Core {

void ToString(int value, CCharString& out, bool allowShrink);
/// Writes 20 digits, so that it reads back as it was.
void ToString(double value, CCharString& out, bool allowShrink);

}  // namespace Orvel::Core

namespace Orvel::CoreUtilities {

/// One text after the other; null counts as "".
Core::CCharString Join(const std::vector<const char*>& texts);

bool HasWildcard(const char* text);
/// Whether the whole text matches the pattern, in which '*' stands for any run of characters.
bool WildcardMatch(const char* text, const char* pattern);

// Numbers read and print alike whatever the language of the host. The parsers return how many
// characters the number takes, white space before it included; 0, and the value 0, when there is
// none.
int ParseDouble(const char* text, double& value);
/// Prints one number as `printf` does, cut to `size`; "" when that fails.
void PrintDouble(char* text, int size, const char* format, double value);
/// Stops at the limits of an `int`.
int ParseInt(const char* text, int& value);

/// Null equals only null.
bool StringEquals(const char* a, const char* b);
/// 0 for null.
int StringLength(const char* text);

// These return an index, or -1; the text may be null. The character may be the terminating zero.
int FindChar(const char* text, char c);
/// The last one at or before `from`; -1 searches from the end.
int FindLastChar(const char* text, char c, int from);

/// Where a number may begin: the first digit, sign, point or space, or else the length. -1 for an
/// empty text or null.
int FindNumberStart(const char* text);

/// Equality of keys for hash maps of `const char*`, which hash with `CCharStringHash`.
struct CCharEquals {
    bool operator()(const char* a, const char* b) const;
};

/// Splits a text at each ';'. Empty parts count; an empty text has none.
///
/// `MoveToBegin`, then `GetCurrent` and `MoveNext` until `IsAtEnd`. The text must stay as it is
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
