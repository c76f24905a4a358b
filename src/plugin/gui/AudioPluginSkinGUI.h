#pragma once

#include "SkinEngine/UI/GUISkinWindow.h"
#include "core/DestroyAdapter.h"
#include "core/system/TimerCommandAdapter.h"
#include "datamodel/objects/ActionWrapper.h"
#include "plugin/GUIConnections.h"
#include "plugin/MIDICCMessage.h"
#include "plugin/MIDICCSetting.h"
#include "plugin/PluginGUI.h"
#include "plugin/gui/Editor.h"
#include "plugin/gui/EditorMenus.h"

#include <atomic>
#include <list>
#include <memory>
#include <optional>
#include <vector>

namespace Orvel::Audio::Plugin {

/// The editor: a skin in the host's window, the actions that the skin can use, and the choice of
/// the skin, which presets and projects save.
///
/// Use it on the thread of the host's window. Only `Serialize`, `DeSerialize` and
/// `DisableSkinModel` may be called on any thread. `lock_` is never held during a call that may
/// show a message box or load a skin.
class CAudioPluginSkinGUI : public virtual IPluginGUI, private virtual IEditor {
public:
    CAudioPluginSkinGUI();
    ~CAudioPluginSkinGUI() override;

    // IPluginGUI
    void SetGUIConnections(IPluginGUIConnections* connections) override;
    bool Open(HWND parent, const RECT* rectangle) override;
    void Close() override;
    void Show(bool show) override { isolation_.Show(show); }
    void SetRect(const RECT& rectangle) override;
    void Redraw() override { isolation_.Invalidate(); }
    Core::C2DSize GetSize() const override { return skin_.GetSize(); }
    const char* GetTitle() const override { return ""; }
    HWND GetHandle() const override { return isolation_.GetHandle(); }
    Core::IEventProvider& GetSizeChangedEventProvider() override { return sizeChanged_; }
    Core::IEventProvider& GetGUIChangedEventProvider() override { return guiChanged_; }
    double GetOpacity() const override { return skin_.GetWindowOpacity(); }
    Core::IEventProvider& GetOpacityChangedEventProvider() override {
        return skin_.GetWindowOpacityChangedEventProvider();
    }
    void DisableSkinModel() override;
    void Reserved() override {}
    void OnIdle() override {}

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// Stores the new state at once. The window's thread shows it later.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    using CHistoryAction =
        DataModel::Objects::TConstAsyncActionWrapper<Serialization::IHistoryManager>;

    /// The time from opening the editor to closing it. Code that has run a message loop checks here
    /// whether the editor is still open.
    struct CSession {
        bool isOpen = true;
        bool isLoading = false;  // a skin is being loaded, maybe with an open message box
    };
    class CSkinLoad;

    /// A state that was loaded with a program, but is not shown yet.
    struct CReadState {
        CSkinChoice choice;
        SkinEngine::CSkinWindowState skin;
    };

    /// Any thread may call `GetValue` and `Store`, but only the window's thread may notify the
    /// listeners.
    class CModifiedFlag : public virtual Core::TIValue<bool> {
    public:
        bool GetValue() const override { return value_; }
        void SetValue(bool value) override {
            if (value_.exchange(value) != value) Notify();
        }
        void Store(bool value) { value_ = value; }
        void Notify() { changed_.Notify(); }
        Core::IEventProvider& GetValueChangedEventProvider() override { return changed_; }

    private:
        std::atomic<bool> value_ = false;
        Core::CEventProvider changed_;
    };

    // IEditor
    const IPluginGUIConnections& GetConnections() const override { return connections_; }
    SkinEngine::CGUISkinWindow& GetSkinWindow() override { return skin_; }
    IConstMIDICCMessage* GetLastMessage() override {
        return lastMessage_ ? &*lastMessage_ : nullptr;
    }
    void StopMIDILearning() override { stopMIDILearning_.Notify(); }
    DataModel::Objects::IConstAction* GetUndoAction() override { return undo_.get(); }
    DataModel::Objects::IConstAction* GetRedoAction() override { return redo_.get(); }
    Core::TIValue<bool>& GetPresetModified() override { return presetModified_; }
    void UpdateHistoryState() override;
    void PostHistoryState() override;
    CSkinChoice GetSkinChoice() const override;
    bool SetSkinChoice(const CSkinChoice& choice) override;
    void ChoosePresetSkin() override;
    void UseGlobalSkin() override;

    bool IsBusy() const { return !session_ || session_->isLoading; }
    void StoreSkinChoice(const CSkinChoice& choice);
    CSkinChoice GetGlobalSkin() const;
    /// Returns false if no skin could be loaded, or if the editor was closed meanwhile. In the
    /// latter case, this object may be destroyed already.
    bool ReloadSkin();
    void OnSkinReplaced();

    void PublishObjects(const SkinEngine::CSkinModelExposure& used);
    void PublishActions(const SkinEngine::CSkinModelExposure& used);
    template <class TParams>
    void PublishSetUps(const SkinEngine::CSkinModelExposure& used, const char* pattern,
                       Containers::IVector<IMIDICCSetting>& settings, TParams* params,
                       Core::TIValue<bool>* useDefault, bool automationSwitchable);

    std::shared_ptr<const CReadState> GetReadState() const;
    /// Applies the state that was loaded last, if any. Returns true if that state needs another
    /// skin, which the caller must load.
    bool TakeReadState();
    void ApplyReadState();

    void Post(void (CAudioPluginSkinGUI::*method)());
    void DisableModel();
    void OnSkinSizeChanged();
    void OnSkinStateChanged();
    void OnChangeCommitted() { presetModified_.SetValue(true); }
    void RefreshPresetName();
    const char* GetPresetName() const { return presetName_.GetString(); }
    void StopUsingDefaultMIDIInput() { connections_.GetUseDefaultMIDIInput()->SetValue(false); }
    void StopUsingDefaultMIDIOutput() { connections_.GetUseDefaultMIDIOutput()->SetValue(false); }

    CGUIConnections connections_;
    const Core::CCharString dataFolder_;  // base of the relative paths of skins
    Core::CEventProvider sizeChanged_;
    Core::CEventProvider guiChanged_;
    Core::CEventProvider presetNameChanged_;
    Core::CCharString presetName_;
    CModifiedFlag presetModified_;
    Core::TCommand<CAudioPluginSkinGUI> stopUsingDefaultMIDIInput_{
        this, &CAudioPluginSkinGUI::StopUsingDefaultMIDIInput};
    Core::TCommand<CAudioPluginSkinGUI> stopUsingDefaultMIDIOutput_{
        this, &CAudioPluginSkinGUI::StopUsingDefaultMIDIOutput};

    mutable System::CCriticalSection lock_;  // protects the next two members
    CSkinChoice choice_;                     // the current one; `readState_` may have the next
    std::shared_ptr<const CReadState> readState_;

    Core::CEventProvider stopMIDILearning_;  // shared by the learners of the skin

    GUI::CIsolationWidget isolation_;
    SkinEngine::CGUISkinWindow skin_;
    CEditorMenus menus_{*this};
    System::TAsyncCommand<CEditorMenus> openMenu_{&isolation_.GetThreadInvoker(), &menus_,
                                                  &CEditorMenus::OpenMenu};
    std::shared_ptr<CSession> session_;  // null while the editor is closed
    System::CTimerCommandAdapter presetChanged_;

    // These exist while the editor is connected to a plug-in.
    std::unique_ptr<CHistoryAction> undo_;
    std::unique_ptr<CHistoryAction> redo_;
    std::optional<CConstMIDICCMessageTimerProxy> lastMessage_;
    std::list<CoreUtilities::CCallbackHelper> pluginListeners_;

    using TListener = Core::TListener<CAudioPluginSkinGUI>;
    // Hosts may destroy their window, and the editor's window with it.
    TListener windowDestroyed_{isolation_.GetDestroyEventProvider(), this,
                               &CAudioPluginSkinGUI::Close};
    TListener skinSizeChanged_{skin_.GetSizeChangedEventProvider(), this,
                               &CAudioPluginSkinGUI::OnSkinSizeChanged};
    TListener skinStateChanged_{skin_.GetStateChangedEventProvider(), this,
                                &CAudioPluginSkinGUI::OnSkinStateChanged};
    TListener gestureBegun_{skin_.GetSkinUI().GetBeginCaptureEventProvider(), this,
                            &CAudioPluginSkinGUI::UpdateHistoryState};
    TListener changeCommitted_{skin_.GetChangeCommittedEventProvider(), this,
                               &CAudioPluginSkinGUI::OnChangeCommitted};
};

}  // namespace Orvel::Audio::Plugin
