#pragma once

#include "core/Align.h"
#include "core/Graphics.h"
#include "core/Ownership.h"

#include <utility>

namespace Orvel::Layout {

class CLayoutOptions;
class IGroupLayoutCell;
class ILayoutOptions;

/// A rectangle whose position and size are set by a group. Until `SetLayoutActive(true)`, changes
/// are stored, but start no layout.
class ILayoutCell : public virtual Graphics::I2DSize {
public:
    virtual void RemoveAllCells() = 0;

    /// Lays the cell out at its current position.
    virtual void RequestLayout() = 0;
    virtual void Layout(const Core::C2DPoint& origin) = 0;
    /// The first step of a layout: computes the size that the content needs.
    virtual void UpdateContentSize() = 0;
    /// The second step: positions the content.
    virtual void Arrange(const Core::C2DPoint& origin) = 0;

    virtual bool HasParent() const = 0;
    /// Called by a group when it adds or removes the cell.
    virtual void SetParent(IGroupLayoutCell* parent) = 0;
    /// Removes the cell from its group.
    virtual void Detach() = 0;

    /// Whether the cell takes part in the layout of its group.
    virtual void SetVisible(bool visible) = 0;
    virtual bool IsVisible() const = 0;
    virtual bool IsVisibleInHierarchy() const = 0;
    /// Call this after a group or widget around the cell was shown or hidden. Shows or hides the
    /// widgets in the cell, but does not change the layout.
    virtual void UpdateShown() = 0;

    virtual void SetLayoutActive(bool active) = 0;
    virtual bool IsLayoutActive() const = 0;
    /// Call this after a change that may affect the cell's size or the positions inside it.
    virtual void Relayout() = 0;
    /// Like `Relayout`, but for changes that often come in groups: the outermost cell may wait, and
    /// then compute the layout once for all of them.
    virtual void RelayoutTogether() = 0;

    // A fixed side ignores `SetSize`. `SetFixedHeight` and `SetFixedWidth` fix one side or, if its
    // length is negative, let it change again.
    virtual void SetFixedSize(const Core::C2DSize& size) = 0;
    virtual void SetFixedHeight(const Core::C2DSize& size) = 0;
    virtual void SetFixedWidth(const Core::C2DSize& size) = 0;

    /// An offset from the position that the group computes. A change moves the content at once.
    virtual Core::C2DVector GetPosition() const = 0;
    virtual void SetPosition(const Core::C2DVector& position) = 0;
};

/// A cell that arranges others.
class IGroupLayoutCell : public virtual ILayoutCell {
public:
    /// Returns the group's own copy of the options, or null for a null cell.
    virtual ILayoutOptions* AddCell(ILayoutCell* cell, const CLayoutOptions& options,
                                    Core::EOwnership ownership) = 0;
    /// Also destroys the cell if `destroy` is true and the group owns it.
    virtual void RemoveCell(ILayoutCell* cell, bool destroy) = 0;
    /// The next cell is added after this one. Null: the next cell becomes the first.
    virtual void SetCursorCell(ILayoutCell* cell) = 0;
    virtual ILayoutCell* GetCursorCell() const = 0;

    // True: the width or height follows the content. False: the explicit size is used.
    virtual void SetAutoWidth(bool automatic) = 0;
    virtual void SetAutoHeight(bool automatic) = 0;
    virtual void SetExplicitSize(const Core::C2DSize& size) = 0;

    // How the cells are aligned in a group that is larger than its content, with the same values as
    // in `ILayoutOptions`.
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

/// The base class of all cells. `Relayout` only lays out the parent again if the cell's size or
/// visibility has changed.
class CLayoutCell : public virtual ILayoutCell {
public:
    /// Removes the cell from its group.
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
    /// Called on the outermost cell after `RelayoutTogether` of a cell inside it.
    virtual void LayoutTogether() { RequestLayout(); }
    /// Called when a fixed side has changed, or is no longer fixed.
    virtual void OnConstraintsChanged();

    /// Stores the origin for later layouts and returns the position of the cell's corner. The size
    /// is final now, so listeners are notified if it has changed. They may start another layout.
    Core::C2DPoint StoreOrigin(const Core::C2DPoint& origin);
    bool IsDirty() const { return dirty_; }
    void ClearDirty() { dirty_ = false; }
    /// Call this in destructors: otherwise, each cell that is removed would cause a new layout.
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
