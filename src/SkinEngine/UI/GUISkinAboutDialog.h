#pragma once

#include "SkinEngine/UI/GUISkinWindow.h"
#include "gui/Window.h"

namespace Orvel::DataModel::Objects {
class IConstProductInfo;
}

namespace Orvel::SkinEngine {

/// An about box that shows a skin and has the size of the skin. The skin can use the texts of the
/// product as "$SOFTWARE_NAME$", "$SOFTWARE_VERSION$", "$SOFTWARE_COPYRIGHT$" and
/// "$SOFTWARE_COMMENT$", and close the box with the action "CloseWindow".
class CGUISkinAboutDialog : public GUI::CDialogWindow {
public:
    explicit CGUISkinAboutDialog(const char* skinFile);

    void SetProductInfo(const DataModel::Objects::IConstProductInfo& info);
    /// Further variables for the skin, in addition to the texts of the product.
    Containers::INamedAttributes& GetSkinVariables() { return skinWindow_.GetSkinVariables(); }

private:
    /// Returns false, and creates no window, if the skin has an error.
    bool OnCreate(const GUI::IWindowCreateEvent& event) override;
    void OnSkinSizeChanged();

    const Core::CCharString skinFile_;
    CGUISkinWindow skinWindow_;
    Core::TListener<CGUISkinAboutDialog> skinSizeChanged_{
        skinWindow_.GetSizeChangedEventProvider(), this, &CGUISkinAboutDialog::OnSkinSizeChanged};
};

}  // namespace Orvel::SkinEngine
