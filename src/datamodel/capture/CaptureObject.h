#pragma once

#include "core/Connect.h"
#include "datamodel/capture/CaptureValue.h"

namespace Orvel::Math {
class IFunction;
class IBinaryFunction;
}  // namespace Orvel::Math

namespace Orvel::DataModel::Objects {
class IConstParamInfo;
class IConstStringInfo;
class IConstCurveInfo;
class IConstSurfaceInfo;
}  // namespace Orvel::DataModel::Objects

namespace Orvel::DataModel {

/// A value with a descriptor. Skins, widgets, links and the host bind to such values.
///
/// A returned text or function belongs to this object and is valid until the value changes: copy it
/// to keep it longer. `SetValue` copies its argument, too.
template <class T, class Info>
class TIConstCaptureObject : public virtual TIConstCaptureValue<T> {
public:
    /// The descriptor lives as long as the object, and has its own event for changes.
    virtual const Info& GetInfo() const = 0;
};

template <class T, class Info>
class TICaptureObject : public virtual TIConstCaptureObject<T, Info>,
                        public virtual TICaptureValue<T> {};

/// A value that is read or computed from other objects. After `Disconnect`, it no longer uses these
/// objects.
template <class T, class Info>
class TIConstCaptureObjectWrapper : public virtual Core::IDisconnect,
                                    public virtual TIConstCaptureObject<T, Info> {};

template <class T, class Info>
class TICaptureObjectWrapper : public virtual TIConstCaptureObjectWrapper<T, Info>,
                               public virtual TICaptureObject<T, Info> {};

// The four kinds of values with a descriptor.

using IConstCaptureParam = TIConstCaptureObject<double, Objects::IConstParamInfo>;
using ICaptureParam = TICaptureObject<double, Objects::IConstParamInfo>;
using IConstCaptureString = TIConstCaptureObject<const char*, Objects::IConstStringInfo>;
using ICaptureString = TICaptureObject<const char*, Objects::IConstStringInfo>;
using IConstCaptureCurve = TIConstCaptureObject<const Math::IFunction&, Objects::IConstCurveInfo>;
using ICaptureCurve = TICaptureObject<const Math::IFunction&, Objects::IConstCurveInfo>;
using IConstCaptureSurface =
    TIConstCaptureObject<const Math::IBinaryFunction&, Objects::IConstSurfaceInfo>;
using ICaptureSurface = TICaptureObject<const Math::IBinaryFunction&, Objects::IConstSurfaceInfo>;

}  // namespace Orvel::DataModel
