#include "datamodel/objects/EnumToText.h"

#include "core/Numbers.h"
#include "core/TextUtilities.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/ParamValues.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace Orvel::DataModel::Objects {

namespace {

std::string_view WithoutBlanksAtEnd(std::string_view text) {
    return text.substr(0, text.find_last_not_of(' ') + 1);
}

}  // namespace

void CEnumToText::SetNames(const char* names, int first) {
    const Core::CCharString text(names);
    names_.clear();
    CoreUtilities::CCharStringTokenizer tokenizer(text);
    for (tokenizer.MoveToBegin(); !tokenizer.IsAtEnd(); tokenizer.MoveNext()) {
        names_.push_back(tokenizer.GetCurrent());
    }
    first_ = first;
}

int CEnumToText::RoundValue(double value) { return Core::ToInt(value < 0.0 ? value : value + 0.5); }

void CEnumToText::ValueToText(double value, Core::CCharString& text) const {
    const long long index = static_cast<long long>(RoundValue(value)) - first_;
    const bool isNamed = std::isfinite(value) && index >= 0 && index < std::ssize(names_);
    text = isNamed ? names_[index].GetString() : "Out Of Bounds";
}

std::vector<Core::CCharString>::const_iterator CEnumToText::FindNumber(
    std::string_view text) const {
    static constexpr char kNumber[] = "0123456789.";
    const std::string_view number = text.substr(0, text.find_first_not_of(kNumber));
    if (number.empty()) return names_.end();
    return std::ranges::find_if(names_, [=](const Core::CCharString& name) {
        const std::string_view known = name.GetString();
        return known.substr(0, known.find_first_not_of(kNumber)) == number;
    });
}

bool CEnumToText::TextToValue(const char* text, double& value) const {
    if (!text) return false;
    // The text of an edit box can end with the space between the name and the unit.
    const auto name = std::ranges::find(
        names_, WithoutBlanksAtEnd(text),
        [](const Core::CCharString& known) { return WithoutBlanksAtEnd(known.GetString()); });
    const auto found = name == names_.end() ? FindNumber(text) : name;
    if (found == names_.end()) return ParseParamValue(text, value, kInteger);
    value = static_cast<double>(first_) + (found - names_.begin());
    return true;
}

}  // namespace Orvel::DataModel::Objects
