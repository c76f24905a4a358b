/*
 * Runs the plug-in's editor: its window, the choice and loading of a skin, the objects the skin
 * can use, and the saved editor state. Skins are loaded through `CSkinLoad`, whose dialogs let the
 * host close or destroy the editor meanwhile, so callers keep a shared `CSession` and check it
 * before they touch members again. A state that is read waits in `readState_`, guarded by `lock_`
 * together with `choice_`, until a posted call or the next `Open` applies it. Connections must be
 * set before the editor is opened, and replacing them closes it.
 */
#include "plugin/gui/AudioPluginSkinGUI.h"

#include "SkinEngine/ModelSharing.h"
#include "SkinEngine/PublishProperty.h"
#include "core/Paths.h"
#include "core/system/Files.h"
#include "gui/FileDialog.h"
#include "gui/WindowFunctions.h"
#include "platform/Path.h"
#include "platform/controls/MessageBox.h"
#include "plugin/AudioPluginDefaultSettings.h"
#include "plugin/AudioPluginFilePaths.h"
#include "plugin/AudioPluginModel.h"
#include "plugin/MIDIController.h"
#include "plugin/PluginSkin.h"
#include "plugin/PresetsManager.h"
#include "plugin/gui/MIDIAutomSetupCommand.h"
#include "serialization/StreamUtilities.h"
#include "serialization/incremental/HistoryManager.h"

namespace Orvel::Audio::Plugin {

using Core::CAutoLock;
using Core::CCharString;

namespace {

constexpr const char* kInvalidSkin = "Could not load skin. Please choose a valid skin file.";

/// Actions that skins can use. They run after the widget that triggers them has returned from its
/// event, since they may destroy the skin's widgets.
constexpr struct {
    // Skin files refer to an action by this name, so renaming one breaks the skins that use it.
    // The label can change freely.
    const char* name;
    const char* label;
    void (CEditorMenus::*run)();
} kActions[] = {
    {"OpenMenu", "", &CEditorMenus::OpenMenu},
    {"OpenPresetsMenu", "Presets", &CEditorMenus::OpenPresetsMenu},
    {"DisplayAbout", "About", &CEditorMenus::DisplayAbout},
    {"OpenManual", "User Manual", &CEditorMenus::OpenManual},
    {"OpenWebsite", "Check for Updates", &CEditorMenus::OpenWebsite},
    {"LoadPreset", "Load...", &CEditorMenus::LoadPreset},
    {"SavePreset", "Save As...", &CEditorMenus::SavePreset},
    {"SaveAsDefaultPreset", "Save As Default", &CEditorMenus::SaveAsDefaultPreset},
    {"NextPreset", "Next Preset", &CEditorMenus::NextPreset},
    {"PreviousPreset", "Previous Preset", &CEditorMenus::PreviousPreset},
    {"ResetPresetMIDISettings", "", &CEditorMenus::ResetPresetMIDISettings},
};

// The same file chosen as global skin and as preset skin counts as two different choices.
bool IsSame(const CSkinChoice& a, const CSkinChoice& b) {
    return a.useGlobal == b.useGlobal && a.path == b.path;
}

}  // namespace

/// Loads a skin, and shows the message boxes and dialogs that this may need. While one is open, the
/// host may close the editor or even destroy it. From then on, all functions do nothing and return
/// false.
class CAudioPluginSkinGUI::CSkinLoad {
public:
    // The editor must have a session, that is, be open. The shared copy of the session stays valid
    // even if the editor is destroyed during the load.
    explicit CSkinLoad(CAudioPluginSkinGUI& gui) : gui_(gui), session_(gui.session_) {
        session_->isLoading = true;
    }
    // Uses just the session, since `gui_` may no longer exist here.
    ~CSkinLoad() { session_->isLoading = false; }

    // `Close` clears this flag. Once it is false, `gui_` must not be accessed.
    bool IsOpen() const { return session_->isOpen; }

    // Variables must be defined before parsing, the first parse finds the names that the skin
    // uses, and those objects must be in the model before `Open` builds the skin. The choice is
    // stored on success, so after a failure `GetSkinChoice` still gives the previous one.
    bool Load(const CSkinChoice& choice) {
        if (!IsOpen()) return false;
        // The old skin is gone from here on, even if the new one fails. Callers have to load
        // another one then.
        gui_.skin_.Destroy();
        DefinePluginSkinVariables(gui_.connections_, gui_.skin_.GetSkinVariables());
        const auto* const used =
            gui_.skin_.PreParseSkin(choice.path.GetString(), gui_.isolation_.GetHandle());
        // Checked again after each step that may take long or handle messages, before `gui_` is
        // used.
        if (!IsOpen() || !used) return false;
        gui_.PublishObjects(*used);
        const bool isLoaded = gui_.skin_.Open(gui_.isolation_, choice.path.GetString());
        if (!IsOpen() || !isLoaded) return false;
        gui_.StoreSkinChoice(choice);
        return true;
    }

    /// Lets the user choose a skin file, beginning at the current one, until a file can be loaded
    /// or the user cancels.
    bool Choose(CSkinChoice choice) {
        // If the host closes the editor while the dialog is open, `Load` returns false at once,
        // `ShowBox` shows nothing, and the loop ends here.
        while (IsOpen()) {
            GUI::Dialogs::CFileOpenDialog dialog;
            dialog.SetTitle(choice.useGlobal ? "Choose global skin"
                                             : "Choose skin for current preset");
            dialog.AddFilter("Skin Files (*.xml)", "xml");
            // The path can name a file that was moved or deleted. The dialog then starts without
            // an initial file.
            if (System::FileExists(choice.path.GetString())) {
                dialog.SetInitialPath(choice.path.GetString());
            }
            auto path = dialog.Show(gui_.isolation_);
            if (!path) return false;
            // After a failed load, the next dialog starts at the file that was just tried.
            choice.path.Attach(std::move(path));
            if (Load(choice)) return true;
            ShowBox(kInvalidSkin, "Error", MB_ICONERROR);
        }
        return false;
    }

    /// Loads the skin, or another file that the user selects if that fails.
    bool LoadOrChoose(const CSkinChoice& choice) {
        if (Load(choice)) return true;
        ShowBox(kInvalidSkin, "Error", MB_ICONERROR);
        return Choose(choice);
    }

    /// Loads the chosen skin. If that fails, tries a file that the user selects, the global skin
    /// and the default skin.
    bool LoadBest() {
        CSkinChoice choice = gui_.GetSkinChoice();
        // A preset choice without a path has nothing to load, so the global skin takes its place.
        if (choice.useGlobal || choice.path == "") choice = gui_.GetGlobalSkin();
        if (LoadOrChoose(choice)) return true;
        // If the choice was global, that skin has just failed, and the next candidate is the
        // default skin. For a preset's skin the order is: that file, a file from the dialog, the
        // global skin, the default skin.
        if (!choice.useGlobal) {
            ShowBox("Loading global skin.", "Information", MB_ICONINFORMATION);
            // The message box may have outlived the editor. `IsOpen` has to be tested first here,
            // because `gui_.GetGlobalSkin()` is evaluated before `Load` makes its own test.
            if (IsOpen() && Load(gui_.GetGlobalSkin())) return true;
            ShowBox("Could not load global skin. Loading factory default skin instead.", "Error",
                    MB_ICONERROR);
        }
        return LoadDefault();
    }

private:
    bool LoadDefault() {
        if (!IsOpen()) return false;
        const auto* const settings = gui_.connections_.GetDefaultSettings();
        if (!settings) return false;
        CSkinChoice choice;
        choice.path.Attach(settings->GetDefaultSkinFile());
        choice.useGlobal = !(choice.path == gui_.GetGlobalSkin().path);
        if (Load(choice)) return true;
        ShowBox("Could not load factory default skin. Please reinstall the software.", "Error",
                MB_ICONERROR);
        return false;
    }

    void ShowBox(const char* text, const char* title, UINT icon) {
        // `MessageBoxA` handles messages while it waits, so the editor may be closed when it
        // returns.
        if (IsOpen()) MessageBoxA(gui_.isolation_.GetHandle(), text, title, icon);
    }

    // Valid as long as `IsOpen` returns true.
    CAudioPluginSkinGUI& gui_;
    const std::shared_ptr<CSession> session_;
};

// `presetChanged_` calls `RefreshPresetName` from a timer of `isolation_`, not directly when the
// preset changes.
CAudioPluginSkinGUI::CAudioPluginSkinGUI()
    : dataFolder_(GetModuleDataFolder()),
      presetChanged_(&isolation_.GetTimerProvider(),
                     Core::MakeCommand(this, &CAudioPluginSkinGUI::RefreshPresetName)) {
    skin_.SetContextCommand(&openMenu_);
}

// Disconnecting closes the window and ends the session while the members still exist. A
// `CSkinLoad` that is still running sees this through its copy of the session.
CAudioPluginSkinGUI::~CAudioPluginSkinGUI() { SetGUIConnections(nullptr); }

// The skin must be closed first, since its model borrows `undo_` and `redo_` and its commands use
// `lastMessage_`. The listeners are removed before the old connections are replaced. Null
// disconnects the editor.
void CAudioPluginSkinGUI::SetGUIConnections(IPluginGUIConnections* connections) {
    Close();
    pluginListeners_.clear();
    undo_.reset();
    redo_.reset();
    lastMessage_.reset();

    connections_.Assign(connections);
    auto* const history = connections_.GetHistoryManager();
    // Also done when disconnecting, so that the skin does not keep the old history.
    skin_.SetHistory(history);
    if (!connections) return;

    if (auto* const model = connections_.GetModel()) {
        pluginListeners_.emplace_back(&model->GetObjectsChangedEventProvider(),
                                      &skin_.GetDeferredCommand());
        pluginListeners_.emplace_back(&model->GetStateChangedEventProvider(),
                                      &skin_.GetFlagCommand());
    }
    if (history) {
        using Serialization::IHistoryManager;
        // Both actions are created once per connection and lent to each skin that is loaded, so
        // they survive a change of the skin.
        undo_ = std::make_unique<CHistoryAction>(&isolation_.GetThreadInvoker(), history,
                                                 &IHistoryManager::Undo, &IHistoryManager::CanUndo,
                                                 &IHistoryManager::GetCanUndoChangedEventProvider);
        undo_->GetInfo().SetName("Undo");
        redo_ = std::make_unique<CHistoryAction>(&isolation_.GetThreadInvoker(), history,
                                                 &IHistoryManager::Redo, &IHistoryManager::CanRedo,
                                                 &IHistoryManager::GetCanRedoChangedEventProvider);
        redo_->GetInfo().SetName("Redo");
    }
    if (auto* const controller = connections_.GetMIDIController()) {
        // `PublishActions` relies on this: if `lastMessage_` has a value, there is a MIDI
        // controller.
        lastMessage_.emplace(controller->GetLastCCMessage(), skin_.GetTimerProvider());
    }
    if (auto* const presets = connections_.GetPresetsManager()) {
        pluginListeners_.emplace_back(&presets->GetCurrentPresetChangedEventProvider(),
                                      &presetChanged_);
        // The listener reports later changes, so the current name has to be fetched here.
        RefreshPresetName();
    }
    // Starts with the global skin. Its path equals the one in the settings, so nothing is saved.
    StoreSkinChoice({.path = GetGlobalSkin().path});
}

// The window.

bool CAudioPluginSkinGUI::Open(HWND parent, const RECT* /*rectangle*/) {
    // Returns false if the parent is not a widget or the window cannot be created. If no skin can
    // be loaded the result is still true, and the window stays without one.
    GUI::IWidget* const host = GUI::GetWidgetFromHandle(parent);
    if (!host) return false;
    // The editor is already open: it moves to the new parent and keeps its skin.
    if (session_) {
        isolation_.SetParentWidget(*host);
        isolation_.SetSize(skin_.GetSize());
        skin_.UpdateOpacity();
        return true;
    }

    isolation_.SetPosition({0, 0});
    isolation_.Show(false);
    if (!isolation_.CreateInWidget(*host)) return false;
    session_ = std::make_shared<CSession>();
    if (auto* const thread = connections_.GetHistoryThread()) {
        thread->SetHistoryInvoker(&isolation_.GetThreadInvoker());
    }
    // A state that was read while the editor was closed decides which skin is loaded next. The
    // result does not matter, as a skin must be loaded in either case.
    TakeReadState();
    // False can also mean that the host has closed or destroyed the editor during a dialog, so no
    // member may be used after it.
    if (!ReloadSkin()) return true;
    isolation_.BringToFront();
    UpdateHistoryState();
    return true;
}

// Does nothing if the editor is not open, so repeated calls do no harm.
void CAudioPluginSkinGUI::Close() {
    if (!session_) return;
    // Set in the shared object before the pointer is released: a running `CSkinLoad` or its caller
    // has its own copy and learns of the closing there.
    session_->isOpen = false;
    session_.reset();
    // If a loaded state has not been applied yet, disable the skin's links. Otherwise, closing the
    // skin would finish their running animations, which would overwrite the loaded parameters.
    if (GetReadState()) DisableModel();
    skin_.Destroy();
    // The invoker belongs to `isolation_`, so the history thread must let go of it before the
    // window is destroyed.
    if (auto* const thread = connections_.GetHistoryThread()) thread->SetHistoryInvoker(nullptr);
    isolation_.Destroy();
}

// The rectangle is given by its edges: (10, 20, 410, 320) places the window at (10, 20) with a
// size of 400 by 300.
void CAudioPluginSkinGUI::SetRect(const RECT& rectangle) {
    const Core::C2DSize size(rectangle.right - rectangle.left, rectangle.bottom - rectangle.top);
    isolation_.SetPosition({rectangle.left, rectangle.top});
    isolation_.SetSize(size);
    skin_.SetSize(size);
}

/// Notifies the host later, when the current message has been handled.
void CAudioPluginSkinGUI::OnSkinSizeChanged() {
    if (!skin_.IsCreated()) return;
    isolation_.SetSize(skin_.GetSize());
    isolation_.GetThreadInvoker().InvokeAsync(
        Core::MakeCommand(&sizeChanged_, &Core::CEventProvider::Notify));
}

// Defers the call through the window's invoker. `DisableModel` and `ApplyReadState` depend on
// calls running in the order in which they were posted.
void CAudioPluginSkinGUI::Post(void (CAudioPluginSkinGUI::*method)()) {
    isolation_.GetThreadInvoker().InvokeAsync(Core::MakeCommand(this, method));
}

// The choice of the skin.

CSkinChoice CAudioPluginSkinGUI::GetSkinChoice() const {
    // Returns a copy, so that the caller can use the path after the lock is released.
    const CAutoLock lock(&lock_);
    return choice_;
}

/// Also saves a new global skin in the global settings, so that all instances use it.
void CAudioPluginSkinGUI::StoreSkinChoice(const CSkinChoice& choice) {
    auto* const settings = connections_.GetDefaultSettings();
    // An unchanged path is not written again. A preset's own skin does not touch the global
    // settings.
    if (choice.useGlobal && settings && !(choice.path == GetGlobalSkin().path)) {
        settings->Refresh();
        settings->SetSkinFile(choice.path.GetString());
        settings->Save();
    }
    // Locked just for the assignment, not while the settings are saved.
    const CAutoLock lock(&lock_);
    choice_ = choice;
}

CSkinChoice CAudioPluginSkinGUI::GetGlobalSkin() const {
    const auto* const settings = connections_.GetDefaultSettings();
    // Without settings the current path counts as the global one, so comparing the two finds no
    // difference.
    if (!settings) return {.path = GetSkinChoice().path};
    CSkinChoice choice;
    choice.path.Attach(settings->GetSkinFile());
    return choice;
}

bool CAudioPluginSkinGUI::ReloadSkin() {
    // A local copy, because `this` may be destroyed while the skin is loading.
    const std::shared_ptr<CSession> session = session_;
    // The temporary `CSkinLoad` ends with this statement, so `isLoading` is false again when
    // `ApplyReadState` runs.
    const bool isLoaded = CSkinLoad(*this).LoadBest();
    if (session->isOpen) ApplyReadState();  // the host may have loaded a program meanwhile
    // The session is tested again since `ApplyReadState` can load yet another skin and show
    // dialogs. If this returns true, the editor still exists.
    return isLoaded && session->isOpen;
}

// For a skin that the user has chosen, as opposed to one that comes with a loaded program.
void CAudioPluginSkinGUI::OnSkinReplaced() {
    presetModified_.SetValue(true);
    PostHistoryState();
}

// Returns true if a skin was loaded and the editor is still open. After false, the caller must not
// assume that `this` exists.
bool CAudioPluginSkinGUI::SetSkinChoice(const CSkinChoice& choice) {
    // With the same file there is nothing to load, and just the choice between global and preset
    // skin is updated.
    if (IsBusy() || choice.path == GetSkinChoice().path) {
        StoreSkinChoice(choice);
        return false;
    }
    const std::shared_ptr<CSession> session = session_;
    const bool isLoaded = CSkinLoad(*this).LoadOrChoose(choice);
    if (!session->isOpen) return false;
    if (!isLoaded) {
        // The failed attempts did not change the stored choice, so this brings the earlier skin
        // back.
        ReloadSkin();  // the previous one
        return false;
    }
    ApplyReadState();  // the host may have loaded a program meanwhile
    return session->isOpen;
}

void CAudioPluginSkinGUI::ChoosePresetSkin() {
    if (IsBusy()) return;
    // Brings the history up to date before the skin changes, so that the change becomes a step of
    // its own.
    UpdateHistoryState();
    // Loading destroys the old skin, so its position has to be remembered for the new one.
    const Core::C2DPoint position = skin_.GetPosition();
    bool isChosen = false;
    {
        // The block ends the load, and with it `isLoading`, before one of the branches below loads
        // or applies something.
        CSkinLoad load(*this);
        isChosen = load.Choose({.useGlobal = false, .path = GetSkinChoice().path});
        // The editor may be destroyed already, so nothing after this may run.
        if (!load.IsOpen()) return;
    }
    // The user picked a file that failed and then cancelled: the old skin is destroyed and no new
    // one exists. If the first dialog is cancelled, the old skin is still there and the last
    // branch runs.
    if (!skin_.IsCreated()) {
        ReloadSkin();
    } else if (isChosen && !GetReadState()) {
        // Reached if no program was loaded during the dialog. Otherwise that program's skin wins
        // over the file just chosen.
        skin_.SetPosition(position);
        OnSkinReplaced();
    } else {
        ApplyReadState();  // the host may have loaded a program meanwhile
    }
}

void CAudioPluginSkinGUI::UseGlobalSkin() {
    if (IsBusy() || GetSkinChoice().useGlobal) return;
    UpdateHistoryState();
    // `OnSkinReplaced` may use members here because a true result means that the editor is still
    // open.
    if (SetSkinChoice(GetGlobalSkin())) OnSkinReplaced();
}

// The objects that the skin can use.

void CAudioPluginSkinGUI::PublishObjects(const SkinEngine::CSkinModelExposure& used) {
    SkinEngine::ISkinModel& model = skin_.GetSkinUI().GetSkinModel();
    // Carries the names that the skin uses along with the model, so that `PublishProperty` can
    // leave out the others.
    const SkinEngine::CPropertyTarget target{model, &used};
    PublishProperty(target, "current_preset", "name",
                    {.name = "Preset Name", .defaultText = "No Name"}, this,
                    &CAudioPluginSkinGUI::GetPresetName, {&presetNameChanged_});
    PublishProperty(
        target, "current_preset", "modified",
        {.type = DataModel::Objects::kBoolean, .defaultValue = 0.0, .name = "Preset Modified"},
        &presetModified_, &CModifiedFlag::GetValue, nullptr,
        {&presetModified_.GetValueChangedEventProvider()});
    // When the skin itself changes a MIDI setting, the last two listeners react, so that the
    // program's settings are no longer taken from the defaults.
    PublishPluginModel(connections_, model, &used,
                       {.value = &skin_.GetDeferredCommand(),
                        .state = &skin_.GetFlagCommand(),
                        .inputSettings = &stopUsingDefaultMIDIInput_,
                        .outputSettings = &stopUsingDefaultMIDIOutput_});
    PublishActions(used);
    if (auto* const plugin = connections_.GetModel()) {
        for (auto* const other : {plugin->GetModel(), plugin->GetSharedModel()}) {
            // The skin is given proxies, not the objects themselves, of the plug-in's own model
            // and of the shared one. Either model may be null.
            if (other) SkinEngine::AddMTProxies(model, *other, &used);
        }
    }
}

void CAudioPluginSkinGUI::PublishActions(const SkinEngine::CSkinModelExposure& used) {
    SkinEngine::ISkinModel& model = skin_.GetSkinUI().GetSkinModel();
    for (const auto& [name, label, run] : kActions) {
        if (!used.IsUsed(name)) continue;
        // The wrapper runs the action through the invoker, which gives the delay that `kActions`
        // needs.
        auto action = std::make_unique<DataModel::Objects::TConstAsyncActionWrapper<CEditorMenus>>(
            &isolation_.GetThreadInvoker(), &menus_, run);
        action->GetInfo().SetName(label);
        // The model takes ownership, so these actions end with the skin.
        model.AddAction(name, action.release(), Core::kOwned);
    }
    const auto publish = [&](const char* name, CHistoryAction* action) {
        // Lent to the model, since the editor keeps them for the next skin. They are null if there
        // is no history.
        if (action && used.IsUsed(name)) model.AddAction(name, action, Core::kBorrowed);
    };
    publish("Undo", undo_.get());
    publish("Redo", redo_.get());

    // Without a MIDI controller there is nothing to set up. This test also covers the dereference
    // that follows.
    if (!lastMessage_) return;
    IMIDIController& midi = *connections_.GetMIDIController();
    PublishSetUps(used, "Show_dsp.input%d_ControlSetup", midi.GetInputCCSettings(),
                  connections_.GetInputParams(), connections_.GetUseDefaultMIDIInput(), false);
    PublishSetUps(used, "Show_dsp.output%d_ControlSetup", midi.GetOutputCCSettings(),
                  connections_.GetOutputParams(), connections_.GetUseDefaultMIDIOutput(), true);
}

// Adds one action per parameter that the skin asks for. The index replaces `%d`, so parameter 2 of
// the inputs gets "Show_dsp.input2_ControlSetup".
template <class TParams>
void CAudioPluginSkinGUI::PublishSetUps(const SkinEngine::CSkinModelExposure& used,
                                        const char* pattern,
                                        Containers::IVector<IMIDICCSetting>& settings,
                                        TParams* params, Core::TIValue<bool>* useDefault,
                                        bool automationSwitchable) {
    SkinEngine::CGUISkinData& skin = skin_.GetSkinUI();
    // Limits the index to both lists: 16 settings and 10 parameters give 0 to 9. Without
    // parameters nothing is added.
    const int count = params ? std::min(settings.GetCount(), params->GetCount()) : 0;
    for (int i = 0; i < count; ++i) {
        CCharString name;
        name.Format(pattern, i);
        if (!used.IsUsed(name.GetString())) continue;
        auto command = std::make_unique<CMIDIAutomSetupCommand>(
            skin_, settings.GetAt(i), *lastMessage_, params->GetAt(i).GetInfo(), skin,
            stopMIDILearning_, skin_.GetFlagCommand(), skin_.GetDeferredCommand(), useDefault,
            automationSwitchable);
        // The action owns the command and the model owns the action, so both are deleted with the
        // model.
        skin.GetSkinModel().AddAction(
            name.GetString(), new DataModel::Objects::CAction(command.release(), Core::kOwned),
            Core::kOwned);
    }
}

void CAudioPluginSkinGUI::RefreshPresetName() {
    const auto* const presets = connections_.GetPresetsManager();
    if (!presets) return;  // a timer calls this, so the editor may be disconnected already
    CCharString name;
    name.Attach(presets->GetCurrentPresetName());
    // A preset of the same name causes no notification.
    if (name == presetName_) return;
    presetName_ = name;
    presetNameChanged_.Notify();
}

// The state that presets and projects save.

bool CAudioPluginSkinGUI::Serialize(Serialization::IWriteDataStream& stream) const {
    // A state that was read but not applied yet is newer than the visible skin. Writing it means
    // that a project saved right after loading does not contain the old skin.
    const std::shared_ptr<const CReadState> read = GetReadState();
    const CSkinChoice choice = read ? read->choice : GetSkinChoice();
    bool written = stream.WriteInt("version", 1);
    written &= stream.WriteBool("useDefault", choice.useGlobal);
    // For the global skin no path is stored, so the program follows whatever skin is global when
    // it is loaded.
    if (!choice.useGlobal) {
        CCharString path = choice.path;
        // Makes the path independent of where the data folder is. `DeSerialize` turns it back into
        // an absolute one.
        CoreUtilities::MakeRelativePath(path, dataFolder_.GetString());
        written &= stream.WriteString("skinFile", path.GetString());
    }
    written &= stream.WriteBool("changedSincePresetLoaded", presetModified_.GetValue());
    return written &
           (read ? stream.WriteObject("skin", read->skin) : stream.WriteObject("skin", skin_));
}

// Leaves the skin and its widgets alone: it collects the new state and leaves applying it to the
// window's thread.
bool CAudioPluginSkinGUI::DeSerialize(const Serialization::IReadDataStream& stream) {
    const std::shared_ptr<const CReadState> last = GetReadState();
    auto state = std::make_shared<CReadState>();
    // Entries that the stream lacks keep their latest value, which is that of a waiting state if
    // there is one.
    state->choice = last ? last->choice : GetSkinChoice();
    CSkinChoice& choice = state->choice;
    if (stream.ReadBool("useDefault", choice.useGlobal) && !choice.useGlobal) {
        if (Serialization::ReadText(stream, "skinFile", choice.path)) {
            choice.path = Platform::FromNativePath(choice.path.GetString()).c_str();
            CoreUtilities::NormalizePath(choice.path);
            CoreUtilities::MakeAbsolutePath(choice.path, dataFolder_.GetString());
        }
    }
    // Looks up the current global path, since none was stored.
    if (choice.useGlobal) choice = GetGlobalSkin();
    stream.ReadObject("skin", state->skin);

    int version = 0;
    bool isModified = presetModified_.GetValue();
    // Without a version, or with version 0, the flag stays as it was.
    if (stream.ReadInt("version", version) && version >= 1) {
        stream.ReadBool("changedSincePresetLoaded", isModified);
    }
    // Stored without a notification. `ApplyReadState` sends it later, where the skin can be
    // updated.
    presetModified_.Store(isModified);
    {
        const CAutoLock lock(&lock_);
        // Replaces a state that was not applied yet, so the last load wins. From here on other
        // threads may read the object, and it is not changed any more.
        readState_ = std::move(state);
    }
    Post(&CAudioPluginSkinGUI::ApplyReadState);
    return true;
}

std::shared_ptr<const CAudioPluginSkinGUI::CReadState> CAudioPluginSkinGUI::GetReadState() const {
    const CAutoLock lock(&lock_);
    // The shared pointer keeps the state alive for the caller, even if another load replaces it.
    return readState_;
}

// Makes the waiting state current. Returns true if it needs another skin, which the caller then
// has to load.
bool CAudioPluginSkinGUI::TakeReadState() {
    const std::shared_ptr<const CReadState> state = GetReadState();
    if (!state) return false;
    const bool isOtherSkin = !IsSame(state->choice, GetSkinChoice());
    // Destroyed before restoring, so that the old skin does not receive a state meant for another
    // one.
    if (isOtherSkin) skin_.Destroy();
    skin_.RestoreState(state->skin);
    const CAutoLock lock(&lock_);
    // Set directly and not by `StoreSkinChoice`, because loading a program must not change the
    // global settings.
    choice_ = state->choice;
    // If a second load has stored a newer state since `GetReadState`, that one must stay, and its
    // own posted call will apply it.
    if (readState_ == state) readState_.reset();
    return isOtherSkin;
}

void CAudioPluginSkinGUI::ApplyReadState() {
    // While a skin is being loaded the state keeps waiting. The functions that load skins call
    // this again when they are done.
    if (IsBusy()) return;
    // Delivers the change that `DeSerialize` stored silently.
    presetModified_.Notify();
    if (TakeReadState()) {
        ReloadSkin();
    } else if (skin_.IsLoaded()) {
        // Enable the model even if there is no new state. Each load posts `DisableModel`, then this
        // function. If two loads follow each other quickly, the first call here already takes the
        // second state, and the second `DisableModel` comes after it.
        skin_.GetSkinUI().GetSkinModel().SetEnabled(true);
    }
}

// Posted, since loading a program must not touch the skin directly.
void CAudioPluginSkinGUI::DisableSkinModel() { Post(&CAudioPluginSkinGUI::DisableModel); }

void CAudioPluginSkinGUI::DisableModel() {
    StopMIDILearning();  // or the next controller would change the loaded MIDI settings
    skin_.GetSkinUI().GetSkinModel().SetEnabled(false);
}

// Called before the user replaces the skin, and after the editor has opened. Without a history
// thread it does nothing.
void CAudioPluginSkinGUI::UpdateHistoryState() {
    if (auto* const thread = connections_.GetHistoryThread()) thread->UpdateHistoryState();
}

void CAudioPluginSkinGUI::PostHistoryState() {
    if (auto* const thread = connections_.GetHistoryThread()) thread->SaveHistoryState();
}

void CAudioPluginSkinGUI::OnSkinStateChanged() {
    // Changes made while the skin is captured count as edits of the preset. Others, such as those
    // by a running animation, just notify the listeners.
    if (skin_.GetSkinUI().IsCaptured()) presetModified_.SetValue(true);
    guiChanged_.Notify();
}

}  // namespace Orvel::Audio::Plugin
