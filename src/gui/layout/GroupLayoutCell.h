#pragma once

#include "core/Listener.h"
#include "gui/layout/CursorList.h"
#include "gui/layout/LayoutCell.h"
#include "gui/layout/LayoutOptions.h"

#include <memory>

namespace Orvel::Layout {

/// The base class of groups and tables. It manages their size, alignment and margins.
class CBaseGroupLayoutCell : public CLayoutCell, public virtual IGroupLayoutCell {
public:
    void SetAutoWidth(bool automatic) override { Set(isAuto_[0], automatic); }
    void SetAutoHeight(bool automatic) override { Set(isAuto_[1], automatic); }
    virtual void SetAutoSize(bool automatic);
    void SetExplicitSize(const Core::C2DSize& size) override { Set(explicitSize_, size); }

    void SetInternalAlign(
        const std::pair<Core::Align::EHAlign, Core::Align::EVAlign>& align) override;
    void SetInternalHAlign(int align) override { Set(internalAlign_[0], align); }
    Core::Align::EHAlign GetInternalHAlign() const override {
        return static_cast<Core::Align::EHAlign>(internalAlign_[0]);
    }
    void SetInternalVAlign(int align) override { Set(internalAlign_[1], align); }
    Core::Align::EVAlign GetInternalVAlign() const override {
        return static_cast<Core::Align::EVAlign>(internalAlign_[1]);
    }

    void SetHMargin(int margin) override { Set(margins_[0], margin); }
    int GetHMargin() const override { return margins_[0]; }
    void SetVMargin(int margin) override { Set(margins_[1], margin); }
    int GetVMargin() const override { return margins_[1]; }

    void UpdateContentSize() override;

protected:
    /// One of the cells in a group.
    struct CChild {
        CChild(CBaseGroupLayoutCell& group, ILayoutCell& cell, const CLayoutOptions& options,
               Core::EOwnership ownership);

        /// Removes the cell from the group. If the group owns the cell, it is destroyed with this
        /// record, unless `kept` is true.
        void Release(bool kept);

        ILayoutCell* cell;
        std::unique_ptr<ILayoutCell> owned;
        CLayoutOptions options;
        Core::TListener<CBaseGroupLayoutCell> optionsChanged;
    };
    using CChildren = TCursorList<CChild>;

    CBaseGroupLayoutCell(const Core::C2DSize& explicitSize, int hMargin, int vMargin)
        : explicitSize_(explicitSize), margins_(hMargin, vMargin) {}

    /// Computes the size that the cells need. If `updateChildren` is true, the cells are measured
    /// first, and lengths relative to the group count as 0.
    virtual void ComputeContentSize(bool updateChildren) = 0;

    template <class T>
    void Set(T& setting, const T& value) {
        if (setting == value) return;
        setting = value;
        Relayout();
    }

    /// Calls `action` for each visible cell.
    template <class TAction>
    static void ForEachVisible(CChildren& children, TAction action) {
        children.ForEach([&](CChild& child) {
            if (child.cell->IsVisible()) action(child);
        });
    }
    /// Sets the sides of the cell that are fractions of `whole`. Returns true if there are any:
    /// they now have a length, so the content size must be computed again.
    static bool ResizeRelative(const CChild& child, const Core::C2DSize& whole);
    /// Returns the start of an object of this length that is aligned within the space.
    static long long Align(int align, long long start, long long space, long long length);

    Core::C2DSize GetInnerSize() const { return GetSize() - margins_ - margins_; }
    /// Returns where the first cell starts on this axis.
    long long GetContentStart(int axis, const Core::C2DPoint& corner) const;

    const Core::C2DSize& GetContentSize() const { return contentSize_; }
    void SetContentSize(long long width, long long height) {
        contentSize_ = {Core::LimitToInt(width), Core::LimitToInt(height)};
    }
    int GetMargin(int axis) const { return margins_[axis]; }
    bool IsAuto(int axis) const { return isAuto_[axis]; }

    Core::C2DSize explicitSize_;

private:
    Core::C2DVector margins_;
    int internalAlign_[2] = {};
    bool isAuto_[2] = {true, true};
    Core::C2DSize contentSize_;
};

/// Arranges cells in a row, in a column or on top of each other.
class CGroupLayoutCell : public CBaseGroupLayoutCell {
public:
    enum ELayoutType { kRow, kColumn, kStack };

    CGroupLayoutCell(int explicitWidth, int explicitHeight, int hMargin, int vMargin, int spacing,
                     int layoutType)
        : CBaseGroupLayoutCell({explicitWidth, explicitHeight}, hMargin, vMargin),
          spacing_(spacing),
          layoutType_(layoutType) {}
    ~CGroupLayoutCell() override;

    int GetLayoutType() const { return layoutType_; }
    void SetLayoutType(int layoutType) { Set(layoutType_, layoutType); }
    int GetSpacing() const { return spacing_; }
    void SetSpacing(int spacing) { Set(spacing_, spacing); }

    ILayoutOptions* AddCell(ILayoutCell* cell, const CLayoutOptions& options,
                            Core::EOwnership ownership) override;
    void RemoveCell(ILayoutCell* cell, bool destroy) override;
    void RemoveAllCells() override;
    void SetCursorCell(ILayoutCell* cell) override;
    ILayoutCell* GetCursorCell() const override;

    void UpdateShown() override;
    void SetLayoutActive(bool active) override;
    void Arrange(const Core::C2DPoint& origin) override { ArrangeCells(StoreOrigin(origin)); }

protected:
    void ComputeContentSize(bool updateChildren) override;
    /// Sets the sizes and positions of the cells. `corner` is the group's top-left corner.
    void ArrangeCells(const Core::C2DPoint& corner);

private:
    CChild* Find(const ILayoutCell* cell) const;
    /// Returns the layout type. Unknown types count as rows.
    int GetArrangement() const {
        return layoutType_ == kColumn || layoutType_ == kStack ? layoutType_ : kRow;
    }
    /// Whether the cells are placed one after the other on this axis.
    bool IsMainAxis(int axis) const { return axis == GetArrangement(); }
    void ResizeRelativeCells();
    void ShareFreeSpace(int axis);

    mutable CChildren children_;
    int spacing_;
    int layoutType_;
    int arrangements_ = 0;
};

}  // namespace Orvel::Layout
