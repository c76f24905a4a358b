#pragma once

#include "core/Listener.h"
#include "datamodel/capture/CaptureValue.h"

namespace Orvel::DataModel {

/// Connects three member functions of an object to a value's changes and gestures, as long as this
/// listener exists. The value must outlive it.
template <class T>
class TCaptureListener {
public:
    /// TValue is any type with events for changes and for the start and end of a gesture, such as
    /// `ICaptureParam`.
    template <class TValue, class TChanged, class TBegun, class TEnded>
    TCaptureListener(TValue& value, T* object, TChanged changed, TBegun begun, TEnded ended)
        : changed_(value.GetValueChangedEventProvider(), object, changed),
          begun_(value.GetBeginCaptureEventProvider(), object, begun),
          ended_(value.GetEndCaptureEventProvider(), object, ended) {}

private:
    Core::TListener<T> changed_;
    Core::TListener<T> begun_;
    Core::TListener<T> ended_;
};

}  // namespace Orvel::DataModel
