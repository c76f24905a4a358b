/*
 * Holds the objects of one loaded skin together with the model behind them. Code that builds the
 * skin hands objects over through the `Add` functions: those passed as smart pointers are kept
 * alive here, while table rows and scene objects passed by reference are only recorded by address.
 * Each capture source gets a helper that turns its gestures into captures of the whole skin.
 * `CGUISkinWindow` listens to the resulting begin and end events to group value changes into undo
 * steps.
 */
#pragma once

#include "SkinEngine/SkinModel.h"
#include "SkinEngine/UI/SkinUI.h"
#include "core/Listener.h"
#include "gui/Object3D.h"

#include <map>
#include <memory>
#include <vector>

namespace Orvel::SkinEngine {

class CGUISkinData : public virtual ISkinUI {
public:
    /// The arguments are those of `CSkinModel`.
    CGUISkinData(System::ITimerProvider* timers, System::IThreadInvoker* invoker,
                 Core::IMessageLog* log)
        : model_(timers, invoker, log) {}
    // Runs while all members still exist, before their own destructors start.
    ~CGUISkinData() override { Clear(); }

    /// Destroys all objects of the skin.
    void Clear();

    // ISkinUI
    void AddFont(std::shared_ptr<void> font) override { fonts_.push_back(std::move(font)); }
    void AddWidget(std::unique_ptr<GUI::ICreatableWidget> widget) override {
        widgets_.push_back(std::move(widget));
    }
    void AddLightWidget(std::unique_ptr<GUI::ILightWidget> widget) override {
        lightWidgets_.push_back(std::move(widget));
    }
    void AddLayoutCell(std::unique_ptr<Layout::ILayoutCell> cell) override {
        layoutCells_.push_back(std::move(cell));
    }
    void AddTableRow(Layout::ITableLayoutRow& row) override { tableRows_.push_back(&row); }
    void AddSceneObject(GUI::OpenGL::I3DObject& object) override {
        sceneObjects_.push_back(&object);
    }
    void AddConnection(std::unique_ptr<Core::ICommand> connection) override {
        connections_.push_back(std::move(connection));
    }
    void AddCaptureSource(Core::IConstCapture& source) override {
        // Adding the same source twice makes two entries, so one gesture on it then opens two
        // nested captures. The helper is allocated separately because its listeners keep its
        // address.
        captureSources_.emplace(&source, std::make_unique<CCaptureSource>(*this, source));
    }
    void RemoveCaptureSource(Core::IConstCapture& source) override;
    int GetRefreshPriority() const override { return refreshPriority_; }
    void SetRefreshPriority(int priority) override { refreshPriority_ = priority; }
    CSkinModel& GetSkinModel() override { return model_; }
    const CSkinModel& GetSkinModel() const { return model_; }

    // IDisconnect
    void Disconnect() override;

    // ICapture. Captures can be nested.
    void BeginCapture() override;
    void EndCapture() override;
    bool IsCaptured() const override { return captures_ > 0; }
    Core::IEventProvider& GetBeginCaptureEventProvider() override { return captureBegun_; }
    Core::IEventProvider& GetEndCaptureEventProvider() override { return captureEnded_; }

    const std::vector<std::unique_ptr<GUI::ICreatableWidget>>& GetWidgets() const {
        return widgets_;
    }

private:
    /// Captures the skin during each gesture on the source.
    class CCaptureSource {
    public:
        CCaptureSource(CGUISkinData& skin, Core::IConstCapture& source)
            : skin_(skin),
              begun_(source.GetBeginCaptureEventProvider(), this, &CCaptureSource::OnBegin),
              ended_(source.GetEndCaptureEventProvider(), this, &CCaptureSource::OnEnd) {}

        // Does nothing unless this source has a capture open, so a repeated end cannot close a
        // capture that another source holds. The flag is cleared before the skin is told, so a
        // nested call finds nothing left to end.
        void OnEnd() {
            if (std::exchange(captured_, false)) skin_.EndCapture();
        }

    private:
        void OnBegin() {
            // Begin, begin, end on one source gives one `BeginCapture` and one `EndCapture`.
            if (!std::exchange(captured_, true)) skin_.BeginCapture();
        }

        CGUISkinData& skin_;
        bool captured_ = false;
        Core::TListener<CCaptureSource> begun_;
        Core::TListener<CCaptureSource> ended_;
    };

    // Declared first, so it is destroyed after the containers below.
    CSkinModel model_;
    int refreshPriority_ = kLow;

    // A `shared_ptr<void>` remembers how to delete the original type, so fonts of different types
    // fit in one list.
    std::vector<std::shared_ptr<void>> fonts_;
    std::vector<std::unique_ptr<GUI::ICreatableWidget>> widgets_;
    std::vector<std::unique_ptr<GUI::ILightWidget>> lightWidgets_;
    std::vector<std::unique_ptr<Layout::ILayoutCell>> layoutCells_;
    std::vector<Layout::ITableLayoutRow*> tableRows_;
    std::vector<GUI::OpenGL::I3DObject*> sceneObjects_;
    std::vector<std::unique_ptr<GUI::OpenGL::I3DObject>> removedSceneObjects_;
    std::vector<std::unique_ptr<Core::ICommand>> connections_;

    std::multimap<Core::IConstCapture*, std::unique_ptr<CCaptureSource>> captureSources_;
    // With two sources held at once this is 2, and `IsCaptured` is true as long as it is above 0.
    int captures_ = 0;
    Core::CEventProvider captureBegun_;
    Core::CEventProvider captureEnded_;
};

}  // namespace Orvel::SkinEngine
