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
    bool StepTransition(double progress) override;

private:
    double start_ = 0.0;
    double end_ = 0.0;
};

}  // namespace Orvel::DataModel::Objects
