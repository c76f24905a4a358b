#pragma once

#include "core/system/AliveMark.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"

namespace Orvel::DataModel::Objects {

/// A number within the range of its descriptor. A new descriptor allows only 0, so fill it in
/// first. If the range changes later, the number stays the same.
class CCaptureParam : public TDescribedValue<IConstCaptureParam, CParamInfo>,
                      public Core::CCapture,
                      public virtual ICaptureParam {
public:
    double GetValue() const override { return value_.Get(); }
    /// Notifies only if the number changes. NaN counts as the minimum.
    void SetValue(double value) override;

    /// Fires after every `SetValue`, even if the number has not changed.
    Core::IEventProvider& GetValueSetEventProvider() { return valueSet_; }

private:
    Core::TValueSlot<double> value_{0.0};
    Core::CEventProvider valueSet_;
    System::CAliveMark alive_;  // a listener may destroy this object
};

}  // namespace Orvel::DataModel::Objects
