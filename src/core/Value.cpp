#include "core/ValueFactory.h"

#include <cstring>

namespace Orvel::Core {

namespace {

bool IsSameText(const char* a, const char* b) {
    return a == b || (a && b && std::strcmp(a, b) == 0);
}

}  // namespace

char* CopyValue(const char* text) {
    if (!text) return nullptr;
    const std::size_t size = std::strlen(text) + 1;
    return static_cast<char*>(std::memcpy(new char[size], text, size));
}

TValueSlot<const char*>::~TValueSlot() {
    if (owned_) delete[] text_;
}

bool TValueSlot<const char*>::Set(const char* text) {
    const bool changed = !IsSameText(text, text_);
    if (changed || !owned_) Set(CopyValue(text), true);  // an equal text ends the borrowing, too
    return changed;
}

bool TValueSlot<const char*>::Set(const char* text, bool owned) {
    const bool changed = !owned_ || !IsSameText(text, text_);
    if (owned_ && text != text_) delete[] text_;
    text_ = text;
    owned_ = owned;
    return changed;
}

}  // namespace Orvel::Core
