#include "gui/WidgetLayoutCell.h"

#include "core/Change.h"

#include <algorithm>

namespace Orvel::GUI {

using Core::C2DPoint;
using Core::C2DRectangle;
using Core::C2DSize;

CBaseWidgetLayoutCell::CBaseWidgetLayoutCell(IWidgetBase& widget, int hMargin, int vMargin,
                                             int spacing, int layoutType)
    : CGroupLayoutCell(widget.GetSize().GetWidth(), widget.GetSize().GetHeight(), hMargin, vMargin,
                       spacing, layoutType),
      widget_(widget),
      knownSize_(widget.GetSize()),
      shown_(widget.IsShown()) {
    SetAutoSize(false);
}

void CBaseWidgetLayoutCell::ShowWidget(bool shown) {
    const bool changes = Core::Change(shown_, shown);
    widget_.Show(IsWidgetVisible());
    if (changes) CGroupLayoutCell::UpdateShown();
}

void CBaseWidgetLayoutCell::SetExplicitSize(const C2DSize& size) {
    isSizeGiven_ = true;
    CGroupLayoutCell::SetExplicitSize(size);
}

void CBaseWidgetLayoutCell::UpdateContentSize() {
    TakeWidgetSize();
    CGroupLayoutCell::UpdateContentSize();
    isMeasured_ = true;
}

bool CBaseWidgetLayoutCell::TakeWidgetSize() {
    const C2DSize size = widget_.GetSize();
    if (isSizeGiven_ || size == knownSize_) return false;
    for (int axis = 0; axis < 2; ++axis) {
        // Use only the sides that the widget has changed itself. The others were set by the layout.
        if (size[axis] != knownSize_[axis]) explicitSize_[axis] = size[axis];
    }
    knownSize_ = size;
    return true;
}

void CBaseWidgetLayoutCell::FollowWidget() {
    if (!(IsAuto(0) && IsAuto(1)) && TakeWidgetSize()) RelayoutTogether();
}

void CBaseWidgetLayoutCell::PlaceWidget(const C2DPoint& position) {
    ShowWidget(shown_);
    widget_.SetPosition(position);
    FollowWidget();
    // Keep the widget's own size until the layout has read it. The layout has not done so if the
    // widget is hidden, or if this function is called for a new offset before the first layout.
    if (!isMeasured_ || !IsVisibleInHierarchy()) return;
    knownSize_ = {std::max(GetSize().GetWidth(), 0), std::max(GetSize().GetHeight(), 0)};
    widget_.SetSize(knownSize_);
}

void CLightWidgetLayoutCell::Arrange(const C2DPoint& origin) {
    PlaceWidget(StoreOrigin(origin));
    ArrangeCells({0, 0});
}

CWidgetLayoutCell::CWidgetLayoutCell(IWidget& widget, int hMargin, int vMargin, int spacing,
                                     int layoutType)
    : CBaseWidgetLayoutCell(widget, 0, 0, 0, kColumn),
      widget_(widget),
      inner_(0, 0, hMargin, vMargin, spacing, layoutType),
      innerOptions_(*CGroupLayoutCell::AddCell(&inner_, {}, Core::kBorrowed)) {
    FollowClientArea();
}

void CWidgetLayoutCell::FollowClientArea() {
    const C2DPoint corner = widget_.GetClientArea().GetPosition();
    innerOptions_.SetHPosition(corner.GetX());
    innerOptions_.SetVPosition(corner.GetY());
}

bool CWidgetLayoutCell::IsWidgetVisible() const {
    for (const ILightWidget* around = reference_; around; around = around->GetParent()) {
        if (!around->IsShown()) return false;
    }
    return CBaseWidgetLayoutCell::IsWidgetVisible();
}

void CWidgetLayoutCell::ComputeContentSize(bool updateChildren) {
    FollowClientArea();
    CBaseWidgetLayoutCell::ComputeContentSize(updateChildren);
    // Add the right and bottom of the frame. The position of the inner group already includes the
    // left and top.
    const C2DRectangle area = widget_.GetClientArea();
    const C2DSize size = GetContentSize() + widget_.GetSize() - area.GetPosition() - area.GetSize();
    SetContentSize(size.GetWidth(), size.GetHeight());
}

void CWidgetLayoutCell::Arrange(const C2DPoint& origin) {
    FollowClientArea();
    C2DPoint position = StoreOrigin(origin);
    if (widget_.GetHandle() && reference_) position += reference_->GetPositionInWindow();
    if (const IWidget* const parent = widget_.GetParentWidget()) {
        position -= parent->GetClientArea().GetPosition();
    }
    PlaceWidget(position);
    inner_.SetSize(widget_.GetClientSize());
    ArrangeCells({0, 0});
}

void CWidgetLayoutCell::LayoutTogether() {
    if (isLayoutPosted_) return;
    // Stop after a few layouts that cause each other: two texts that show each other's width may
    // never agree.
    layoutsInARow_ = isLayingOut_ ? layoutsInARow_ + 1 : 0;
    if (layoutsInARow_ > 3) return;
    if (!widget_.IsCreated()) return OnLayoutTogether();
    isLayoutPosted_ = true;
    postLayout_.Execute();
}

void CWidgetLayoutCell::OnLayoutTogether() {
    isLayoutPosted_ = false;
    isLayingOut_ = true;
    RequestLayout();
    isLayingOut_ = false;
}

}  // namespace Orvel::GUI
