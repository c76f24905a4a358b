/*
 * Keeps the tree of windows: where they lie, which is in front, and which parts must be painted.
 * `place` is in the client coordinates of the parent, so walks through the tree shift points and
 * areas by `GetClientPlace` at each level. `children` runs from front to back, and hit tests and
 * clipping rely on this. `CreateContext` turns a visible area into a clip on the picture that a
 * top-level window shares with its descendants. A `CRearrangement` that lives during a change
 * invalidates what the change has exposed.
 */
#include "platform/windowing/WindowObject.h"

#include <algorithm>
#include <set>

namespace Platform {

namespace {

SIZE GetSize(const RECT& place) { return {place.right - place.left, place.bottom - place.top}; }

std::vector<RECT> Moved(std::vector<RECT> area, LONGLONG x, LONGLONG y) {
    Move(area, x, y);
    return area;
}

}  // namespace

bool IsInside(const POINT& point, const RECT& place) {
    return place.left <= point.x && point.x < place.right && place.top <= point.y &&
           point.y < place.bottom;
}

const CWindowObject& CWindowObject::GetTopLevel() const {
    const CWindowObject* window = this;
    while (!window->IsTopLevel()) window = window->parent;
    return *window;
}

std::vector<CWindowObject*> CWindowObject::GetKnownChildren() const {
    std::vector<CWindowObject*> known = children;
    std::erase_if(known, [](const CWindowObject* child) { return child->isInFrame; });
    return known;
}

// `lastIndex_` is only a guess that is checked at each call, so nothing has to reset it when the
// siblings change. The list is searched only if the guess is wrong.
std::size_t CWindowObject::GetIndex() const {
    const std::vector<CWindowObject*>& siblings = parent->children;
    if (lastIndex_ >= siblings.size() || siblings[lastIndex_] != this) {
        lastIndex_ = std::ranges::find(siblings, this) - siblings.begin();
    }
    return lastIndex_;
}

bool CWindowObject::Contains(const CWindowObject* window) const {
    while (window && window != this) window = window->parent;
    return window;
}

bool CWindowObject::IsVisible() const { return IsShown() && (!parent || parent->IsVisible()); }

bool CWindowObject::TakesInput() const {
    return !(style & WS_DISABLED) && !dying && (!parent || parent->TakesInput());
}

RECT CWindowObject::GetClientPlace() const {
    const auto getWidth = [this](int bar) { return scrolling[bar].isShown ? kScrollBarWidth : 0; };
    const auto [left, top, right, bottom] = GetInnerPlace();
    return {left, top, std::max(left, right - getWidth(SB_VERT)),
            std::max(top, bottom - getWidth(SB_HORZ))};
}

RECT CWindowObject::GetInnerPlace() const {
    const bool hasFrame = parent && !IsTopLevel() && extendedStyle & WS_EX_CLIENTEDGE;
    const LONG frame = hasFrame ? kFrameWidth : 0;
    const LONG left = place.left + frame;
    const LONG top = place.top + frame;
    return {left, top, std::max(left, place.right - frame), std::max(top, place.bottom - frame)};
}

RECT CWindowObject::GetClient() const {
    const auto [width, height] = GetSize(GetClientPlace());
    return {0, 0, width, height};
}

// In client coordinates, so a frame has negative ones. A place of (10, 20, 110, 70) whose client
// area starts at (12, 22) gives (-2, -2, 98, 48).
RECT CWindowObject::GetBounds() const {
    const RECT client = GetClientPlace();
    return Offset(place, -client.left, -client.top);
}

POINT CWindowObject::GetOrigin() const {
    POINT origin{};
    for (const CWindowObject* window = this; window->parent; window = window->parent) {
        const RECT client = window->GetClientPlace();
        origin = {origin.x + client.left, origin.y + client.top};
    }
    return origin;
}

// Lists windows from front to back, so those inside this one come before it. `point` is in the
// parent's client coordinates. A null entry stands for a disabled top-level window; `FindWindowAt`
// in Mouse.cpp stops there with HTERROR.
std::vector<HWND> CWindowObject::FindAt(const POINT& point) const {
    const RECT client = GetClientPlace();
    if (!IsShown() || !IsInside(point, place)) return {};
    // The windows below a disabled child get the mouse, but not those below a disabled top-level
    // window.
    if (style & WS_DISABLED) return IsTopLevel() ? std::vector<HWND>{nullptr} : std::vector<HWND>();
    std::vector<HWND> found;
    for (const CWindowObject* const child : children) {
        if (!child->isInFrame && !IsInside(point, client)) continue;
        const std::vector<HWND> inside =
            child->FindAt({point.x - client.left, point.y - client.top});
        found.insert(found.end(), inside.begin(), inside.end());
    }
    found.push_back(handle);
    return found;
}

void CWindowObject::Unlink() { std::erase(parent->children, this); }

void CWindowObject::Restack(HWND insertAfter) {
    std::vector<CWindowObject*>& siblings = parent->children;
    const auto find = [&siblings](HWND window) {
        return std::ranges::find(siblings, window, &CWindowObject::handle);
    };
    if (insertAfter == HWND_TOPMOST) extendedStyle |= WS_EX_TOPMOST;

    auto place = siblings.begin();
    if (insertAfter == HWND_BOTTOM) {
        place = siblings.end();
    } else if (insertAfter != HWND_TOP && insertAfter != HWND_TOPMOST) {
        place = find(insertAfter);
        if (insertAfter == handle || place == siblings.end()) return;
        ++place;
    }
    const auto self = find(handle);
    // With the siblings A, B, C, D, moving A behind C sets `place` to D, and the first rotation
    // gives B, C, A, D. Moving D to the front takes the second one, which gives D, A, B, C.
    if (self < place) {
        std::rotate(self, self + 1, place);
    } else {
        std::rotate(place, self, self + 1);
    }
    if (IsTopLevel() && !IsInOrder()) parent->SortTopLevel();
}

// Compares only this window with its siblings. Its owner must not be above it, nor a window that
// it owns below it, and no topmost window may be below one that is not.
bool CWindowObject::IsInOrder() const {
    const DWORD topmost = extendedStyle & WS_EX_TOPMOST;
    bool isAbove = true;
    for (const CWindowObject* const window : parent->children) {
        const DWORD otherTopmost = window->extendedStyle & WS_EX_TOPMOST;
        if (window == this) {
            isAbove = false;
        } else if (isAbove ? window->handle == owner || otherTopmost < topmost
                           : window->owner == handle || otherTopmost > topmost) {
            return false;
        }
    }
    return true;
}

// Adds the windows that a window owns before the window itself, so they end up above it. Topmost
// windows go first and bring along those they own, even without the style. For O, P, D, where O
// owns D and none is topmost, the result is D, O, P.
void CWindowObject::SortTopLevel() {
    std::multimap<HWND, CWindowObject*> owned;
    for (CWindowObject* const window : children) owned.emplace(window->owner, window);
    std::vector<CWindowObject*> sorted;
    std::set<const CWindowObject*> added;
    const auto add = [&](const auto& self, CWindowObject* window) {
        if (!added.insert(window).second) return;
        const auto [first, end] = owned.equal_range(window->handle);
        for (auto other = first; other != end; ++other) self(self, other->second);
        sorted.push_back(window);
    };
    for (const DWORD topmost : {WS_EX_TOPMOST, DWORD{0}}) {
        for (CWindowObject* const window : children) {
            if ((window->extendedStyle & WS_EX_TOPMOST) == topmost) add(add, window);
        }
    }
    children = std::move(sorted);
}

void CWindowObject::Invalidate(const std::vector<RECT>& area, bool withBackground,
                               bool withChildren) {
    // `part` is a new list, so `area` may be `invalid` itself, as in `BeginPaint`.
    const std::vector<RECT> part = Intersect(area, {GetBounds()});
    // A hidden window becomes invalid when it is shown.
    if (part.empty() || !IsVisible()) return;
    Grow(invalid, part);
    // An erase that was requested earlier stays due, even if this call does not ask for one.
    backgroundInvalid |= withBackground;
    if (!withChildren) return;
    const RECT box = GetBox(part);
    for (CWindowObject* const child : children) {
        if (IsEmpty(Intersect(child->place, box))) continue;
        const RECT client = child->GetClientPlace();
        child->Invalidate(Moved(part, -client.left, -client.top), true, true);
    }
}

void CWindowObject::AddCover(const RECT& part, std::vector<RECT>& covered) const {
    const RECT cover = Intersect(place, part);
    if (IsShown() && !IsEmpty(cover)) covered.push_back(cover);
}

// The part of the parent where this window can show, in the parent's client coordinates, without
// regard to siblings in front. Not for top-level windows, which `GetExposed` handles before it
// calls this.
RECT CWindowObject::GetRoom() const {
    const RECT room = isInFrame ? parent->GetBounds() : parent->GetClient();
    if (parent->IsTopLevel()) return room;
    const RECT client = parent->GetClientPlace();
    return Intersect(room, Offset(parent->GetRoom(), -client.left, -client.top));
}

// What the ancestors and the siblings in front leave of the window, in the parent's client
// coordinates. A top-level window counts as wholly exposed, in coordinates from its own corner,
// because it has its own picture.
std::vector<RECT> CWindowObject::GetExposed() const {
    if (!IsShown()) return {};
    const auto [width, height] = GetSize(place);
    if (IsTopLevel()) return {{0, 0, width, height}};
    const RECT seen = Intersect(place, GetRoom());
    if (IsEmpty(seen)) return {};
    std::vector<RECT> covered;
    for (const CWindowObject* const sibling : parent->children) {
        if (sibling == this) break;
        if (sibling->isInFrame == isInFrame) sibling->AddCover(seen, covered);
    }
    return Subtract({seen}, covered);
}

std::vector<RECT> CWindowObject::GetVisible(const RECT& part) const {
    if (!IsVisible()) return {};
    std::vector<RECT> seen{part};
    POINT origin{};
    // Each turn changes to the parent's client coordinates and removes what covers the window at
    // that level. `origin` adds up the shifts, to undo them at the end.
    for (const CWindowObject* window = this; !window->IsTopLevel(); window = window->parent) {
        const RECT client = window->GetClientPlace();
        Move(seen, client.left, client.top);
        origin = {origin.x + client.left, origin.y + client.top};
        seen = Intersect(seen, window->GetExposed());
    }
    Move(seen, -origin.x, -origin.y);
    if (!(style & WS_CLIPCHILDREN)) return seen;
    const RECT box = GetBox(seen);
    const RECT inner = Intersect(box, GetClient());
    std::vector<RECT> covered;
    for (const CWindowObject* const child : children) {
        child->AddCover(child->isInFrame ? box : inner, covered);
    }
    return Subtract(seen, covered);
}

void CWindowObject::DrawFrame(HDC dc) const {
    const auto [width, height] = GetSize(place);
    const int frame = GetClientPlace().left - place.left;
    const int level = SaveDC(dc);
    SelectObject(dc, GetStockObject(NULL_BRUSH));
    for (int i = 0; i < frame; ++i) {
        const LOGPEN description{PS_SOLID, frameColors[i]};
        const HPEN pen = CreatePenIndirect(&description);
        SelectObject(dc, pen);
        DeleteObject(pen);
        Rectangle(dc, i, i, width - i, height - i);
    }
    RestoreDC(dc, level);
}

HDC CWindowObject::CreateContext(std::vector<RECT> clip) {
    CWindowObject& top = GetTopLevel();
    const POINT corner = top.GetOrigin();
    const POINT origin = GetOrigin();

    const HDC dc = CreateCompatibleDC(nullptr);
    dc->window = handle;
    // The picture begins at the top-level window's corner: a client area at (112, 72) in a window
    // at (100, 50) gets the origin (12, 22).
    dc->state.origin = {origin.x - corner.x, origin.y - corner.y};
    Move(clip, dc->state.origin.x, dc->state.origin.y);
    // A hidden window needs no pixels.
    if (!clip.empty() && top.PreparePicture()) dc->state.bitmap = top.picture;
    // Kept apart from the clip, which the caller may narrow, because `ReleaseDC` needs the whole
    // area.
    dc->area = clip;
    dc->state.clip = std::move(clip);
    return dc;
}

bool CWindowObject::PreparePicture() {
    const auto [width, height] = GetSize(place);
    if (!picture || picture->GetWidth() != width || picture->GetHeight() != height) {
        picture = CBitmapObject::Create({width, height, 32, {}});
        if (picture) picture->hidesPixels = true;
    }
    return picture != nullptr;
}

// Remembers the state before a change, which the destructor compares with the state after it.
// Create this before the change. The window and its old parent must outlive it, because it refers
// to both.
CRearrangement::CRearrangement(CWindowObject& window)
    : window_(window),
      parent_(*window.parent),
      place_(window.place),
      exposed_(window.GetExposed()) {}

CRearrangement::~CRearrangement() {
    const std::vector<RECT> exposed = window_.GetExposed();
    const RECT& place = window_.place;
    const auto [width, height] = GetSize(place_);
    const bool keepsParent = window_.parent == &parent_;
    // A top-level window has its own picture, so moving it keeps the pixels. A child that moves
    // must be painted again.
    const bool keepsPixels =
        keepsParent && GetSize(place).cx == width && GetSize(place).cy == height &&
        (window_.IsTopLevel() || (place.left == place_.left && place.top == place_.top));

    // `GetExposed` counts from the parent's client corner for a child, but from the window's own
    // corner for a top-level window. Subtracting `origin` and adding the corner of `bounds` gives
    // client coordinates in both cases.
    const POINT origin = window_.IsTopLevel() ? POINT{} : POINT{place.left, place.top};
    const RECT bounds = window_.GetBounds();
    window_.Invalidate(Moved(keepsPixels ? Subtract(exposed, exposed_) : exposed,
                             bounds.left - origin.x, bounds.top - origin.y),
                       true, true);
    if (!parent_.parent) return;
    // The old parent repaints what the window no longer covers: a child from 0 to 100 that moves
    // right by 30 leaves 0 to 30. After a change of parent, that is the whole old area.
    parent_.Invalidate(keepsParent ? Subtract(exposed_, exposed) : exposed_, true, true);
}

}  // namespace Platform
