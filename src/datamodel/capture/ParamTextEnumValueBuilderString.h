#pragma once

#include "datamodel/capture/CaptureString.h"
#include "datamodel/objects/EnumToText.h"
#include "datamodel/objects/ParamInfo.h"

namespace Orvel::DataModel::Objects {

/// The names of a parameter's values, separated by ';', beginning with the name of the minimum.
/// Writing this text sets the names in the parameter, which must outlive this object.
class CParamTextEnumValueBuilderString : public CCaptureString {
public:
    explicit CParamTextEnumValueBuilderString(IParamInfo& param) : param_(param) {}

    void SetText(const char* text) override {
        CCaptureString::SetText(text);
        const int first = CEnumToText::RoundValue(param_.GetMin());
        param_.SetValueToText(new CEnumToText(GetValue(), first), Core::kOwned);
    }

private:
    IParamInfo& param_;
};

}  // namespace Orvel::DataModel::Objects
