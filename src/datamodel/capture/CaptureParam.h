#pragma once

#include "core/system/AliveMark.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"

namespace Orvel::DataModel::Objects {

/// A number within the range of its descriptor, which a new one has yet to get: 0 is all it holds
/// until then. A later change of the range leaves the number as it is.
class CCaptureParam : public TDescribedValue<IConstCaptureParam, CParamInfo>,
                      public Core::CCapture,
                      public virtual ICaptureParam {
public:
    double GetValue() const override { return value_.Get(); }
    /// Notifies changes only. Not-a-number counts as the minimum.
    void SetValue(double value) override;

    /// Fires after every `SetValue`, also when nothing changed.
    Core::IEventProvider& GetValueSetEventProvider() { return valueSet_; }

private:
    Core::TValueSlot<double> value_{0.0};
    Core::CEventProvider valueSet_;
    System::CAliveMark alive_;  // a listener may destroy us
};

}  // namespace Orvel::DataModel::Objects
