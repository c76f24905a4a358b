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

/// Whether two numbers are not the same. Not-a-number is neither below nor above anything, so that
/// it differs from nothing, and setters that ask this ignore it.
template <class T>
constexpr bool Differs(T a, std::type_identity_t<T> b) {
    return a < b || a > b;
}

}  // namespace Orvel::Core
