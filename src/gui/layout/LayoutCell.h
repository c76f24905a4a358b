#pragma once

#include "core/Align.h"
#include "core/Graphics.h"
#include "core/Ownership.h"

#include <utility>

namespace Orvel::Layout {

class CLayoutOptions;
class IGroupLayoutCell;
class ILayoutOptions;

/// A rectangle that a group places and sizes. While the layout is not active, changes are only
/// noted.
class ILayoutCell : public virtual Graphics::I2DSize {
public:
    virtual void RemoveAllCells() = 0;

    /// Lays the cell out where it is.
    virtual void RequestLayout() = 0;
    virtual void Layout(const Core::C2DPoint& origin) = 0;
    /// The first half of a layout: the size that the content needs.
    virtual void UpdateContentSize() = 0;
    /// The second half: the content gets its place.
    virtual void Arrange(const Core::C2DPoint& origin) = 0;

    virtual bool HasParent() const = 0;
    /// For groups, when they take or release the cell.
    virtual void SetParent(IGroupLayoutCell* parent) = 0;
    /// Leaves the group.
    virtual void Detach() = 0;

    /// Whether the cell takes part in the layout of its group.
    virtual void SetVisible(bool visible) = 0;
    virtual bool IsVisible() const = 0;
    virtual bool IsVisibleInHierarchy() const = 0;
    /// Something around the cell shows or hides what lies in it, which leaves the layout as it is.
    virtual void UpdateShown() = 0;

    virtual void SetLayoutActive(bool active) = 0;
    virtual bool IsLayoutActive() const = 0;
    /// Something has changed that may change the cell's size or the places in it.
    virtual void Relayout() = 0;
    /// The same for changes that often come together: the outermost cell may wait for the others.
    virtual void RelayoutTogether() = 0;

    // A fixed side ignores `SetSize`. The last two take one side of the size; below 0 the layout
    // decides about it again.
    virtual void SetFixedSize(const Core::C2DSize& size) = 0;
    virtual void SetFixedHeight(const Core::C2DSize& size) = 0;
    virtual void SetFixedWidth(const Core::C2DSize& size) = 0;

    /// The offset from the place that the group computes.
    virtual Core::C2DVector GetPosition() const = 0;
    virtual void SetPosition(const Core::C2DVector& position) = 0;
};

/// A cell that arranges others.
class IGroupLayoutCell : public virtual ILayoutCell {
public:
    /// Returns the group's own copy of the options; null for a null cell.
    virtual ILayoutOptions* AddCell(ILayoutCell* cell, const CLayoutOptions& options,
                                    Core::EOwnership ownership) = 0;
    /// Destroys the cell if asked to and if the group owns it.
    virtual void RemoveCell(ILayoutCell* cell, bool destroy) = 0;
    /// The next cell is added after this one; null: before the first.
    virtual void SetCursorCell(ILayoutCell* cell) = 0;
    virtual ILayoutCell* GetCursorCell() const = 0;

    // Whether a side follows the content or is the explicit one.
    virtual void SetAutoWidth(bool automatic) = 0;
    virtual void SetAutoHeight(bool automatic) = 0;
    virtual void SetExplicitSize(const Core::C2DSize& size) = 0;

    // Where the cells lie in a group that is larger than they are, as in `ILayoutOptions`.
    virtual void SetInternalAlign(
        const std::pair<Core::Align::EHAlign, Core::Align::EVAlign>& align) = 0;
    virtual void SetInternalHAlign(int align) = 0;
    virtual Core::Align::EHAlign GetInternalHAlign() const = 0;
    virtual void SetInternalVAlign(int align) = 0;
    virtual Core::Align::EVAlign GetInternalVAlign() const = 0;

    virtual void SetHMargin(int margin) = 0;
    virtual int GetHMargin() const = 0;
    virtual void SetVMargin(int margin) = 0;
    virtual int GetVMargin() const = 0;
};

/// What all cells share: changes climb only as far as they change sizes.
class CLayoutCell : public virtual ILayoutCell {
public:
    /// Leaves the group.
    ~CLayoutCell() override;

    Core::C2DSize GetSize() const override { return size_; }
    Core::IEventProvider& GetSizeChangedEventProvider() override { return sizeChanged_; }
    void SetSize(const Core::C2DSize& size) override;

    void RequestLayout() override { Layout(origin_); }
    void Layout(const Core::C2DPoint& origin) override;

    bool HasParent() const override { return parent_; }
    void SetParent(IGroupLayoutCell* parent) override { parent_ = parent; }
    void Detach() override;

    void SetVisible(bool visible) override;
    bool IsVisible() const override { return visible_; }
    bool IsVisibleInHierarchy() const override;
    void UpdateShown() override {}

    void SetLayoutActive(bool active) override;
    bool IsLayoutActive() const override { return active_; }
    void Relayout() override;
    void RelayoutTogether() override;

    void SetFixedSize(const Core::C2DSize& size) override;
    void SetFixedHeight(const Core::C2DSize& size) override { SetFixedSide(1, size); }
    void SetFixedWidth(const Core::C2DSize& size) override { SetFixedSide(0, size); }

    Core::C2DVector GetPosition() const override { return position_; }
    void SetPosition(const Core::C2DVector& position) override;

protected:
    /// Cells in this one, which is the outermost, have changed.
    virtual void LayoutTogether() { RequestLayout(); }
    /// A fixed side has another length.
    virtual void OnConstraintsChanged();

    /// Remembers the place for later layouts and returns the cell's corner there. Only now the size
    /// is certain, and who listens to it hears of a new one; that may bring about a later layout.
    Core::C2DPoint StoreOrigin(const Core::C2DPoint& origin);
    bool IsDirty() const { return dirty_; }
    void ClearDirty() { dirty_ = false; }
    /// Without a relayout, for destructors.
    void Deactivate() { active_ = false; }

private:
    void SetFixedSide(int axis, const Core::C2DSize& size);
    void AnnounceSize();

    bool dirty_ = true;
    Core::C2DPoint origin_;
    Core::C2DVector position_;
    Core::C2DSize size_;
    Core::C2DSize announcedSize_;
    bool isAnnouncing_ = false;
    IGroupLayoutCell* parent_ = nullptr;
    Core::CEventProvider sizeChanged_;
    bool active_ = false;
    bool visible_ = true;
    bool visibilityChanged_ = false;
    bool isFixed_[2] = {};  // width and height
};

}  // namespace Orvel::Layout
