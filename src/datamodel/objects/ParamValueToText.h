#pragma once

namespace Orvel::Core {
class CCharString;
}

namespace Orvel::DataModel::Objects {

/// Turns a parameter's value into text and a typed text back into a value.
class IParamValueToText {
public:
    virtual ~IParamValueToText() = default;

    virtual void ValueToText(double value, Core::CCharString& text) const = 0;
    /// False when the text says no value; the value then stays.
    virtual bool TextToValue(const char* text, double& value) const = 0;
    virtual IParamValueToText* Clone() const = 0;
};

}  // namespace Orvel::DataModel::Objects
