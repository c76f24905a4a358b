#include "gui/Window.h"

#include "graphics/Rectangle.h"
#include "gui/NativeEvents.h"
#include "gui/WindowClassManager.h"
#include "gui/WindowFunctions.h"
#include "gui/interfaces/Button.h"
#include "platform/controls/Controls.h"
#include "platform/windowing/Desktop.h"
#include "platform/windowing/Painting.h"
#include "platform/windowing/WindowPlace.h"

#include <algorithm>
#include <vector>

namespace Orvel::GUI {

using Core::C2DPoint;
using Core::C2DSize;

namespace {

constexpr const char* kProperty = "_CWindowBase::Ptr_";

/// Adds the controls that the Tab key selects in a window, and those inside other controls, such as
/// the page of a tab control.
void ListTabStops(HWND parent, std::vector<HWND>& stops) {
    // The tab order runs from the bottom of the z-order to the top.
    HWND child = GetWindow(GetWindow(parent, GW_CHILD), GW_HWNDLAST);
    for (; child; child = GetWindow(child, GW_HWNDPREV)) {
        if (!IsWindowEnabled(child) || !IsShownInParent(child)) continue;
        if (HasStyle(child, GWL_STYLE, WS_TABSTOP)) stops.push_back(child);
        ListTabStops(child, stops);
    }
}

}  // namespace

CWindowBase::CWindowBase() : CNativeObject(kProperty, &WindowProc) {}

CWindowBase::~CWindowBase() {
    // Release the content first, since destroying the window also destroys its child windows.
    contentSizeChanged_.reset();
    contentDeleted_.reset();
    content_.Set(nullptr, Core::kBorrowed);
}

// Connecting the object and its window.

LRESULT CWindowBase::InitialWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_CREATE) {
        const auto& create = *reinterpret_cast<const CREATESTRUCTA*>(lParam);
        if (auto* const object = static_cast<CWindowBase*>(create.lpCreateParams)) {
            object->Attach(window);
            return WindowProc(window, message, wParam, lParam);
        }
    }
    return DefWindowProcA(window, message, wParam, lParam);
}

LRESULT CWindowBase::WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    return CallObject(kProperty, window, message, wParam, lParam);
}

void CWindowBase::Attach(HWND window) {
    // Widgets in this window need a widget for the window itself, as their parent and for painting.
    IWidget* const widget = GetWidgetFromHandle(window);
    if (!content_.Get()) content_.Set(widget, Core::kBorrowed);
    AttachWindow(window);
}

bool CWindowBase::CreateTopLevelWindow(EWindowKind kind, HWND parent, DWORD extendedStyle) {
    Destroy();
    const bool isFrame = kind == kFrame;
    const Core::CCharString name = CWin32WindowClassManager::GetInstance().RegisterClass(
        isFrame ? "::_Orvel_GUI_FrameWindowClass_" : "::_Orvel_GUI_DialogWindowClass64_",
        &InitialWindowProc, 0, GetSysColorBrush(isFrame ? COLOR_WINDOW : COLOR_BTNFACE));
    // No WS_THICKFRAME: the content determines the size, not the user.
    DWORD style = (WS_OVERLAPPEDWINDOW & ~WS_THICKFRAME) | WS_CLIPCHILDREN;
    if (IsShown()) style |= WS_VISIBLE;
    if (!IsEnabled()) style |= WS_DISABLED;
    const C2DPoint position = GetPosition();
    const C2DSize size = GetStoredSize();
    return CreateWindowExA(extendedStyle, name.GetString(), title_.GetString(), style,
                           position.GetX(), position.GetY(), size.GetWidth(), size.GetHeight(),
                           parent, this);
}

// Messages.

bool CWindowBase::PreFilterMessage(INativeEvent& event) {
    if (event.GetMessage() == WM_KEYDOWN) {
        const auto key = CWin32KeyEvent(event).GetKey();
        IButton* const button = defaultButtons_.GetDefaultButton();
        if (key == IKeyEvent::kReturn && button) {
            button->Click();
            return false;
        }
        if (key == IKeyEvent::kEscape && closeOnEscape_) {
            Destroy();
            return false;
        }
    }
    return CNativeObject::PreFilterMessage(event);
}

void CWindowBase::ProcessMessage(INativeEvent& event) {
    if (event.GetMessage() != WM_NCDESTROY) return CallDefaultWindowProc(event);
    const HWND window = GetHandle();
    if (content_.Get() && content_->GetHandle() == window) SetContentWidget(nullptr, Core::kOwned);
    const WNDPROC saved = DetachWindow();
    event.SetResult(
        CallWindowProcA(saved, window, WM_NCDESTROY, event.GetWParam(), event.GetLParam()));
}

// The content widget.

void CWindowBase::SetContentWidget(IWidget* widget, Core::EOwnership ownership) {
    contentSizeChanged_.reset();
    contentDeleted_.reset();
    content_.Set(widget, ownership);
    if (!widget) return;
    if (IsCreated() && widget->GetHandle() != GetHandle()) {
        SetParent(widget->GetHandle(), GetHandle());
    }
    contentSizeChanged_.emplace(widget->GetSizeChangedEventProvider(), this,
                                &CWindowBase::OnContentWidgetSizeChanged);
    contentDeleted_.emplace(widget->GetDeleteEventProvider(), this,
                            &CWindowBase::OnContentWidgetDeleted);
}

void CWindowBase::OnContentWidgetSizeChanged() {
    SetSize(GetSize() + content_->GetSize() - GetClientSize());
}

void CWindowBase::OnContentWidgetDeleted() {
    content_.Set(content_.Get(), Core::kBorrowed);  // it is already being deleted
    SetContentWidget(nullptr, Core::kOwned);
}

// Properties.

HWND CWindowBase::GetOwnerWindowHandle() const { return GetWindow(GetHandle(), GW_OWNER); }

bool CWindowBase::IsTransparent() const {
    return HasStyle(GetHandle(), GWL_EXSTYLE, WS_EX_LAYERED);
}

void CWindowBase::SetTopMost() { PlaceBelow(GetHandle(), HWND_TOPMOST); }

void CWindowBase::SetTitle(const char* title) {
    title_ = title;
    SetWindowTextA(GetHandle(), title_.GetString());
}

const char* CWindowBase::GetTitle() const {
    if (IsCreated()) title_ = GetWindowTextString(GetHandle());
    return title_.GetString();
}

// Events.

bool CWindow::CreateInLightWidget(ILightWidget& parent) {
    IWidget* const host = MoveToHost(parent);
    return host && CreateInWidget(*host);
}

void CWindow::ProcessMessage(INativeEvent& event) {
    switch (event.GetMessage()) {
        case WM_CREATE:
            return OnCreateMessage(event);
        case WM_DESTROY:
            return GetEventsTarget().OnDestroy(Private::CEvent(event));
        case WM_MOVE:
            return GetEventsTarget().OnPosition(CWin32PositionEvent(event));
        case WM_SIZE:
            return GetEventsTarget().OnSize(CWin32SizeEvent(event));
        case WM_ENABLE:
            return GetEventsTarget().OnEnable(CWin32EnableEvent(event));
        case WM_SETFOCUS:
            return GetKeyboardTarget().OnSetFocus(Private::CEvent(event));
        case WM_KILLFOCUS:
            return GetKeyboardTarget().OnKillFocus(Private::CEvent(event));
        case WM_GETDLGCODE:
            if (&GetKeyboardTarget() == &nativeKeyboardTarget_) {
                return CWindowBase::ProcessMessage(event);
            }
            return event.SetResult(DLGC_WANTALLKEYS);
        case WM_KEYDOWN:
            if (CWin32KeyEvent(event).GetKey() == IKeyEvent::kTab) return MoveFocusToNextTabStop();
            return OnKeyMessage(event, &IKeyboardTarget::OnKeyDown);
        case WM_CHAR:
            return OnKeyMessage(event, &IKeyboardTarget::OnKeyDown);
        case WM_KEYUP:
            return OnKeyMessage(event, &IKeyboardTarget::OnKeyUp);
        case WM_HOTKEY:
            return GetKeyboardTarget().OnHotKey(CWin32HotKeyEvent(event));
        default:
            return CWindowBase::ProcessMessage(event);
    }
}

void CWindow::OnCreateMessage(INativeEvent& event) {
    const bool accepted = GetEventsTarget().OnCreate(CWin32OpenEvent(event));
    event.SetResult(accepted ? 0 : -1);
    if (!accepted) return;  // the handler may have destroyed this object
    CDefaultButtonManager& buttons = *GetDefaultButtonManager();
    buttons.SetDefaultButton(buttons.GetDefaultButton());
}

void CWindow::OnKeyMessage(INativeEvent& event, void (IKeyboardTarget::*notify)(const IKeyEvent&)) {
    const CWin32KeyEvent keyEvent(event);
    IKeyboardTarget& target = GetKeyboardTarget();
    if (target.FilterKey(keyEvent)) return (target.*notify)(keyEvent);
    CWindowBase::ProcessMessage(event);
}

void CWindow::MoveFocusToNextTabStop() {
    std::vector<HWND> stops;
    ListTabStops(GetHandle(), stops);
    if (stops.empty()) return;
    if (GetKeyState(VK_SHIFT) < 0) std::ranges::reverse(stops);
    const auto found = std::ranges::find(stops, GetFocus());
    const HWND next = found == stops.end() || found + 1 == stops.end() ? stops.front() : found[1];
    ::SetFocus(next);
    // Selects the text of an edit box, so that typing replaces it. Other controls ignore the
    // message.
    SendMessageA(next, EM_SETSEL, 0, -1);
}

bool HasTabOrder(HWND window) { return GetPropA(GetTopLevelWindow(window), kProperty); }

// Position on the screen, and modal windows.

void PlaceOnMonitor(IWindow& window, const C2DPoint& position, const C2DPoint& point) {
    const C2DSize size = window.GetSize();
    const auto [x, y] = Platform::PlaceWithin(Platform::FindMonitor({point.GetX(), point.GetY()}),
                                              {size.GetWidth(), size.GetHeight()},
                                              {position.GetX(), position.GetY()});
    window.SetPosition({x, y});
}

void CenterWindow(IWindow& window) {
    const HWND owner = window.GetOwnerWindowHandle();
    const Core::C2DRectangle area =
        owner ? GetWindowRectangle(owner) : Graphics::FromRect(Platform::FindMonitor({}));
    const auto getHalf = [](const C2DSize& size) {
        return C2DPoint(size.GetWidth() / 2, size.GetHeight() / 2);
    };
    PlaceOnMonitor(window, area.GetPosition() + getHalf(area.GetSize() - window.GetSize()),
                   area.GetPosition() + getHalf(area.GetSize()));
}

void RunModalLoop(IWindow& window) {
    const HWND handle = window.GetHandle();  // the object may be destroyed with its window
    const HWND owner = GetWindow(handle, GW_OWNER);
    const bool wasEnabled = IsWindowEnabled(owner);
    EnableWindow(owner, FALSE);
    bool quits = false;
    while (IsWindow(handle) && !quits) {
        MSG message;
        if (!PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE)) {
            Platform::WaitInModalLoop(handle);
        } else if (message.message == WM_QUIT) {
            PostQuitMessage(static_cast<int>(message.wParam));  // for the outer message loop
            quits = true;
        } else {
            TranslateMessage(&message);
            DispatchMessageA(&message);
        }
    }
    if (!owner) return;
    EnableWindow(owner, wasEnabled);
    SetFocus(owner);
}

}  // namespace Orvel::GUI
