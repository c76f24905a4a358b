#include "gui/Widget.h"

#include "core/Change.h"
#include "graphics/BorrowedSurface.h"
#include "graphics/Rectangle.h"
#include "gui/AutoFocus.h"
#include "gui/Cursor.h"
#include "gui/NativeEvents.h"
#include "gui/WindowClassManager.h"
#include "gui/WindowFunctions.h"
#include "gui/interfaces/Window.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"

#include <algorithm>
#include <utility>

namespace Orvel::GUI {

using Core::C2DPoint;
using Core::C2DRectangle;
using Graphics::IDrawSurface;
using Graphics::ISimple2DRegion;

CWidget::CWidget() { SetCursor(CreateSystemCursor(ECursorKind::kArrow).get()); }

// Creation.

bool CWidget::CreateInWindow(IWindow& window) {
    IWidget* const parent = GetWidgetFromHandle(window.GetHandle());
    const bool created = parent && CreateInWidget(*parent);
    window.SetContentWidget(this, Core::kBorrowed);
    return created;
}

bool CWidget::CreateInLightWidget(ILightWidget& parent) {
    IWidget* const host = MoveToHost(parent);
    return host && CreateInWidget(*host);
}

bool CWidget::CreateChildWindow(HWND parent, bool clipChildren, bool doubleClicks,
                                UINT classStyle) {
    const Core::CCharString name = CWin32WindowClassManager::GetInstance().RegisterClass(
        doubleClicks ? "::_Orvel_GUI_DoubleClickChildWindowClass64_"
                     : "::_Orvel_GUI_ChildWindowClass64_",
        &ChildClassWindowProc, classStyle | (doubleClicks ? CS_DBLCLKS : 0), nullptr);
    const DWORD style = WS_CHILD | WS_CLIPSIBLINGS | (clipChildren ? WS_CLIPCHILDREN : 0);
    if (!CreateNativeWindow(0, name.GetString(), "", style, parent, this)) return false;
    OnPlaceChanged();  // repaint now: the window was hidden when it got its size and position
    return true;
}

bool CWidget::CreateSystemWindow(DWORD extendedStyle, const char* className, const char* title,
                                 DWORD style, const IWidget* parent) {
    const HWND window = CreateNativeWindow(extendedStyle, className, title, style,
                                           parent ? parent->GetHandle() : nullptr, nullptr);
    if (!window) return false;
    AttachWindow(window);
    if (IsChildWindow(window)) PlaceBelow(window, HWND_TOP);
    OnPlaceChanged();
    return true;
}

HWND CWidget::CreateNativeWindow(DWORD extendedStyle, const char* className, const char* title,
                                 DWORD style, HWND parent, void* parameter) {
    Destroy();
    if (IsShown()) style |= WS_VISIBLE;
    if (!IsEnabled()) style |= WS_DISABLED;
    const C2DPoint position = GetPositionInParent();
    const Core::C2DSize size = GetStoredSize();
    return CreateWindowExA(extendedStyle, className, title, style, position.GetX(), position.GetY(),
                           size.GetWidth(), size.GetHeight(), parent, parameter);
}

LRESULT CWidget::ChildClassWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_CREATE && !IsFrameworkWidget(window)) {
        const auto& create = *reinterpret_cast<const CREATESTRUCTA*>(lParam);
        if (auto* const widget = static_cast<CWidget*>(create.lpCreateParams)) {
            widget->AttachWindow(window);
            const LRESULT result = WidgetWindowProc(window, message, wParam, lParam);
            PlaceBelow(window, HWND_TOP);
            return result;
        }
    }
    return DefWindowProcA(window, message, wParam, lParam);
}

// Messages.

/// The mouse target's functions for one button. The middle button has none.
struct CWidget::CButtonEvents {
    using CNotify = void (IMouseTarget::*)(const IMouseEvent&);

    CNotify down = nullptr;
    CNotify up = nullptr;
    CNotify click = nullptr;
};

const CWidget::CButtonEvents CWidget::kButtonEvents[kButtonsCount]{
    {&IMouseTarget::OnLeftButtonDown, &IMouseTarget::OnLeftButtonUp,
     &IMouseTarget::OnLeftButtonClick},
    {&IMouseTarget::OnRightButtonDown, &IMouseTarget::OnRightButtonUp,
     &IMouseTarget::OnRightButtonClick},
    {}};

bool CWidget::PreFilterMessage(INativeEvent& event) {
    if (event.GetMessage() == WM_DESTROY) buttonsDown_ = {};
    return CWidgetBase::PreFilterMessage(event);
}

void CWidget::ProcessMessage(INativeEvent& event) {
    switch (event.GetMessage()) {
        case WM_CREATE:
            return OnCreateMessage(event);
        case WM_DESTROY:
            buffer_.Drop();
            return GetEventsTarget().OnDestroy(Private::CEvent(event));
        case WM_MOVE:
            OnPlaceChanged();
            return GetEventsTarget().OnPosition(CWin32PositionEvent(event));
        case WM_SIZE:
            return OnSizeMessage(event);
        case WM_ENABLE:
            return GetEventsTarget().OnEnable(CWin32EnableEvent(event));

        case WM_PAINT:
            return OnPaintMessage(event);
        case WM_ERASEBKGND:
            return OnEraseMessage(event);
        case WM_PRINTCLIENT:
            return OnPrintMessage(event);

        case WM_SETFOCUS:
            return GetKeyboardTarget().OnSetFocus(Private::CEvent(event));
        case WM_KILLFOCUS:
            return GetKeyboardTarget().OnKillFocus(Private::CEvent(event));
        case WM_GETDLGCODE:
            return OnDialogCodeMessage(event);
        case WM_KEYDOWN:
        case WM_CHAR:
            return OnKeyMessage(event, &IKeyboardTarget::OnKeyDown);
        case WM_KEYUP:
            return OnKeyMessage(event, &IKeyboardTarget::OnKeyUp);
        case WM_HOTKEY:
            return GetKeyboardTarget().OnHotKey(CWin32HotKeyEvent(event));

        case WM_NCHITTEST:
            return OnHitTestMessage(event);
        case WM_MOUSEMOVE:
            return OnMouseMoveMessage(event);
        case WM_LBUTTONDOWN:
            return OnButtonDownMessage(event, kLeft);
        case WM_LBUTTONUP:
            return OnButtonUpMessage(event, kLeft);
        case WM_LBUTTONDBLCLK:
            return GetMouseTarget().OnLeftButtonDoubleClick(CWin32MouseEvent(event));
        case WM_RBUTTONDOWN:
            return OnButtonDownMessage(event, kRight);
        case WM_RBUTTONUP:
            return OnButtonUpMessage(event, kRight);
        case WM_RBUTTONDBLCLK:
            return GetMouseTarget().OnRightButtonDoubleClick(CWin32MouseEvent(event));
        case WM_MBUTTONDOWN:
            return OnButtonDownMessage(event, kMiddle);
        case WM_MBUTTONUP:
            return OnButtonUpMessage(event, kMiddle);
        case WM_MOUSEWHEEL:
            return OnWheelMessage(event);
        case WM_MOUSEHOVER:
            return GetMouseTarget().OnMouseHover(CWin32MouseEvent(event));
        case WM_MOUSELEAVE:
            return OnMouseLeaveMessage(event);

        default:
            return CallDefaultWindowProc(event);
    }
}

void CWidget::OnCreateMessage(INativeEvent& event) {
    event.SetResult(GetEventsTarget().OnCreate(CWin32OpenEvent(event)) ? 0 : -1);
}

void CWidget::OnSizeMessage(INativeEvent& event) {
    const CWin32SizeEvent sizeEvent(event);
    buffer_.Drop();
    WhileAlive(
        [&] {
            if (Graphics::I2DGraphics* const graphics = GetGraphics()) {
                graphics->SetSize(sizeEvent.GetSize());
            }
        },
        [&] { OnPlaceChanged(); }, [&] { GetEventsTarget().OnSize(sizeEvent); });
}

void CWidget::OnPlaceChanged() {
    const C2DRectangle last =
        std::exchange(lastPlace_, C2DRectangle(GetPositionInParent(), GetSize()));
    const HWND window = GetHandle();
    if (!IsChildWindow(window)) return;
    // Transparent widgets that lie above the old position still show this widget there, so repaint
    // them.
    InvalidateAbove({ClientToScreen(GetParent(window), last.GetPosition()), last.GetSize()});
    Repaint();
}

// The mouse.

void CWidget::OnMouseMoveMessage(INativeEvent& event) {
    const CWin32MouseEvent mouseEvent(event);
    const bool enters = !IsMouseOver();
    // The system also sends a move with each press and release, even if the pointer has not moved.
    const bool hasMoved = Core::Change(lastPointer_, mouseEvent.GetPositionOnScreen());
    SetMouseOver(true);
    WhileAlive(
        [&] {
            if (enters) GetMouseTarget().OnMouseEnter(mouseEvent);
        },
        [&] {
            if (enters) NotifyMouseOverChanged();
        },
        [&] { GetMouseTarget().OnMouseMove(mouseEvent); },
        [&] {
            if (hasMoved && IsAnyButtonDown()) GetMouseTarget().OnMouseDrag(mouseEvent);
        },
        [&] { GrantAutoFocusAfterTyping(); });
}

void CWidget::OnMouseLeaveMessage(INativeEvent& event) {
    SetMouseOver(false);
    WhileAlive([&] { GetMouseTarget().OnMouseLeave(CWin32MouseEvent(event)); },
               [&] { NotifyMouseOverChanged(); });
}

void CWidget::OnButtonDownMessage(INativeEvent& event, EButton button) {
    buttonsDown_[button] = true;
    WhileAlive(
        [&] {
            // Take the focus from the edit box first: it then writes its text to its value, which
            // the press may change, too.
            if (IsMouseSensitive() && IsTyping()) SetFocus(true);
        },
        [&] {
            const auto notify = kButtonEvents[button].down;
            if (notify) (GetMouseTarget().*notify)(CWin32MouseEvent(event));
        },
        [&] {
            if (IsMouseSensitive()) SetFocus(true);
        },
        [&] {
            if (!IsAnyMouseButtonDown()) return OnReleaseMissed(event, button);
            if (&GetMouseTarget() != &nativeMouseTarget_) SetCapture(GetHandle());
        });
}

void CWidget::OnReleaseMissed(INativeEvent& event, EButton button) {
    const bool wasDown = std::exchange(buttonsDown_[button], false);
    const auto notify = kButtonEvents[button].up;
    if (wasDown && notify) (GetMouseTarget().*notify)(CWin32MouseEvent(event));
}

void CWidget::OnButtonUpMessage(INativeEvent& event, EButton button) {
    const CWin32MouseEvent mouseEvent(event);
    const CButtonEvents& events = kButtonEvents[button];
    const bool wasDown = std::exchange(buttonsDown_[button], false);
    WhileAlive(
        [&] {
            if (events.up) (GetMouseTarget().*events.up)(mouseEvent);
        },
        [&] {
            const bool hasCapture = IsCreated() && GetCapture() == GetHandle();
            if (hasCapture && !IsAnyButtonDown()) ReleaseCapture();
        },
        [&] {
            if (events.click && wasDown) (GetMouseTarget().*events.click)(mouseEvent);
        });
}

bool CWidget::IsAnyButtonDown() const { return std::ranges::count(buttonsDown_, true) > 0; }

void CWidget::OnWheelMessage(INativeEvent& event) {
    if (!GrantAutoFocus()) return GetMouseTarget().OnMouseWheel(CWin32MouseWheelEvent(event));
    event.SetResult(
        SendMessageA(GetFocus(), event.GetMessage(), event.GetWParam(), event.GetLParam()));
}

void CWidget::OnHitTestMessage(INativeEvent& event) {
    const C2DPoint onScreen = CWin32PositionEvent(event).GetPosition();
    if (HitTestClient(ScreenToClient(GetHandle(), onScreen))) return CallDefaultWindowProc(event);
    event.SetResult(HTTRANSPARENT);
}

bool CWidget::HitTestClient(const C2DPoint& point) const {
    if (!IsMouseSensitive()) return false;
    const Graphics::I2DGraphics* const graphics = GetGraphics();
    return !graphics || !IsTransparent() || GetCapture() == GetHandle() || graphics->HitTest(point);
}

// The keyboard.

void CWidget::OnKeyMessage(INativeEvent& event, void (IKeyboardTarget::*notify)(const IKeyEvent&)) {
    const CWin32KeyEvent keyEvent(event);
    const UINT message = event.GetMessage();
    IKeyboardTarget& target = GetKeyboardTarget();
    const bool isTaken = target.FilterKey(keyEvent);
    // Do not send a WM_CHAR to the parent if the key-down was sent there: the message loop turns
    // that key-down into a WM_CHAR for the parent.
    const bool typesAgain = message == WM_CHAR && passedKeyDown_;
    if (message != WM_CHAR) passedKeyDown_ = message == WM_KEYDOWN && !isTaken;
    if (isTaken) return (target.*notify)(keyEvent);
    const HWND parent = GetParent(event.GetHandle());
    if (parent && !typesAgain) {
        PostMessageA(parent, message, event.GetWParam(), event.GetLParam());
    }
}

void CWidget::OnDialogCodeMessage(INativeEvent& event) {
    if (&GetKeyboardTarget() == &nativeKeyboardTarget_) return CallDefaultWindowProc(event);
    event.SetResult(DLGC_WANTALLKEYS);
}

// Painting.

void CWidget::SetSize(const Core::C2DSize& size) {
    Graphics::I2DGraphics* const graphics = IsCreated() ? nullptr : GetGraphics();
    CWidgetBase::SetSize(size);
    if (graphics) graphics->SetSize(size);  // last, since it may change the widget's size again
}

bool CWidget::IsTransparent() const {
    if (CWidgetBase::IsTransparent()) return true;
    const Graphics::I2DGraphics* const graphics = GetGraphics();
    return graphics && IsChildWindow(GetHandle()) && graphics->IsTransparent();
}

void CWidget::InvalidateNativeRect(const C2DRectangle& rectangle, bool allChildren) {
    buffer_.Invalidate(rectangle);
    CWidgetBase::InvalidateNativeRect(rectangle, allChildren);
}

void CWidget::OnPaintMessage(INativeEvent& event) {
    if (!GetGraphics() && !IsTransparent()) return CallDefaultWindowProc(event);
    const HWND window = GetHandle();
    const CRegionHandle region(CreateRectRgn(0, 0, 0, 0));
    GetUpdateRgn(window, region.Get(), FALSE);
    PAINTSTRUCT paint;
    if (const auto screen = Graphics::CreateDrawSurfaceForDC(BeginPaint(window, &paint))) {
        buffer_.Paint(*screen, region.Get(), GetClientSize(),
                      [this](IDrawSurface& surface, const ISimple2DRegion& area) {
                          // Widgets are drawn in coordinates that start at the corner of their
                          // frame.
                          const C2DPoint corner = GetClientArea().GetPosition();
                          const auto part = area.Clone();
                          part->Offset(corner);
                          surface.OffsetOrigin(C2DPoint() - corner);
                          DrawWidgetTree(*this, surface, *part);
                      });
    }
    EndPaint(window, &paint);
}

void CWidget::OnEraseMessage(INativeEvent& event) {
    Graphics::I2DGraphics* const graphics = GetGraphics();
    if (!graphics) return CallDefaultWindowProc(event);
    event.SetResult(1);
    // Reset the flag while drawing, since drawing may erase the background again.
    if (!std::exchange(drawOnErase_, false)) return;
    const auto surface = Graphics::CreateDrawSurfaceForDC(reinterpret_cast<HDC>(event.GetWParam()));
    if (surface) {
        const Graphics::CSimple2DRegion area(surface->GetClipRectangle());
        graphics->Draw(*surface, &area);
    }
    drawOnErase_ = true;
}

void CWidget::OnPrintMessage(INativeEvent& event) {
    Graphics::I2DGraphics* const graphics = GetGraphics();
    if (!graphics) return CallDefaultWindowProc(event);
    const auto surface = Graphics::CreateDrawSurfaceForDC(reinterpret_cast<HDC>(event.GetWParam()));
    if (!surface) return;
    const CRegionHandle region(CreateRectRgn(0, 0, 0, 0));
    GetClipRgn(surface->GetDC(), region.Get());
    const C2DPoint origin = surface->GetOrigin();
    OffsetRgn(region.Get(), -origin.GetX(), -origin.GetY());
    if (Graphics::IsRegionEmpty(region.Get())) return;
    const Graphics::CSimple2DRegion area(region.Get(), Core::kBorrowed);
    graphics->Draw(*surface, &area);
}

}  // namespace Orvel::GUI
