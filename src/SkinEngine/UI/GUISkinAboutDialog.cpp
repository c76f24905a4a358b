/*
 * Opens a skin as the content of a dialog and gives it the texts of the product as variables. The
 * skin is opened in `OnCreate`, so variables that it needs while loading must be set before the
 * window is created.
 */
#include "SkinEngine/UI/GUISkinAboutDialog.h"

#include "core/TextUtilities.h"
#include "core/system/AsyncCommand.h"
#include "datamodel/objects/Action.h"
#include "datamodel/objects/ProductInfo.h"
#include "gui/WindowFunctions.h"

namespace Orvel::SkinEngine {

using DataModel::Objects::CAction;

CGUISkinAboutDialog::CGUISkinAboutDialog(const char* skinFile) : skinFile_(skinFile) {
    // Gives the title and the variables values even if the caller never sets a product.
    SetProductInfo(DataModel::Objects::CProductInfo());
}

void CGUISkinAboutDialog::SetProductInfo(const DataModel::Objects::IConstProductInfo& info) {
    SetTitle(CoreUtilities::Join({"About ", info.GetName()}).GetString());
    Containers::INamedAttributes& variables = GetSkinVariables();
    variables.SetValue("SOFTWARE_NAME", info.GetName());
    variables.SetValue("SOFTWARE_VERSION", info.GetVersion());
    variables.SetValue("SOFTWARE_COPYRIGHT", info.GetLegalNotice());
    variables.SetValue("SOFTWARE_COMMENT", info.GetComment());
}

bool CGUISkinAboutDialog::OnCreate(const GUI::IWindowCreateEvent& event) {
    CWidgetEventsTarget::OnCreate(event);
    // Asynchronous, since the widget that closes the dialog is destroyed with it.
    auto* const close =
        new System::TAsyncCommand<GUI::CWindow>(&GetThreadInvoker(), this, &CWindow::Destroy);
    // Added before the skin is opened, so that its elements can already find the action.
    skinWindow_.GetSkinUI().GetSkinModel().AddAction(
        "CloseWindow", new CAction(close, Core::kOwned), Core::kOwned);
    return skinWindow_.Open(*GUI::GetWidgetFromHandle(GetHandle()), skinFile_.GetString());
}

void CGUISkinAboutDialog::OnSkinSizeChanged() {
    // Sets the client area: for a skin of 300 by 200, the frame and title are added outside these
    // 300 by 200.
    GUI::SetClientSize(GetHandle(), skinWindow_.GetSize());
}

}  // namespace Orvel::SkinEngine
