#pragma once

#include "core/CharString.h"
#include "core/TextUtilities.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/StringInfo.h"

namespace Orvel::DataModel::Objects {

/// A text that other code can only read.
class CConstCaptureString : public TDescribedValue<IConstCaptureString, CStringInfo> {
public:
    explicit CConstCaptureString(const char* text) : text_(text) {}

    /// Never null.
    const char* GetValue() const override { return text_.GetString(); }

protected:
    void StoreText(const char* text) { text_.Assign(text, true); }

private:
    Core::CCharString text_;
};

/// A text that can be changed. Null counts as an empty text. Writing an equal text does not notify.
class CCaptureString : public CConstCaptureString,
                       public Core::CCapture,
                       public virtual ICaptureString {
public:
    CCaptureString() : CConstCaptureString(nullptr) {}

    void SetValue(const char* text) override {
        if (CoreUtilities::StringEquals(text ? text : "", GetValue())) return;
        SetText(text);
        NotifyValueChanged();
    }
    /// Stores a copy of the text without an event.
    virtual void SetText(const char* text) { StoreText(text); }
};

}  // namespace Orvel::DataModel::Objects
