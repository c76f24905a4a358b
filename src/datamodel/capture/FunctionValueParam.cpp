/*
 * Evaluates a curve at one number, or a surface at two, and offers the result as a parameter. Each
 * read fetches the function and its variables from their sources, and gives the descriptor's
 * default unless all are connected. The descriptor is that of the function's output, copied on
 * connection and again when the function's descriptor changes.
 */
#include "datamodel/capture/FunctionValueParam.h"

#include <algorithm>

namespace Orvel::DataModel::Objects {

namespace {

const IConstParamInfo& GetValueInfo(const IConstCurveInfo& info) { return info.GetYInfo(); }
const IConstParamInfo& GetValueInfo(const IConstSurfaceInfo& info) { return info.GetZInfo(); }

}  // namespace

template <class TISource, int kVariables>
double TFunctionValueParam<TISource, kVariables>::GetValue() const {
    const bool complete =
        function_ && std::ranges::all_of(variables_, [](const auto& x) { return x != nullptr; });
    // A source may itself depend on this value. `reading_` ends such a recursion: the inner read
    // returns the default, and the outer one computes its result with it.
    if (!complete || reading_) return GetInfo().GetDefault();
    reading_ = true;
    const auto& function = function_->source.GetValue();
    const double x = variables_[0]->source.GetValue();
    double value;
    if constexpr (kVariables == 1) {
        value = function.GetValue(x);
    } else {
        value = function.GetValue(x, variables_[1]->source.GetValue());
    }
    reading_ = false;
    return value;
}

template <class TISource, int kVariables>
void TFunctionValueParam<TISource, kVariables>::Disconnect() {
    SetFunction(nullptr);
    for (int i = 0; i < kVariables; ++i) SetVariable(i, nullptr);
}

template <class TISource, int kVariables>
template <class TSource>
void TFunctionValueParam<TISource, kVariables>::Connect(
    std::unique_ptr<CConnection<TSource>>& connection, TSource* source) {
    connection.reset();  // may call a listener that connects another source
    if (source) connection = std::make_unique<CConnection<TSource>>(*this, *source);
}

template <class TISource, int kVariables>
void TFunctionValueParam<TISource, kVariables>::SetFunction(TISource* function) {
    // This listener goes before the old connection does, because `CopyInfo` dereferences
    // `function_` and must not run while it is null.
    infoChanged_.reset();
    Connect(function_, function);
    if (!function) return;
    infoChanged_.emplace(function->GetInfo().GetInfoChangedEventProvider(), this,
                         &TFunctionValueParam::CopyInfo);
    CopyInfo();
}

// `index` runs from 0 to `kVariables` - 1: only 0 for a curve, 0 or 1 for a surface. Null leaves
// that variable unconnected.
template <class TISource, int kVariables>
void TFunctionValueParam<TISource, kVariables>::SetVariable(int index,
                                                            IConstCaptureParam* variable) {
    Connect(variables_[index], variable);
}

template <class TISource, int kVariables>
void TFunctionValueParam<TISource, kVariables>::CopyInfo() {
    GetInfo().Assign(GetValueInfo(function_->source.GetInfo()));
}

template class TFunctionValueParam<IConstCaptureCurve, 1>;
template class TFunctionValueParam<IConstCaptureSurface, 2>;

}  // namespace Orvel::DataModel::Objects
