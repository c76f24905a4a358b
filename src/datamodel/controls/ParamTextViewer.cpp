/*
 * Keeps the text in step with the parameter's value, its descriptor and the converter's settings.
 * A change of any of them leads to `Update`, which formats the value anew; a changed descriptor is
 * first copied into the converter.
 */
#include "datamodel/controls/ParamTextViewer.h"

#include "core/Change.h"

namespace Orvel::DataModel::Controls {

CBaseParamTextViewer::CBaseParamTextViewer(IConstCaptureParam& param) {
    Bind(param);
    converterChanged_.emplace(converter_.GetChangedEventProvider(), this,
                              &CBaseParamTextViewer::Update);
}

void CBaseParamTextViewer::Bind(IConstCaptureParam& param) {
    param_ = &param;
    paramListener_.emplace(param, this, &CBaseParamTextViewer::Update,
                           &CBaseParamTextViewer::OnBeginCapture,
                           &CBaseParamTextViewer::OnEndCapture);
    infoChanged_.emplace(param.GetInfo().GetInfoChangedEventProvider(), this,
                         &CBaseParamTextViewer::OnParamInfoChanged);
    OnParamInfoChanged();
}

void CBaseParamTextViewer::OnParamInfoChanged() {
    converter_.GetInfo().Assign(param_->GetInfo());
    const bool isWhole = param_->GetInfo().GetType() != Objects::kContinuous;
    // `Update` runs even if the converter did not change, because a newly bound parameter may have
    // another value.
    WhileAlive([&] { converter_.SetWhole(isWhole); }, [&] { Update(); });
}

void CBaseParamTextViewer::Update() {
    Core::CCharString text;
    converter_.ValueToText(param_->GetValue(), text);
    // Two values that format to the same text cause no event.
    if (Core::Change(text_, text)) NotifyTextChanged();
}

}  // namespace Orvel::DataModel::Controls
