/*
 * Measures and draws text for a device context. Each function lays the text out anew with the
 * context's current font, so no layout is kept between calls. Only DrawTextA breaks the text into
 * lines, aligns it and clips it.
 */
#include "platform/Font.h"
#include "platform/TextLayout.h"

using namespace Platform;

namespace {

// Counts a negative length as 0, since string_view would take it as a huge size.
CTextLayout LayOut(const CContextState& state, const char* text, int length) {
    return {static_cast<CFont&>(*state.font).GetGlyphs(),
            std::string_view(text, std::max(length, 0))};
}

/// Half the room before centred text, all of it before text at the far end.
int Align(int room, UINT format, UINT centre, UINT end) {
    // Centring wins if both flags are set. Room is negative if the text is larger than the
    // rectangle: -10 gives -5, so centred text sticks out on both sides.
    return format & centre ? room / 2 : format & end ? room : 0;
}

}  // namespace

BOOL TextOutA(HDC dc, int x, int y, const char* text, int length) {
    if (!dc || !text) return FALSE;
    const CTextLayout layout = LayOut(dc->state, text, length);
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
    // Subtracts in 64 bits, because edges at -2000000000 and 2000000000 are 4000000000 apart,
    // which overflows an int.
    const int width = LimitToInt(LONGLONG{rectangle->right} - rectangle->left);
    const int height = LimitToInt(LONGLONG{rectangle->bottom} - rectangle->top);
    CTextLayout layout = LayOut(dc->state, text, length);
    if (!(format & DT_SINGLELINE)) layout.BreakLines(format & DT_WORDBREAK ? width : 0);
    const SIZE size = layout.GetSize();
    if (format & DT_CALCRECT) {
        rectangle->right = LimitToInt(LONGLONG{rectangle->left} + size.cx);
        rectangle->bottom = LimitToInt(LONGLONG{rectangle->top} + size.cy);
        return size.cy;
    }

    // The clipping below must last until the final line is drawn; restoring this level then
    // removes it.
    const int level = SaveDC(dc);
    IntersectClipRect(dc, rectangle->left, rectangle->top, rectangle->right, rectangle->bottom);
    int y = rectangle->top + Align(height - size.cy, format, DT_VCENTER, DT_BOTTOM);
    // Of several lines that are too many, the first ones show.
    if (layout.GetLines().size() > 1) y = std::max<int>(y, rectangle->top);
    for (const CTextLine& line : layout.GetLines()) {
        const int x = rectangle->left + Align(width - line.width, format, DT_CENTER, DT_RIGHT);
        layout.DrawLine(dc->state, line, x, y);
        // Lines share the total height equally: with 48 for three lines, y moves by 16.
        y += size.cy / layout.GetLines().size();
    }
    RestoreDC(dc, level);
    return size.cy;
}
