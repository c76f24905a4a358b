#pragma once

#include "datamodel/capture/Dependency.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/SurfaceInfo.h"
#include "math/FunctionPart.h"

namespace Orvel::DataModel::Objects {

/// A curve or surface that other code can only read. TFunction is `IFunction` or `IBinaryFunction`.
template <class TFunction, class IConstInfo, class CInfo>
class TConstCaptureFunction
    : public TDescribedValue<TIConstCaptureObject<const TFunction&, IConstInfo>, CInfo> {
public:
    /// If `function` is null, uses a copy of the default function. This returns x, or the mean of x
    /// and y if it has two variables.
    TConstCaptureFunction(const TFunction* function, Core::EOwnership ownership) {
        if (function) {
            function_.Set(function, ownership);
        } else {
            function_.Set(Math::CloneFunction(*Math::GetDefaultFunction<TFunction>()).release(),
                          Core::kOwned);
        }
    }

    const TFunction& GetValue() const override { return function_.Get(); }

protected:
    /// Stores a copy. Notifies even if the new function is equal to the old one, since functions
    /// are not compared, but not if there is no memory for the copy.
    void StoreFunction(const TFunction& function) {
        if (function_.Set(function)) this->NotifyValueChanged();
    }

private:
    Core::TValueSlot<const TFunction&> function_;
};

template <class TFunction, class IConstInfo, class CInfo>
class TCaptureFunction : public TConstCaptureFunction<TFunction, IConstInfo, CInfo>,
                         public CLinkedValue,
                         public Core::CCapture,
                         public virtual TICaptureObject<const TFunction&, IConstInfo> {
public:
    TCaptureFunction()
        : TConstCaptureFunction<TFunction, IConstInfo, CInfo>(nullptr, Core::kOwned) {}

    void SetValue(const TFunction& function) override { this->StoreFunction(function); }
};

using CConstCaptureCurve = TConstCaptureFunction<Math::IFunction, IConstCurveInfo, CCurveInfo>;
using CCaptureCurve = TCaptureFunction<Math::IFunction, IConstCurveInfo, CCurveInfo>;
using CConstCaptureSurface =
    TConstCaptureFunction<Math::IBinaryFunction, IConstSurfaceInfo, CSurfaceInfo>;
using CCaptureSurface = TCaptureFunction<Math::IBinaryFunction, IConstSurfaceInfo, CSurfaceInfo>;

extern template class TCaptureFunction<Math::IFunction, IConstCurveInfo, CCurveInfo>;
extern template class TCaptureFunction<Math::IBinaryFunction, IConstSurfaceInfo, CSurfaceInfo>;

}  // namespace Orvel::DataModel::Objects
