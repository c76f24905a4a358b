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
    /// The system's own one at first.
    const Graphics::IFont& GetFont() const;

    /// It paints itself anew without a word, so that a picture of it would soon be out of date.
    void SetBufferingMode(EBufferingMode /*mode*/) override {}

protected:
    void PostProcessMessage(const INativeEvent& event) override;

    bool CreateControl(DWORD extendedStyle, const char* className, DWORD style,
                       const IWidget& parent);

private:
    std::unique_ptr<const Graphics::IFont> font_;  // null for the system's own one
};

}  // namespace Orvel::GUI::Widgets
