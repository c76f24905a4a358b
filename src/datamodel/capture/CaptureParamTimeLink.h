#pragma once

#include "datamodel/capture/CaptureObjectTimeLink.h"

namespace Orvel::DataModel::Objects {

/// A link whose target glides (changes gradually) to the source's value, as far as the target's
/// range allows. If other code changes the target during the glide, the glide ends, unless the
/// target is an integer.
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
    /// Whether the target is a whole number. Needs a target.
    bool IsWhole() const;

    double start_ = 0.0;
    double end_ = 0.0;
    double written_ = 0.0;  // what the last step wrote, before the target rounded it
    double last_ = 0.0;     // the target's value after the last step
};

}  // namespace Orvel::DataModel::Objects
