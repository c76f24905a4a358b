#pragma once

#include "core/RefreshTime.h"
#include "datamodel/capture/CaptureObject.h"

namespace Orvel::DataModel {

// A proxy shows a value that belongs to another thread, and copies changes at times of its
// own choice. The template arguments are the read-only and the writable interface of the value,
// such as `IConstCaptureParam` and `ICaptureParam`.

class IProxyValueUpdate {
public:
    virtual ~IProxyValueUpdate() = default;

    /// Fetches the latest value from the source now, and notifies the listeners if it has changed.
    virtual void UpdateValue() = 0;
};

template <class TIConstObject>
class TIConstCaptureObjectProxy : public virtual TIConstObject, public virtual IProxyValueUpdate {};

template <class TIConstObject, class TIObject>
class TICaptureObjectProxy : public virtual TIConstCaptureObjectProxy<TIConstObject>,
                             public virtual TIObject {};

/// A proxy that checks for changes on a timer.
template <class TIConstObject>
class TIConstCaptureObjectTimerProxy : public virtual TIConstCaptureObjectProxy<TIConstObject>,
                                       public virtual Core::IRefreshTime {};

template <class TIConstObject, class TIObject>
class TICaptureObjectTimerProxy : public virtual TIConstCaptureObjectTimerProxy<TIConstObject>,
                                  public virtual TICaptureObjectProxy<TIConstObject, TIObject> {};

}  // namespace Orvel::DataModel
