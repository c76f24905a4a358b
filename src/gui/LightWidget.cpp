#include "gui/LightWidget.h"

#include "core/Change.h"
#include "core/StdIterators.h"
#include "gui/AutoFocus.h"
#include "gui/Cursor.h"
#include "gui/WindowFunctions.h"

#include <algorithm>

namespace Orvel::GUI {

using Core::C2DPoint;
using Core::C2DRectangle;
using Core::C2DSize;

CLightWidget::CLightWidget() : cursor_(CreateSystemCursor(ECursorKind::kArrow)) {}

CLightWidget::~CLightWidget() {
    CancelAutoFocus(*this);
    deleted_.Notify();
    RemoveAllChildren();
}

CLightWidget::CGraphicsLink::CGraphicsLink(CLightWidget& widget)
    : widget_(widget),
      graphicsChanged_(widget.GetGraphics()->GetChangedEventProvider(), &widget,
                       &CLightWidget::InvalidateRect),
      graphicsResized_(widget.GetGraphics()->GetSizeChangedEventProvider(), &widget,
                       &CLightWidget::OnGraphicsResized) {
    widget.lastSize_ = widget.GetSize();
}

CLightWidget::CGraphicsLink::~CGraphicsLink() {
    if (IInputManager* const context = widget_.GetHostContext()) context->ForgetWidget(widget_);
    widget_.SetParent(nullptr, Core::kOwned);
}

void CLightWidget::OnGraphicsResized() {
    const C2DSize size = GetSize();
    const C2DSize last = std::exchange(lastSize_, size);
    alive_.WhileAlive(
        [&] {
            InvalidateRect({0, 0, std::max(size.GetWidth(), last.GetWidth()),
                            std::max(size.GetHeight(), last.GetHeight())});
        },
        [&] { sizeChanged_.Notify(); });
}

// The tree.

std::vector<CLightWidget::CChild>::iterator CLightWidget::FindChild(const ILightWidget* child) {
    return std::ranges::find(children_, child, &CChild::widget);
}

void CLightWidget::SetParent(ILightWidget* parent, Core::EOwnership ownership) {
    if (IInputManager* const context = std::exchange(context_, nullptr)) {
        context->ForgetWidget(*this);
    }
    host_ = nullptr;
    if (parent == parent_) return;
    const std::weak_ptr<void> parentAlive = parent ? parent->Watch() : std::weak_ptr<void>();
    // The old parent calls `SetParent(nullptr)` in turn. By then it no longer lists this widget, so
    // the recursion ends.
    alive_.WhileAlive(
        [&] {
            if (parent_) parent_->RemoveChild(this);
        },
        [&] {
            parent_ = parentAlive.expired() ? nullptr : parent;
            if (parent_) parent_->AddChild(this, ownership);
        });
}

void CLightWidget::SetHost(IWidget* host, IInputManager* context) {
    alive_.WhileAlive([&] { SetParent(nullptr, Core::kOwned); },
                      [&] {
                          host_ = host;
                          context_ = context;
                      });
}

void CLightWidget::AddChild(ILightWidget* child, Core::EOwnership ownership) {
    if (child->GetParent() != this) return child->SetParent(this, ownership);
    const auto present = FindChild(child);
    if (present != children_.end()) {
        present->ownership = ownership;
    } else {
        children_.push_back({child, ownership});
        InvalidateChild(*child);
    }
}

int CLightWidget::RemoveChild(ILightWidget* child) {
    int ownership = Core::kBorrowed;
    if (FindChild(child) == children_.end()) return ownership;
    alive_.WhileAlive(
        [&] {
            if (IInputManager* const context = GetHostContext()) context->ReleaseWidget(*child);
        },
        [&] { ownership = UnlinkChild(child); });
    return ownership;
}

int CLightWidget::UnlinkChild(ILightWidget* child) {
    const auto position = FindChild(child);
    // Losing the mouse and the focus may have destroyed the child.
    if (position == children_.end()) return Core::kBorrowed;
    const Core::EOwnership ownership = position->ownership;
    children_.erase(position);
    if (IInputManager* const context = GetHostContext()) context->ForgetWidget(*child);
    child->SetParent(nullptr, Core::kOwned);
    InvalidateChild(*child);
    return ownership;
}

void CLightWidget::RemoveAllChildren() {
    const std::weak_ptr<void> alive = alive_.Watch();
    while (!alive.expired() && !children_.empty()) {
        ILightWidget* const child = children_.front().widget;
        if (RemoveChild(child) == Core::kOwned) delete child;
    }
}

void CLightWidget::BringToFront() {
    if (!parent_) return;
    parent_->BringChildToFront(*this);
    Invalidate();
}

void CLightWidget::BringChildToFront(ILightWidget& child) {
    const auto position = FindChild(&child);
    if (position != children_.end()) std::rotate(position, position + 1, children_.end());
}

std::unique_ptr<Containers::I2WaysIterator<ILightWidget>> CLightWidget::CreateChildrenIterator() {
    struct CToWidget {
        ILightWidget& operator()(std::vector<CChild>::iterator position) const {
            return *position->widget;
        }
    };
    using CIterator = Containers::TStd2WaysIterator<ILightWidget, std::vector<CChild>, CToWidget>;
    return std::make_unique<CIterator>(children_);
}

// Position and appearance.

HWND CLightWidget::GetOwnerWindowHandle() const {
    const IWidget* const host = GetHostWidget();
    return host ? host->GetOwnerWindowHandle() : nullptr;
}

bool CLightWidget::IsVisible() const {
    const IWidget* const host = GetHostWidget();
    return shown_ && host && host->IsVisible();
}

void CLightWidget::Show(bool shown) {
    if (shown == shown_) return;
    alive_.WhileAlive(
        [&] {
            if (!shown) Invalidate();
        },
        [&] {
            shown_ = shown;
            if (shown) Invalidate();
        },
        [&] { visibilityChanged_.Notify(); });
}

void CLightWidget::SetPosition(const C2DPoint& position) {
    if (position == position_) return;
    alive_.WhileAlive([&] { Invalidate(); },
                      [&] {
                          position_ = position;
                          Invalidate();
                      });
}

C2DPoint CLightWidget::GetPositionInWindow() const {
    return parent_ ? parent_->GetPositionInWindow() + position_ : position_;
}

C2DPoint CLightWidget::GetScreenPosition() const {
    const IWidget* const host = GetHostWidget();
    return host ? ClientToScreen(host->GetHandle(), GetPositionInWindow()) : C2DPoint();
}

bool CLightWidget::IsTransparent() const {
    return !(opacity_ >= 1) || GetGraphics()->IsTransparent();
}

void CLightWidget::SetOpacity(float opacity) {
    if (!Core::Change(opacity_, opacity)) return;
    alive_.WhileAlive([&] { Invalidate(); }, [&] { opacityChanged_.Notify(); });
}

// Repainting.

void CLightWidget::InvalidateRect(const C2DRectangle& rectangle) {
    if (rectangle.GetWidth() == 0 || rectangle.GetHeight() == 0) return;
    if (!IsVisible()) return InvalidateUnseen();
    alive_.WhileAlive([&] { InvalidateParent(rectangle); },
                      [&] { recursiveGraphics_.Invalidate(rectangle); },
                      [&] { invalidatedArea_.Notify(rectangle); }, [&] { invalidated_.Notify(); });
}

void CLightWidget::InvalidateParent(const C2DRectangle& rectangle) {
    if (!parent_) return host_->InvalidateRect(rectangle);
    C2DRectangle exposed = Core::Intersection(
        {rectangle.GetPosition() + position_, rectangle.GetSize()}, {{}, parent_->GetSize()});
    // There may be thousands of siblings, so check only the topmost ones.
    constexpr int kMaxCovers = 20;
    const auto siblings = parent_->CreateChildrenIterator();
    siblings->MoveToLast();
    for (int i = 1; i < kMaxCovers && &siblings->GetCurrent() != this; ++i) {
        siblings->MovePrevious();
    }
    for (; !siblings->IsAtEnd(); siblings->MoveNext()) {
        const ILightWidget& above = siblings->GetCurrent();
        if (&above == this || !above.IsShown() || above.IsTransparent()) continue;
        exposed.Subtract({above.GetPosition(), above.GetSize()});
    }
    parent_->InvalidateRect(exposed);
}

void CLightWidget::InvalidateChild(const ILightWidget& child) {
    InvalidateRect({child.GetPosition(), child.GetSize()});
}

void CLightWidget::InvalidateUnseen() {
    for (ILightWidget* widget = this; widget; widget = widget->GetParent()) {
        if (!widget->IsBuffered()) continue;
        widget->SetBuffered(false);
        widget->SetBuffered(true);
    }
    IWidget* const host = GetHostWidget();
    if (shown_ && host) host->Invalidate();
}

// The mouse and the keyboard.

void CLightWidget::UpdateState() {
    const auto getState = [this] {
        if (!enabled_) return kDisabled;
        if (mouseOver_) return kMouseOver;
        return HasFocus() ? kFocused : kNormal;
    };
    state_.SetValue(getState());
}

void CLightWidget::SetEnabled(bool enabled) {
    if (!Core::Change(enabled_, enabled)) return;
    alive_.WhileAlive([&] { UpdateState(); }, [&] { enableChanged_.Notify(); });
}

void CLightWidget::SetMouseOver(bool mouseOver) {
    mouseOver_ = mouseOver;
    if (!mouseOver) CancelAutoFocus(*this);
    UpdateState();
}

void CLightWidget::SetAutoFocus(bool autoFocus) {
    if (Core::Change(autoFocus_, autoFocus) && autoFocus && mouseOver_) SetFocus(true);
}

bool CLightWidget::HasFocus() const {
    const IInputManager* const context = GetHostContext();
    return context && context->GetFocusedWidget() == this;
}

void CLightWidget::SetFocus(bool focused) {
    IInputManager* const context = GetHostContext();
    if (context && (focused || HasFocus())) context->SetFocusedWidget(focused ? this : nullptr);
}

void CLightWidget::CLightMouseTarget::PassOn(const IEvent& event,
                                             const std::function<void(IMouseTarget&)>& notify) {
    owner_.alive_.WhileAlive([&] { notify(*owner_.GetMouseControl()); },
                             [&] { owner_.native_.Notify(event); });
}

void CLightWidget::CLightMouseTarget::OnLeftButtonDown(const IMouseEvent& event) {
    owner_.alive_.WhileAlive([&] { owner_.SetMouseOver(true); },
                             [&] { CMouseTarget::OnLeftButtonDown(event); },
                             [&] { owner_.SetFocus(true); });
}

void CLightWidget::CLightMouseTarget::OnRightButtonDown(const IMouseEvent& event) {
    owner_.alive_.WhileAlive([&] { owner_.SetMouseOver(true); },
                             [&] { CMouseTarget::OnRightButtonDown(event); },
                             [&] { owner_.SetFocus(true); });
}

void CLightWidget::CLightMouseTarget::OnMouseEnter(const IMouseEvent& event) {
    owner_.alive_.WhileAlive([&] { owner_.SetMouseOver(true); },
                             [&] { CMouseTarget::OnMouseEnter(event); },
                             [&] { owner_.mouseOverChanged_.Notify(); },
                             [&] {
                                 if (owner_.autoFocus_) RequestAutoFocus(owner_);
                             });
}

void CLightWidget::CLightMouseTarget::OnMouseHover(const IMouseEvent& event) {
    owner_.alive_.WhileAlive([&] { owner_.SetMouseOver(true); },
                             [&] { CMouseTarget::OnMouseHover(event); },
                             [&] { owner_.hover_.Notify(event.GetPosition()); });
}

void CLightWidget::CLightMouseTarget::OnMouseLeave(const IMouseEvent& event) {
    owner_.alive_.WhileAlive([&] { owner_.SetMouseOver(false); },
                             [&] { CMouseTarget::OnMouseLeave(event); },
                             [&] { owner_.mouseOverChanged_.Notify(); });
}

void CLightWidget::CLightKeyboardTarget::PassOn(
    const IEvent& event, const std::function<void(IKeyboardTarget&)>& notify) {
    owner_.alive_.WhileAlive([&] { notify(*owner_.GetKeyboardControl()); },
                             [&] { owner_.native_.Notify(event); });
}

bool CLightWidget::CLightKeyboardTarget::FilterKey(const IKeyEvent& event) {
    return owner_.GetKeyboardControl()->FilterKey(event);
}

void CLightWidget::CLightKeyboardTarget::OnSetFocus(const IEvent& event) {
    owner_.alive_.WhileAlive([&] { owner_.UpdateState(); },
                             [&] { CKeyboardTarget::OnSetFocus(event); },
                             [&] { owner_.focusChanged_.Notify(); });
}

void CLightWidget::CLightKeyboardTarget::OnKillFocus(const IEvent& event) {
    owner_.alive_.WhileAlive([&] { owner_.UpdateState(); },
                             [&] { CKeyboardTarget::OnKillFocus(event); },
                             [&] { owner_.focusChanged_.Notify(); });
}

}  // namespace Orvel::GUI
