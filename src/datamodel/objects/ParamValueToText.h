#pragma once

#include "core/CharString.h"
#include "core/EventProvider.h"

#include <string_view>

#include <memory>

namespace Orvel::DataModel::Objects {

/// Converts a parameter's value to text, and a typed text to a value.
class IParamValueToText {
public:
    virtual ~IParamValueToText() = default;

    virtual void ValueToText(double value, Core::CCharString& text) const = 0;
    /// Returns false, and does not change `value`, if the text is not a valid value.
    virtual bool TextToValue(const char* text, double& value) const = 0;
    virtual std::unique_ptr<IParamValueToText> Clone() const = 0;
};

/// Prints the value into a template, in which "{value}" stands for the number and "{{" for a brace.
class CParamValueToText : public virtual IParamValueToText {
public:
    /// If `format` is not safe for one number (see `IsNumberFormat`), uses "%.2f".
    CParamValueToText(const char* format, bool metricPrefix, const char* textTemplate);
    CParamValueToText(const char* format, const char* textTemplate)
        : CParamValueToText(format, false, textTemplate) {}
    CParamValueToText(const CParamValueToText& other);

    void SetTemplate(const char* textTemplate);
    /// Does nothing if the format is not safe for one number.
    void SetFormat(const char* format);
    /// If `isWhole` is set, numbers have no decimals, unless a format was set or a prefix scales
    /// the number.
    void SetWhole(bool isWhole);
    /// Scales the number and adds a metric prefix, as in 1.5k.
    void SetMetricPrefix(bool on);
    /// If `digits` is below 1, numbers are not rounded.
    void SetSignificantDigits(int digits);
    /// Fires after a change of the settings above.
    Core::IEventProvider& GetChangedEventProvider() { return changed_; }

    void ValueToText(double value, Core::CCharString& text) const override;
    bool TextToValue(const char* text, double& value) const override;
    /// Whether numbers can have a metric prefix, as in 1.5k. `TextToValue` ignores the prefix.
    bool HasMetricPrefix() const;
    std::unique_ptr<IParamValueToText> Clone() const override {
        return std::make_unique<CParamValueToText>(*this);
    }

protected:
    /// Returns the factor of a metric prefix: 1000 for "k" and "K". Returns 1 if the text is not a
    /// prefix.
    static double GetPrefixScale(std::string_view prefix);
    /// Appends the text for a field, such as "{value}". Returns false if the field is unknown.
    virtual bool AppendField(std::string_view field, double value, Core::CCharString& text) const;
    void FormatNumber(double value, Core::CCharString& text) const;

private:
    Core::CCharString template_;
    Core::CCharString format_ = "%.2f";
    bool hasOwnFormat_ = false;
    bool isWhole_ = false;
    bool metricPrefix_;
    int significantDigits_ = -1;
    Core::CEventProvider changed_;
};

}  // namespace Orvel::DataModel::Objects
