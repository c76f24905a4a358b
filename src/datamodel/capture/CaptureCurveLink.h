#pragma once

#include "datamodel/capture/CaptureObjectLink.h"
#include "datamodel/capture/Dependency.h"

namespace Orvel::DataModel::Objects {

/// A curve that follows another one, unless that one is made of it: each copy would hold the last.
class CCaptureCurveLink : public TCaptureObjectLink<IConstCaptureCurve, ICaptureCurve> {
protected:
    void TransferValue() override {
        if (GetSource() && GetTarget() && DependsOn(*GetSource(), *GetTarget())) return;
        TCaptureObjectLink::TransferValue();
    }
};

}  // namespace Orvel::DataModel::Objects
