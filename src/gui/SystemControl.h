#pragma once

#include "graphics/Font.h"
#include "gui/Widget.h"

namespace Orvel::GUI::Widgets {

/// A native widget whose window is one of the system's controls. What the control tells its parent
/// comes back to the widget as `kReflectedMessage` plus the message.
class CSystemControl : public CWidget {
public:
    /// The widget keeps a copy.
    void SetFont(const Graphics::IFont& font);

protected:
    bool CreateControl(DWORD extendedStyle, const char* className, DWORD style,
                       const IWidget& parent);
    /// Null for the system's own font.
    const Graphics::IFont* GetOwnFont() const { return font_.get(); }

private:
    std::unique_ptr<const Graphics::IFont> font_;
};

}  // namespace Orvel::GUI::Widgets
