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

/// The editor's menus, and the commands that the menus and skins use.
///
/// Many commands show a menu, a dialog or a message box. If the host closes the editor or loads
/// another skin meanwhile, the command stops. The widget that was clicked may be destroyed by then,
/// so skins run these commands after the current call.
class CEditorMenus {
public:
    explicit CEditorMenus(IEditor& editor);
    ~CEditorMenus();

    // These open at the mouse pointer.
    void OpenMenu();
    void OpenPresetsMenu();

    // Presets. Without a presets manager, only `ResetPresetMIDISettings` has an effect.
    void NextPreset();
    void PreviousPreset();
    void LoadPreset();
    void SavePreset();
    void SaveAsDefaultPreset();
    void ResetDefaultPreset();
    /// Makes the preset use the global MIDI settings again.
    void ResetPresetMIDISettings();

    // These dialogs edit copies of the settings, which are applied when the user confirms them.
    void ShowPresetSettings();
    void ShowGlobalSettings();

    // Documents and web pages open in the user's default programs.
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
    /// Calls `read` to load a preset, as one undo step. Returns false if the preset cannot be read.
    bool ReadPreset(const std::function<bool()>& read);
    /// Like `ReadPreset`, but shows a message box if the preset cannot be read.
    void ReadChosenPreset(const std::function<bool()>& read);
    void WritePreset(const std::function<bool()>& write);

    /// Returns true if the user has confirmed the settings. In this case, the editor still exists.
    bool ShowSettings(const char* name, const CPluginSettings& settings,
                      Serialization::CMemDataObject& selectedPage);

    /// Opens a file, a folder or a web page. Shows a message box if that fails.
    void Open(const char* target);
    bool ShowAboutSkin();
    void ShowAboutText();

    /// Returns the path that the user has chosen, or null if the user has cancelled or the editor
    /// was closed meanwhile.
    std::unique_ptr<char[]> ChooseFile(GUI::Dialogs::CFileDialog& dialog, const char* title,
                                       const char* name);
    /// Calls `run`, which may handle messages. Returns whether the editor still shows the same
    /// skin.
    bool IsOpenAfter(const std::function<void()>& run);
    void ShowError(const char* text, const char* title);

    IEditor& editor_;
    const IPluginGUIConnections& connections_;
    std::unique_ptr<GUI::CPopupMenu> menu_;            // null while closed
    CPluginSettingsDialog* settingsDialog_ = nullptr;  // null while closed
    Serialization::CMemDataObject presetSettingsPage_;
    Serialization::CMemDataObject globalSettingsPage_;
    Core::TListener<CEditorMenus> skinDestroyed_;
    System::CAliveMark alive_;
};

}  // namespace Orvel::Audio::Plugin
