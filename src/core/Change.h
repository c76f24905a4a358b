#pragma once

#include <type_traits>
#include <utility>

namespace Orvel::Core {

/// Gives a setting another value and tells whether it is one:
/// `if (Core::Change(color_, color)) Invalidate();`
template <class T>
bool Change(T& setting, std::type_identity_t<T> value) {
    if (setting == value) return false;
    setting = std::move(value);
    return true;
}

}  // namespace Orvel::Core
