#pragma once

#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"
#include "math/FunctionPart.h"

namespace Orvel::DataModel::Objects {

/// Shows a constant as a number that other code can only read. Without a constant, the number is 0.
/// If the constant changes, the derived class must notify.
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
