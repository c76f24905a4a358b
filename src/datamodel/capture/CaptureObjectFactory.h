#pragma once

#include "core/Capture.h"
#include "core/ValueFactory.h"

namespace Orvel::DataModel {

// Values that cross threads: as in `CaptureObject.h`, but each reader gets a copy of its own, which
// outlives whatever the other thread does to the value. Every write notifies, also an equal one.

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
