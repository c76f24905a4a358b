#pragma once

#include "graphics/Font.h"
#include "gui/Widget.h"

namespace Orvel::GUI::Widgets {

/// A native widget whose window is one of the system's controls. The messages that the control
/// sends to its parent are sent back to the widget, with `kReflectedMessage` added to the message
/// number.
class CSystemControl : public CWidget {
public:
    /// Stores a copy of `font`.
    void SetFont(const Graphics::IFont& font);
    /// Returns the system's default font if no other one was set.
    const Graphics::IFont& GetFont() const;

    /// Ignored: the control repaints itself without notice, so a buffered picture would soon be
    /// outdated.
    void SetBufferingMode(EBufferingMode /*mode*/) override {}

protected:
    void PostProcessMessage(const INativeEvent& event) override;

    bool CreateControl(DWORD extendedStyle, const char* className, DWORD style,
                       const IWidget& parent);

private:
    std::unique_ptr<const Graphics::IFont> font_;  // null for the system's default font
};

}  // namespace Orvel::GUI::Widgets
