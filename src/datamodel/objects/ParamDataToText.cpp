#include "datamodel/objects/ParamDataToText.h"

#include "core/TextUtilities.h"
#include "datamodel/objects/ParamValues.h"

#include <algorithm>
#include <cstring>

namespace Orvel::DataModel::Objects {

namespace {

/// The two words after the first number of a text; "" for a missing one.
struct CWordsBehindNumber {
    std::string_view first;
    std::string_view second;
};

CWordsBehindNumber FindWords(const char* text) {
    double number;
    text += std::strcspn(text, "0123456789");
    text += CoreUtilities::ParseDouble(text, number);
    const char* const first = text + std::strspn(text, " ");
    const char* const end = first + std::strcspn(first, " ");
    const char* const second = end + std::strspn(end, " ");
    return {{first, end}, {second, std::strcspn(second, " ")}};
}

/// Whether a typed text ends with a unit. Units of several letters match in any case, as in "khz".
/// Single letters do not, since "m" and "M" are also prefixes.
bool EndsWithUnit(std::string_view text, std::string_view unit) {
    if (unit.empty() || text.size() < unit.size()) return false;
    const auto isSame = [&](char a, char b) {
        const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c; };
        return a == b || (unit.size() > 1 && lower(a) == lower(b));
    };
    return std::ranges::equal(text.substr(text.size() - unit.size()), unit, isSame);
}

}  // namespace

bool CParamDataToText::TextToValue(const char* text, double& value) const {
    return ParseParamValue(text, value, info_.GetType());
}

double CParamDataToText::GetTypedScale(const char* text) const {
    // Other converters show names, not numbers.
    const auto* const own = dynamic_cast<const CParamValueToText*>(info_.GetValueToText());
    if (!own || !(HasMetricPrefix() || own->HasMetricPrefix())) return 1.0;
    Core::CCharString zero;  // shows what the template adds: 0 has no prefix
    ValueToText(0.0, zero);
    const Core::CCharString unit(info_.GetUnit());
    auto [prefix, next] = FindWords(text);
    for (const std::string_view known :
         {FindWords(zero.GetString()).first, std::string_view(unit.GetString())}) {
        const bool isNext = next.size() == known.size() && EndsWithUnit(next, known);
        if (isNext || !EndsWithUnit(prefix, known)) continue;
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
