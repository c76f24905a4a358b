#include "datamodel/objects/EnumToText.h"

#include "core/Numbers.h"
#include "core/TextUtilities.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/ParamValues.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <string_view>

namespace Orvel::DataModel::Objects {

namespace {

std::string_view WithoutBlanksAtEnd(std::string_view text) {
    return text.substr(0, text.find_last_not_of(' ') + 1);
}

/// Returns whether the shorter text is the start of the longer one, ignoring blanks. Does not split
/// numbers: "1/1" is not the start of "1/12".
bool HaveSameStart(std::string a, std::string b) {
    for (std::string* const text : {&a, &b}) std::erase(*text, ' ');
    if (a.size() > b.size()) a.swap(b);
    const char next = b.c_str()[a.size()];
    return b.starts_with(a) && !(next >= '0' && next <= '9');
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

std::vector<Core::CCharString>::const_iterator CEnumToText::FindNumber(const char* text) const {
    double number = 0.0;
    if (CoreUtilities::ParseDouble(text, number) == 0) return names_.end();
    const auto hasNumber = [=](const Core::CCharString& name) {
        double known = 0.0;
        return CoreUtilities::ParseDouble(name.GetString(), known) > 0 && known == number;
    };
    // Several names may start with the same number, such as "1/3 octave" and "1/6 octave".
    const auto found = std::ranges::find_if(names_, [&](const Core::CCharString& name) {
        return hasNumber(name) && HaveSameStart(name.GetString(), text);
    });
    return found == names_.end() ? std::ranges::find_if(names_, hasNumber) : found;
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
