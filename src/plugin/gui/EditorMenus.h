#pragma once

#include "core/Listener.h"
#include "core/system/AliveMark.h"
#include "serialization/MemDataObject.h"

#include <functional>
#include <memory>

namespace Orvel::Containers {
template <class T>
class IFolder;
template <class T>
class IVector;
}  // namespace Orvel::Containers

namespace Orvel::GUI {
class CMenuBase;
class CPopupMenu;
namespace Dialogs {
class CFileDialog;
}
}  // namespace Orvel::GUI

namespace Orvel::Audio::Plugin {

class CPluginSettingsDialog;
class IEditor;
class IPluginGUIConnections;
class IPreset;
struct CPluginSettings;

/// The editor's menus, and the commands that they and the skins have.
///
/// Many of them show a menu, a dialog or a box. Skins reach them by posted commands, since a host
/// may meanwhile close the editor or load another skin; then they do not go on.
class CEditorMenus {
public:
    explicit CEditorMenus(IEditor& editor);
    ~CEditorMenus();

    // At the pointer.
    void OpenMenu();
    void OpenPresetsMenu();

    // Presets. Without their manager these do nothing.
    void NextPreset();
    void PreviousPreset();
    void LoadPreset();
    void SavePreset();
    void SaveAsDefaultPreset();
    void ResetDefaultPreset();
    /// Back to the user's defaults for every preset.
    void ResetPresetMIDISettings();

    // These dialogs edit copies, which count when the user confirms them.
    void ShowPresetSettings();
    void ShowGlobalSettings();

    // Documents and web pages open in the user's programs for them.
    void OpenManual();
    void OpenLegalInformation();
    void OpenWebsite();
    void OpenSkinsWebPage();
    void DisplayAbout();

private:
    using CPresets = Containers::IVector<IPreset>;

    void OnSkinDestroyed();

    void Track(std::unique_ptr<GUI::CPopupMenu> menu);
    void AddPresets(GUI::CMenuBase& menu);
    void AddFolder(GUI::CMenuBase& menu, Containers::IFolder<int>& folder, CPresets& presets);
    void AddCommand(GUI::CMenuBase& menu, const char* name, void (CEditorMenus::*method)());

    void ApplyPreset(CPresets& presets, int index);
    /// False when there is none that can be read.
    bool ReadPreset(const std::function<bool()>& read);
    void WritePreset(const std::function<bool()>& write);

    /// True when the user has confirmed them; then the editor goes on.
    bool ShowSettings(const char* name, const CPluginSettings& settings,
                      Serialization::CMemDataObject& selectedPage);

    /// Says so when that fails.
    void Open(const char* target);
    bool ShowAboutSkin();
    void ShowAboutText();

    /// The user's answer; null also when the editor does not go on.
    std::unique_ptr<char[]> ChooseFile(GUI::Dialogs::CFileDialog& dialog, const char* title,
                                       const char* name);
    /// Whether the editor still shows the same skin after something that handles messages.
    bool IsOpenAfter(const std::function<void()>& run);
    void ShowError(const char* text, const char* title);

    IEditor& editor_;
    const IPluginGUIConnections& connections_;
    std::unique_ptr<GUI::CPopupMenu> menu_;            // while it is open
    CPluginSettingsDialog* settingsDialog_ = nullptr;  // while it is open
    Serialization::CMemDataObject presetSettingsPage_;
    Serialization::CMemDataObject globalSettingsPage_;
    Core::TListener<CEditorMenus> skinDestroyed_;
    System::CAliveMark alive_;
};

}  // namespace Orvel::Audio::Plugin
