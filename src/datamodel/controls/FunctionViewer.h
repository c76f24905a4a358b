/*
 * Gathers the events of an object and of its axis configurations into the viewer's own events. A
 * change of the object arrives at `Update` and fires `changed_`. A change of an axis arrives at
 * `OnDisplayChanged`, which fires `displayChanged_`, then `changed_`. The constructor creates the
 * axes before it calls `Bind`, and derived classes call `Bind` again to switch to another object.
 * `Bind` and `OnDisplayChanged` check between their steps that the viewer is still alive.
 */
#pragma once

#include "core/Capture.h"
#include "core/Connect.h"
#include "core/Update.h"
#include "core/system/AliveMark.h"
#include "datamodel/capture/CaptureListener.h"
#include "datamodel/controls/ParamViewerConfig.h"

#include <array>
#include <optional>

namespace Orvel::DataModel::Controls {

/// The common base of the viewers of curves and surfaces: a configuration for each axis, and the
/// events for all changes. TViewer is the interface, TObject the type of the value. Listeners may
/// destroy the viewer.
template <class TViewer, class TObject, int kAxes>
class TFunctionViewer : public virtual TViewer,
                        public virtual Core::IUpdate,
                        public virtual Core::TIConnect<TObject>,
                        protected System::CAliveMark {
public:
    Core::IEventProvider& GetBeginCaptureEventProvider() override { return captureBegun_; }
    Core::IEventProvider& GetEndCaptureEventProvider() override { return captureEnded_; }
    bool IsCaptured() const override { return object_->IsCaptured(); }

    void ResetPositionsCounts() override {
        for (auto& axis : axes_) axis->config.ResetPositionsCount();
    }
    Core::IEventProvider& GetChangedEventProvider() override { return changed_; }
    Core::IEventProvider& GetDisplayChangedEventProvider() override { return displayChanged_; }
    Core::IEventProvider& GetZoomChangedEventProvider() override { return zoomChanged_; }
    void Update() override { changed_.Notify(); }

protected:
    using CAxesInfo = std::array<const Objects::IConstParamInfo*, kAxes>;

    TFunctionViewer(TObject& object, const CAxesInfo& infos) {
        // The axes must exist before `Bind`, which writes to their configurations.
        for (int i = 0; i < kAxes; ++i) axes_[i].emplace(*infos[i], *this);
        Bind(object, infos);
    }

    void Bind(TObject& object, const CAxesInfo& infos) {
        object_ = &object;
        // Replacing the listener also detaches the viewer from the previous object.
        objectListener_.emplace(object, this, &TFunctionViewer::Update,
                                &TFunctionViewer::OnBeginCapture, &TFunctionViewer::OnEndCapture);
        // `SetParamInfo` fires events that reach the viewer's listeners, and one of them may
        // destroy the viewer. The loop therefore checks this local mark before it touches `axes_`
        // again.
        const std::weak_ptr<void> alive = Watch();
        for (int i = 0; i < kAxes && !alive.expired(); ++i) {
            axes_[i]->config.SetParamInfo(*infos[i]);
        }
    }

    TObject& GetObject() const { return *object_; }
    CParamViewerConfig& GetAxis(int index) { return axes_[index]->config; }
    const CParamViewerConfig& GetAxis(int index) const { return axes_[index]->config; }
    void OnDisplayChanged() {
        WhileAlive([&] { displayChanged_.Notify(); }, [&] { changed_.Notify(); });
    }

private:
    using TListener = Core::TListener<TFunctionViewer>;

    // The listeners take their providers from `config`, so it must stay the first member: it is
    // built before them and destroyed after them.
    struct CAxis {
        CAxis(const Objects::IConstParamInfo& info, TFunctionViewer& viewer)
            : config(info),
              changed(config.GetChangedEventProvider(), &viewer,
                      &TFunctionViewer::OnDisplayChanged),
              zoomChanged(config.GetZoomChangedEventProvider(), &viewer,
                          &TFunctionViewer::OnZoomChanged) {}

        CParamViewerConfig config;
        TListener changed;
        TListener zoomChanged;
    };

    // A zoom change arrives here first; the general event of the configuration follows and reaches
    // `OnDisplayChanged`.
    void OnZoomChanged() { zoomChanged_.Notify(); }
    void OnBeginCapture() { captureBegun_.Notify(); }
    void OnEndCapture() { captureEnded_.Notify(); }

    TObject* object_ = nullptr;
    Core::CEventProvider changed_;
    Core::CEventProvider displayChanged_;
    Core::CEventProvider zoomChanged_;
    Core::CEventProvider captureBegun_;
    Core::CEventProvider captureEnded_;
    // Optional because an axis cannot be built without a descriptor. Declared after the providers,
    // so that its listeners are destroyed before the events they forward to.
    std::array<std::optional<CAxis>, kAxes> axes_;
    std::optional<TCaptureListener<TFunctionViewer>> objectListener_;
};

}  // namespace Orvel::DataModel::Controls
