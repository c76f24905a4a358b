#pragma once

#include "SkinEngine/UI/GUISkinData.h"
#include "SkinEngine/UI/SkinUIFactory.h"
#include "core/MemMessageLog.h"
#include "core/system/CriticalSection.h"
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

/// The values of a skin as they are stored, which may also wait elsewhere for their skin.
class CSkinWindowState : public virtual Serialization::ISerializable {
public:
    CSkinWindowState();

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// Without a state the skin has its defaults.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

    std::shared_ptr<const CSkinModelState> values;
};

/// The widget that a skin lives in. The skin is loaded when the window is made, and goes with it;
/// the values of its model are kept for the next one, and can be stored.
///
/// Everything happens on the window's thread, but any thread may store the values and run the two
/// commands.
class CGUISkinWindow : public GUI::CCustomWidget,
                       public virtual ISkinWindow,
                       public virtual Serialization::ISerializable,
                       private GUI::CWidgetEventsTarget,
                       private GUI::CMouseTarget {
public:
    CGUISkinWindow();
    ~CGUISkinWindow() override;

    /// Reads which names a skin uses, so that others can add objects of those names to the model
    /// before it is opened. Null when the skin cannot be read.
    CSkinModelExposure* PreParseSkin(const char* path);
    /// False, and no window, when the skin has an error.
    bool Open(GUI::IWidget& parent, const char* path);
    /// What skins find as "$name$".
    Containers::INamedAttributes& GetSkinVariables() { return factory_.GetPredefinedVariables(); }

    const char* GetAuthor() const { return author_.GetString(); }
    const char* GetComment() const { return comment_.GetString(); }
    const char* GetName() const { return name_.GetString(); }
    const char* GetLanguageVersion() const { return languageVersion_.GetString(); }
    const char* GetEngineVersion() const { return engineVersion_.GetString(); }

    /// Whether a box shows what is wrong with a skin.
    void SetShowMessages(bool show) { showMessages_ = show; }
    /// Runs at a right click, or one with Control. It must outlive the window; null for none.
    void SetContextCommand(Core::ICommand* command) { contextCommand_ = command; }
    /// Gets a state after every gesture that changed something. Null for none.
    void SetHistory(Serialization::IHistoryManager* history) { history_ = history; }

    /// For what belongs to the state of the skin but is not in its model: the first makes the next
    /// gesture one that changed something, the other tells the listeners.
    Core::ICommand& GetFlagCommand() { return markChanged_; }
    Core::ICommand& GetDeferredCommand() { return postStateChanged_; }
    /// Fires on the window's thread after each change of a persistent object.
    Core::IEventProvider& GetStateChangedEventProvider() { return stateChanged_; }
    /// Fires after a gesture that changed something.
    Core::IEventProvider& GetChangeCommittedEventProvider() { return changeCommitted_; }

    /// Applies the opacity to the top-level window, which may be another one than before.
    void UpdateOpacity();
    Core::IEventProvider& GetWindowOpacityChangedEventProvider() { return windowOpacityChanged_; }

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
    /// Even 0 can still be seen.
    void SetWindowOpacity(double opacity) override;
    /// 1 while the top-level window is opaque.
    double GetWindowOpacity() const override;

    /// Gives the values to the skin, or to the next one when there is none.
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
    void ReportMessages();

    void CaptureState() const;
    CSkinWindowState GetSavedState() const;

    void MarkChanged() { changedInGesture_ = true; }
    void PostStateChanged();
    void NotifyStateChanged();
    void OnBeginCapture() { changedInGesture_ = false; }
    void OnEndCapture();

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

    double opacity_ = 1.0;
    HWND topLevelWindow_ = nullptr;    // that holds the skin, as far as is known
    std::optional<BYTE> alphaBefore_;  // none when that was not layered

    mutable System::CCriticalSection stateLock_;  // guards the next one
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
