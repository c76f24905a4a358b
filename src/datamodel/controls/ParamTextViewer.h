/*
 * Shows a parameter as text and passes on its gestures. `Bind` attaches the listeners and
 * refreshes the converter and the text. After that, changes reach `Update`, which stores the new
 * text and fires `textChanged_` if it differs. A derived control that puts typed text in place
 * with `StoreText` calls `NotifyTextChanged` itself.
 */
#pragma once

#include "core/Connect.h"
#include "core/Update.h"
#include "core/system/AliveMark.h"
#include "datamodel/capture/CaptureListener.h"
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/objects/ParamDataToText.h"

#include <optional>

namespace Orvel::DataModel::Controls {

/// A number as text. Its capture reports the gestures on the number.
class IParamTextViewer : public virtual TIConstCaptureValue<const char*> {
public:
    virtual IConstCaptureParam& GetParam() const = 0;
};

/// Listeners may destroy this object.
class CBaseParamTextViewer : public virtual IParamTextViewer,
                             public virtual Core::IUpdate,
                             protected System::CAliveMark {
public:
    /// Never null.
    const char* GetValue() const override { return text_.GetString(); }
    Core::IEventProvider& GetValueChangedEventProvider() override { return textChanged_; }
    Core::IEventProvider& GetBeginCaptureEventProvider() override { return captureBegun_; }
    Core::IEventProvider& GetEndCaptureEventProvider() override { return captureEnded_; }
    // Asks the parameter, so a gesture that began through another widget counts too.
    bool IsCaptured() const override { return param_->IsCaptured(); }
    IConstCaptureParam& GetParam() const override { return *param_; }

    /// Converts the number to text. Its descriptor is a copy of the parameter's.
    Objects::CParamDataToText& GetConverter() { return converter_; }
    void Update() override;

protected:
    explicit CBaseParamTextViewer(IConstCaptureParam& param);

    // Can be called again to switch to another parameter; the new listeners replace the old ones.
    void Bind(IConstCaptureParam& param);
    /// Shows the text until the next `Update`, without an event.
    void StoreText(const char* text) { text_ = text; }
    void NotifyTextChanged() { textChanged_.Notify(); }

private:
    using TListener = Core::TListener<CBaseParamTextViewer>;

    void OnParamInfoChanged();
    void OnBeginCapture() { captureBegun_.Notify(); }
    void OnEndCapture() { captureEnded_.Notify(); }

    Objects::CParamDataToText converter_;
    Core::CCharString text_;
    // Borrowed, so it must live until this object is destroyed or bound to another parameter.
    IConstCaptureParam* param_ = nullptr;
    Core::CEventProvider textChanged_;
    Core::CEventProvider captureBegun_;
    Core::CEventProvider captureEnded_;
    // The listeners are declared last, so they are destroyed before the converter, the text and
    // the events that their handlers use.
    std::optional<TListener> converterChanged_;
    std::optional<TCaptureListener<CBaseParamTextViewer>> paramListener_;
    std::optional<TListener> infoChanged_;
};

// Makes rebinding public for a viewer that does not change the parameter.
class CParamTextViewer : public CBaseParamTextViewer,
                         public virtual Core::TIConnect<IConstCaptureParam> {
public:
    explicit CParamTextViewer(IConstCaptureParam& param) : CBaseParamTextViewer(param) {}

    void Connect(IConstCaptureParam& param) override { Bind(param); }
};

}  // namespace Orvel::DataModel::Controls
