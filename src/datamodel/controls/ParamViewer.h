#pragma once

#include "core/Capture.h"
#include "core/Connect.h"
#include "core/Update.h"
#include "datamodel/capture/CaptureListener.h"
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/controls/ParamViewerConfig.h"

namespace Orvel::DataModel::Controls {

/// Converts a number to a position in a widget. Its own capture reports only gestures on this
/// widget.
class IParamViewer : public virtual Core::IConstCapture, public virtual IParamViewerConfig {
public:
    virtual IConstCaptureParam& GetParam() const = 0;
    /// Always in [0, 1].
    virtual double GetPosition() const = 0;
    /// Every gesture on the number, also those on other widgets.
    virtual Core::IConstCapture& GetParamCapture() = 0;
    virtual Core::IEventProvider& GetPositionChangedEventProvider() = 0;
};

/// The common base of the viewers and controls of numbers. Before the number is destroyed, they
/// must be destroyed or connected to another number.
class CBaseParamViewer : public CParamViewerConfig,
                         public virtual Core::CConstCapture,
                         public virtual IParamViewer,
                         public virtual Core::IUpdate {
public:
    IConstCaptureParam& GetParam() const override { return *param_; }
    double GetPosition() const override { return position_; }
    Core::IConstCapture& GetParamCapture() override { return paramCapture_; }
    Core::IEventProvider& GetPositionChangedEventProvider() override { return positionChanged_; }
    void Update() override { UpdatePosition(); }

protected:
    explicit CBaseParamViewer(IConstCaptureParam& param);

    void Bind(IConstCaptureParam& param);
    virtual void UpdatePosition();

private:
    void OnBeginCapture() { paramCapture_.BeginCapture(); }
    void OnEndCapture() { paramCapture_.EndCapture(); }

    IConstCaptureParam* param_ = nullptr;
    Core::CCapture paramCapture_;  // follows the parameter's capture
    double position_ = 0.0;
    Core::CEventProvider positionChanged_;
    Core::TListener<CBaseParamViewer> configChanged_;
    std::optional<TCaptureListener<CBaseParamViewer>> paramListener_;
};

class CParamViewer : public CBaseParamViewer, public virtual Core::TIConnect<IConstCaptureParam> {
public:
    explicit CParamViewer(IConstCaptureParam& param) : CBaseParamViewer(param) {}

    void Connect(IConstCaptureParam& param) override { Bind(param); }
};

}  // namespace Orvel::DataModel::Controls
