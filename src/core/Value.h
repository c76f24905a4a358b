#pragma once

#include "core/EventProvider.h"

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

}  // namespace Orvel::Core
