#pragma once

#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/ParamValueToText.h"

namespace Orvel::DataModel::Objects {

/// Also shows fields of a parameter's descriptor: "{unit}", "{min}", "{max}", "{default}",
/// "{comment}", "{name}", and as "{text_value}" what the parameter's own converter makes of the
/// value. Copies start with an empty descriptor.
class CParamDataToText : public CParamValueToText {
public:
    CParamDataToText() : CParamValueToText("%.1f", "{text_value} {unit}") {}
    CParamDataToText(const CParamDataToText& other) : CParamValueToText(other) {}

    /// Its owner keeps it in step with the parameter.
    CParamInfo& GetInfo() { return info_; }

    bool TextToValue(const char* text, double& value) const override;
    /// What the prefix of a typed number stands for: 1000 for "1.6k Hz". The "m" of "5m" is none
    /// when that is the unit, or stands behind all numbers as if it were.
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
