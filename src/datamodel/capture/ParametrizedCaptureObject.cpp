#include "datamodel/capture/ParametrizedCaptureObject.h"

#include <utility>

namespace Orvel::DataModel::Objects {

template <class TFunction, class TPublished, class TIWrapper>
TParametrizedCaptureObject<TFunction, TPublished, TIWrapper>::TParametrizedCaptureObject(
    std::unique_ptr<Math::TIParametrizedFunction<TFunction>> function)
    : TPublished(function->GetFunction(), Core::kBorrowed), function_(std::move(function)) {}

template <class TFunction, class TPublished, class TIWrapper>
TParametrizedCaptureObject<TFunction, TPublished, TIWrapper>::~TParametrizedCaptureObject() {
    Clear();
}

template <class TFunction, class TPublished, class TIWrapper>
bool TParametrizedCaptureObject<TFunction, TPublished, TIWrapper>::ConnectConstantParameter(
    const char* name, IConstCaptureParam& source) {
    return Connect(constants_, name, source);
}

template <class TFunction, class TPublished, class TIWrapper>
bool TParametrizedCaptureObject<TFunction, TPublished, TIWrapper>::ConnectFunctionParameter(
    const char* name, IConstCaptureCurve& source) {
    return Connect(functions_, name, source);
}

template <class TFunction, class TPublished, class TIWrapper>
bool TParametrizedCaptureObject<TFunction, TPublished, TIWrapper>::ConnectBinaryFunctionParameter(
    const char* name, IConstCaptureSurface& source) {
    return Connect(binaryFunctions_, name, source);
}

template <class TFunction, class TPublished, class TIWrapper>
template <class TSource>
bool TParametrizedCaptureObject<TFunction, TPublished, TIWrapper>::Connect(
    THandlers<TSource>& handlers, const char* name, TSource& source) {
    // Reject cycles of curves or surfaces: each holds copies of its sources, so it would grow with
    // every update. Numbers hold no copies.
    if (!std::is_same_v<TSource, IConstCaptureParam> && DependsOn(source, *this)) return false;
    handlers.erase(Core::CCharString(name));
    if (SetParameter(name, source.GetValue()) && DropUnaffordable(name, source.GetValue())) {
        return false;
    }
    handlers.try_emplace(name, *this, name, source).first->second.OnValueChanged();
    return true;
}

template <class TFunction, class TPublished, class TIWrapper>
void TParametrizedCaptureObject<TFunction, TPublished, TIWrapper>::Disconnect() {
    this->StoreCaptured(false);
    Clear();
}

template <class TFunction, class TPublished, class TIWrapper>
void TParametrizedCaptureObject<TFunction, TPublished, TIWrapper>::Clear() {
    constants_.clear();
    functions_.clear();
    binaryFunctions_.clear();
}

template <class TFunction, class TPublished, class TIWrapper>
IDependent::CSources TParametrizedCaptureObject<TFunction, TPublished, TIWrapper>::GetSources()
    const {
    IDependent::CSources sources;
    for (const auto& [name, handler] : functions_) sources.push_back(&handler.GetSource());
    for (const auto& [name, handler] : binaryFunctions_) sources.push_back(&handler.GetSource());
    return sources;
}

template class TParametrizedCaptureObject<Math::IConstant, CConstantToCaptureParamAdapter,
                                          TIConstCaptureObjectWrapper<double, IConstParamInfo>>;
template class TParametrizedCaptureObject<
    Math::IFunction, CConstCaptureCurve,
    TIConstCaptureObjectWrapper<const Math::IFunction&, IConstCurveInfo>>;
template class TParametrizedCaptureObject<
    Math::IBinaryFunction, CConstCaptureSurface,
    TIConstCaptureObjectWrapper<const Math::IBinaryFunction&, IConstSurfaceInfo>>;

}  // namespace Orvel::DataModel::Objects
