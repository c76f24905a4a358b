#pragma once

#include "core/CharString.h"
#include "core/EventProvider.h"

#include <string_view>

#include <memory>

namespace Orvel::DataModel::Objects {

/// Turns a parameter's value into text and a typed text back into a value.
class IParamValueToText {
public:
    virtual ~IParamValueToText() = default;

    virtual void ValueToText(double value, Core::CCharString& text) const = 0;
    /// False when the text says no value; the value then stays.
    virtual bool TextToValue(const char* text, double& value) const = 0;
    virtual std::unique_ptr<IParamValueToText> Clone() const = 0;
};

/// Prints the value into a template, in which "{value}" stands for the number and "{{" for a brace.
class CParamValueToText : public virtual IParamValueToText {
public:
    /// A format that is not safe for one number counts as "%.2f".
    CParamValueToText(const char* format, bool metricPrefix, const char* textTemplate);
    CParamValueToText(const char* format, const char* textTemplate)
        : CParamValueToText(format, false, textTemplate) {}
    CParamValueToText(const CParamValueToText& other);

    void SetTemplate(const char* textTemplate);
    /// Does nothing when the format is not safe for one number.
    void SetFormat(const char* format);
    /// Writes no decimals, unless a format was set or a prefix scales the number.
    void SetWhole(bool isWhole);
    /// Scales the number and gives it a letter, such as 1.5k.
    void SetMetricPrefix(bool on);
    /// Below 1 nothing is rounded.
    void SetSignificantDigits(int digits);
    /// Fires when one of these settings changed.
    Core::IEventProvider& GetChangedEventProvider() { return changed_; }

    void ValueToText(double value, Core::CCharString& text) const override;
    bool TextToValue(const char* text, double& value) const override;
    /// Whether a letter may scale the numbers, as in 1.5k. `TextToValue` ignores it.
    bool HasMetricPrefix() const;
    std::unique_ptr<IParamValueToText> Clone() const override {
        return std::make_unique<CParamValueToText>(*this);
    }

protected:
    /// 1000 for "k" and "K", and 1 for what is no prefix.
    static double GetPrefixScale(std::string_view prefix);
    /// Appends what stands for a field, braces included; false for one that is unknown.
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
