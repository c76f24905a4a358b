#pragma once

#include <type_traits>
#include <utility>

namespace Orvel::Core {

/// Sets `setting` to `value` and returns whether that changed it:
/// `if (Core::Change(color_, color)) Invalidate();`
template <class T>
bool Change(T& setting, std::type_identity_t<T> value) {
    if (setting == value) return false;
    setting = std::move(value);
    return true;
}

/// Returns whether two numbers differ. NaN counts as equal to every number, so setters that check
/// this ignore NaN.
template <class T>
constexpr bool Differs(T a, std::type_identity_t<T> b) {
    return a < b || a > b;
}

}  // namespace Orvel::Core
