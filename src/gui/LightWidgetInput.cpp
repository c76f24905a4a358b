/*
 * Routes the mouse, keyboard and focus events of a native host to the light widgets in its tree.
 * Mouse buttons and moves go to the captured widget, or else to the topmost one that a search from
 * the root finds; keys and the wheel go to the focused one. The raw pointers `focused_`,
 * `captured_` and `hot_` carry the state from one event to the next, so they must be cleared
 * through `ReleaseWidget` or `ForgetWidget` before a widget goes away. Handlers may change them or
 * destroy the host, so methods with several steps run these under `WhileAlive` and look at the
 * pointers again.
 */
#include "gui/LightWidgetInput.h"

#include "gui/NativeEvents.h"

#include <utility>

namespace Orvel::GUI {

using Core::C2DPoint;

namespace {

/// A mouse event in the coordinates of a light widget.
class CTranslatedMouseEvent : public virtual IMouseEvent {
public:
    CTranslatedMouseEvent(const IMouseEvent& event, const ILightWidget& target)
        : event_(event), offset_(target.GetPositionInWindow()) {}

    INativeEvent& GetNativeEvent() const override { return event_.GetNativeEvent(); }
    // With the target at (100, 50) in the window, an event at (120, 80) is reported at (20, 30).
    C2DPoint GetPosition() const override { return event_.GetPosition() - offset_; }
    bool IsModifierPressed(EModifierKey key) const override {
        return event_.IsModifierPressed(key);
    }
    bool IsButtonDown(EButton button) const override { return event_.IsButtonDown(button); }
    bool IsAnyButtonDown() const override { return event_.IsAnyButtonDown(); }
    C2DPoint GetPositionOnScreen() const override { return event_.GetPositionOnScreen(); }

private:
    // Just a reference, so the wrapper must not outlive the event. `Send` and `IsOutsideCaptured`
    // build it as a temporary for one call.
    const IMouseEvent& event_;
    const C2DPoint offset_;
};

/// An event without a message of the window system, such as a move of the focus from one light
/// widget to another.
class CDummyEvent : public virtual IMouseEvent, public virtual INativeEvent {
public:
    // The event acts as its own native event, so a handler that asks for it gets message 0 and a
    // null window.
    INativeEvent& GetNativeEvent() const override { return const_cast<CDummyEvent&>(*this); }
    C2DPoint GetPosition() const override { return {}; }
    bool IsModifierPressed(EModifierKey /*key*/) const override { return false; }
    bool IsButtonDown(EButton /*button*/) const override { return false; }
    bool IsAnyButtonDown() const override { return false; }
    C2DPoint GetPositionOnScreen() const override { return {}; }

    std::uint32_t GetMessage() const override { return 0; }
    WPARAM GetWParam() const override { return 0; }
    LPARAM GetLParam() const override { return 0; }
    HWND GetHandle() const override { return nullptr; }
    LRESULT GetResult() const override { return 0; }
    void SetResult(LRESULT /*result*/) override {}
};

// A null target is ignored, so callers can pass the result of a search without a check.
void Send(void (IMouseTarget::*notify)(const IMouseEvent&), ILightWidget* target,
          const IMouseEvent& event) {
    if (target) (target->GetMouseTarget()->*notify)(CTranslatedMouseEvent(event, *target));
}

/// The left and the top edge count as outside.
bool IsWithin(const C2DPoint& point, const ILightWidget& child) {
    // A child at x 10 with a width of 20 takes points at x 11 and 29, but not at 10 or 30.
    const C2DPoint inside = point - child.GetPosition();
    const Core::C2DSize size = child.GetSize();
    return inside.GetX() > 0 && inside.GetX() < size.GetWidth() && inside.GetY() > 0 &&
           inside.GetY() < size.GetHeight();
}

// Searches depth first, children before the widget itself. A hidden widget hides its whole
// subtree, but a disabled one still lets its children be found. If a child yields nothing, the
// search goes on with the siblings behind it and then with the parent.
ILightWidget* FindWidget(ILightWidget& widget, const C2DPoint& point) {
    if (!widget.IsVisible()) return nullptr;
    const auto children = widget.CreateChildrenIterator();
    // Goes backwards because `DrawContent` paints the last child on top.
    for (children->MoveToLast(); !children->IsAtEnd(); children->MovePrevious()) {
        ILightWidget& child = children->GetCurrent();
        if (!IsWithin(point, child)) continue;
        if (ILightWidget* const found = FindWidget(child, point - child.GetPosition())) {
            return found;
        }
    }
    const bool takesMouse = widget.IsEnabled() && widget.IsMouseSensitive();
    return takesMouse && widget.HitTest(point) ? &widget : nullptr;
}

/// Returns false if the widget was disabled or hidden after it got the focus or captured the mouse.
bool TakesInput(const ILightWidget* widget) {
    if (!widget || !widget->IsEnabled()) return false;
    while (widget && widget->IsVisible()) widget = widget->GetParent();
    // The climb gets past the root only if the widget and all its ancestors are visible. Being
    // enabled is checked for the widget alone.
    return !widget;
}

// A widget counts as part of its own tree, and null is part of none.
bool IsPartOf(const ILightWidget* widget, const ILightWidget& tree) {
    while (widget && widget != &tree) widget = widget->GetParent();
    return widget;
}

}  // namespace

ILightWidget* CLightWidgetInput::FindWidgetAt(const C2DPoint& point) const {
    return FindWidget(root_, point);
}

ILightWidget* CLightWidgetInput::FindTarget(const IMouseEvent& event) const {
    return captured_ ? captured_ : FindWidgetAt(event.GetPosition());
}

// Focus and capture.

ILightWidget* CLightWidgetInput::SetFocusedWidget(ILightWidget* widget) {
    // Stored before the handlers run, so they see the new focus, and a nested call from
    // `OnKillFocus` can be noticed below.
    ILightWidget* const last = std::exchange(focused_, widget);
    alive_.WhileAlive(
        [&] {
            if (last && last != widget) last->GetKeyboardTarget()->OnKillFocus(CDummyEvent());
        },
        [&] {
            // `OnKillFocus` may have moved the focus to another widget.
            if (focused_ != widget) return;
            // The host should have the focus exactly while a light widget has it. If the two
            // differ, the host is changed first, and its own event comes back through
            // `OnSetFocus`. If the host already has the focus, no such event would come, so the
            // widget is told directly.
            if (host_.HasFocus() != (widget != nullptr)) {
                host_.SetFocus(widget);  // the focus event of the host notifies the widget
            } else if (widget) {
                widget->GetKeyboardTarget()->OnSetFocus(CDummyEvent());
            }
        });
    return last;
}

// Detaches the widget and its descendants while they can still receive events. The capture ends
// first, without an event, so the leave and focus handlers no longer see it.
void CLightWidgetInput::ReleaseWidget(ILightWidget& widget) {
    if (IsPartOf(captured_, widget)) captured_ = nullptr;
    alive_.WhileAlive(
        [&] {
            if (IsPartOf(hot_, widget)) OnMouseLeave(CDummyEvent());
        },
        [&] {
            if (IsPartOf(focused_, widget)) SetFocusedWidget(nullptr);
        });
}

// Unlike `ReleaseWidget`, this sends no events. It climbs through `GetParent`, so it must be
// called while the stored widgets still exist and are linked to `widget`.
void CLightWidgetInput::ForgetWidget(const ILightWidget& widget) {
    for (ILightWidget** const known : {&focused_, &captured_, &hot_}) {
        if (IsPartOf(*known, widget)) *known = nullptr;
    }
}

// The mouse.

void CLightWidgetInput::OnButtonDown(CNotify down, const IMouseEvent& event) {
    // The capture starts before the handler runs, so the handler can replace or end it. A second
    // button pressed during a capture stays with the same widget.
    captured_ = FindTarget(event);
    alive_.WhileAlive([&] { Send(down, captured_, event); },
                      [&] {
                          // The handler may have run a message loop that took the button-up. No
                          // later event would then end the capture, so the present state of the
                          // buttons is asked, not that of the event.
                          if (!IsAnyMouseButtonDown()) captured_ = nullptr;
                      });
}

void CLightWidgetInput::OnButtonUp(CNotify up, CNotify click, const IMouseEvent& event) {
    ILightWidget* const target = FindTarget(event);
    alive_.WhileAlive([&] { Send(up, target, event); },
                      [&] {
                          // Fails if no press started a capture, or if the up handler has ended
                          // it, for example by removing the widget. If both are null, `Send` does
                          // nothing.
                          if (target == captured_) Send(click, captured_, event);
                      },
                      [&] {
                          // With both buttons held, releasing the left one keeps the capture until
                          // the right one is up too.
                          if (!event.IsAnyButtonDown()) captured_ = nullptr;
                      });
}

void CLightWidgetInput::OnLeftButtonDown(const IMouseEvent& event) {
    OnButtonDown(&IMouseTarget::OnLeftButtonDown, event);
}

void CLightWidgetInput::OnLeftButtonUp(const IMouseEvent& event) {
    OnButtonUp(&IMouseTarget::OnLeftButtonUp, &IMouseTarget::OnLeftButtonClick, event);
}

void CLightWidgetInput::OnLeftButtonDoubleClick(const IMouseEvent& event) {
    // The second press does not capture the mouse. So a widget that has appeared since the first
    // press must be entered now, or it would get no `OnMouseLeave` while it is held.
    alive_.WhileAlive(
        [&] { EnterAtRest(event); },
        [&] { Send(&IMouseTarget::OnLeftButtonDoubleClick, FindTarget(event), event); });
}

void CLightWidgetInput::OnRightButtonDown(const IMouseEvent& event) {
    OnButtonDown(&IMouseTarget::OnRightButtonDown, event);
}

void CLightWidgetInput::OnRightButtonUp(const IMouseEvent& event) {
    OnButtonUp(&IMouseTarget::OnRightButtonUp, &IMouseTarget::OnRightButtonClick, event);
}

void CLightWidgetInput::OnRightButtonDoubleClick(const IMouseEvent& event) {
    Send(&IMouseTarget::OnRightButtonDoubleClick, FindTarget(event), event);
}

bool CLightWidgetInput::IsOutsideCaptured(const IMouseEvent& event) const {
    return captured_ && !captured_->HitTest(CTranslatedMouseEvent(event, *captured_).GetPosition());
}

void CLightWidgetInput::EnterWidget(ILightWidget* widget, const IMouseEvent& event) {
    // Null is allowed: the pointer is then over no light widget, and nobody is notified.
    hot_ = widget;
    Send(&IMouseTarget::OnMouseEnter, widget, event);
}

bool CLightWidgetInput::LeaveCapturedWidget(const IMouseEvent& event) {
    // The first test also ensures that `captured_` is not null.
    if (!IsOutsideCaptured(event) || !captured_->IsMouseOver()) return false;
    // Once this is cleared, `OnMouseDrag` or `OnMouseMove` can enter the widget again when the
    // pointer comes back.
    hot_ = nullptr;
    Send(&IMouseTarget::OnMouseLeave, captured_, event);
    return true;
}

void CLightWidgetInput::OnMouseEnter(const IMouseEvent& event) {
    EnterWidget(FindWidgetAt(event.GetPosition()), event);
}

// Works in two steps: leave the old widget, then enter or move. When the pointer goes from A to B,
// A gets `OnMouseLeave` and B gets `OnMouseEnter` in place of this move; the next move reaches B
// as `OnMouseMove`.
void CLightWidgetInput::OnMouseMove(const IMouseEvent& event) {
    alive_.WhileAlive(
        [&] {
            if (!LeaveCapturedWidget(event) && hot_ != FindTarget(event)) OnMouseLeave(event);
        },
        [&] {
            // Searched again, since the leave handler may have changed the tree or the capture.
            ILightWidget* const target = FindTarget(event);
            // A widget that has captured the mouse gets all moves, even those outside it.
            if (target == hot_ || IsOutsideCaptured(event)) {
                Send(&IMouseTarget::OnMouseMove, target, event);
            } else {
                EnterWidget(target, event);
            }
        });
}

void CLightWidgetInput::EnterAtRest(const IMouseEvent& event) {
    // Goes through `OnMouseMove`, so the old widget is left before the new one is entered.
    if (!captured_ && hot_ != FindWidgetAt(event.GetPosition())) OnMouseMove(event);
}

void CLightWidgetInput::OnMouseHover(const IMouseEvent& event) {
    alive_.WhileAlive([&] { EnterAtRest(event); },
                      [&] {
                          // While another widget has captured the mouse, this one gets no
                          // `OnMouseEnter` or `OnMouseLeave`, so it must not get `OnMouseHover`
                          // either.
                          ILightWidget* const target = FindWidgetAt(event.GetPosition());
                          if (target == hot_) Send(&IMouseTarget::OnMouseHover, target, event);
                      });
}

void CLightWidgetInput::OnMouseLeave(const IMouseEvent& event) {
    // Cleared before the call, so a nested leave does not notify the same widget twice.
    if (hot_) std::exchange(hot_, nullptr)->GetMouseTarget()->OnMouseLeave(event);
}

void CLightWidgetInput::OnMouseDrag(const IMouseEvent& event) {
    if (!TakesInput(captured_)) return;
    alive_.WhileAlive(
        [&] {
            // Entering comes before the drag and leaving after it, so a widget gets the drag that
            // takes the pointer out of it before its `OnMouseLeave`.
            if (!hot_ && !IsOutsideCaptured(event)) EnterWidget(captured_, event);
        },
        [&] { Send(&IMouseTarget::OnMouseDrag, captured_, event); },
        [&] { LeaveCapturedWidget(event); });
}

void CLightWidgetInput::OnMouseWheel(const IMouseWheelEvent& event) {
    // The wheel follows the focus, not the pointer.
    if (TakesInput(focused_)) focused_->GetMouseTarget()->OnMouseWheel(event);
}

// The keyboard.

void CLightWidgetInput::OnKeyDown(const IKeyEvent& event) {
    if (TakesInput(focused_)) focused_->GetKeyboardTarget()->OnKeyDown(event);
}

void CLightWidgetInput::OnKeyUp(const IKeyEvent& event) {
    // Even a disabled widget gets the key-up, which ends its gesture.
    if (focused_) focused_->GetKeyboardTarget()->OnKeyUp(event);
}

void CLightWidgetInput::OnHotKey(const IHotKeyEvent& event) {
    // Sent without `TakesInput`, so a disabled or hidden widget that still has the focus gets it
    // too.
    if (focused_) focused_->GetKeyboardTarget()->OnHotKey(event);
}

bool CLightWidgetInput::FilterKey(const IKeyEvent& event) {
    return focused_ && focused_->GetKeyboardTarget()->FilterKey(event);
}

void CLightWidgetInput::OnSetFocus(const IEvent& event) {
    // Also completes `SetFocusedWidget`, which stores the widget before it gives the focus to the
    // host.
    if (focused_) focused_->GetKeyboardTarget()->OnSetFocus(event);
}

// The choice is not kept: when the host gets the focus back, no light widget has it until
// `SetFocusedWidget` is called again.
void CLightWidgetInput::OnKillFocus(const IEvent& /*event*/) { SetFocusedWidget(nullptr); }

}  // namespace Orvel::GUI
