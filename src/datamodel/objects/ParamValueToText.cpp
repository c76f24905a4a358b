/*
 * Fills a template with a formatted number, and reads typed text back as a plain number.
 * ValueToText splits the template and passes each field in braces to the virtual AppendField,
 * through which derived classes add fields. FormatNumber then rounds, picks a metric prefix and
 * prints, in that order. Setters notify only if a setting changes.
 */
#include "datamodel/objects/ParamValueToText.h"

#include "core/Change.h"
#include "core/Numbers.h"
#include "core/TextUtilities.h"
#include "datamodel/objects/NumberFormat.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/ParamValues.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace Orvel::DataModel::Objects {

namespace {

// Neighbours differ by a factor of 1000, and kNoPrefix is the index of the empty prefix. The index
// minus kNoPrefix is therefore the power of 1000, so both must change together.
constexpr const char* kPrefixes[] = {"n", "\u00B5", "m", "", "k", "M", "G", "T"};
constexpr int kNoPrefix = 3;

/// Divides a number by a power of 1000 and returns the metric prefix for that power.
const char* ScaleToPrefix(double& value) {
    // 1500 gives 3 / 3 = 1, so it becomes 1.5 with "k". The integer division drops the remainder:
    // 0.05 stays as it is.
    const int thousands = Core::ToInt(std::log10(value)) / 3;
    const int row = thousands + kNoPrefix;
    // Returns before scaling, so a number beyond the table is printed in full.
    if (row < 0 || row >= static_cast<int>(std::size(kPrefixes))) return "";
    value *= std::pow(10.0F, static_cast<float>(-3 * thousands));
    return kPrefixes[row];
}

}  // namespace

CParamValueToText::CParamValueToText(const char* format, bool metricPrefix,
                                     const char* textTemplate)
    : template_(textTemplate), metricPrefix_(metricPrefix) {
    // Leaves hasOwnFormat_ unset, so SetWhole can still override a format given here.
    if (IsNumberFormat(format)) format_ = format;
}

// The event provider is not copied, so the copy starts with its own.
CParamValueToText::CParamValueToText(const CParamValueToText& other)
    : template_(other.template_),
      format_(other.format_),
      hasOwnFormat_(other.hasOwnFormat_),
      isWhole_(other.isWhole_),
      metricPrefix_(other.metricPrefix_),
      significantDigits_(other.significantDigits_) {}

void CParamValueToText::SetTemplate(const char* textTemplate) {
    if (Core::Change(template_, textTemplate)) changed_.Notify();
}

void CParamValueToText::SetFormat(const char* format) {
    if (!IsNumberFormat(format)) return;
    // The first call can change the output even if the format stays the same, because an explicit
    // format overrides whole numbers.
    const bool isFirst = Core::Change(hasOwnFormat_, true);
    if (Core::Change(format_, format) || (isFirst && isWhole_)) changed_.Notify();
}

void CParamValueToText::SetWhole(bool isWhole) {
    if (Core::Change(isWhole_, isWhole)) changed_.Notify();
}

void CParamValueToText::SetMetricPrefix(bool on) {
    if (Core::Change(metricPrefix_, on)) changed_.Notify();
}

void CParamValueToText::SetSignificantDigits(int digits) {
    if (Core::Change(significantDigits_, digits)) changed_.Notify();
}

void CParamValueToText::ValueToText(double value, Core::CCharString& text) const {
    Core::CCharString result;
    const auto append = [&result](std::string_view part) {
        result.AppendChars(part.data(), static_cast<int>(part.size()));
    };
    // One pass, so that braces in the text of a field are not taken for another field.
    std::string_view rest = template_.GetString();
    for (std::size_t brace; (brace = rest.find('{')) != rest.npos;) {
        append(rest.substr(0, brace));
        rest.remove_prefix(brace);
        // With "%.2f", the template "{{{value}}" shows 5 as "{5.00}": the first two braces give
        // one, and the last is plain text.
        if (rest.starts_with("{{")) {
            append("{");
            rest.remove_prefix(2);
            continue;
        }
        const std::size_t end = rest.find('}');
        // A brace that is never closed is plain text, appended after the loop.
        if (end == rest.npos) break;
        const std::string_view field = rest.substr(0, end + 1);
        // An unknown field stays visible in the result, braces included.
        if (!AppendField(field, value, result)) append(field);
        rest.remove_prefix(field.size());
    }
    append(rest);
    text = result;
}

bool CParamValueToText::TextToValue(const char* text, double& value) const {
    return ParseParamValue(text, value, kContinuous);
}

bool CParamValueToText::HasMetricPrefix() const {
    return metricPrefix_ && template_.Count("{value}") > 0;
}

double CParamValueToText::GetPrefixScale(std::string_view prefix) {
    if (prefix == "K") prefix = "k";
    const auto row = std::ranges::find(kPrefixes, prefix) - kPrefixes;
    // An unknown prefix yields the index past the end, and so 1. The empty prefix also gives 1, as
    // 1000 to the power of 0.
    return row < std::ssize(kPrefixes) ? std::pow(1000.0, row - kNoPrefix) : 1.0;
}

bool CParamValueToText::AppendField(std::string_view field, double value,
                                    Core::CCharString& text) const {
    if (field != "{value}") return false;
    FormatNumber(value, text);
    return true;
}

void CParamValueToText::FormatNumber(double value, Core::CCharString& text) const {
    // Rounding comes before the choice of the prefix: 999.96 with three digits becomes 1000, and
    // then 1 with "k".
    if (significantDigits_ > 0) value = RoundToDigits(value, significantDigits_);
    const char* const prefix = metricPrefix_ ? ScaleToPrefix(value) : "";
    const bool isWhole = isWhole_ && !hasOwnFormat_ && !*prefix;
    // Large enough for any format that IsNumberFormat accepts: a sign, 309 digits, a point and 99
    // decimals make 410 characters.
    char number[512];
    const auto print = [&] {
        const char* const format = isWhole ? "%.0f" : format_.GetString();
        CoreUtilities::PrintDouble(number, sizeof number, format, value);
    };
    print();
    // A small negative number can be rounded to "-0".
    if (std::isfinite(value) && std::signbit(value) && !std::strpbrk(number, "123456789")) {
        // The test for a finite number spares negative infinity, whose text has no digits either.
        value = 0.0;
        print();
    }
    text.Append(number, false);
    text.Append(prefix, false);
}

}  // namespace Orvel::DataModel::Objects
