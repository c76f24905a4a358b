#pragma once

#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/ParamValueToText.h"

namespace Orvel::DataModel::Objects {

/// A converter whose template can also contain fields of a parameter's descriptor: "{unit}",
/// "{min}", "{max}", "{default}", "{comment}" and "{name}". "{text_value}" is the text from the
/// parameter's own converter. Copies start with an empty descriptor.
class CParamDataToText : public CParamValueToText {
public:
    CParamDataToText() : CParamValueToText("%.1f", "{text_value} {unit}") {}
    CParamDataToText(const CParamDataToText& other) : CParamValueToText(other) {}

    /// The descriptor for the fields. The owner must update it when the parameter's descriptor
    /// changes.
    CParamInfo& GetInfo() { return info_; }

    bool TextToValue(const char* text, double& value) const override;
    /// Returns the factor for the metric prefix of a typed number: 1000 for "1.6k Hz". The "m" of
    /// "5m" is not a prefix if it is the unit, or if the template adds it to every number.
    double GetTypedScale(const char* text) const;
    std::unique_ptr<IParamValueToText> Clone() const override {
        return std::make_unique<CParamDataToText>(*this);
    }

protected:
    bool AppendField(std::string_view field, double value, Core::CCharString& text) const override;

private:
    CParamInfo info_;
};

}  // namespace Orvel::DataModel::Objects
