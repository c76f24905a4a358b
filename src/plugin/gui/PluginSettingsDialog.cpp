#include "plugin/gui/PluginSettingsDialog.h"

#include "gui/Cursor.h"
#include "gui/WidgetLayoutCell.h"
#include "platform/windowing/Cursors.h"
#include "plugin/MIDICCSetting.h"
#include "serialization/DataStream.h"

namespace Orvel::Audio::Plugin {

using Layout::CGroupLayoutCell;

CPluginSettingsDialog::CPluginSettingsDialog(const CPluginSettings& settings)
    : hasInputs_(settings.inputs.settings.GetCount() > 0),
      hasOutputs_(settings.outputs.settings.GetCount() > 0),
      general_(settings.skinPath, settings.useGlobalSkin, settings.refreshRate),
      inputs_(settings.lastMessage, settings.inputs, false),
      outputs_(settings.lastMessage, settings.outputs, true) {
    tabs_.SetSize({700, 540});
    ok_.SetText("Ok");
    cancel_.SetText("Cancel");
}

bool CPluginSettingsDialog::RunModal() {
    GUI::RunModalLoop(*this);
    return isConfirmed_;
}

void CPluginSettingsDialog::OnOk() {
    isConfirmed_ = true;
    Destroy();
}

// The window.

bool CPluginSettingsDialog::OnCreate(const GUI::IWindowCreateEvent& event) {
    GUI::IWidget* const host = GetContentWidget();
    if (!CWidgetEventsTarget::OnCreate(event) || !host) return false;
    isConfirmed_ = false;
    const HCURSOR cursor = SetCursor(GUI::GetCursorByKind(GUI::ECursorKind::kWorking));
    AddPage(general_, "General");
    if (hasInputs_) AddPage(inputs_, "Control Input");
    if (hasOutputs_) AddPage(outputs_, "Control Output");
    tabs_.CreateInWidget(*host);
    ok_.CreateInWidget(*host);
    cancel_.CreateInWidget(*host);
    PlaceControls(*host);
    SetCursor(cursor);
    return true;
}

void CPluginSettingsDialog::PlaceControls(GUI::IWidget& host) {
    const auto add = [](Layout::IGroupLayoutCell& group, GUI::IWidget& control) {
        group.AddCell(new GUI::CWidgetLayoutCell(control, 0, 0, 0, CGroupLayoutCell::kColumn), {},
                      Core::kOwned);
    };
    auto buttons = std::make_unique<CGroupLayoutCell>(0, 0, 2, 2, 5, CGroupLayoutCell::kRow);
    add(*buttons, ok_);
    add(*buttons, cancel_);
    Layout::CLayoutOptions atTheRight;
    atTheRight.SetHAlign(Core::Align::kRight);

    GUI::CWidgetLayoutCell column(host, 4, 4, 4, CGroupLayoutCell::kColumn);
    column.SetAutoSize(true);
    add(column, tabs_);
    column.AddCell(buttons.release(), atTheRight, Core::kOwned);
    column.SetLayoutActive(true);
    column.RequestLayout();
}

void CPluginSettingsDialog::AddPage(GUI::ICreatableWidget& page, const char* title) {
    page.SetPosition({5, 24});
    page.SetSize({685, 510});
    tabs_.AddTab(&page, title);
}

void CPluginSettingsDialog::OnDestroy(const GUI::IEvent& event) {
    tabs_.RemoveAllTabs();
    CWidgetEventsTarget::OnDestroy(event);
}

// The selected page.

bool CPluginSettingsDialog::Serialize(Serialization::IWriteDataStream& stream) const {
    const bool written = stream.WriteInt("v", 0);
    return stream.WriteInt("tab", tabs_.GetSelectedTab()) && written;
}

bool CPluginSettingsDialog::DeSerialize(const Serialization::IReadDataStream& stream) {
    int version = 0;
    int tab = 0;
    if (!stream.ReadInt("v", version) || !stream.ReadInt("tab", tab)) return false;
    tabs_.SelectTab(tab);
    return true;
}

}  // namespace Orvel::Audio::Plugin
