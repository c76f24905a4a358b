/*
 * Turns typed text into a parameter value, then replaces the text by the formatted value.
 */
#include "datamodel/controls/ParamTextControl.h"

#include <algorithm>

namespace Orvel::DataModel::Controls {

void CParamTextControl::Connect(ICaptureParam& param) {
    param_ = &param;
    // Ending the gesture may call a listener that connects yet another parameter, so `param_` is
    // read afterwards instead of `param`.
    WhileAlive([&] { EndCapture(); }, [&] { Bind(*param_); });
}

void CParamTextControl::SetValue(const char* text) {
    StoreText(text);
    const Objects::IConstParamInfo& info = param_->GetInfo();
    const Objects::IParamValueToText* const converter = info.GetValueToText();
    double value;
    WhileAlive(
        [&] {
            if (!converter || !converter->TextToValue(GetValue(), value)) return;
            value *= GetConverter().GetTypedScale(GetValue());
            // The comparison is false for NaN, which therefore becomes the minimum.
            param_->SetValue(value > info.GetMin() ? std::min(value, info.GetMax())
                                                   : info.GetMin());
        },
        [&] { NotifyTextChanged(); }, [&] { Update(); });
}

}  // namespace Orvel::DataModel::Controls
