#pragma once

#include "core/CharString.h"
#include "datamodel/objects/ParamValueToText.h"

#include <vector>

namespace Orvel::DataModel::Objects {

/// Gives names to consecutive integers.
class CEnumToText : public virtual IParamValueToText {
public:
    CEnumToText(const char* names, int first) { SetNames(names, first); }

    /// Names are separated by ';'; `first` is the value of the first one.
    void SetNames(const char* names, int first);

    void ValueToText(double value, Core::CCharString& text) const override;
    /// Accepts a name, or the number with which a name starts: "24" for "24 dB". Any other integer
    /// is taken as the value itself, and its range is not checked. Ignores spaces at the end of
    /// names.
    bool TextToValue(const char* text, double& value) const override;
    std::unique_ptr<IParamValueToText> Clone() const override {
        return std::make_unique<CEnumToText>(*this);
    }

    /// Rounds a parameter's value to an integer. Negative values are truncated: -1.7 becomes -1.
    static int RoundValue(double value);

private:
    /// Returns the name that starts with the same number as `text`, or the end if there is none. Of
    /// several, returns the one that goes on like `text`, or else the first.
    std::vector<Core::CCharString>::const_iterator FindNumber(const char* text) const;

    std::vector<Core::CCharString> names_;
    int first_ = 0;
};

}  // namespace Orvel::DataModel::Objects
