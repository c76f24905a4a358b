#pragma once

#include "core/Value.h"

#include <memory>
#include <type_traits>

namespace Orvel::Core {

/// What a reader gets as its own copy of a value of type T: a character array for `const char*`, an
/// `IObject` for `const IObject&`.
template <class T>
struct TValueCopy {
    using Type = std::unique_ptr<std::remove_const_t<std::remove_reference_t<T>>>;
};

template <>
struct TValueCopy<const char*> {
    using Type = std::unique_ptr<char[]>;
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

/// Null stays null.
std::unique_ptr<char[]> CopyValue(const char* text);

template <class T>
std::unique_ptr<T> CopyValue(const T* object) {
    return object ? object->Clone() : nullptr;
}

/// It has no lock: its owner keeps readers and writers apart.
template <class T, class TEventProvider = CEventProvider>
class TValueFactory : public virtual TIValueFactory<T> {
public:
    typename TValueCopy<T>::Type GetValue() const override {
        return CopyValue(value_.GetPointer());
    }
    IEventProvider& GetValueChangedEventProvider() override {
        return value_.GetValueChangedEventProvider();
    }

    void SetValue(T value) override { value_.SetValue(value); }
    /// Keeps the text or object itself, as in `TValue`.
    void SetValue(typename TValue<T>::TPointer value, EOwnership ownership) {
        value_.SetValue(value, ownership);
    }

private:
    TValue<T, TEventProvider> value_;
};

}  // namespace Orvel::Core
