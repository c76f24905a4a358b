#include "datamodel/objects/ParamDataToText.h"

#include "datamodel/objects/ParamValues.h"

namespace Orvel::DataModel::Objects {

bool CParamDataToText::TextToValue(const char* text, double& value) const {
    return ParseParamValue(text, value, info_.GetType());
}

bool CParamDataToText::HasMetricPrefix() const {
    const IParamValueToText* const own = info_.GetValueToText();
    return CParamValueToText::HasMetricPrefix() || (own && own->HasMetricPrefix());
}

bool CParamDataToText::AppendField(std::string_view field, double value,
                                   Core::CCharString& text) const {
    if (field == "{unit}") {
        text.Append(info_.GetUnit(), false);
    } else if (field == "{min}") {
        FormatNumber(info_.GetMin(), text);
    } else if (field == "{max}") {
        FormatNumber(info_.GetMax(), text);
    } else if (field == "{default}") {
        FormatNumber(info_.GetDefault(), text);
    } else if (field == "{comment}") {
        text.Append(info_.GetComment(), false);
    } else if (field == "{name}") {
        text.Append(info_.GetName(), false);
    } else if (field == "{text_value}") {
        Core::CCharString own;
        if (const IParamValueToText* converter = info_.GetValueToText()) {
            converter->ValueToText(value, own);
        }
        text.AppendString(own);
    } else {
        return CParamValueToText::AppendField(field, value, text);
    }
    return true;
}

}  // namespace Orvel::DataModel::Objects
