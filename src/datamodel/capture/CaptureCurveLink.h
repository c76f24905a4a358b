#pragma once

#include "datamodel/capture/CaptureObjectLink.h"
#include "datamodel/capture/Dependency.h"

#include <optional>

namespace Orvel::DataModel::Objects {

/// A curve that follows another one, unless that one is made of it: each copy would hold the last.
/// Two links can keep two curves in step.
class CCaptureCurveLink : public TCaptureObjectLink<IConstCaptureCurve, ICaptureCurve>,
                          public virtual IDependent {
public:
    CSources GetSources() const override { return {GetSource()}; }
    bool IsCopying() const override { return true; }

protected:
    void TransferValue() override {
        if (!GetSource() || !GetTarget()) return;
        writer_.reset();
        if (GrowsByCopying(*GetSource(), *GetTarget())) return;
        writer_.emplace(*GetTarget(), *this);
        TCaptureObjectLink::TransferValue();
    }
    void OnDisabled() override { writer_.reset(); }
    void OnTargetChanged() override { writer_.reset(); }

private:
    std::optional<CLinkedValue::CWriter> writer_;  // only with a source
};

}  // namespace Orvel::DataModel::Objects
