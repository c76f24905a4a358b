#include "core/TextUtilities.h"

#include <algorithm>
#include <charconv>
#include <clocale>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <limits>

namespace Orvel::Core {

void ToString(int value, CCharString& out, bool allowShrink) {
    char text[12] = {};  // the longest is "-2147483648"
    std::to_chars(text, text + sizeof text - 1, value);
    out.Assign(text, allowShrink);
}

void ToString(double value, CCharString& out, bool allowShrink) {
    char text[350] = {};  // long enough for all numbers without an exponent
    CoreUtilities::PrintDouble(text, sizeof text, "%.20g", value);
    if (std::strchr(text, 'e')) {  // formulas cannot read exponents
        *std::to_chars(text, text + sizeof text - 1, value, std::chars_format::fixed).ptr = 0;
    }
    out.Assign(text, allowShrink);
}

}  // namespace Orvel::Core

namespace Orvel::CoreUtilities {

namespace {

/// Returns a locale in which numbers have a decimal point, whatever the host's locale is.
locale_t GetClassicLocale() {
    static const locale_t classic = newlocale(LC_ALL_MASK, "C", nullptr);
    return classic;
}

}  // namespace

Core::CCharString Join(const std::vector<const char*>& texts) {
    Core::CCharString joined;
    for (const char* text : texts) joined.Append(text, false);
    return joined;
}

bool HasWildcard(const char* text) { return FindChar(text, '*') >= 0; }

bool WildcardMatch(const char* text, const char* pattern) {
    // On a mismatch, let the last '*' match one more character. Earlier '*' need not be tried
    // again.
    const char* afterStar = nullptr;
    const char* retry = nullptr;
    while (*text) {
        if (*pattern == '*') {
            afterStar = ++pattern;
            retry = text;
        } else if (*pattern == *text) {
            ++pattern;
            ++text;
        } else if (afterStar) {
            pattern = afterStar;
            text = ++retry;
        } else {
            return false;
        }
    }
    return pattern[std::strspn(pattern, "*")] == 0;
}

int ParseDouble(const char* text, double& value) {
    char* end = nullptr;
    value = strtod_l(text, &end, GetClassicLocale());
    return static_cast<int>(end - text);
}

void PrintDouble(char* text, int size, const char* format, double value) {
    const locale_t hosts = uselocale(GetClassicLocale());
    if (std::snprintf(text, size, format, value) < 0) *text = 0;
    uselocale(hosts);
}

int ParseInt(const char* text, int& value) {
    using CLimits = std::numeric_limits<int>;
    char* end = nullptr;
    value = static_cast<int>(
        std::clamp<long>(std::strtol(text, &end, 10), CLimits::min(), CLimits::max()));
    return static_cast<int>(end - text);
}

bool StringEquals(const char* a, const char* b) { return a && b ? std::strcmp(a, b) == 0 : a == b; }

int StringLength(const char* text) { return text ? static_cast<int>(std::strlen(text)) : 0; }

int FindChar(const char* text, char c) {
    const char* found = text ? std::strchr(text, c) : nullptr;
    return found ? static_cast<int>(found - text) : -1;
}

int FindLastChar(const char* text, char c, int from) {
    if (!text) return -1;
    const int length = StringLength(text);
    int index = from < 0 ? length : std::min(from, length);
    while (index >= 0 && text[index] != c) --index;
    return index;
}

int FindNumberStart(const char* text) {
    return StringLength(text) > 0 ? static_cast<int>(std::strcspn(text, ".+- 0123456789")) : -1;
}

bool CCharEquals::operator()(const char* a, const char* b) const { return std::strcmp(a, b) == 0; }

void CCharStringTokenizer::MoveToBegin() {
    separator_ = source_.GetLength() > 0 ? -1 : 0;
    MoveNext();
}

void CCharStringTokenizer::MoveNext() {
    const int length = source_.GetLength();
    atEnd_ = separator_ >= length;
    if (atEnd_) {
        current_.Assign("", true);
        return;
    }
    const int first = separator_ + 1;
    const int next = source_.Find(';', first);
    separator_ = next < 0 ? length : next;
    current_.AssignSubString(source_, first, separator_ - 1);
}

}  // namespace Orvel::CoreUtilities
