#pragma once

#include "core/Value.h"

#include <type_traits>

namespace Orvel::Core {

/// What a reader gets as its own copy of a value of type T: for `const char*` a character array,
/// for `const IObject&` an `IObject*`.
template <class T>
struct TValueCopy {
    using Type = std::remove_const_t<std::remove_reference_t<T>>*;
};

template <>
struct TValueCopy<const char*> {
    using Type = char*;
};

/// A value that crosses threads: each reader gets a copy, which it owns.
template <class T>
class TIConstValueFactory : public virtual IValueChangedEventProvider {
public:
    /// Null when there is no value.
    virtual typename TValueCopy<T>::Type GetValue() const = 0;
};

template <class T>
class TIValueFactory : public virtual TIConstValueFactory<T> {
public:
    virtual void SetValue(T value) = 0;
};

}  // namespace Orvel::Core
