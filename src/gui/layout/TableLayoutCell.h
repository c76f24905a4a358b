#pragma once

#include "gui/layout/GroupLayoutCell.h"

#include <vector>

namespace Orvel::Layout {

class ITableLayoutRow {
public:
    virtual ~ITableLayoutRow() = default;

    /// Destroys the row and those of its cells that the table owns.
    virtual void Remove() = 0;
};

/// Arranges cells in rows with aligned columns. The cells after an invisible one move one column to
/// the left.
class CTableLayoutCell : public CBaseGroupLayoutCell {
public:
    /// The first two arguments are ignored.
    CTableLayoutCell(int, int, int hMargin, int vMargin, int hSpacing, int vSpacing)
        : CBaseGroupLayoutCell({}, hMargin, vMargin), hSpacing_(hSpacing), vSpacing_(vSpacing) {}
    ~CTableLayoutCell() override;

    /// Inserts a row after the current one and makes it the current one. Its height is
    /// `fixedHeight`, or `relativeHeight` as a fraction of the table's height, or that of its
    /// highest cell. Negative arguments are ignored.
    ITableLayoutRow& AddRow(float relativeHeight, int fixedHeight);
    virtual void RemoveRow(ITableLayoutRow* row);
    /// New cells are added to the current row. Null: there is no current row, and the next new row
    /// becomes the first.
    virtual void SetCurrentRow(ITableLayoutRow* row);
    virtual ITableLayoutRow* GetCurrentRow() { return rows_.GetCurrent(); }

    /// Returns null if there is no current row.
    ILayoutOptions* AddCell(ILayoutCell* cell, const CLayoutOptions& options,
                            Core::EOwnership ownership) override;
    void RemoveCell(ILayoutCell* cell, bool destroy) override;
    void RemoveAllCells() override;
    void SetCursorCell(ILayoutCell* cell) override;
    ILayoutCell* GetCursorCell() const override;

    void UpdateShown() override;
    void SetLayoutActive(bool active) override;
    void Arrange(const Core::C2DPoint& origin) override;

protected:
    void ComputeContentSize(bool updateChildren) override;

private:
    class CRow : public virtual ITableLayoutRow {
    public:
        CRow(CTableLayoutCell& table, float newRelativeHeight, int newFixedHeight)
            : relativeHeight(newRelativeHeight), fixedHeight(newFixedHeight), table_(table) {}

        void Remove() override { table_.RemoveRow(this); }
        bool IsFixed() const { return fixedHeight >= 0; }
        bool IsRelative() const { return !IsFixed() && relativeHeight >= 0.0f; }

        CChildren cells;
        const float relativeHeight;
        const int fixedHeight;
        int height = 0;  // as last computed

    private:
        CTableLayoutCell& table_;
    };

    CRow* FindRow(const ILayoutCell* cell) const;
    static CChild* Find(CRow& row, const ILayoutCell* cell);
    void MoveCursorToEnd();
    int GetColumnsCount() const;
    void ResizeRelativeCells();

    const int hSpacing_;
    const int vSpacing_;
    mutable TCursorList<CRow> rows_;
    std::vector<int> columnWidths_;
    int arrangements_ = 0;
};

}  // namespace Orvel::Layout
