#pragma once

#include "platform/gdi/Gdi.h"

#include <string_view>

// The look of all controls: light areas with a grey border, which is visible on dark and on light
// backgrounds.

namespace Platform {

constexpr COLORREF kBorderColor = RGB(112, 112, 112);

/// The states of a control that change its look.
struct CLook {
    bool isDisabled = false;
    /// The mouse is over the control.
    bool isHot = false;
    bool isPressed = false;
    bool isFocused = false;
    /// Return presses the button.
    bool isDefault = false;
};

COLORREF GetBorderColor(const CLook& look);
COLORREF GetBackgroundColor(const CLook& look);
COLORREF GetTextColor(const CLook& look);

void Fill(HDC dc, const RECT& area, COLORREF color);
/// Draws the border and the background of a control, without the four corner pixels.
void DrawPlate(HDC dc, const RECT& place, const CLook& look);
/// The same with a different background.
void DrawPlate(HDC dc, const RECT& place, const CLook& look, COLORREF background);
/// Draws one line of text in the font of `dc`, centred vertically. `format` is the horizontal
/// alignment, such as DT_CENTER.
void DrawLabel(HDC dc, std::string_view text, const RECT& area, COLORREF color, UINT format = 0);
void DrawTick(HDC dc, const RECT& area, COLORREF color);

enum class EArrow { kUp, kDown, kLeft, kRight };
/// Draws the arrow in the middle of the area.
void DrawArrow(HDC dc, const RECT& area, EArrow direction, COLORREF color);

SIZE MeasureText(HFONT font, std::string_view text);

}  // namespace Platform
