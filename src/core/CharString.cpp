#include "core/CharString.h"

#include "core/TextUtilities.h"

#include <cstdarg>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <functional>

namespace Orvel::Core {

using CoreUtilities::StringLength;

char* CCharString::GetAt(int index) {
    return const_cast<char*>(static_cast<const CCharString*>(this)->GetAt(index));
}

const char* CCharString::GetAt(int index) const {
    return index >= 0 && index <= GetLength() ? GetString() + index : nullptr;
}

std::unique_ptr<char[]> CCharString::Duplicate() const {
    auto copy = std::make_unique<char[]>(GetLength() + 1);
    std::memcpy(copy.get(), GetString(), GetLength() + 1);
    return copy;
}

int CCharString::Count(const char* what) const {
    const int step = StringLength(what);
    if (step == 0) return 0;
    int count = 0;
    for (int at = Find(what, 0); at >= 0; at = Find(what, at + step)) ++count;
    return count;
}

int CCharString::Find(const char* what, int from) const {
    if (!what || from < 0 || from >= GetLength()) return -1;
    const char* found = std::strstr(GetString() + from, what);
    return found ? static_cast<int>(found - GetString()) : -1;
}

int CCharString::Find(char c, int from) const {
    if (from < 0 || from > GetLength()) return -1;
    const char* found = std::strchr(GetString() + from, c);
    return found ? static_cast<int>(found - GetString()) : -1;
}

int CCharString::ReverseFind(char c, int from) const {
    return CoreUtilities::FindLastChar(GetString(), c, from);
}

bool CCharString::ToDouble(double& value) const {
    return CoreUtilities::ParseDouble(GetString(), value) > 0;
}

bool CCharString::operator==(const char* text) const {
    return std::strcmp(GetString(), text ? text : "") == 0;
}

bool CCharString::operator<(const CCharString& other) const {
    return std::strcmp(GetString(), other.GetString()) < 0;
}

bool CCharString::Holds(const char* text) const {
    const std::less<const char*> before;
    const char* begin = buffer_.GetBuffer();
    return begin && !before(text, begin) && before(text, begin + buffer_.GetCapacity());
}

void CCharString::Assign(const char* text, bool allowShrink) {
    if (text) {
        AssignChars(text, StringLength(text), allowShrink);
    } else {
        buffer_.SetSize(0, true);
    }
}

void CCharString::AssignChars(const char* chars, int count, bool allowShrink) {
    if (Holds(chars)) {
        CCharString copy;
        copy.AppendChars(chars, count);
        return AssignChars(copy.GetString(), count, allowShrink);
    }
    buffer_.TNCDynamicVector::SetSize(count + 1, allowShrink);  // does not copy the old text
    std::copy_n(chars, count, buffer_.GetBuffer());
    buffer_.GetBuffer()[count] = 0;
}

void CCharString::Append(const char* text, bool allowShrink) {
    if (StringLength(text) > 0) AppendChars(text, StringLength(text), allowShrink);
}

void CCharString::AppendString(const CCharString& other) {
    AppendChars(other.GetString(), other.GetLength(), true);
}

void CCharString::AppendChars(const char* chars, int count) { AppendChars(chars, count, true); }

void CCharString::AppendChars(const char* chars, int count, bool allowShrink) {
    const int length = GetLength();
    const std::ptrdiff_t ownIndex = Holds(chars) ? chars - buffer_.GetBuffer() : -1;
    buffer_.SetSize(length + count + 1, allowShrink);

    char* buffer = buffer_.GetBuffer();
    std::copy_n(ownIndex < 0 ? chars : buffer + ownIndex, count, buffer + length);
    buffer[length + count] = 0;
}

void CCharString::Insert(const char* text, int index) {
    if (!text || index < 0 || index > GetLength()) return;
    if (Holds(text)) return Insert(CCharString(text).GetString(), index);

    const int length = GetLength();
    const int inserted = StringLength(text);
    buffer_.SetSize(length + inserted + 1, false);

    char* at = buffer_.GetBuffer() + index;
    std::memmove(at + inserted, at, length - index);
    std::memcpy(at, text, inserted);
    buffer_.GetBuffer()[length + inserted] = 0;
}

void CCharString::Format(const char* format, ...) {
    std::va_list arguments;
    va_start(arguments, format);
    const int length = std::vsnprintf(nullptr, 0, format, arguments);
    va_end(arguments);
    if (length < 0) return;

    CCharString text;  // the arguments may point into this string
    text.buffer_.SetSize(length + 1, true);
    va_start(arguments, format);
    std::vsnprintf(text.buffer_.GetBuffer(), length + 1, format, arguments);
    va_end(arguments);
    Assign(text.GetString(), false);
}

int CCharString::Replace(const char* what, const char* with) {
    const int step = StringLength(what);
    if (step == 0) return 0;

    CCharString replaced;
    int count = 0;
    int from = 0;
    for (int at = Find(what, 0); at >= 0; at = Find(what, from)) {
        replaced.AppendChars(GetString() + from, at - from);
        replaced.Append(with, true);
        from = at + step;
        ++count;
    }
    if (count == 0) return 0;
    replaced.Append(GetString() + from, true);
    Attach(replaced.GetLength() > 0 ? replaced.Duplicate() : nullptr);
    return count;
}

void CCharString::Attach(std::unique_ptr<char[]> text) {
    const int size = text ? StringLength(text.get()) + 1 : 0;
    buffer_.Attach(std::move(text), size);
}

void CCharString::Reserve(int length, bool allowShrink) {
    const int kept = std::clamp(length, 0, GetLength());
    buffer_.SetSize(std::max(length, 0) + 1, allowShrink);
    buffer_.SetSize(kept + 1, false);
    buffer_.GetBuffer()[kept] = 0;
}

void CCharString::Truncate(int length, bool allowShrink) {
    length = std::max(length, 0);
    if (length >= GetLength()) return;
    buffer_.GetBuffer()[length] = 0;
    buffer_.SetSize(length + 1, allowShrink);
}

void CCharString::ToLower() {
    for (char& c : buffer_) {
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    }
}

void CCharString::AssignSubString(const CCharString& source, int first, int last) {
    first = std::max(first, 0);
    last = std::min(last, source.GetLength() - 1);
    if (first > last) return buffer_.SetSize(0, true);
    AssignChars(source.GetString() + first, last - first + 1, true);
}

void CCharString::AssignLeft(const CCharString& source, int count) {
    AssignSubString(source, 0, std::max(count, 0) - 1);
}

}  // namespace Orvel::Core

namespace Orvel::CoreUtilities {

std::size_t CCharStringHash::operator()(const char* text) const {
    std::uint32_t hash = 0;
    for (; *text; ++text) hash = 5 * hash + static_cast<signed char>(*text);
    return hash;
}

}  // namespace Orvel::CoreUtilities
