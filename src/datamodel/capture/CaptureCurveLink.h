#pragma once

#include "datamodel/capture/CaptureObjectLink.h"
#include "datamodel/capture/Dependency.h"

#include <optional>

namespace Orvel::DataModel::Objects {

/// Copies the source curve to the target whenever the source changes, unless the source is computed
/// from the target: each copy would then contain the previous one. Two such links, one in each
/// direction, can keep two curves equal.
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
    std::optional<CLinkedValue::CWriter> writer_;  // exists only while there is a source
};

}  // namespace Orvel::DataModel::Objects
