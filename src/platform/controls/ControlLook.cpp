/*
 * Turns the state of a control into colours, and draws the parts that controls are made of:
 * plates, labels, ticks and arrows. The colour functions test the states in order of priority, so
 * that one state wins when several apply. `DrawPlate` takes its colours from them, while the
 * functions for text and strokes get a colour from the caller. Ticks and arrows are both strokes
 * through three points, placed around the centre of an area.
 */
#include "platform/controls/ControlLook.h"

#include "platform/gdi/GdiPixels.h"
#include "platform/gdi/GdiText.h"
#include "platform/windowing/Painting.h"

namespace Platform {

namespace {

/// Connects the points by lines that are two pixels wide.
void DrawStroke(HDC dc, const POINT (&points)[3], COLORREF color) {
    const LOGPEN description{PS_SOLID, color};
    const HPEN pen = CreatePenIndirect(&description);
    const HGDIOBJ previous = SelectObject(dc, pen);
    // The second pass runs one pixel lower, which gives the stroke its thickness.
    for (const int shift : {0, 1}) {
        MoveToEx(dc, points[0].x, points[0].y + shift);
        LineTo(dc, points[1].x, points[1].y + shift);
        LineTo(dc, points[2].x, points[2].y + shift);
        // `LineTo` leaves out the end point, so it is set separately.
        SetPixel(dc, points[2].x, points[2].y + shift, color);
    }
    // The pen must no longer be selected when it is deleted.
    SelectObject(dc, previous);
    DeleteObject(pen);
}

POINT GetCentre(const RECT& area) {
    return {(area.left + area.right) / 2, (area.top + area.bottom) / 2};
}

}  // namespace

COLORREF GetBorderColor(const CLook& look) {
    if (look.isDisabled) return RGB(150, 150, 150);
    return look.isFocused || look.isPressed ? GetSysColor(COLOR_HIGHLIGHT) : kBorderColor;
}

COLORREF GetBackgroundColor(const CLook& look) {
    if (look.isDisabled) return RGB(232, 232, 232);
    // Tested before `isHot`, because a button pressed with the mouse is usually hot as well and
    // must still look pressed.
    if (look.isPressed) return RGB(196, 216, 236);
    return look.isHot ? RGB(222, 235, 247) : GetSysColor(COLOR_BTNFACE);
}

COLORREF GetTextColor(const CLook& look) {
    return GetSysColor(look.isDisabled ? COLOR_GRAYTEXT : COLOR_BTNTEXT);
}

void Fill(HDC dc, const RECT& area, COLORREF color) { FillColor(dc->state, area, color); }

void DrawPlate(HDC dc, const RECT& place, const CLook& look) {
    DrawPlate(dc, place, look, GetBackgroundColor(look));
}

void DrawPlate(HDC dc, const RECT& place, const CLook& look, COLORREF background) {
    const auto [left, top, right, bottom] = place;
    const int width = look.isFocused || look.isDefault ? 2 : 1;
    const COLORREF border = GetBorderColor(look);
    // Each of the two areas leaves out a pair of opposite edges, so together they miss only the
    // corners. In a 10 by 10 plate, the first skips columns 0 and 9, and the second skips rows 0
    // and 9.
    Fill(dc, {left + 1, top, right - 1, bottom}, border);
    Fill(dc, {left, top + 1, right, bottom - 1}, border);
    // Drawn over the border, of which a rim of `width` pixels remains.
    Fill(dc, {left + width, top + width, right - width, bottom - width}, background);
}

void DrawLabel(HDC dc, std::string_view text, const RECT& area, COLORREF color, UINT format) {
    // `DrawTextA` takes a rectangle that it may change, so it gets a copy.
    RECT place = area;
    SetTextColor(dc, color);
    // The length is passed explicitly, since a view need not end with a zero.
    DrawTextA(dc, text.data(), static_cast<int>(text.size()), &place,
              format | DT_SINGLELINE | DT_VCENTER);
}

void DrawTick(HDC dc, const RECT& area, COLORREF color) {
    const auto [x, y] = GetCentre(area);
    // In a box of 13 pixels the centre is (6, 6), and the tick runs from (2, 5) through (5, 8) to
    // (10, 3).
    DrawStroke(dc, {{x - 4, y - 1}, {x - 1, y + 2}, {x + 4, y - 3}}, color);
}

void DrawArrow(HDC dc, const RECT& area, EArrow direction, COLORREF color) {
    const auto [x, y] = GetCentre(area);
    switch (direction) {
        case EArrow::kUp:
            // The middle point is the tip, four pixels away from the ends in both directions.
            return DrawStroke(dc, {{x - 4, y + 1}, {x, y - 3}, {x + 4, y + 1}}, color);
        case EArrow::kDown:
            return DrawStroke(dc, {{x - 4, y - 2}, {x, y + 2}, {x + 4, y - 2}}, color);
        case EArrow::kLeft:
            return DrawStroke(dc, {{x + 2, y - 4}, {x - 2, y}, {x + 2, y + 4}}, color);
        case EArrow::kRight:
            return DrawStroke(dc, {{x - 2, y - 4}, {x + 2, y}, {x - 2, y + 4}}, color);
    }
}

SIZE MeasureText(HFONT font, std::string_view text) {
    // Measuring needs a device context with the font selected, so a temporary one is made and
    // callers need none.
    const HDC dc = CreateCompatibleDC(nullptr);
    SelectObject(dc, font);
    SIZE size{};
    GetTextExtentPoint32A(dc, text.data(), static_cast<int>(text.size()), &size);
    DeleteDC(dc);
    return size;
}

}  // namespace Platform
