#include "gui/layout/LayoutCell.h"

#include "core/Change.h"

#include <utility>

namespace Orvel::Layout {

using Core::C2DPoint;
using Core::C2DSize;

CLayoutCell::~CLayoutCell() { CLayoutCell::Detach(); }

void CLayoutCell::Detach() {
    if (!parent_) return;
    parent_->RemoveCell(this, false);
    parent_ = nullptr;
}

void CLayoutCell::SetSize(const C2DSize& size) {
    if (size == size_) return;
    for (int axis = 0; axis < 2; ++axis) {
        if (!isFixed_[axis]) size_[axis] = size[axis];
    }
    if (!isFixed_[0] || !isFixed_[1]) dirty_ = true;
}

void CLayoutCell::SetFixedSize(const C2DSize& size) {
    isFixed_[0] = isFixed_[1] = true;
    if (Core::Change(size_, size)) OnConstraintsChanged();
}

void CLayoutCell::SetFixedSide(int axis, const C2DSize& size) {
    const bool wasFixed = std::exchange(isFixed_[axis], size[axis] >= 0);
    if (isFixed_[axis] ? Core::Change(size_[axis], size[axis]) : wasFixed) OnConstraintsChanged();
}

void CLayoutCell::OnConstraintsChanged() {
    dirty_ = true;
    if (!active_) return;
    if (parent_) {
        parent_->Relayout();
    } else {
        RequestLayout();
    }
}

C2DPoint CLayoutCell::StoreOrigin(const C2DPoint& origin) {
    origin_ = origin;
    AnnounceSize();
    return origin_ + position_;
}

void CLayoutCell::AnnounceSize() {
    if (std::exchange(isAnnouncing_, true)) return;
    // Listeners may change the size again. Then this loop notifies them again, instead of a nested
    // call. It stops after three times, since they may never agree.
    for (int i = 0; i < 3 && Core::Change(announcedSize_, size_); ++i) sizeChanged_.Notify();
    isAnnouncing_ = false;
}

void CLayoutCell::Layout(const C2DPoint& origin) {
    UpdateContentSize();
    Arrange(origin);
}

void CLayoutCell::SetPosition(const Core::C2DVector& position) {
    if (Core::Change(position_, position)) Arrange(origin_);
}

void CLayoutCell::SetVisible(bool visible) {
    if (!Core::Change(visible_, visible)) return;
    visibilityChanged_ = true;
    Relayout();
}

bool CLayoutCell::IsVisibleInHierarchy() const {
    return visible_ && (!parent_ || parent_->IsVisibleInHierarchy());
}

void CLayoutCell::SetLayoutActive(bool active) {
    active_ = active;
    if (active_ && dirty_) Relayout();
}

void CLayoutCell::RelayoutTogether() {
    dirty_ = true;
    if (!active_) return;
    if (parent_) {
        parent_->RelayoutTogether();
    } else {
        LayoutTogether();
    }
}

void CLayoutCell::Relayout() {
    dirty_ = true;
    if (!active_) return;
    const C2DSize old = GetSize();
    UpdateContentSize();
    if (parent_ && (visibilityChanged_ || GetSize() != old)) {
        parent_->Relayout();  // which arranges this cell too
    } else {
        Arrange(origin_);
    }
    visibilityChanged_ = false;
}

}  // namespace Orvel::Layout
