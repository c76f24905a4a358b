#include "platform/gdi/GdiObjects.h"
#include "platform/gdi/GdiRectangles.h"

#include <utility>

using namespace Platform;

std::vector<RECT> Platform::Intersect(const std::vector<RECT>& first,
                                      const std::vector<RECT>& second) {
    std::vector<RECT> shared;
    for (const RECT& a : first) {
        for (const RECT& b : second) {
            const RECT part = Intersect(a, b);
            if (!IsEmpty(part)) shared.push_back(part);
        }
    }
    return shared;
}

std::vector<RECT> Platform::Subtract(const std::vector<RECT>& first,
                                     const std::vector<RECT>& second) {
    std::vector<RECT> rest = first;
    for (const RECT& hole : second) {
        const auto isCut = [&hole](const RECT& whole) { return !IsEmpty(Intersect(whole, hole)); };
        if (std::ranges::none_of(rest, isCut)) continue;
        std::vector<RECT> parts;
        const auto keep = [&parts](const RECT& part) {
            if (!IsEmpty(part)) parts.push_back(part);
        };
        for (const RECT& whole : rest) {
            const RECT cut = Intersect(whole, hole);
            if (IsEmpty(cut)) {
                parts.push_back(whole);
                continue;
            }
            keep({whole.left, whole.top, whole.right, cut.top});
            keep({whole.left, cut.top, cut.left, cut.bottom});
            keep({cut.right, cut.top, whole.right, cut.bottom});
            keep({whole.left, cut.bottom, whole.right, whole.bottom});
        }
        rest = std::move(parts);
    }
    return rest;
}

std::vector<RECT> Platform::Unite(const std::vector<RECT>& first, const std::vector<RECT>& second) {
    // Skip rectangles that lie inside a rectangle of `first`, to keep the number of parts small.
    std::vector<RECT> added = second;
    std::erase_if(added, [&first](const RECT& part) {
        return std::ranges::any_of(first, [&part](const RECT& whole) {
            return whole.left <= part.left && whole.top <= part.top && part.right <= whole.right &&
                   part.bottom <= whole.bottom;
        });
    });
    if (added.empty()) return first;
    std::vector<RECT> all = Subtract(first, added);
    all.insert(all.end(), added.begin(), added.end());
    return all;
}

void Platform::Grow(std::vector<RECT>& area, const std::vector<RECT>& part) {
    constexpr std::size_t kMaxParts = 100;
    area = Unite(area, part);
    if (area.size() > kMaxParts) area = {GetBox(area)};
}

void Platform::Move(std::vector<RECT>& rectangles, LONGLONG x, LONGLONG y) {
    for (RECT& rectangle : rectangles) rectangle = Offset(rectangle, x, y);
    // Rectangles that were moved beyond the largest coordinate are now empty.
    std::erase_if(rectangles, [](const RECT& rectangle) { return IsEmpty(rectangle); });
}

RECT Platform::GetBox(const std::vector<RECT>& rectangles) {
    if (rectangles.empty()) return {};
    RECT box = rectangles.front();
    for (const RECT& rectangle : rectangles) {
        box = {std::min(box.left, rectangle.left), std::min(box.top, rectangle.top),
               std::max(box.right, rectangle.right), std::max(box.bottom, rectangle.bottom)};
    }
    return box;
}

namespace {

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
    if (!target || !first || (!second && mode != RGN_COPY)) return FALSE;
    switch (mode) {
        case RGN_AND:
            RectanglesOf(target) = Intersect(RectanglesOf(first), RectanglesOf(second));
            return TRUE;
        case RGN_OR:
            RectanglesOf(target) = Unite(RectanglesOf(first), RectanglesOf(second));
            return TRUE;
        case RGN_DIFF:
            RectanglesOf(target) = Subtract(RectanglesOf(first), RectanglesOf(second));
            return TRUE;
        case RGN_COPY:
            RectanglesOf(target) = RectanglesOf(first);
            return TRUE;
        default:
            return FALSE;
    }
}

BOOL OffsetRgn(HRGN region, int x, int y) {
    if (!region) return FALSE;
    Move(RectanglesOf(region), x, y);
    return TRUE;
}

BOOL GetRgnBox(HRGN region, RECT* box) {
    if (!region) return FALSE;
    *box = GetBox(RectanglesOf(region));
    return TRUE;
}

std::vector<RECT> GetRegionData(HRGN region) {
    return region ? RectanglesOf(region) : std::vector<RECT>();
}

BOOL ExtSelectClipRgn(HDC dc, HRGN region, int mode) {
    if (!dc || !region || mode != RGN_AND) return FALSE;
    std::optional<std::vector<RECT>>& clip = dc->state.clip;
    clip = clip ? Intersect(*clip, RectanglesOf(region)) : RectanglesOf(region);
    return TRUE;
}

BOOL GetClipRgn(HDC dc, HRGN region) {
    if (!dc || !region) return FALSE;
    const std::vector<RECT> bounds{dc->state.bitmap->GetBounds()};
    const auto& clip = dc->state.clip;
    RectanglesOf(region) = Intersect(clip ? *clip : bounds, bounds);
    return TRUE;
}
