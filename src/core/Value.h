#pragma once

#include "core/Change.h"
#include "core/EventProvider.h"
#include "core/Ownership.h"

#include <type_traits>

namespace Orvel::Core {

class IValueChangedEventProvider {
public:
    virtual ~IValueChangedEventProvider() = default;

    /// Fires after each change. The value owns the provider.
    virtual IEventProvider& GetValueChangedEventProvider() = 0;
};

/// A value that can be read, with an event for its changes.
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

/// Stores the value of a `TValue`. This version is for numbers, bools and enumerations. `Set`
/// returns whether the value changed.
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

/// Stores a text: an owned one, allocated with `new[]`, or a borrowed one.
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
    /// A borrowed text may have changed in the meantime, so replacing it always counts as a change.
    bool Set(const char* text, EOwnership ownership);

private:
    const char* text_ = nullptr;
    EOwnership ownership_ = kOwned;
};

/// Stores an object, owned or borrowed. Objects are not compared: each new one counts as a change.
/// Null is ignored, since it means that there was no memory for a copy.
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

/// A value with an event, which fires after each change. Texts are null at first. An object must be
/// set before it is read.
template <class T, class TEventProvider = CEventProvider>
class TValue : public virtual TIValue<T> {
public:
    /// The pointer type for passing texts and objects without a copy.
    using TPointer = std::conditional_t<std::is_pointer_v<T>, T, const std::remove_reference_t<T>*>;

    TValue() = default;
    explicit TValue(T value) : slot_(value) {}
    /// Copies the value, not its listeners.
    TValue(const TValue& other) : slot_(other.slot_) {}

    T GetValue() const override { return slot_.Get(); }
    /// Returns null if there is no text or object.
    TPointer GetPointer() const { return slot_.GetPointer(); }
    IEventProvider& GetValueChangedEventProvider() override { return changed_; }

    void SetValue(T value) override {
        if (slot_.Set(value)) changed_.Notify();
    }
    /// Stores the text or object itself, not a copy. A borrowed one must live until the next one is
    /// set.
    void SetValue(TPointer value, EOwnership ownership) {
        if (slot_.Set(value, ownership)) changed_.Notify();
    }

private:
    TValueSlot<T> slot_;
    TEventProvider changed_;
};

}  // namespace Orvel::Core
