#include "core/TextUtilities.h"
#include "core/ValueFactory.h"

#include <cstring>

namespace Orvel::Core {

using CoreUtilities::StringEquals;

std::unique_ptr<char[]> CopyValue(const char* text) {
    if (!text) return nullptr;
    const std::size_t size = std::strlen(text) + 1;
    auto copy = std::make_unique<char[]>(size);
    std::memcpy(copy.get(), text, size);
    return copy;
}

TValueSlot<const char*>::~TValueSlot() {
    if (ownership_ == kOwned) delete[] text_;
}

bool TValueSlot<const char*>::Set(const char* text) {
    const bool changed = !StringEquals(text, text_);
    // Replace a borrowed text even by an equal copy, since its owner may delete it soon.
    if (changed || ownership_ == kBorrowed) Set(CopyValue(text).release(), kOwned);
    return changed;
}

bool TValueSlot<const char*>::Set(const char* text, EOwnership ownership) {
    const bool changed = ownership_ == kBorrowed || !StringEquals(text, text_);
    if (ownership_ == kOwned && text != text_) delete[] text_;
    text_ = text;
    ownership_ = ownership;
    return changed;
}

}  // namespace Orvel::Core
