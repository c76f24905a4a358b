#pragma once

#include "datamodel/capture/Dependency.h"
#include "datamodel/capture/MultipleCaptureObjectLink.h"
#include "math/FunctionsAggregate.h"

#include <map>
#include <memory>

namespace Orvel::DataModel::Objects {

/// Combines several curves into one, by default their sum. If a source is computed from a target,
/// the link does not write this target, since the target would grow with each write. If the result
/// would take too long to compute, the link writes no target.
class CMultipleCaptureCurveLink
    : public TMultipleCaptureObjectLink<IConstCaptureCurve, ICaptureCurve>,
      public virtual IDependent {
public:
    using TOperation = Math::TNFunctionsAggregate<Math::IFunction>;

    CMultipleCaptureCurveLink();

    /// Copies the operation without the functions that it holds.
    void SetMuxFunction(const TOperation& operation);

    CSources GetSources() const override;

protected:
    void TransferValue(IConstCaptureCurve* trigger) override;
    void OnTargetsRemoved() override { writers_.clear(); }

private:
    std::unique_ptr<TOperation> operation_;  // without functions
    std::map<const ICaptureCurve*, CLinkedValue::CWriter> writers_;
};

}  // namespace Orvel::DataModel::Objects
