#include "datamodel/objects/ParamDataToText.h"

#include "core/TextUtilities.h"
#include "datamodel/objects/ParamValues.h"

#include <algorithm>
#include <cstring>

namespace Orvel::DataModel::Objects {

namespace {

/// The words behind the first number of a text.
class CWordsBehindNumber {
public:
    explicit CWordsBehindNumber(const char* text) {
        double number;
        text += std::strcspn(text, "0123456789");
        rest_ = text + CoreUtilities::ParseDouble(text, number);
    }

    /// "" at the end.
    std::string_view TakeNext() {
        rest_.remove_prefix(std::min(rest_.find_first_not_of(' '), rest_.size()));
        const std::string_view word = rest_.substr(0, rest_.find(' '));
        rest_.remove_prefix(word.size());
        return word;
    }

private:
    std::string_view rest_;
};

}  // namespace

bool CParamDataToText::TextToValue(const char* text, double& value) const {
    return ParseParamValue(text, value, info_.GetType());
}

double CParamDataToText::GetTypedScale(const char* text) const {
    // Other converters read names.
    const auto* const own = dynamic_cast<const CParamValueToText*>(info_.GetValueToText());
    if (!own || !(HasMetricPrefix() || own->HasMetricPrefix())) return 1.0;
    Core::CCharString zero;  // which has no prefix
    ValueToText(0.0, zero);
    const Core::CCharString unit(info_.GetUnit());
    CWordsBehindNumber words(text);
    std::string_view prefix = words.TakeNext();
    const std::string_view next = words.TakeNext();
    for (const std::string_view known :
         {CWordsBehindNumber(zero.GetString()).TakeNext(), std::string_view(unit.GetString())}) {
        if (known.empty() || next == known || !prefix.ends_with(known)) continue;
        prefix.remove_suffix(known.size());
        break;
    }
    return GetPrefixScale(prefix);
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
