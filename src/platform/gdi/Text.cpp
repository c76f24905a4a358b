/*
 * Draws and measures text by building a `CTextLayout` for each call, which holds the font's lock
 * until the call returns. `TextOutA` and `GetTextExtentPoint32A` use the single line that a new
 * layout has. `DrawTextA` may break it into several lines, then either changes the rectangle to
 * fit or clips to it and aligns each line.
 */
#include "platform/gdi/TextLayout.h"

#include <algorithm>
#include <iterator>

using namespace Platform;

namespace {

// A negative length counts as 0 and gives an empty text.
CTextLayout LayOut(const CContextState& state, const char* text, int length) {
    return {static_cast<CFontObject&>(*state.font), std::string_view(text, std::max(length, 0))};
}

/// Returns the space before the text: half of the free space if it is centred, all of it if it is
/// aligned to the end.
LONGLONG Align(LONGLONG room, UINT format, UINT centre, UINT end) {
    // Centring wins if both flags are set. The room may be negative: text that is 10 pixels too
    // wide starts 5 pixels before the edge if centred, 10 if aligned to the end.
    return format & centre ? room / 2 : format & end ? room : 0;
}

}  // namespace

BOOL TextOutA(HDC dc, int x, int y, const char* text, int length) {
    if (!dc || !text) return FALSE;
    const CTextLayout layout = LayOut(dc->state, text, length);
    // A layout has at least one line, even for an empty text. Line breaks are not obeyed here, but
    // drawn as spaces.
    layout.DrawLine(dc->state, layout.GetLines().front(), x, y);
    return TRUE;
}

BOOL GetTextExtentPoint32A(HDC dc, const char* text, int length, SIZE* size) {
    if (!dc || !text) return FALSE;
    *size = LayOut(dc->state, text, length).GetSize();
    return TRUE;
}

int DrawTextA(HDC dc, const char* text, int length, RECT* rectangle, UINT format) {
    if (!dc || !text) return 0;
    const auto [left, top, right, bottom] = *rectangle;
    // Calculated in 64 bits, because the distance between two 32-bit edges may not fit in 32.
    const LONGLONG width = LONGLONG{right} - left;
    const LONGLONG height = LONGLONG{bottom} - top;
    CTextLayout layout = LayOut(dc->state, text, length);
    if (!(format & DT_SINGLELINE)) {
        // Without DT_WORDBREAK, the width is 0, so that only line breaks in the text start new
        // lines.
        layout.BreakLines(format & DT_WORDBREAK ? width : 0, format & DT_EDITCONTROL);
    }
    const SIZE size = layout.GetSize();
    if (format & DT_CALCRECT) {
        *rectangle = {left, top, LimitToInt(LONGLONG{left} + size.cx),
                      LimitToInt(LONGLONG{top} + size.cy)};
        return size.cy;
    }

    // Saves the clip region, which the next call narrows and `RestoreDC` brings back.
    const int level = SaveDC(dc);
    IntersectClipRect(dc, left, top, right, bottom);
    const std::vector<CTextLine>& lines = layout.GetLines();
    // With a height of 100 and text of 40, this is 30 if centred and 60 at the bottom.
    LONGLONG down = Align(height - size.cy, format, DT_VCENTER, DT_BOTTOM);
    // If several lines do not fit, the first ones are shown.
    if (lines.size() > 1) down = std::max<LONGLONG>(down, 0);
    for (const CTextLine& line : lines) {
        layout.DrawLine(dc->state, line,
                        LimitToInt(left + Align(width - line.width, format, DT_CENTER, DT_RIGHT)),
                        LimitToInt(top + down));
        // The total height is the line height times the number of lines, so this moves down by one
        // line: 48 / 3 = 16.
        down += size.cy / std::ssize(lines);
    }
    RestoreDC(dc, level);
    return size.cy;
}
