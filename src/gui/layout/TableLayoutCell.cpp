#include "gui/layout/TableLayoutCell.h"

#include <algorithm>
#include <numeric>

namespace Orvel::Layout {

using Core::C2DPoint;
using Core::C2DSize;
using Core::LimitToInt;

CTableLayoutCell::~CTableLayoutCell() {
    Deactivate();
    CTableLayoutCell::RemoveAllCells();
}

CTableLayoutCell::CChild* CTableLayoutCell::Find(CRow& row, const ILayoutCell* cell) {
    return row.cells.Find([&](const CChild& child) { return child.cell == cell; });
}

CTableLayoutCell::CRow* CTableLayoutCell::FindRow(const ILayoutCell* cell) const {
    return rows_.Find([&](CRow& row) { return Find(row, cell) != nullptr; });
}

void CTableLayoutCell::MoveCursorToEnd() {
    rows_.MoveCursorToEnd();
    if (CRow* const last = rows_.GetCurrent()) last->cells.MoveCursorToEnd();
}

ITableLayoutRow& CTableLayoutCell::AddRow(float relativeHeight, int fixedHeight) {
    CRow& row = rows_.Insert(*this, relativeHeight, fixedHeight);
    Relayout();
    return row;
}

void CTableLayoutCell::RemoveRow(ITableLayoutRow* removed) {
    MoveCursorToEnd();
    CRow* const row = rows_.Find([&](const CRow& candidate) { return &candidate == removed; });
    if (!row) return;
    row->cells.ForEach([](CChild& child) { child.Release(false); });
    rows_.Remove(*row);
    MoveCursorToEnd();
    Relayout();
}

void CTableLayoutCell::SetCurrentRow(ITableLayoutRow* current) {
    if (current == rows_.GetCurrent()) return;
    rows_.MoveCursorToBegin();
    CRow* const row = rows_.Find([&](const CRow& candidate) { return &candidate == current; });
    if (!row) return;
    rows_.MoveCursorBehind(*row);
    row->cells.MoveCursorToEnd();
}

ILayoutOptions* CTableLayoutCell::AddCell(ILayoutCell* cell, const CLayoutOptions& options,
                                          Core::EOwnership ownership) {
    CRow* const row = rows_.GetCurrent();
    if (!cell || !row) return nullptr;
    CChild& child = row->cells.Insert(*this, *cell, options, ownership);
    Relayout();
    return &child.options;
}

void CTableLayoutCell::RemoveCell(ILayoutCell* cell, bool destroy) {
    CRow* const row = FindRow(cell);
    if (!row) return;
    CChild& child = *Find(*row, cell);
    child.Release(!destroy);
    row->cells.Remove(child);
    Relayout();
}

void CTableLayoutCell::RemoveAllCells() {
    rows_.ForEach(
        [](CRow& row) { row.cells.ForEach([](CChild& child) { child.Release(false); }); });
    rows_.RemoveAll();
    columnWidths_.clear();
    Relayout();
}

void CTableLayoutCell::SetCursorCell(ILayoutCell* cell) {
    if (cell == GetCursorCell()) return;
    if (!cell) {
        rows_.GetCurrent()->cells.MoveCursorToBegin();
    } else if (CRow* const row = FindRow(cell)) {
        rows_.MoveCursorBehind(*row);
        row->cells.MoveCursorBehind(*Find(*row, cell));
    } else {
        MoveCursorToEnd();
    }
}

ILayoutCell* CTableLayoutCell::GetCursorCell() const {
    CRow* const row = rows_.GetCurrent();
    const CChild* const child = row ? row->cells.GetCurrent() : nullptr;
    return child ? child->cell : nullptr;
}

void CTableLayoutCell::UpdateShown() {
    rows_.ForEach(
        [](CRow& row) { row.cells.ForEach([](CChild& child) { child.cell->UpdateShown(); }); });
}

void CTableLayoutCell::SetLayoutActive(bool active) {
    CBaseGroupLayoutCell::SetLayoutActive(active);
    rows_.ForEach([&](CRow& row) {
        row.cells.ForEach([&](CChild& child) { child.cell->SetLayoutActive(active); });
    });
}

int CTableLayoutCell::GetColumnsCount() const {
    int count = 0;
    rows_.ForEach([&](const CRow& row) { count = std::max(count, row.cells.GetCount()); });
    return count;
}

void CTableLayoutCell::ComputeContentSize(bool updateChildren) {
    const int columnsCount = GetColumnsCount();
    if (columnsCount == 0) return SetContentSize(0, 0);
    std::vector<int> widths(columnsCount);
    long long height = 2LL * GetMargin(1) + (rows_.GetCount() - 1LL) * vSpacing_;
    rows_.ForEach([&](CRow& row) {
        int highest = 0;
        std::size_t column = 0;
        ForEachVisible(row.cells, [&](CChild& child) {
            if (updateChildren) child.cell->UpdateContentSize();
            C2DSize size = child.cell->GetSize();
            for (int axis = 0; axis < 2; ++axis) {
                if (updateChildren && child.options.GetAxis(axis).IsRelative()) size[axis] = 0;
            }
            if (column == widths.size()) widths.push_back(0);  // a cell was added meanwhile
            widths[column] = std::max(widths[column], size.GetWidth());
            highest = std::max(highest, size.GetHeight());
            ++column;
        });
        if (row.IsFixed()) {
            row.height = row.fixedHeight;
        } else if (!row.IsRelative()) {
            row.height = highest;
        } else if (updateChildren) {
            row.height = 0;  // until the table has a height
        }
        height += row.height;
    });
    const long long width = 2LL * GetMargin(0) + (columnsCount - 1LL) * hSpacing_ +
                            std::accumulate(widths.begin(), widths.end(), 0LL);
    columnWidths_ = std::move(widths);
    SetContentSize(width, height);
}

void CTableLayoutCell::ResizeRelativeCells() {
    const C2DSize inner = GetInnerSize();
    bool changed = false;
    rows_.ForEach([&](CRow& row) {
        if (row.IsRelative()) {
            row.height = LimitToInt(static_cast<float>(inner.GetHeight()) * row.relativeHeight);
            changed = true;
        }
        ForEachVisible(row.cells, [&](CChild& child) {
            changed |= ResizeRelative(child, {inner.GetWidth(), row.height});
        });
    });
    if (changed) ComputeContentSize(false);
}

void CTableLayoutCell::Arrange(const C2DPoint& origin) {
    const int arrangement = ++arrangements_;
    const C2DPoint corner = StoreOrigin(origin);
    if (static_cast<int>(columnWidths_.size()) != GetColumnsCount()) return;
    ResizeRelativeCells();

    const long long left = GetContentStart(0, corner);
    long long y = GetContentStart(1, corner);
    rows_.ForEach([&](CRow& row) {
        long long x = left;
        std::size_t column = 0;
        row.cells.ForEach([&](CChild& child) {
            // `Arrange` may call listeners that start a new arrangement. Then this one is outdated.
            if (arrangement != arrangements_) return;
            if (!child.cell->IsVisible()) {
                child.cell->Arrange({0, 0});
                return;
            }
            const C2DSize size = child.cell->GetSize();
            const int width = columnWidths_[column++];
            const long long cellX = Align(child.options.GetHAlign(), x, width, size.GetWidth());
            const long long cellY =
                Align(child.options.GetVAlign(), y, row.height, size.GetHeight());
            x += 0LL + width + hSpacing_;
            child.cell->Arrange({LimitToInt(cellX), LimitToInt(cellY)});
        });
        y += 0LL + row.height + vSpacing_;
    });
}

}  // namespace Orvel::Layout
