#pragma once

#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"
#include "math/FunctionPart.h"

namespace Orvel::DataModel::Objects {

/// Offers an `IConstant`, such as the result of a formula, as a read-only parameter. Without one,
/// the value is 0. If the value changes, the derived class must notify the listeners.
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
