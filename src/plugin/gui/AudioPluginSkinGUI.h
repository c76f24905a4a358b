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

/// The editor: a skin in the host's window, the commands that the skin can run, and what the
/// program keeps of them.
///
/// Everything happens on the thread of the host's window, but any thread may store and restore the
/// state. The lock guards the members that say so, and is never held across a call that could show
/// a box or load a skin.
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
    /// What it reads counts at once, and is shown as soon as the window's thread is free.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    using CHistoryAction =
        DataModel::Objects::TConstAsyncActionWrapper<Serialization::IHistoryManager>;

    /// From one opening to the next closing. Whoever has run a message loop asks it whether the
    /// editor is still there.
    struct CSession {
        bool isOpen = true;
        bool isLoading = false;  // a skin, with boxes that may be open
    };
    class CSkinLoad;

    /// What was read from a program and is not yet shown.
    struct CReadState {
        CSkinChoice choice;
        SkinEngine::CSkinWindowState skin;
    };

    /// Any thread may set it, but only that of the window tells the listeners.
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
    /// False when there is no skin, or no editor any more: then the object may be gone.
    bool ReloadSkin();
    void OnSkinReplaced();

    void PublishObjects(const SkinEngine::CSkinModelExposure& used);
    void PublishActions(const SkinEngine::CSkinModelExposure& used);
    template <class TParams>
    void PublishSetUps(const SkinEngine::CSkinModelExposure& used, const char* pattern,
                       Containers::IVector<IMIDICCSetting>& settings, TParams* params,
                       Core::TIValue<bool>* useDefault, bool automationSwitchable);

    std::shared_ptr<const CReadState> GetReadState() const;
    /// True when that belongs to another skin.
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
    const Core::CCharString dataFolder_;  // that the paths of skins are relative to
    Core::CEventProvider sizeChanged_;
    Core::CEventProvider guiChanged_;
    Core::CEventProvider presetNameChanged_;
    Core::CCharString presetName_;
    CModifiedFlag presetModified_;
    Core::TCommand<CAudioPluginSkinGUI> stopUsingDefaultMIDIInput_{
        this, &CAudioPluginSkinGUI::StopUsingDefaultMIDIInput};
    Core::TCommand<CAudioPluginSkinGUI> stopUsingDefaultMIDIOutput_{
        this, &CAudioPluginSkinGUI::StopUsingDefaultMIDIOutput};

    mutable System::CCriticalSection lock_;  // guards the next two
    CSkinChoice choice_;                     // of the skin that is shown, or was last
    std::shared_ptr<const CReadState> readState_;

    GUI::CIsolationWidget isolation_;
    SkinEngine::CGUISkinWindow skin_;
    CEditorMenus menus_{*this};
    System::TAsyncCommand<CEditorMenus> openMenu_{&isolation_.GetThreadInvoker(), &menus_,
                                                  &CEditorMenus::OpenMenu};
    std::shared_ptr<CSession> session_;  // null while it is closed
    System::CTimerCommandAdapter presetChanged_;

    // What exists while there are connections.
    std::unique_ptr<CHistoryAction> undo_;
    std::unique_ptr<CHistoryAction> redo_;
    std::optional<CConstMIDICCMessageTimerProxy> lastMessage_;
    std::list<CoreUtilities::CCallbackHelper> pluginListeners_;

    using TListener = Core::TListener<CAudioPluginSkinGUI>;
    // Hosts may destroy their window with all that is in it.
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
