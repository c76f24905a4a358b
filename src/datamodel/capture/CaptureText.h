#pragma once

#include "core/CharString.h"
#include "datamodel/capture/CaptureValue.h"

namespace Orvel::DataModel {

/// A text without a descriptor, such as a tooltip. Every write notifies, even if the text is equal.
class CCaptureText : public Core::CCapture, public virtual TICaptureValue<const char*> {
public:
    explicit CCaptureText(const char* text) : text_(text) {}

    /// Never null.
    const char* GetValue() const override { return text_.GetString(); }
    void SetValue(const char* text) override {
        text_.Assign(text, true);
        valueChanged_.Notify();
    }
    Core::IEventProvider& GetValueChangedEventProvider() override { return valueChanged_; }

private:
    Core::CCharString text_;
    Core::CEventProvider valueChanged_;
};

}  // namespace Orvel::DataModel
