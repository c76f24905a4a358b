#pragma once

#include "core/Change.h"
#include "core/EventProvider.h"
#include "core/Ownership.h"

#include <type_traits>

namespace Orvel::Core {

class IValueChangedEventProvider {
public:
    virtual ~IValueChangedEventProvider() = default;

    /// Fires after each change. It belongs to the value.
    virtual IEventProvider& GetValueChangedEventProvider() = 0;
};

/// A value that can be read and watched.
template <class T>
class TIConstValue : public virtual IValueChangedEventProvider {
public:
    virtual T GetValue() const = 0;
};

/// A value that can also be written.
template <class T>
class TIValue : public virtual TIConstValue<T> {
public:
    virtual void SetValue(T value) = 0;
};

/// What a `TValue` keeps of a number, a flag or an enumeration. `Set` tells whether it changed.
template <class T>
class TValueSlot {
public:
    explicit TValueSlot(T value = T()) : value_(value) {}

    T Get() const { return value_; }
    bool Set(T value) {
        if (!Differs(value, value_)) return false;
        value_ = value;
        return true;
    }

private:
    T value_;
};

/// A copy of a text, made with array `new`, or somebody's own text.
template <>
class TValueSlot<const char*> {
public:
    TValueSlot() = default;
    ~TValueSlot();
    TValueSlot(const TValueSlot&) = delete;
    TValueSlot& operator=(const TValueSlot&) = delete;

    const char* Get() const { return text_; }
    const char* GetPointer() const { return text_; }
    bool Set(const char* text);
    /// Nobody knows what a borrowed text said before: replacing it always counts as a change.
    bool Set(const char* text, EOwnership ownership);

private:
    const char* text_ = nullptr;
    EOwnership ownership_ = kOwned;
};

/// A clone of an object, or somebody's own object. Objects are not compared. Null stands for a copy
/// that there was no memory for: the old object stays.
template <class T>
class TValueSlot<const T&> {
public:
    const T& Get() const { return *object_; }
    const T* GetPointer() const { return object_.Get(); }
    bool Set(const T& object) { return Set(object.Clone().release(), kOwned); }
    bool Set(const T* object, EOwnership ownership) {
        if (!object) return false;
        object_.Set(object, ownership);
        return true;
    }

private:
    TOwnership<const T> object_;
};

/// A value with its own provider, which fires after the new value is in place. Texts start as null;
/// an object must be set before it is read.
template <class T, class TEventProvider = CEventProvider>
class TValue : public virtual TIValue<T> {
public:
    /// How texts and objects are handed over without a copy.
    using TPointer = std::conditional_t<std::is_pointer_v<T>, T, const std::remove_reference_t<T>*>;

    TValue() = default;
    explicit TValue(T value) : slot_(value) {}
    /// Copies the value, not its listeners.
    TValue(const TValue& other) : slot_(other.slot_) {}

    T GetValue() const override { return slot_.Get(); }
    /// Null when there is no text or object.
    TPointer GetPointer() const { return slot_.GetPointer(); }
    IEventProvider& GetValueChangedEventProvider() override { return changed_; }

    void SetValue(T value) override {
        if (slot_.Set(value)) changed_.Notify();
    }
    /// Keeps the text or object itself: as its own, or borrowed until the next one is set.
    void SetValue(TPointer value, EOwnership ownership) {
        if (slot_.Set(value, ownership)) changed_.Notify();
    }

private:
    TValueSlot<T> slot_;
    TEventProvider changed_;
};

}  // namespace Orvel::Core
