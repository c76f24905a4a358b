#pragma once

#include "datamodel/capture/Dependency.h"
#include "datamodel/capture/MultipleCaptureObjectLink.h"
#include "math/FunctionsAggregate.h"

#include <map>
#include <memory>

namespace Orvel::DataModel::Objects {

/// Makes one curve of several, at first their sum. A target of which a source is made is left
/// alone: it would grow with every transfer. So are all when their sum would take too long.
class CMultipleCaptureCurveLink
    : public TMultipleCaptureObjectLink<IConstCaptureCurve, ICaptureCurve>,
      public virtual IDependent {
public:
    using TOperation = Math::TNFunctionsAggregate<Math::IFunction>;

    CMultipleCaptureCurveLink();

    /// Keeps a copy. The functions that the operation holds do not matter.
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
