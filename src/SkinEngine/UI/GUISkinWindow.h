#pragma once

#include "SkinEngine/UI/GUISkinData.h"
#include "SkinEngine/UI/SkinUIFactory.h"
#include "core/MemMessageLog.h"
#include "core/system/CriticalSection.h"
#include "core/system/PreciseCPUWatch.h"
#include "core/system/ThreadInvokerSerializer.h"
#include "core/system/ThreadedTimer.h"
#include "core/system/TimerSerializer.h"
#include "gui/CustomWidget.h"

#include <atomic>
#include <optional>

namespace Orvel::Serialization {
class IHistoryManager;
}

namespace Orvel::SkinEngine {

/// The saved values of a skin. They can be kept until the skin is loaded.
class CSkinWindowState : public virtual Serialization::ISerializable {
public:
    CSkinWindowState();

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// If the stream contains no state, the skin gets its defaults.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

    std::shared_ptr<const CSkinModelState> values;
};

/// The widget that shows a skin. The skin is loaded when the window is created, and unloaded when
/// the window is destroyed. The values of its model are kept for the next skin, and can be saved.
///
/// Use this class on the window's thread. Only `Serialize` and the commands of `GetFlagCommand` and
/// `GetDeferredCommand` may be called on any thread.
class CGUISkinWindow : public GUI::CCustomWidget,
                       public virtual ISkinWindow,
                       public virtual Serialization::ISerializable,
                       private GUI::CWidgetEventsTarget,
                       private GUI::CMouseTarget {
public:
    CGUISkinWindow();
    ~CGUISkinWindow() override;

    /// Returns the names that a skin uses, so that the caller can add objects with these names to
    /// the model before it opens the skin. Returns null if the skin has an error. `owner` is the
    /// owner of the message box that reports the error, and may be null.
    CSkinModelExposure* PreParseSkin(const char* path, HWND owner = nullptr);
    /// Returns false, and creates no window, if the skin has an error.
    bool Open(GUI::IWidget& parent, const char* path);
    /// Variables that skins can use as "$name$".
    Containers::INamedAttributes& GetSkinVariables() { return factory_.GetPredefinedVariables(); }

    const char* GetAuthor() const { return author_.GetString(); }
    const char* GetComment() const { return comment_.GetString(); }
    const char* GetName() const { return name_.GetString(); }
    const char* GetLanguageVersion() const { return languageVersion_.GetString(); }
    const char* GetEngineVersion() const { return engineVersion_.GetString(); }

    /// Whether a message box shows the errors and warnings of a skin.
    void SetShowMessages(bool show) { showMessages_ = show; }
    /// The command runs on a right click or Ctrl+click. It must outlive the window; null for none.
    void SetContextCommand(Core::ICommand* command) { contextCommand_ = command; }
    /// The history saves a state after each gesture that changed a value. Null for none.
    void SetHistory(Serialization::IHistoryManager* history) { history_ = history; }

    /// Execute these commands when a value changes that belongs to the state of the skin, but not
    /// to its model. The first command marks the current gesture as one that changed a value. The
    /// second one makes `GetStateChangedEventProvider()` fire later, on the window's thread.
    Core::ICommand& GetFlagCommand() { return markChanged_; }
    Core::ICommand& GetDeferredCommand() { return postStateChanged_; }
    /// Fires on the window's thread after each change of a persistent object.
    Core::IEventProvider& GetStateChangedEventProvider() { return stateChanged_; }
    /// Fires after a gesture that changed a value.
    Core::IEventProvider& GetChangeCommittedEventProvider() { return changeCommitted_; }

    /// Applies the opacity to the top-level window. Call this when the skin has moved to another
    /// top-level window.
    void UpdateOpacity();
    Core::IEventProvider& GetWindowOpacityChangedEventProvider() { return windowOpacityChanged_; }

    /// The background covers the whole window: around a small picture, it is black.
    bool IsTransparent() const override { return CWidgetBase::IsTransparent(); }

    // ISkinWindow
    void SetAuthor(const char* author) override { author_ = author; }
    void SetComment(const char* comment) override { comment_ = comment; }
    void SetName(const char* name) override { name_ = name; }
    void SetLanguageVersion(const char* version) override { languageVersion_ = version; }
    void SetEngineVersion(const char* version) override { engineVersion_ = version; }
    void SetShowInfo(bool show) override { showInfo_ = show; }
    void SetShowWarnings(bool show) override { showWarnings_ = show; }
    CGUISkinData& GetSkinUI() override { return skin_; }
    void SetRefreshPriority(int priority) override;
    bool IsLoaded() const override { return loaded_; }
    Core::IEventProvider& GetLoadedChangedEventProvider() override { return loadedChanged_; }
    void SetGraphics(std::unique_ptr<Graphics::I2DGraphics> graphics) override;
    /// At 0, the window is still slightly visible.
    void SetWindowOpacity(double opacity) override;
    /// Returns 1 if the top-level window has no opacity setting.
    double GetWindowOpacity() const override;

    /// Applies the values to the skin or, if no skin is loaded, to the next one.
    void RestoreState(CSkinWindowState state);

    // ISerializable
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

protected:
    Graphics::I2DGraphics* GetGraphics() const override { return graphics_.get(); }
    GUI::IWidgetEventsTarget& GetEventsTarget() override { return *this; }
    GUI::IMouseTarget& GetMouseTarget() override { return *this; }

private:
    bool OnCreate(const GUI::IWindowCreateEvent& event) override;
    void OnDestroy(const GUI::IEvent& event) override;
    void OnLeftButtonClick(const GUI::IMouseEvent& event) override;
    void OnRightButtonClick(const GUI::IMouseEvent& event) override;

    bool LoadSkin();
    void StartSkin();
    void UnloadSkin();
    void ReportMessages(HWND owner);

    void CaptureState() const;
    CSkinWindowState GetSavedState() const;

    void MarkChanged();
    void PostStateChanged();
    void NotifyStateChanged();
    void OnBeginCapture() { changedInGesture_ = false; }
    void OnEndCapture();
    void OnLateChange();
    bool IsGliding() const;
    void CommitChange();

    void ReleaseTopLevelWindow();

    CoreUtilities::CMemMessageLog log_;
    std::unique_ptr<Graphics::I2DGraphics> graphics_;
    Core::CCharString author_;
    Core::CCharString name_;
    Core::CCharString comment_;
    Core::CCharString languageVersion_;
    Core::CCharString engineVersion_;
    Core::CCharString file_;
    bool showWarnings_ = true;
    bool showInfo_ = false;
    bool showMessages_ = true;
    std::atomic<bool> loaded_ = false;
    Core::ICommand* contextCommand_ = nullptr;
    Serialization::IHistoryManager* history_ = nullptr;

    Core::CEventProvider loadedChanged_;
    Core::CEventProvider stateChanged_;
    Core::CEventProvider changeCommitted_;
    Core::CEventProvider windowOpacityChanged_;
    Core::TCommand<CGUISkinWindow> markChanged_{this, &CGUISkinWindow::MarkChanged};
    Core::TCommand<CGUISkinWindow> postStateChanged_{this, &CGUISkinWindow::PostStateChanged};
    std::atomic<bool> changedInGesture_ = false;
    std::atomic<bool> isStateStale_ = false;
    bool isStepDue_ = false;  // the next late change needs an undo step
    std::optional<System::CPreciseCPUWatch> lastLateChange_;

    double opacity_ = 1.0;
    HWND topLevelWindow_ = nullptr;    // the last one that `UpdateOpacity` changed
    std::optional<BYTE> alphaBefore_;  // its old opacity, if it had one

    mutable System::CCriticalSection stateLock_;  // protects `savedState_`
    mutable CSkinWindowState savedState_;

    System::CThreadedTimer threadedTimer_{&GetThreadInvoker()};
    System::CTimerSerializer modelTimers_{&GetTimerProvider()};
    System::CThreadInvokerSerializer modelInvoker_{&GetThreadInvoker(), &modelTimers_};
    CGUISkinData skin_{&modelTimers_, &modelInvoker_, &log_};
    Core::TListener<CGUISkinWindow> captureBegun_{skin_.GetBeginCaptureEventProvider(), this,
                                                  &CGUISkinWindow::OnBeginCapture};
    Core::TListener<CGUISkinWindow> captureEnded_{skin_.GetEndCaptureEventProvider(), this,
                                                  &CGUISkinWindow::OnEndCapture};
    CSkinParser parser_{&log_};
    CSkinUIFactory factory_;
};

}  // namespace Orvel::SkinEngine
