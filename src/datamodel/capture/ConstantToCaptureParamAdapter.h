#pragma once

#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"
#include "math/FunctionPart.h"

namespace Orvel::DataModel::Objects {

/// Shows a constant, which may still change, as a number that others only read. Without one it is
/// 0. Whoever derives from it announces the changes.
class CConstantToCaptureParamAdapter : public TDescribedValue<IConstCaptureParam, CParamInfo> {
public:
    explicit CConstantToCaptureParamAdapter(const Math::IConstant* constant,
                                            Core::EOwnership ownership = Core::kBorrowed) {
        if (constant) constant_.Set(constant, ownership);
    }

    double GetValue() const override { return constant_->GetValue(); }

private:
    Math::TFunctionPart<Math::IConstant> constant_;
};

}  // namespace Orvel::DataModel::Objects
