#include "datamodel/controls/ParamTextControl.h"

#include <algorithm>
#include <utility>

namespace Orvel::DataModel::Controls {

void CParamTextControl::Connect(ICaptureParam& param) {
    EndCapture();
    param_ = &param;
    Bind(param);
}

void CParamTextControl::BeginCapture() {
    if (!std::exchange(inGesture_, true)) param_->BeginCapture();
}

void CParamTextControl::EndCapture() {
    if (std::exchange(inGesture_, false)) param_->EndCapture();
}

void CParamTextControl::SetValue(const char* text) {
    StoreText(text);
    const Objects::IConstParamInfo& info = param_->GetInfo();
    const Objects::IParamValueToText* const converter = info.GetValueToText();
    double value;
    if (converter && converter->TextToValue(GetValue(), value)) {
        param_->SetValue(value > info.GetMin() ? std::min(value, info.GetMax()) : info.GetMin());
    }
    NotifyTextChanged();
    Update();
}

}  // namespace Orvel::DataModel::Controls
