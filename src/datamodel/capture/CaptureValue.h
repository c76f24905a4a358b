#pragma once

#include "core/Capture.h"
#include "core/Value.h"

#include <type_traits>

namespace Orvel::DataModel {

/// A value on which a user's gesture may be in progress.
///
/// All bases of the interfaces of values are virtual, so that an object has one event provider of
/// each kind and can be recognised, and deleted, through any of them.
template <class T>
class TIConstCaptureValue : public virtual Core::TIConstValue<T>,
                            public virtual Core::IConstCapture {};

/// The same for whoever changes it: a gesture is `BeginCapture`, any number of `SetValue`,
/// `EndCapture`.
template <class T>
class TICaptureValue : public virtual Core::TIValue<T>,
                       public virtual TIConstCaptureValue<T>,
                       public virtual Core::ICapture {};

/// One whole gesture.
template <class T>
void SetByGesture(TICaptureValue<T>& target, std::type_identity_t<T> value) {
    target.BeginCapture();
    target.SetValue(value);
    target.EndCapture();
}

}  // namespace Orvel::DataModel
