/*
 * Implements regions as plain lists of rectangles, in which an empty list is an empty region. The
 * functions that take handles reach the list through RectanglesOf, and the two helpers on lists
 * also serve other code, such as painting.
 */
#include "platform/GdiObjects.h"
#include "platform/GdiRectangles.h"

using namespace Platform;

std::vector<RECT> Platform::Intersect(const std::vector<RECT>& first,
                                      const std::vector<RECT>& second) {
    // Each pair is cut separately. If neither list has overlaps within itself, the result has none
    // either.
    std::vector<RECT> shared;
    for (const RECT& a : first) {
        for (const RECT& b : second) {
            const RECT part = Intersect(a, b);
            if (!IsEmpty(part)) shared.push_back(part);
        }
    }
    return shared;
}

RECT Platform::GetBox(const std::vector<RECT>& rectangles) {
    if (rectangles.empty()) return {};
    // Starting from a zero rectangle instead would stretch the box to the origin.
    RECT box = rectangles.front();
    for (const RECT& rectangle : rectangles) {
        box = {std::min(box.left, rectangle.left), std::min(box.top, rectangle.top),
               std::max(box.right, rectangle.right), std::max(box.bottom, rectangle.bottom)};
    }
    return box;
}

namespace {

// The cast is unchecked, so the handle must be that of a region.
std::vector<RECT>& RectanglesOf(HRGN region) {
    return static_cast<CRegionObject*>(region)->rectangles;
}

}  // namespace

HRGN CreateRectRgn(int left, int top, int right, int bottom) {
    const auto region = std::make_shared<CRegionObject>();
    const RECT rectangle{left, top, right, bottom};
    if (!IsEmpty(rectangle)) region->rectangles.push_back(rectangle);
    return ToHandle(region);
}

BOOL CombineRgn(HRGN target, HRGN first, HRGN second, int mode) {
    if (!target || !first) return FALSE;
    switch (mode) {
        case RGN_COPY:
            RectanglesOf(target) = RectanglesOf(first);
            return TRUE;
        case RGN_AND:
            if (!second) return FALSE;
            // The new list is complete before it is assigned, so target may be the same region as
            // first or second.
            RectanglesOf(target) = Intersect(RectanglesOf(first), RectanglesOf(second));
            return TRUE;
        default:
            return FALSE;
    }
}

BOOL OffsetRgn(HRGN region, int x, int y) {
    if (!region) return FALSE;
    for (RECT& rectangle : RectanglesOf(region)) rectangle = Offset(rectangle, x, y);
    // What was moved past the last number has no width left.
    std::erase_if(RectanglesOf(region), IsEmpty);
    return TRUE;
}

// An empty region also succeeds, with a box of zeros.
BOOL GetRgnBox(HRGN region, RECT* box) {
    if (!region) return FALSE;
    *box = GetBox(RectanglesOf(region));
    return TRUE;
}
