/*
 * Presents a text that belongs to another object, and lets that object be exchanged while
 * listeners stay registered here. Reads go straight to the connected string. Its change events are
 * passed on through the viewer's own event, so a listener need not know which string is connected.
 * The control adds writing and the capture of its string.
 */
#pragma once

#include "core/Connect.h"
#include "core/Listener.h"
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/controls/ControlCapture.h"

#include <optional>

namespace Orvel::DataModel::Controls {

/// Presents the text of an `IConstCaptureString`, and can be connected to another one. Its capture
/// reports only gestures on this object.
class CBaseStringViewer : public virtual Core::CConstCapture, public virtual IConstCaptureString {
public:
    const char* GetValue() const override { return string_->GetValue(); }
    const Objects::IConstStringInfo& GetInfo() const override { return string_->GetInfo(); }
    Core::IEventProvider& GetValueChangedEventProvider() override { return valueChanged_; }

protected:
    // Sends no event, since nobody can be registered yet.
    explicit CBaseStringViewer(IConstCaptureString& string) { Listen(string); }

    /// Connects to another text, and notifies if its value is different.
    void Bind(IConstCaptureString& string);

private:
    void Listen(IConstCaptureString& string);
    void OnValueChanged() { valueChanged_.Notify(); }

    // Not owned. It must stay valid while connected, as the getters use it without a check.
    IConstCaptureString* string_ = nullptr;
    Core::CEventProvider valueChanged_;
    // Declared after `valueChanged_`, so the listener is destroyed before the event it fires.
    std::optional<Core::TListener<CBaseStringViewer>> stringChanged_;
};

class CStringViewer : public CBaseStringViewer,
                      public virtual Core::TIConnect<IConstCaptureString> {
public:
    explicit CStringViewer(IConstCaptureString& string) : CBaseStringViewer(string) {}

    void Connect(IConstCaptureString& string) override { Bind(string); }
};

class CStringControl : public CBaseStringViewer,
                       public CControlCapture,
                       public virtual ICaptureString,
                       public virtual Core::TIConnect<ICaptureString> {
public:
    explicit CStringControl(ICaptureString& string)
        : CBaseStringViewer(string), CControlCapture(string), string_(&string) {}
    ~CStringControl() override { CStringControl::EndCapture(); }

    void Connect(ICaptureString& string) override;

    // Does not notify here: the viewer's event follows when the string reports its change.
    void SetValue(const char* text) override { string_->SetValue(text); }

private:
    // The base has its own `string_`, but only with the const interface, which cannot set a value.
    ICaptureString* string_;
};

}  // namespace Orvel::DataModel::Controls
