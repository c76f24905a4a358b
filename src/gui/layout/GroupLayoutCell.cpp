#include "gui/layout/GroupLayoutCell.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace Orvel::Layout {

using Core::C2DPoint;
using Core::C2DSize;
using Core::LimitToInt;

namespace {

/// Computes the length of a group's content along one axis, including the margins.
class CContentLength {
public:
    /// `isMainAxis` is true if the cells are placed one after the other on this axis.
    CContentLength(bool isMainAxis, int margin, int spacing)
        : isMainAxis_(isMainAxis),
          margin_(margin),
          spacing_(spacing),
          nextStart_(margin),
          length_(isMainAxis ? 2LL * margin : 0) {}

    void AddCell(const std::optional<int>& position, int length) {
        const long long start = position ? *position : nextStart_;
        const long long end = start + length + margin_;
        length_ = isMainAxis_ ? end : std::max(length_, end);
        if (isMainAxis_) nextStart_ = start + length + spacing_;
    }
    long long Get() const { return length_; }

private:
    const bool isMainAxis_;
    const int margin_;
    const int spacing_;
    long long nextStart_;  // where the next cell without a fixed position starts
    long long length_;
};

}  // namespace

CBaseGroupLayoutCell::CChild::CChild(CBaseGroupLayoutCell& group, ILayoutCell& newCell,
                                     const CLayoutOptions& newOptions, Core::EOwnership ownership)
    : cell(&newCell),
      owned(ownership == Core::kOwned ? &newCell : nullptr),
      options(newOptions),
      optionsChanged(options.GetChangedEventProvider(), &group, &CBaseGroupLayoutCell::Relayout) {
    cell->Detach();
    cell->SetParent(&group);
}

void CBaseGroupLayoutCell::CChild::Release(bool kept) {
    cell->SetParent(nullptr);
    if (kept) static_cast<void>(owned.release());
}

void CBaseGroupLayoutCell::SetAutoSize(bool automatic) {
    const bool changed = isAuto_[0] != automatic || isAuto_[1] != automatic;
    isAuto_[0] = isAuto_[1] = automatic;
    if (changed) Relayout();
}

void CBaseGroupLayoutCell::SetInternalAlign(
    const std::pair<Core::Align::EHAlign, Core::Align::EVAlign>& align) {
    const bool changed = internalAlign_[0] != align.first || internalAlign_[1] != align.second;
    internalAlign_[0] = align.first;
    internalAlign_[1] = align.second;
    if (changed) Relayout();
}

void CBaseGroupLayoutCell::UpdateContentSize() {
    if (!IsDirty()) return;
    ComputeContentSize(true);
    C2DSize size;
    for (int axis = 0; axis < 2; ++axis) {
        size[axis] = isAuto_[axis] ? contentSize_[axis] : explicitSize_[axis];
    }
    SetSize(size);
    ClearDirty();
}

bool CBaseGroupLayoutCell::ResizeRelative(const CChild& child, const C2DSize& whole) {
    C2DSize size = child.cell->GetSize();
    bool isRelative = false;
    for (int axis = 0; axis < 2; ++axis) {
        const CLayoutOptions::CAxis& options = child.options.GetAxis(axis);
        if (!options.IsRelative()) continue;
        size[axis] = LimitToInt(static_cast<float>(whole[axis]) * options.part);
        isRelative = true;
    }
    child.cell->SetSize(size);
    return isRelative;
}

long long CBaseGroupLayoutCell::Align(int align, long long start, long long space,
                                      long long length) {
    switch (align) {
        case Core::Align::kHCenter:
            return start + (space - length) / 2;
        case Core::Align::kRight:
            return start + space - length;
        default:
            return start;
    }
}

long long CBaseGroupLayoutCell::GetContentStart(int axis, const C2DPoint& corner) const {
    return Align(internalAlign_[axis], 0LL + corner[axis] + margins_[axis], GetSize()[axis],
                 contentSize_[axis]);
}

CGroupLayoutCell::~CGroupLayoutCell() {
    children_.ForEach([](CChild& child) { child.Release(false); });
}

CGroupLayoutCell::CChild* CGroupLayoutCell::Find(const ILayoutCell* cell) const {
    return children_.Find([&](const CChild& child) { return child.cell == cell; });
}

ILayoutOptions* CGroupLayoutCell::AddCell(ILayoutCell* cell, const CLayoutOptions& options,
                                          Core::EOwnership ownership) {
    if (!cell) return nullptr;
    CChild& child = children_.Insert(*this, *cell, options, ownership);
    Relayout();
    return &child.options;
}

void CGroupLayoutCell::RemoveCell(ILayoutCell* cell, bool destroy) {
    children_.MoveCursorToEnd();
    CChild* const child = Find(cell);
    if (!child) return;
    child->Release(!destroy);
    children_.Remove(*child);
    Relayout();
}

void CGroupLayoutCell::RemoveAllCells() {
    children_.ForEach([](CChild& child) {
        child.cell->RemoveAllCells();
        child.Release(false);
    });
    children_.RemoveAll();
    Relayout();
}

void CGroupLayoutCell::SetCursorCell(ILayoutCell* cell) {
    if (cell && cell == GetCursorCell()) return;
    if (!cell) {
        children_.MoveCursorToBegin();
    } else if (const CChild* const child = Find(cell)) {
        children_.MoveCursorBehind(*child);
    } else {
        children_.MoveCursorToEnd();
    }
}

ILayoutCell* CGroupLayoutCell::GetCursorCell() const {
    const CChild* const child = children_.GetCurrent();
    return child ? child->cell : nullptr;
}

void CGroupLayoutCell::UpdateShown() {
    children_.ForEach([](CChild& child) { child.cell->UpdateShown(); });
}

void CGroupLayoutCell::SetLayoutActive(bool active) {
    children_.ForEach([&](CChild& child) { child.cell->SetLayoutActive(active); });
    CBaseGroupLayoutCell::SetLayoutActive(active);
}

void CGroupLayoutCell::ComputeContentSize(bool updateChildren) {
    CContentLength lengths[] = {{IsMainAxis(0), GetMargin(0), spacing_},
                                {IsMainAxis(1), GetMargin(1), spacing_}};
    ForEachVisible(children_, [&](CChild& child) {
        if (updateChildren) child.cell->UpdateContentSize();
        const C2DSize size = child.cell->GetSize();
        for (int axis = 0; axis < 2; ++axis) {
            const CLayoutOptions::CAxis& options = child.options.GetAxis(axis);
            const bool isUnknown = updateChildren && options.IsRelative();
            lengths[axis].AddCell(options.position, isUnknown ? 0 : size[axis]);
        }
    });
    SetContentSize(lengths[0].Get(), lengths[1].Get());
}

void CGroupLayoutCell::ResizeRelativeCells() {
    const C2DSize inner = GetInnerSize();
    bool changed = false;
    ForEachVisible(children_, [&](CChild& child) { changed |= ResizeRelative(child, inner); });
    if (changed) ComputeContentSize(false);
}

void CGroupLayoutCell::ShareFreeSpace(int axis) {
    float sum = 0.0f;
    ForEachVisible(children_, [&](CChild& child) { sum += child.options.GetFlex(); });
    const float free = static_cast<float>(0LL + GetSize()[axis] - GetContentSize()[axis]);
    if (sum == 0.0f || free == 0.0f) return;

    bool changed = false;
    float due = 0.0f;  // includes the rounding errors of previous cells
    ForEachVisible(children_, [&](CChild& child) {
        if (child.options.GetFlex() == 0.0f) return;
        due += free / sum * child.options.GetFlex();
        const int share = LimitToInt(due >= 0.0f ? due + 0.5f : due - 0.5f);
        due -= static_cast<float>(share);
        if (share == 0) return;
        C2DSize size = child.cell->GetSize();
        size[axis] = LimitToInt(0LL + size[axis] + share);
        child.cell->SetSize(size);
        changed = true;
    });
    if (changed) ComputeContentSize(false);
}

void CGroupLayoutCell::ArrangeCells(const C2DPoint& corner) {
    const int arrangement = ++arrangements_;
    const int type = GetArrangement();
    ResizeRelativeCells();
    if (type != kStack) ShareFreeSpace(type);

    const C2DSize size = GetSize();
    long long next = type != kStack ? GetContentStart(type, corner) : 0;
    children_.ForEach([&](CChild& child) {
        // `Arrange` may call listeners that start a new arrangement. Then this one is outdated.
        if (arrangement != arrangements_) return;
        if (type != kStack && !child.cell->IsVisible()) {
            child.cell->Arrange({0, 0});
            return;
        }
        const C2DSize cellSize = child.cell->GetSize();
        C2DPoint place;
        for (int axis = 0; axis < 2; ++axis) {
            const CLayoutOptions::CAxis& options = child.options.GetAxis(axis);
            const bool isMainAxis = IsMainAxis(axis);
            long long start = next;
            if (options.position) {
                start = 0LL + corner[axis] + *options.position;
            } else if (!isMainAxis) {
                const int margin = options.align == Core::Align::kHCenter ? 0 : GetMargin(axis);
                start = Align(options.align, 0LL + corner[axis] + margin, size[axis] - 2LL * margin,
                              cellSize[axis]);
            }
            if (isMainAxis) next = start + spacing_ + cellSize[axis];
            place[axis] = LimitToInt(start);
        }
        child.cell->Arrange(place);
    });
}

}  // namespace Orvel::Layout
