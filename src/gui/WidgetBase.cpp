#include "gui/WidgetBase.h"

#include "core/Command.h"
#include "graphics/Rectangle.h"
#include "gui/AutoFocus.h"
#include "gui/NativeEvents.h"
#include "gui/WidgetIterator.h"
#include "gui/WindowFunctions.h"
#include "platform/windowing/Cursors.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"

namespace Orvel::GUI {

using Core::C2DPoint;
using Core::C2DRectangle;

namespace {

constexpr const char* kWidgetProperty = "_CWidgetBase::Ptr_";

void Reflect(INativeEvent& event, HWND control) {
    event.SetResult(SendMessageA(control, kReflectedMessage + event.GetMessage(), event.GetWParam(),
                                 event.GetLParam()));
}

}  // namespace

IWidget* GetWidgetObject(HWND window) {
    auto* const object = static_cast<CNativeObject*>(GetPropA(window, kWidgetProperty));
    return static_cast<CWidgetBase*>(object);
}

CWidgetBase::CWidgetBase() : CNativeObject(kWidgetProperty, &WidgetWindowProc) {}

CWidgetBase::~CWidgetBase() {
    CancelAutoFocus(*this);
    InvalidateAbove(GetWindowRectangle(GetHandle()));
}

LRESULT CWidgetBase::WidgetWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    return CallObject(kWidgetProperty, window, message, wParam, lParam);
}

// Messages.

bool CWidgetBase::PreFilterMessage(INativeEvent& event) {
    const auto control = reinterpret_cast<HWND>(event.GetLParam());
    switch (event.GetMessage()) {
        case WM_CTLCOLOREDIT:
        case WM_CTLCOLORSTATIC:
            if (control == GetHandle() || !IsFrameworkWidget(control)) return true;
            Reflect(event, control);
            return false;
        case WM_COMMAND:
            if (control) Reflect(event, control);
            return true;
        case WM_NOTIFY:
            if (const auto* header = reinterpret_cast<const NMHDR*>(event.GetLParam())) {
                if (header->hwndFrom) Reflect(event, header->hwndFrom);
            }
            return true;
        case WM_MOUSEMOVE:
            TrackMouse();
            return true;
        case WM_SETCURSOR:
            if (!ShowCursor()) return true;
            event.SetResult(1);
            return false;
        case WM_DESTROY:
            SetMouseOver(false);
            updatePending_ = false;
            InvalidateAbove(GetWindowRectangle(GetHandle()));
            break;
    }
    return CNativeObject::PreFilterMessage(event);
}

void CWidgetBase::PostProcessMessage(const INativeEvent& event) {
    const UINT message = event.GetMessage();
    WhileAlive(
        [&] {
            if (message != WM_MOUSEHOVER) return;
            hover_.Notify({GET_X_LPARAM(event.GetLParam()), GET_Y_LPARAM(event.GetLParam())});
        },
        [&] { CNativeObject::PostProcessMessage(event); },
        [&] {
            if (message == WM_NCDESTROY) DetachWindow();
        });
}

void CWidgetBase::TrackMouse() {
    const HWND window = GetHandle();
    const TRACKMOUSEEVENT tracking{TME_HOVER | TME_LEAVE, window, HOVER_DEFAULT};
    TrackMouseEvent(&tracking);
    if (!autoFocus_) return;
    IsChildWindow(window) ? RequestAutoFocus(*this) : SetFocus(true);
}

void CWidgetBase::SetMouseOver(bool mouseOver) {
    mouseOver_ = mouseOver;
    if (!mouseOver) CancelAutoFocus(*this);
}

bool CWidgetBase::ShowCursor() const {
    const ICursor* const cursor = GetCursor();
    if (!cursor) return false;
    if (cursor->GetHandle() != ::GetCursor()) ::SetCursor(cursor->GetHandle());
    return true;
}

// Flags and appearance.

void CWidgetBase::SetEnabled(bool enabled) {
    const bool changes = enabled != IsEnabled();
    WhileAlive([&] { CNativeObject::SetEnabled(enabled); },
               [&] {
                   if (changes && !IsOnOtherThread()) ApplyEnabled();
               });
}

void CWidgetBase::ApplyShown() {
    WhileAlive(
        [this] {
            if (!IsShown()) Repaint();
        },
        [this] { CNativeObject::ApplyShown(); },
        [this] {
            if (IsShown()) Repaint();
        });
}

void CWidgetBase::ApplyEnabled() {
    WhileAlive([this] { CNativeObject::ApplyEnabled(); }, [this] { Repaint(); });
}

void CWidgetBase::ApplyOpacity() {
    CNativeObject::ApplyOpacity();
    Repaint();
}

bool CWidgetBase::IsTransparent() const { return GetOpacity() < 1 && IsChildWindow(GetHandle()); }

void CWidgetBase::SetCursor(const ICursor* cursor) { cursor_ = cursor ? cursor->Clone() : nullptr; }

bool CWidgetBase::HitTest(const C2DPoint& point) const {
    if (!IsCreated()) return false;
    const C2DPoint onScreen = ClientToScreen(GetHandle(), point);
    return SendMessageA(GetHandle(), WM_NCHITTEST, 0,
                        MAKELPARAM(onScreen.GetX(), onScreen.GetY())) != HTTRANSPARENT;
}

// The tree of windows.

template <class TChange>
void CWidgetBase::Rearrange(TChange change) {
    InvalidateAbove(GetWindowRectangle(GetHandle()));
    change();
    Repaint();
}

HWND CWidgetBase::GetOwnerWindowHandle() const { return GetTopLevelWindow(GetHandle()); }

void CWidgetBase::SetPosition(const C2DPoint& position) {
    if (!IsCreated() || IsChildWindow(GetHandle())) CNativeObject::SetPosition(position);
}

C2DPoint CWidgetBase::GetPosition() const {
    if (!IsCreated()) return GetPlace();
    const HWND parent = GetParent(GetHandle());
    if (!parent) return {};
    return GetScreenPosition() - GetWindowRectangle(parent).GetPosition();
}

C2DPoint CWidgetBase::GetScreenPosition() const {
    return IsCreated() ? GetWindowRectangle(GetHandle()).GetPosition() : GetPlace();
}

IWidget* CWidgetBase::GetParentWidget() const {
    return GetWidgetFromHandle(GetParent(GetHandle()));
}

void CWidgetBase::SetParentWidget(IWidget& parent) {
    if (!IsChildWindow(GetHandle())) return;
    Rearrange([&] { SetParent(GetHandle(), parent.GetHandle()); });
}

std::unique_ptr<Containers::I2WaysIterator<IWidget>> CWidgetBase::CreateChildrenIterator() {
    return std::make_unique<CWidgetIterator>(*this);
}

void CWidgetBase::BringToFront() {
    Rearrange([this] { CNativeObject::BringToFront(); });
}

void CWidgetBase::PlaceAbove(IWidget& sibling) {
    Rearrange([&] { PlaceBelow(GetHandle(), GetWindow(sibling.GetHandle(), GW_HWNDPREV)); });
}

bool CWidgetBase::IsTabStop() const { return HasStyle(GetHandle(), GWL_STYLE, WS_TABSTOP); }

void CWidgetBase::SetTabStop(bool tabStop) {
    SetStyle(GetHandle(), GWL_STYLE, WS_TABSTOP, tabStop);
}

// Repainting.

void CWidgetBase::Repaint() {
    if (!IsShownInParent(GetHandle())) return;
    InvalidateNativeRect({{}, GetClientSize()}, false);
    InvalidateAbove(GetWindowRectangle(GetHandle()));  // includes the frame
}

void CWidgetBase::InvalidateRect(const C2DRectangle& rectangle) {
    // Do not check the parents here: if one of them is hidden, the change must be painted when it
    // appears.
    if (!IsShownInParent(GetHandle())) return;
    InvalidateNativeRect(rectangle, false);
    InvalidateAbove({ClientToScreen(GetHandle(), rectangle.GetPosition()), rectangle.GetSize()});
}

void CWidgetBase::InvalidateAbove(const C2DRectangle& onScreen) const {
    for (HWND window = GetHandle(); IsFrameworkWidget(window) && IsChildWindow(window);
         window = GetParent(window)) {
        InvalidateTransparentSiblings(window, onScreen);
    }
}

void CWidgetBase::InvalidateNativeRect(const C2DRectangle& rectangle, bool allChildren) {
    if (!IsCreated()) return;
    const RECT rect = Graphics::ToRect(rectangle);
    ::InvalidateRect(GetHandle(), &rect, TRUE);
    if (immediateUpdate_ && !updatePending_) {
        updatePending_ =
            GetThreadInvoker().InvokeAsync(Core::MakeCommand(this, &CWidgetBase::UpdateAtOnce));
    }

    CWidgetIterator children(*this);
    for (children.MoveToBegin(); !children.IsAtEnd(); children.MoveNext()) {
        IWidget& child = children.GetCurrent();
        if (!IsShownInParent(child.GetHandle())) continue;
        if (!allChildren && !child.IsTransparent()) continue;
        const C2DPoint corner = child.GetPositionInParent() + child.GetClientArea().GetPosition();
        const C2DRectangle shared = Intersection(rectangle, {corner, child.GetClientSize()});
        if (shared.GetSize().IsEmpty()) continue;
        child.InvalidateNativeRect({shared.GetPosition() - corner, shared.GetSize()}, allChildren);
    }
}

void CWidgetBase::UpdateAtOnce() {
    updatePending_ = false;
    UpdateWindow(GetHandle());
}

}  // namespace Orvel::GUI
