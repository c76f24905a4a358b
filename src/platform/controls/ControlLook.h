#pragma once

#include "platform/gdi/Gdi.h"

#include <string_view>

// How all controls look: light plates with a grey border that shows on dark and on light.

namespace Platform {

constexpr COLORREF kBorderColor = RGB(112, 112, 112);

/// What the looks of a control tell.
struct CLook {
    bool isDisabled = false;
    /// Under the mouse.
    bool isHot = false;
    bool isPressed = false;
    bool isFocused = false;
    /// Pressed by Return.
    bool isDefault = false;
};

COLORREF GetBorderColor(const CLook& look);
COLORREF GetBackgroundColor(const CLook& look);
COLORREF GetTextColor(const CLook& look);

void Fill(HDC dc, const RECT& area, COLORREF color);
/// The four corner pixels stay as they are.
void DrawPlate(HDC dc, const RECT& place, const CLook& look);
/// The same with a ground of its own.
void DrawPlate(HDC dc, const RECT& place, const CLook& look, COLORREF ground);
/// One line, centred from top to bottom, in the font of the context; DT_CENTER and the like place
/// it from left to right.
void DrawLabel(HDC dc, std::string_view text, const RECT& area, COLORREF color, UINT format = 0);
void DrawTick(HDC dc, const RECT& area, COLORREF color);

enum class EArrow { kUp, kDown, kLeft, kRight };
/// In the middle of the area.
void DrawArrow(HDC dc, const RECT& area, EArrow direction, COLORREF color);

SIZE MeasureText(HFONT font, std::string_view text);

}  // namespace Platform
