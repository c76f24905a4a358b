/*
 * Builds the editor's pop-up menus and carries out their commands: presets, settings dialogs,
 * documents and the about box. A menu is assembled from actions that call back into this class or
 * the editor, and is then handed to `Track`. Many commands run a nested message loop, in which the
 * host may close or even destroy the editor, so what follows such a loop goes through
 * `IsOpenAfter` or `alive_`, or uses locals. Commands that change the preset's state call
 * `UpdateHistoryState` before the change and `PostHistoryState` after it. The settings dialogs
 * work on copies, which are written back after the user has confirmed them.
 */
#include "plugin/gui/EditorMenus.h"

#include "SkinEngine/UI/GUISkinAboutDialog.h"
#include "core/TextUtilities.h"
#include "core/system/Files.h"
#include "datamodel/capture/CaptureText.h"
#include "datamodel/objects/ProductInfo.h"
#include "gui/FileDialog.h"
#include "gui/Menu.h"
#include "gui/WindowFunctions.h"
#include "platform/Path.h"
#include "platform/controls/MessageBox.h"
#include "plugin/AudioPluginDataPath.h"
#include "plugin/AudioPluginDefaultSettings.h"
#include "plugin/GUIConnections.h"
#include "plugin/MIDIController.h"
#include "plugin/PresetsManager.h"
#include "plugin/gui/Editor.h"
#include "plugin/gui/PluginSettingsDialog.h"

namespace Orvel::Audio::Plugin {

using Core::CCharString;
using CoreUtilities::Join;
using DataModel::Objects::CAction;

namespace {

// Has no slash at the end, because the suffixes that are joined to it begin with one.
constexpr const char* kWebsite = "https://marvane.example";

// The action takes over the command: `release` gives up the pointer, and `kOwned` marks it as the
// action's own.
std::unique_ptr<CAction> MakeAction(const char* name, std::unique_ptr<Core::ICommand> command) {
    auto action = std::make_unique<CAction>(command.release(), Core::kOwned);
    action->GetInfo().SetName(name);
    return action;
}

/// Shows that a menu or sub-menu has no presets.
void AddNone(GUI::CMenuBase& menu) {
    // The count before adding is the position of the new item: in an empty menu it is 0, and after
    // two items it is 2.
    const int position = GetMenuItemCount(menu.GetHandle());
    menu.AddTextItem("(None)");
    menu.EnableItem(position, false);
}

// `text` must not be null, since its first character is read. The result is one of the two
// arguments, not a copy, so it lives no longer than they do.
const char* GetTextOr(const char* text, const char* otherwise) { return *text ? text : otherwise; }

}  // namespace

// This calls the editor while the editor is still being constructed. The editor must therefore
// declare its connections and its skin window before its menus.
CEditorMenus::CEditorMenus(IEditor& editor)
    : editor_(editor),
      connections_(editor.GetConnections()),
      skinDestroyed_(editor.GetSkinWindow().GetDestroyEventProvider(), this,
                     &CEditorMenus::OnSkinDestroyed) {}

CEditorMenus::~CEditorMenus() = default;

/// Closes the menu and the dialog, since the objects that they use may be destroyed next.
void CEditorMenus::OnSkinDestroyed() {
    // `Track` may reset the same pointer again later, which does nothing if it is null. The dialog
    // object is a local of `ShowSettings`, so only its window is destroyed here, and that function
    // still owns the object.
    menu_.reset();
    if (settingsDialog_) settingsDialog_->Destroy();
}

// Runs a function that may process messages, and tells whether the caller may go on using the
// editor. The window is compared too, so the result is also false if the editor was closed and
// opened again with another window. `alive` is tested first, because `editor_` must not be read
// once this object is gone.
bool CEditorMenus::IsOpenAfter(const std::function<void()>& run) {
    const std::weak_ptr<void> alive = alive_.Watch();
    const HWND window = editor_.GetSkinWindow().GetHandle();
    run();
    return !alive.expired() && editor_.GetSkinWindow().GetHandle() == window;
}

// The message box runs a message loop, so this object may be gone when it returns. Callers make
// this their last step or wrap it in `IsOpenAfter`.
void CEditorMenus::ShowError(const char* text, const char* title) {
    MessageBoxA(editor_.GetSkinWindow().GetHandle(), text, title, MB_OK | MB_ICONERROR);
}

// The menus.

void CEditorMenus::AddCommand(GUI::CMenuBase& menu, const char* name,
                              void (CEditorMenus::*method)()) {
    // The command keeps a plain pointer to this object, so the menu must not be used after it.
    menu.AddItem(MakeAction(name, Core::MakeCommand(this, method)));
}

// Takes over the menu and shows it at the pointer. The menu is kept in a member so that
// `OnSkinDestroyed` can close it.
void CEditorMenus::Track(std::unique_ptr<GUI::CPopupMenu> menu) {
    // A menu is already being shown, maybe further up the call stack. The new one is dropped,
    // since replacing the member would destroy a menu in use.
    if (menu_) return;
    menu_ = std::move(menu);
    const auto track = [&] { menu_->Track(editor_.GetSkinWindow(), GUI::GetPointerPosition()); };
    // A chosen command may close the editor and destroy this object. The clean-up touches a
    // member, so it depends on `alive_`. It also makes room for the next menu, which would be
    // refused while `menu_` is set.
    alive_.WhileAlive(track, [this] { menu_.reset(); });
}

// The menu is built anew at each opening, so its check mark, disabled items and optional items
// match the state at that moment.
void CEditorMenus::OpenMenu() {
    auto menu = std::make_unique<GUI::CPopupMenu>();
    if (connections_.GetPresetsManager()) {
        auto presets = std::make_unique<GUI::CMenu>("Presets");
        AddPresets(*presets);
        menu->AddSubMenu(std::move(presets));
        menu->AddSeparator();
    }
    // The skin commands go straight to the editor, which does the loading and keeps the choice.
    menu->AddItem(
        MakeAction("Set Preset Skin...", Core::MakeCommand(&editor_, &IEditor::ChoosePresetSkin)));
    // With the global skin in use, the item is checked and disabled, as there is nothing to switch
    // to. With a preset skin, it is unchecked and enabled.
    const bool isGlobal = editor_.GetSkinChoice().useGlobal;
    auto useGlobal =
        MakeAction("Use Global Skin", Core::MakeCommand(&editor_, &IEditor::UseGlobalSkin));
    useGlobal->SetEnabled(!isGlobal);
    const int position = GetMenuItemCount(menu->GetHandle());
    menu->AddItem(std::move(useGlobal));
    menu->CheckItem(position, isGlobal);

    menu->AddSeparator();
    // The editor owns these two actions and keeps them after the menu is gone, so they are added
    // by reference. Without an undo history they are null and left out.
    for (auto* const action : {editor_.GetUndoAction(), editor_.GetRedoAction()}) {
        if (action) menu->AddItem(*action);
    }

    menu->AddSeparator();
    AddCommand(*menu, "Preset Settings...", &CEditorMenus::ShowPresetSettings);
    AddCommand(*menu, "Global Settings...", &CEditorMenus::ShowGlobalSettings);

    menu->AddSeparator();
    const IAudioPluginDataPath* const paths = connections_.GetDataPath();
    // Items for documents appear only if their file exists at the time the menu is opened.
    if (paths && System::FileExists(paths->GetUserManualPath())) {
        AddCommand(*menu, "User Manual", &CEditorMenus::OpenManual);
    }
    AddCommand(*menu, "Check for Updates", &CEditorMenus::OpenWebsite);
    AddCommand(*menu, "Get More Skins", &CEditorMenus::OpenSkinsWebPage);

    menu->AddSeparator();
    if (paths && System::FileExists(paths->GetLegalPath())) {
        AddCommand(*menu, "Legal Information", &CEditorMenus::OpenLegalInformation);
    }
    AddCommand(*menu, "About", &CEditorMenus::DisplayAbout);
    Track(std::move(menu));
}

void CEditorMenus::OpenPresetsMenu() {
    if (!connections_.GetPresetsManager()) return;
    auto menu = std::make_unique<GUI::CPopupMenu>();
    AddPresets(*menu);
    Track(std::move(menu));
}

// Needs a presets manager, which both callers check first. Factory presets get a sub-menu of their
// own, while user presets go directly into `menu`.
void CEditorMenus::AddPresets(GUI::CMenuBase& menu) {
    IPresetsManager& manager = *connections_.GetPresetsManager();
    // Comes before the counts and folders are read, so that the menu shows the refreshed lists.
    manager.RefreshPresets();
    CPresets& factoryPresets = manager.GetFactoryPresets();
    CPresets& userPresets = manager.GetUserPresets();
    // Only for two empty lists. With 0 factory and 3 user presets, there is neither this item nor
    // a factory sub-menu.
    if (factoryPresets.GetCount() == 0 && userPresets.GetCount() == 0) AddNone(menu);
    if (factoryPresets.GetCount() > 0) {
        Containers::IFolder<int>& folder = manager.GetFactoryFolder();
        auto subMenu = std::make_unique<GUI::CMenu>(folder.GetName());
        AddFolder(*subMenu, folder, factoryPresets);
        menu.AddSubMenu(std::move(subMenu));
    }
    AddFolder(menu, manager.GetUserFolder(), userPresets);

    menu.AddSeparator();
    // Without a program state, presets can be chosen here, but not loaded from or saved to files.
    if (!connections_.GetProgramState()) return;
    AddCommand(menu, "Load...", &CEditorMenus::LoadPreset);
    AddCommand(menu, "Save As...", &CEditorMenus::SavePreset);
    menu.AddSeparator();
    AddCommand(menu, "Save As Default", &CEditorMenus::SaveAsDefaultPreset);
    AddCommand(menu, "Reset Default", &CEditorMenus::ResetDefaultPreset);
}

void CEditorMenus::AddFolder(GUI::CMenuBase& menu, Containers::IFolder<int>& folder,
                             CPresets& presets) {
    // Sub-folders come before the folder's own presets. The recursion passes the same `presets`
    // on, because folders at all levels hold indexes into that one list.
    for (int i = 0; i < folder.GetSubFolders().GetCount(); ++i) {
        Containers::IFolder<int>& subFolder = folder.GetSubFolders().GetAt(i);
        auto subMenu = std::make_unique<GUI::CMenu>(subFolder.GetName());
        AddFolder(*subMenu, subFolder, presets);
        // Reached by a folder that is empty or whose indexes were all skipped below.
        if (GetMenuItemCount(subMenu->GetHandle()) == 0) AddNone(*subMenu);
        menu.AddSubMenu(std::move(subMenu));
    }
    for (int i = 0; i < folder.GetItems().GetCount(); ++i) {
        const int index = folder.GetItems().GetAt(i);
        // Skips indexes that the list does not have. With the items 2 and 7 and a list of 5
        // presets, 2 is added and 7 is not.
        if (index < 0 || index >= presets.GetCount()) continue;
        // The command copies the index but refers to the list, which must therefore outlive the
        // menu.
        menu.AddItem(
            MakeAction(presets.GetAt(index).GetName(),
                       Core::MakeCommand([=, this, &presets] { ApplyPreset(presets, index); })));
    }
}

// Presets.

bool CEditorMenus::ReadPreset(const std::function<bool()>& read) {
    // Shared by all ways of reading a preset. If `read` fails, the modified flag stays as it was
    // and no undo step is posted. After a success the flag is cleared before the step is posted.
    editor_.UpdateHistoryState();
    if (!read()) return false;
    editor_.GetPresetModified().SetValue(false);
    editor_.PostHistoryState();
    return true;
}

void CEditorMenus::ReadChosenPreset(const std::function<bool()>& read) {
    if (ReadPreset(read)) return;
    ShowError("Could not load preset file. Invalid preset file.", "Load Preset Error");
}

/// The list may have changed since the menu was created, so `index` may be out of range.
void CEditorMenus::ApplyPreset(CPresets& presets, int index) {
    // The count is tested first, so `GetAt` never gets an index past the end. If the menu was
    // built with 5 presets and 3 are left, index 4 counts as a failed read and shows the error.
    ReadChosenPreset([&] { return index < presets.GetCount() && presets.GetAt(index).Apply(); });
}

void CEditorMenus::NextPreset() {
    IPresetsManager* const manager = connections_.GetPresetsManager();
    // Calls `ReadPreset` directly, so a failure shows no message box, unlike a preset chosen from
    // the menu or a file.
    if (manager) ReadPreset([=] { return manager->NextPreset(); });
}

void CEditorMenus::PreviousPreset() {
    IPresetsManager* const manager = connections_.GetPresetsManager();
    if (manager) ReadPreset([=] { return manager->PreviousPreset(); });
}

std::unique_ptr<char[]> CEditorMenus::ChooseFile(GUI::Dialogs::CFileDialog& dialog,
                                                 const char* title, const char* name) {
    dialog.SetTitle(title);
    dialog.AddFilter("Preset Files (*.preset)", "preset");
    dialog.SetDefaultExtension("preset");
    if (const auto* const paths = connections_.GetDataPath()) {
        dialog.SetInitialFolder(paths->GetUserPresetsFolder());
    }
    dialog.SetInitialPath(name);
    std::unique_ptr<char[]> path;
    const auto show = [&] { path = dialog.Show(editor_.GetSkinWindow()); };
    // The dialog runs before `path` is moved. If the editor was closed meanwhile, the chosen path
    // is dropped, so callers that stop on null do not touch a destroyed object.
    return IsOpenAfter(show) ? std::move(path) : nullptr;
}

void CEditorMenus::LoadPreset() {
    IPresetsManager* const manager = connections_.GetPresetsManager();
    if (!manager) return;
    GUI::Dialogs::CFileOpenDialog dialog;
    const auto path = ChooseFile(dialog, "Load Preset", "Preset File");
    if (path) ReadChosenPreset([&] { return manager->ReadPresetFile(path.get()); });
}

void CEditorMenus::SavePreset() {
    IPresetsManager* const manager = connections_.GetPresetsManager();
    if (!manager) return;
    // The name may come from a file, so it must not work as a path.
    CCharString name;
    name.Attach(manager->GetCurrentPresetName());
    // A preset called "A/B\C" is suggested as "A_B_C".
    for (const char* const sign : {"/", "\\"}) name.Replace(sign, "_");
    GUI::Dialogs::CFileSaveDialog dialog;
    const auto path = ChooseFile(dialog, "Save Preset As", name.GetString());
    if (path) WritePreset([&] { return manager->WritePresetFile(path.get()); });
}

void CEditorMenus::SaveAsDefaultPreset() {
    IPresetsManager* const manager = connections_.GetPresetsManager();
    if (manager) WritePreset([&] { return manager->SaveDefaultPreset(); });
}

void CEditorMenus::WritePreset(const std::function<bool()>& write) {
    editor_.StopMIDILearning();  // or the next controller would change the saved MIDI settings
    editor_.UpdateHistoryState();
    Core::TIValue<bool>& modified = editor_.GetPresetModified();
    const bool wasModified = modified.GetValue();
    modified.SetValue(false);  // before saving, since the file contains this flag
    const bool isWritten = write();
    // Puts back the value from before: a changed preset that could not be written still counts as
    // changed, and an unchanged one as unchanged.
    if (!isWritten) modified.SetValue(wasModified);
    editor_.PostHistoryState();
    // Comes last, after the history is dealt with, because the editor may be gone when the message
    // box closes.
    if (!isWritten) ShowError("Could not save preset file.", "Save Preset Error");
}

void CEditorMenus::ResetDefaultPreset() {
    if (connections_.GetPresetsManager()) connections_.GetPresetsManager()->ResetDefaultPreset();
}

void CEditorMenus::ResetPresetMIDISettings() {
    IMIDIController* const controller = connections_.GetMIDIController();
    const IAudioPluginDefaultSettings* const defaults = connections_.GetDefaultSettings();
    if (!controller || !defaults) return;
    editor_.StopMIDILearning();
    editor_.UpdateHistoryState();
    // The defaults are written straight into the settings that the controller uses.
    defaults->GetInputCCSettings(controller->GetInputCCSettings());
    defaults->GetOutputCCSettings(controller->GetOutputCCSettings());
    // The flags follow the copies, so code that reacts to them finds the defaults already in
    // place.
    connections_.GetUseDefaultMIDIInput()->SetValue(true);
    connections_.GetUseDefaultMIDIOutput()->SetValue(true);
    editor_.PostHistoryState();
}

// Settings.

bool CEditorMenus::ShowSettings(const char* name, const CPluginSettings& settings,
                                Serialization::CMemDataObject& selectedPage) {
    editor_.StopMIDILearning();  // the dialog has its own learners
    const auto* const product = connections_.GetProductInfo();
    // The dialog shows and edits the path in its displayed form. It is converted back only after
    // confirmation, so callers must not use `skinPath` if this returns false.
    settings.skinPath.SetValue(Platform::ToShownPath(settings.skinPath.GetValue()).c_str());
    CPluginSettingsDialog dialog(settings);
    dialog.SetTitle(Join({product ? product->GetName() : "", " ", name}).GetString());
    // The window stays hidden until it is centred and has its last page again, so the user does
    // not see it move or switch.
    dialog.Show(false);
    if (!dialog.Create(editor_.GetSkinWindow().GetHandle())) return false;
    GUI::CenterWindow(dialog);
    dialog.DeSerialize(selectedPage);
    dialog.Show(true);
    // Set only while the dialog runs, so that `OnSkinDestroyed` can destroy its window from within
    // the message loop.
    settingsDialog_ = &dialog;
    bool isConfirmed = false;
    // The page is remembered after a cancel too. `selectedPage` is a member of this object, so it
    // may be written only if the object still exists, whereas `dialog` and `isConfirmed` are
    // locals and stay valid.
    alive_.WhileAlive([&] { isConfirmed = dialog.RunModal(); },
                      [&] {
                          settingsDialog_ = nullptr;
                          selectedPage.Clear();
                          dialog.Serialize(selectedPage);
                      });
    if (!isConfirmed) return false;
    editor_.StopMIDILearning();  // a knob's own dialog may have started it meanwhile
    // Done here for both callers, which start to change the real settings as soon as this returns
    // true.
    editor_.UpdateHistoryState();
    settings.skinPath.SetValue(Platform::FromNativePath(settings.skinPath.GetValue()).c_str());
    return true;
}

void CEditorMenus::ShowPresetSettings() {
    IMIDIController* const controller = connections_.GetMIDIController();
    IAudioPluginDefaultSettings* const defaults = connections_.GetDefaultSettings();
    // The check for a controller also covers `GetLastMessage` below, which is null without one and
    // is dereferenced.
    if (!controller || !defaults) return;

    // The dialog edits these copies, so a cancel leaves the controller and the connections as they
    // were.
    CMIDICCSettings inputs;
    CMIDICCSettings outputs;
    inputs.Assign(controller->GetInputCCSettings());
    outputs.Assign(controller->GetOutputCCSettings());
    Core::TValue<bool> useDefaultInputs(connections_.GetUseDefaultMIDIInput()->GetValue());
    Core::TValue<bool> useDefaultOutputs(connections_.GetUseDefaultMIDIOutput()->GetValue());
    const CSkinChoice skin = editor_.GetSkinChoice();
    Core::TValue<bool> useGlobalSkin(skin.useGlobal);
    DataModel::CCaptureText skinPath(skin.path.GetString());
    if (!ShowSettings(
            "Current Preset Settings",
            {.lastMessage = *editor_.GetLastMessage(),
             .skinPath = skinPath,
             .inputs = {ListParamInfos(connections_.GetInputParams()), inputs, &useDefaultInputs},
             .outputs = {ListParamInfos(connections_.GetOutputParams()), outputs,
                         &useDefaultOutputs},
             .useGlobalSkin = &useGlobalSkin},
            presetSettingsPage_)) {
        return;
    }

    // The defaults replace what was edited, separately for each direction. If only the inputs use
    // defaults, they come from the defaults, while the outputs keep the values from the dialog.
    if (useDefaultInputs.GetValue()) defaults->GetInputCCSettings(inputs);
    if (useDefaultOutputs.GetValue()) defaults->GetOutputCCSettings(outputs);
    CopyMIDICCSettings(inputs, controller->GetInputCCSettings());
    CopyMIDICCSettings(outputs, controller->GetOutputCCSettings());
    connections_.GetUseDefaultMIDIInput()->SetValue(useDefaultInputs.GetValue());
    connections_.GetUseDefaultMIDIOutput()->SetValue(useDefaultOutputs.GetValue());
    editor_.GetPresetModified().SetValue(true);
    CSkinChoice choice{.useGlobal = useGlobalSkin.GetValue(), .path = skinPath.GetValue()};
    // An empty path cannot name a preset skin, so it means the global one. With `useGlobal` false
    // and the path "", the flag becomes true and the path is then taken from the defaults.
    if (choice.path == "") choice.useGlobal = true;
    if (choice.useGlobal) choice.path.Attach(defaults->GetSkinFile());
    // Setting the skin may show a message box, during which the editor may be destroyed. The undo
    // step is posted whether or not the skin could be loaded, because the MIDI settings have
    // changed in either case.
    alive_.WhileAlive([&] { editor_.SetSkinChoice(choice); }, [&] { editor_.PostHistoryState(); });
}

void CEditorMenus::ShowGlobalSettings() {
    IMIDIController* const controller = connections_.GetMIDIController();
    IAudioPluginDefaultSettings* const defaults = connections_.GetDefaultSettings();
    if (!controller || !defaults) return;

    defaults->Refresh();
    // These have the controller's counts but are filled from the defaults. The controller's own
    // settings are not changed by this dialog.
    CMIDICCSettings inputs(controller->GetInputCCSettings().GetCount());
    CMIDICCSettings outputs(controller->GetOutputCCSettings().GetCount());
    defaults->GetInputCCSettings(inputs);
    defaults->GetOutputCCSettings(outputs);
    Core::TValue<double> refreshRate(defaults->GetOutputRefreshRate());
    DataModel::CCaptureText skinPath(defaults->GetSkinFile().get());
    if (!ShowSettings("Global Settings",
                      {.lastMessage = *editor_.GetLastMessage(),
                       .skinPath = skinPath,
                       .inputs = {ListParamInfos(connections_.GetInputParams()), inputs},
                       .outputs = {ListParamInfos(connections_.GetOutputParams()), outputs},
                       .refreshRate = &refreshRate},
                      globalSettingsPage_)) {
        return;
    }

    defaults->SetInputCCSettings(inputs);
    defaults->SetOutputCCSettings(outputs);
    defaults->SetOutputRefreshRate(refreshRate.GetValue());
    // If this editor shows the global skin, `SetSkinChoice` below loads the new skin and stores its
    // path. Otherwise, only check that the file exists.
    const CCharString path = skinPath.GetValue();
    const bool showsGlobalSkin = editor_.GetSkinChoice().useGlobal;
    // An unchanged path is accepted without a look at the disk, so a skin file that is missing
    // already does not get in the way of other settings. A new path must name an existing file,
    // not a folder.
    const bool isFound =
        path == defaults->GetSkinFile().get() ||
        (System::FileExists(path.GetString()) && !System::IsFolder(path.GetString()));
    // Set before `Save`, so that one save covers it. A path that was not found is left out, while
    // the other settings are still saved.
    if (!showsGlobalSkin && isFound) defaults->SetSkinFile(path.GetString());
    const auto showError = [this] {
        ShowError("Could not save global settings.", "Save Settings Error");
    };
    // The message is shown only if saving failed. The function then goes on with the skin, unless
    // the editor was closed while the message was open.
    if (!defaults->Save() && !IsOpenAfter(showError)) return;
    if (!showsGlobalSkin) {
        if (isFound) return;
        ShowError("Could not find the skin file.", "Save Settings Error");
    } else if (editor_.SetSkinChoice({.path = path})) {
        editor_.GetPresetModified().SetValue(true);
        editor_.PostHistoryState();
    }
}

// Documents and web pages.

void CEditorMenus::Open(const char* target) {
    // Takes files as well as web pages. The message shows the target in its displayed form.
    if (System::ShellOpen(target)) return;
    ShowError(("Could not open " + Platform::ToShownPath(target)).c_str(), "Open Error");
}

void CEditorMenus::OpenManual() {
    if (connections_.GetDataPath()) Open(connections_.GetDataPath()->GetUserManualPath());
}

void CEditorMenus::OpenLegalInformation() {
    if (connections_.GetDataPath()) Open(connections_.GetDataPath()->GetLegalPath());
}

// The joined text is a temporary that lives until `Open` returns, which includes the time of its
// message box.
void CEditorMenus::OpenWebsite() { Open(Join({kWebsite, "/?plugin"}).GetString()); }

void CEditorMenus::OpenSkinsWebPage() { Open(Join({kWebsite, "/Skins/?plugin"}).GetString()); }

// The about box.

void CEditorMenus::DisplayAbout() {
    bool isShown = false;
    // The text box stands in if there is no about skin or its window could not be created. It is
    // skipped if the editor was closed while the skin was shown.
    if (IsOpenAfter([&] { isShown = ShowAboutSkin(); }) && !isShown) ShowAboutText();
}

bool CEditorMenus::ShowAboutSkin() {
    const IAudioPluginDataPath* const paths = connections_.GetDataPath();
    if (!paths || !System::FileExists(paths->GetAboutSkinPath())) return false;
    SkinEngine::CGUISkinAboutDialog dialog(paths->GetAboutSkinPath());
    if (connections_.GetProductInfo()) dialog.SetProductInfo(*connections_.GetProductInfo());
    const SkinEngine::CGUISkinWindow& skin = editor_.GetSkinWindow();
    Containers::INamedAttributes& variables = dialog.GetSkinVariables();
    // Replaces an empty name, so that the about skin has something to show.
    variables.SetValue("SKIN_NAME", GetTextOr(skin.GetName(), "No Name"));
    variables.SetValue("SKIN_AUTHOR", GetTextOr(skin.GetAuthor(), "Unknown"));
    variables.SetValue("SKIN_ENGINE_VERSION", skin.GetEngineVersion());

    dialog.Show(false);
    if (!dialog.Create(skin.GetHandle())) return false;
    GUI::CenterWindow(dialog);
    dialog.Show(true);
    // Returns when the dialog is over. The editor may be gone by then, so no member is used after
    // this.
    GUI::RunModalLoop(dialog);
    return true;
}

void CEditorMenus::ShowAboutText() {
    const auto* const product = connections_.GetProductInfo();
    const SkinEngine::CGUISkinWindow& skin = editor_.GetSkinWindow();
    const char* const name = product ? product->GetName() : "This Plug-in";
    CCharString text(name);
    if (product) text.AppendString(Join({" (v", product->GetVersion(), ")"}));
    text.AppendString(Join({"\nMarvane Audio, ", kWebsite, "\n"}));
    const auto addLine = [&text](const char* label, const char* value) {
        // Leaves out the whole line, label included, if the value is null or empty. The label
        // "Skin: " with the name "Blue" adds "Skin: Blue" on a new line.
        if (value && *value) text.AppendString(Join({"\n", label, value}));
    };
    addLine("Skin: ", skin.GetName());
    addLine("Skin design: ", skin.GetAuthor());
    addLine("Skin comment: ", skin.GetComment());
    text.AppendString(Join({"\nSkinning engine version: ", skin.GetEngineVersion()}));
    if (product) addLine("", product->GetLegalNotice());
    MessageBoxA(skin.GetHandle(), text.GetString(), Join({"About ", name}).GetString(),
                MB_OK | MB_ICONINFORMATION);
}

}  // namespace Orvel::Audio::Plugin
