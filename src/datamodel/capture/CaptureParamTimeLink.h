#pragma once

#include "datamodel/capture/CaptureObjectTimeLink.h"

namespace Orvel::DataModel::Objects {

/// A number that glides to another one, as far as its range allows.
class CCaptureParamTimeLink : public TCaptureObjectTimeLink<IConstCaptureParam, ICaptureParam> {
public:
    explicit CCaptureParamTimeLink(System::ITimerProvider* timers)
        : TCaptureObjectTimeLink(timers) {}

protected:
    bool StartTransition() override;
    bool IsOnItsWay() const override { return GetSource() && GetTarget() && FindEnd() == end_; }
    bool StepTransition(double progress) override;

private:
    /// Both ends of the link are there.
    double FindEnd() const;

    double start_ = 0.0;
    double end_ = 0.0;
    double written_ = 0.0;  // what the last step wrote, before the target rounded it
};

}  // namespace Orvel::DataModel::Objects
