#pragma once

#include "core/Capture.h"
#include "core/Value.h"

#include <type_traits>

namespace Orvel::DataModel {

/// A value on which a user's gesture may be in progress.
///
/// All value interfaces inherit virtually, so that an object has only one event provider of each
/// kind, and can be cast and deleted through any of its interfaces.
template <class T>
class TIConstCaptureValue : public virtual Core::TIConstValue<T>,
                            public virtual Core::IConstCapture {};

/// A value that can also be changed. A gesture is `BeginCapture`, any number of `SetValue`, then
/// `EndCapture`.
template <class T>
class TICaptureValue : public virtual Core::TIValue<T>,
                       public virtual TIConstCaptureValue<T>,
                       public virtual Core::ICapture {};

/// Changes the value in a gesture of its own.
template <class T>
void SetByGesture(TICaptureValue<T>& target, std::type_identity_t<T> value) {
    target.BeginCapture();
    target.SetValue(value);
    target.EndCapture();
}

}  // namespace Orvel::DataModel
