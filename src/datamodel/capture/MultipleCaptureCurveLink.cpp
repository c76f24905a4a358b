/*
 * Builds the combined curve anew at each transfer: a copy of the empty operation receives clones
 * of the source curves, then goes to each target that no source is computed from.
 */
#include "datamodel/capture/MultipleCaptureCurveLink.h"

#include "math/FunctionPart.h"
#include "math/FunctionsLibrary.h"

namespace Orvel::DataModel::Objects {

CMultipleCaptureCurveLink::CMultipleCaptureCurveLink() {
    SetMuxFunction(Math::TFunctionsOperation<&Math::FunctionsLibrary::Sum>());
}

void CMultipleCaptureCurveLink::SetMuxFunction(const TOperation& operation) {
    operation_.reset(operation.CloneAggregate());
    // `TransferValue` copies this operation and fills the copies, so it must hold no functions
    // before `Recompute` can run. In the constructor `Recompute` writes nothing, since a new link
    // is disabled.
    operation_->Clear();
    Recompute();
}

IDependent::CSources CMultipleCaptureCurveLink::GetSources() const {
    return ReadSources([](const Core::IConstCapture& source) { return &source; });
}

void CMultipleCaptureCurveLink::TransferValue(IConstCaptureCurve* /*trigger*/) {
    const std::vector<const IConstCaptureCurve*> sources =
        ReadSources([](const IConstCaptureCurve& source) { return &source; });
    // A copied operation owns its functions.
    const std::unique_ptr<TOperation> result(operation_->CloneAggregate());
    result->SetCount(static_cast<int>(sources.size()));
    for (int i = 0; i < result->GetCount(); ++i) {
        result->SetFunction(i, Math::CloneFunction(sources[i]->GetValue()).release());
    }
    if (!Math::IsAffordable(*result)) return;
    ForEachTarget([&](ICaptureCurve& target) {
        const auto isMadeOfTarget = [&](const Core::IConstCapture* source) {
            return DependsOn(*source, target, true);
        };
        // Erased before the check, so that a target which is skipped from now on does not keep the
        // writer of an earlier transfer.
        writers_.erase(&target);
        if (std::ranges::any_of(GetSources(), isMadeOfTarget)) return;
        writers_.try_emplace(&target, target, *this);
        target.SetValue(*result);
    });
}

}  // namespace Orvel::DataModel::Objects
