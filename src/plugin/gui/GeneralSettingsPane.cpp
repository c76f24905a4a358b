/*
 * Shows the skin path with a button to browse for a file and, if the matching values were given, a
 * check box for the global skin and a box for the refresh rate. These controls and their form live
 * in `CContent`, which is built when the pane's window is created and dropped when it is
 * destroyed. The values belong to the caller, so they survive this.
 */
#include "plugin/gui/GeneralSettingsPane.h"

#include "core/system/Files.h"
#include "datamodel/capture/CaptureValueWrapper.h"
#include "gui/Button.h"
#include "gui/FileDialog.h"
#include "gui/TextEditBoxBase.h"
#include "platform/Path.h"
#include "plugin/gui/Form.h"

#include <optional>

namespace Orvel::Audio::Plugin {

using DataModel::Objects::CParamInfo;
using DataModel::Objects::kContinuous;
using Layout::CGroupLayoutCell;

class CGeneralSettingsPane::CContent {
public:
    explicit CContent(CGeneralSettingsPane& pane);

private:
    void AddSkinPath(CGeneralSettingsPane& pane);
    void AddRefreshRate(Core::TIValue<double>& rate);

    // Declared before `form_`, so that it is destroyed after the edit box that refers to it.
    std::unique_ptr<DataModel::ICaptureParam> refreshRate_;
    CForm form_{15, 5, 5};
    // Declared after `form_`, so that it stops listening before the button is destroyed.
    std::optional<Core::TListener<CGeneralSettingsPane>> browseClicked_;
};

CGeneralSettingsPane::CContent::CContent(CGeneralSettingsPane& pane) {
    // The order matters. The form needs its window before it gets controls, and the check box
    // disables only the controls added after it, so it precedes the skin path.
    form_.CreateInWidget(pane);
    form_.AddUseGlobalBox(pane.useGlobalSkin_, "Use global skin");
    AddSkinPath(pane);
    if (pane.refreshRate_) AddRefreshRate(*pane.refreshRate_);
    form_.Layout();
    pane.SetContentWidget(&form_);
}

void CGeneralSettingsPane::CContent::AddSkinPath(CGeneralSettingsPane& pane) {
    auto& column =
        CForm::AddGroup<CGroupLayoutCell>(form_.GetColumn(), 0, 0, 0, CGroupLayoutCell::kColumn);
    form_.AddText(column, "Skin file path:");
    CGroupLayoutCell& row = CForm::AddRow(column, 10);
    form_.AddControl(row, std::make_unique<GUI::Widgets::CTextEditBoxBase>(pane.skinPath_),
                     {450, 20});
    auto button = std::make_unique<GUI::Widgets::CButton>();
    button->SetText("Browse...");
    // The listener and the size both need the button, so they come before the move that empties
    // `button`.
    browseClicked_.emplace(button->GetClickedEventProvider(), &pane,
                           &CGeneralSettingsPane::BrowseSkinFile);
    const Core::C2DSize size = button->GetSize();
    form_.AddControl(row, std::move(button), size);
}

void CGeneralSettingsPane::CContent::AddRefreshRate(Core::TIValue<double>& rate) {
    // The rate runs from 1 to 500 and defaults to 20. It is continuous, though its box shows no
    // decimals: 29.97 appears as 30. The event lets the box follow changes made elsewhere.
    refreshRate_ = DataModel::CreateCaptureValueWrapper(
        &rate, CParamInfo(kContinuous, 1, 500, 20, "", "", "", nullptr),
        &Core::TIValue<double>::GetValue, &Core::TIValue<double>::SetValue,
        {&rate.GetValueChangedEventProvider()});
    CGroupLayoutCell& row = CForm::AddRow(form_.GetColumn(), 5);
    form_.AddText(row, "Output data refresh rate:");
    form_.AddNumberBox(row, *refreshRate_, 35);
    form_.AddText(row, "Hz");
}

CGeneralSettingsPane::CGeneralSettingsPane(DataModel::TICaptureValue<const char*>& skinPath,
                                           Core::TIValue<bool>* useGlobalSkin,
                                           Core::TIValue<double>* refreshRate)
    : CWidgetEventsTarget(CScrollablePane::GetEventsTarget()),
      skinPath_(skinPath),
      useGlobalSkin_(useGlobalSkin),
      refreshRate_(refreshRate) {}

// `OnDestroy` must run while `content_` still exists, so the window is not left to the base
// destructor.
CGeneralSettingsPane::~CGeneralSettingsPane() { Destroy(); }

bool CGeneralSettingsPane::OnCreate(const GUI::IWindowCreateEvent& event) {
    content_ = std::make_unique<CContent>(*this);
    return CWidgetEventsTarget::OnCreate(event);
}

void CGeneralSettingsPane::OnDestroy(const GUI::IEvent& event) {
    content_.reset();
    CWidgetEventsTarget::OnDestroy(event);
}

void CGeneralSettingsPane::BrowseSkinFile() {
    GUI::Dialogs::CFileOpenDialog dialog;
    dialog.AddFilter("Skin Files (*.xml)", "xml");
    dialog.SetDefaultExtension("xml");
    // The setting holds the path in the form that users see, so it is converted for the file check
    // and the dialog, and converted back when a file is chosen.
    const std::string current = Platform::FromNativePath(skinPath_.GetValue());
    if (System::FileExists(current.c_str())) dialog.SetInitialPath(current.c_str());
    std::unique_ptr<char[]> path;
    // The dialog handles messages while it is open, so the pane may be gone when it returns. The
    // second function uses a member and therefore runs only if the pane still exists. If the user
    // cancels, `path` is null and the setting stays as it is.
    WhileAlive([&] { path = dialog.Show(*this); },
               [&] {
                   if (path) skinPath_.SetValue(Platform::ToShownPath(path.get()).c_str());
               });
}

}  // namespace Orvel::Audio::Plugin
