#pragma once

#include "SkinEngine/UI/GUISkinWindow.h"
#include "gui/Window.h"

namespace Orvel::DataModel::Objects {
class IConstProductInfo;
}

namespace Orvel::SkinEngine {

/// An about box whose content is a skin, which gives it its size. The skin finds the texts of the
/// product as "$SOFTWARE_NAME$", "$SOFTWARE_VERSION$", "$SOFTWARE_COPYRIGHT$" and
/// "$SOFTWARE_COMMENT$", and closes the box with the action "CloseWindow".
class CGUISkinAboutDialog : public GUI::CDialogWindow {
public:
    explicit CGUISkinAboutDialog(const char* skinFile);

    void SetProductInfo(const DataModel::Objects::IConstProductInfo& info);
    /// They add to the texts of the product.
    Containers::INamedAttributes& GetSkinVariables() { return skinWindow_.GetSkinVariables(); }

private:
    /// False, and no window, when the skin has an error.
    bool OnCreate(const GUI::IWindowCreateEvent& event) override;
    void OnSkinSizeChanged();

    const Core::CCharString skinFile_;
    CGUISkinWindow skinWindow_;
    Core::TListener<CGUISkinAboutDialog> skinSizeChanged_{
        skinWindow_.GetSizeChangedEventProvider(), this, &CGUISkinAboutDialog::OnSkinSizeChanged};
};

}  // namespace Orvel::SkinEngine
