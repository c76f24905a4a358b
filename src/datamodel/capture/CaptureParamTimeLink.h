#pragma once

#include "datamodel/capture/CaptureObjectTimeLink.h"

namespace Orvel::DataModel::Objects {

/// Lets a number glide to another one, as far as its range allows.
class CCaptureParamTimeLink : public TCaptureObjectTimeLink<IConstCaptureParam, ICaptureParam> {
public:
    explicit CCaptureParamTimeLink(System::ITimerProvider* timers)
        : TCaptureObjectTimeLink(timers) {}

protected:
    bool StartTransition() override;
    bool IsOnItsWay() const override { return GetSource() && GetTarget() && FindEnd() == end_; }
    bool StepTransition(double progress) override;

private:
    /// Needs a source and a target.
    double FindEnd() const;

    double start_ = 0.0;
    double end_ = 0.0;
    double written_ = 0.0;  // what the last step wrote, before the target rounded it
};

}  // namespace Orvel::DataModel::Objects
