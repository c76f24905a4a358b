#pragma once

#include "core/Listener.h"
#include "datamodel/capture/CaptureValue.h"

namespace Orvel::DataModel {

/// A member by which an object hears the changes of a value and the gestures on it. The value
/// outlives it.
template <class T>
class TCaptureListener {
public:
    /// TValue is any value with capture.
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
