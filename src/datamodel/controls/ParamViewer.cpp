/*
 * Computes the position from the parameter's value and the view settings, and again when either
 * changes.
 */
#include "datamodel/controls/ParamViewer.h"

#include "core/Change.h"

namespace Orvel::DataModel::Controls {

CBaseParamViewer::CBaseParamViewer(IConstCaptureParam& param)
    : CParamViewerConfig(param.GetInfo()),
      param_(&param),
      configChanged_(GetChangedEventProvider(), this, &CBaseParamViewer::UpdatePosition) {
    Bind(param);
}

void CBaseParamViewer::Bind(IConstCaptureParam& param) {
    param_ = &param;
    paramListener_.emplace(param, this, &CBaseParamViewer::Update,
                           &CBaseParamViewer::OnBeginCapture, &CBaseParamViewer::OnEndCapture);
    // The new number may already be in a gesture, or the old one may have left one open, so the
    // state is copied first.
    WhileAlive(
        [&] { param.IsCaptured() ? paramCapture_.BeginCapture() : paramCapture_.EndCapture(); },
        [&] { SetParamInfo(param_->GetInfo()); }, [&] { UpdatePosition(); });
}

void CBaseParamViewer::UpdatePosition() {
    // Clipping comes before the comparison: with zoom 2 and offset 0, scale points 0.6 and 0.9
    // both give 1, so a move between them fires nothing.
    if (Core::Change(position_, ValueToViewPosition(param_->GetValue(), true))) {
        positionChanged_.Notify();
    }
}

}  // namespace Orvel::DataModel::Controls
