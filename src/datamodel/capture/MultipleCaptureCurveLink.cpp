#include "datamodel/capture/MultipleCaptureCurveLink.h"

#include "datamodel/capture/Dependency.h"
#include "math/FunctionPart.h"
#include "math/FunctionsLibrary.h"

namespace Orvel::DataModel::Objects {

CMultipleCaptureCurveLink::CMultipleCaptureCurveLink() {
    SetMuxFunction(Math::TFunctionsOperation<&Math::FunctionsLibrary::Sum>());
}

void CMultipleCaptureCurveLink::SetMuxFunction(const TOperation& operation) {
    operation_.reset(operation.CloneAggregate());
    operation_->Clear();
    Recompute();
}

void CMultipleCaptureCurveLink::TransferValue(IConstCaptureCurve* /*trigger*/) {
    const std::vector<const IConstCaptureCurve*> sources =
        ReadSources([](const IConstCaptureCurve& source) { return &source; });
    // Copies of an operation own their functions.
    const std::unique_ptr<TOperation> result(operation_->CloneAggregate());
    result->SetCount(static_cast<int>(sources.size()));
    for (int i = 0; i < result->GetCount(); ++i) {
        result->SetFunction(i, Math::CloneFunction(sources[i]->GetValue()).release());
    }
    ForEachTarget([&](ICaptureCurve& target) {
        const auto isMadeOfTarget = [&](const IConstCaptureCurve* source) {
            return DependsOn(*source, target);
        };
        if (std::any_of(sources.begin(), sources.end(), isMadeOfTarget)) return;
        target.SetValue(*result);
    });
}

}  // namespace Orvel::DataModel::Objects
