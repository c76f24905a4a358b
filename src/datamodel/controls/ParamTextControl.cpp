#include "datamodel/controls/ParamTextControl.h"

#include <algorithm>

namespace Orvel::DataModel::Controls {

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
