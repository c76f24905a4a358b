#pragma once

#include "core/Capture.h"
#include "core/ValueFactory.h"

namespace Orvel::DataModel {

// Interfaces for values that other threads may change. They are like those in `CaptureObject.h`,
// but `GetValue` returns a copy, which stays valid after a change, and every write notifies, even
// if the value is equal.

template <class T>
class TIConstCaptureValueFactory : public virtual Core::TIConstValueFactory<T>,
                                   public virtual Core::IConstCapture {};

template <class T>
class TICaptureValueFactory : public virtual Core::TIValueFactory<T>,
                              public virtual TIConstCaptureValueFactory<T>,
                              public virtual Core::ICapture {};

template <class T, class Info>
class TIConstCaptureObjectFactory : public virtual TIConstCaptureValueFactory<T> {
public:
    virtual const Info& GetInfo() const = 0;
};

template <class T, class Info>
class TICaptureObjectFactory : public virtual TIConstCaptureObjectFactory<T, Info>,
                               public virtual TICaptureValueFactory<T> {};

}  // namespace Orvel::DataModel
