#pragma once

#include "core/Value.h"

#include <memory>
#include <type_traits>

namespace Orvel::Core {

/// The type of the copy that a reader of a T gets: a `std::unique_ptr` to a character array for
/// `const char*`, and to an `IObject` for `const IObject&`.
template <class T>
struct TValueCopy {
    using Type = std::unique_ptr<std::remove_const_t<std::remove_reference_t<T>>>;
};

template <>
struct TValueCopy<const char*> {
    using Type = std::unique_ptr<char[]>;
};

/// A value that several threads use: each reader gets its own copy.
template <class T>
class TIConstValueFactory : public virtual IValueChangedEventProvider {
public:
    /// Returns null if there is no value.
    virtual typename TValueCopy<T>::Type GetValue() const = 0;
};

template <class T>
class TIValueFactory : public virtual TIConstValueFactory<T> {
public:
    virtual void SetValue(T value) = 0;
};

/// Returns null if `text` is null.
std::unique_ptr<char[]> CopyValue(const char* text);

template <class T>
std::unique_ptr<T> CopyValue(const T* object) {
    return object ? object->Clone() : nullptr;
}

/// This class has no lock: its owner must prevent simultaneous reads and writes.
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
    /// Stores the text or object itself, as in `TValue`.
    void SetValue(typename TValue<T>::TPointer value, EOwnership ownership) {
        value_.SetValue(value, ownership);
    }

private:
    TValue<T, TEventProvider> value_;
};

}  // namespace Orvel::Core
