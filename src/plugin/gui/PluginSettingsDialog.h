#pragma once

#include "gui/Button.h"
#include "gui/TabWidget.h"
#include "gui/Window.h"
#include "plugin/gui/GeneralSettingsPane.h"
#include "plugin/gui/MIDICCSettingsPane.h"
#include "serialization/Serializable.h"

namespace Orvel::Audio::Plugin {

/// The settings that the dialog edits. These are copies, which the caller applies if the user
/// confirms them.
struct CPluginSettings {
    /// Must fire its events on the dialog's thread.
    IConstMIDICCMessage& lastMessage;
    DataModel::TICaptureValue<const char*>& skinPath;
    CMIDICCPage inputs;
    CMIDICCPage outputs;
    Core::TIValue<bool>* useGlobalSkin = nullptr;  // only for a preset
    Core::TIValue<double>* refreshRate = nullptr;  // only for the global settings
};

/// A dialog with several pages for the settings of a preset, or for the global settings. Serializes
/// which page is selected.
class CPluginSettingsDialog : public GUI::CDialogWindow,
                              public virtual Serialization::ISerializable {
public:
    explicit CPluginSettingsDialog(const CPluginSettings& settings);
    ~CPluginSettingsDialog() override { Destroy(); }

    bool Create(HWND owner) override { return CreateTopLevelWindow(kDialog, owner, 0); }
    /// Returns when the window is closed: true if the user has confirmed the settings.
    bool RunModal();

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    using TListener = Core::TListener<CPluginSettingsDialog>;

    bool OnCreate(const GUI::IWindowCreateEvent& event) override;
    void OnDestroy(const GUI::IEvent& event) override;

    void AddPage(GUI::ICreatableWidget& page, const char* title);
    void PlaceControls(GUI::IWidget& host);
    void OnOk();

    const bool hasInputs_;
    const bool hasOutputs_;
    CGeneralSettingsPane general_;
    CMIDICCSettingsPane inputs_;
    CMIDICCSettingsPane outputs_;
    GUI::Widgets::CTabWidget tabs_;
    GUI::Widgets::CButton ok_;
    GUI::Widgets::CButton cancel_;
    TListener okClicked_{ok_.GetClickedEventProvider(), this, &CPluginSettingsDialog::OnOk};
    TListener cancelClicked_{cancel_.GetClickedEventProvider(), this,
                             &CPluginSettingsDialog::Destroy};
    bool isConfirmed_ = false;
};

}  // namespace Orvel::Audio::Plugin
