#pragma once

#include "core/system/AsyncCommand.h"
#include "gui/interfaces/LightWidget.h"
#include "gui/layout/GroupLayoutCell.h"

namespace Orvel::GUI {

/// A group that gives a widget its place and size. It follows the size that the widget gives
/// itself, such as that of its text, until it is given another one. The widget outlives it.
class CBaseWidgetLayoutCell : public Layout::CGroupLayoutCell {
public:
    /// The widget shows while this is set and the cell is visible in its groups.
    virtual void ShowWidget(bool shown);
    virtual bool IsWidgetShown() const { return shown_; }

    void SetExplicitSize(const Core::C2DSize& size) override;
    void UpdateContentSize() override;

protected:
    CBaseWidgetLayoutCell(IWidgetBase& widget, int hMargin, int vMargin, int spacing,
                          int layoutType);

    void PlaceWidget(const Core::C2DPoint& position);
    virtual bool IsWidgetVisible() const { return shown_ && IsVisibleInHierarchy(); }

private:
    /// False when the widget has no other size than before.
    bool TakeWidgetSize();
    void FollowWidget();

    IWidgetBase& widget_;
    Core::C2DSize knownSize_;  // that the widget had last
    bool isSizeGiven_ = false;
    bool isMeasured_ = false;
    bool shown_;
    Core::TListener<CBaseWidgetLayoutCell> widgetResized_{
        widget_.GetSizeChangedEventProvider(), this, &CBaseWidgetLayoutCell::FollowWidget};
};

/// Arranges its cells in the coordinates of a light widget.
class CLightWidgetLayoutCell : public CBaseWidgetLayoutCell {
public:
    CLightWidgetLayoutCell(ILightWidget& widget, int hMargin, int vMargin, int spacing,
                           int layoutType)
        : CBaseWidgetLayoutCell(widget, hMargin, vMargin, spacing, layoutType) {}

    void Arrange(const Core::C2DPoint& origin) override;
};

/// Arranges its cells in the client area of a native widget, which an inner group covers. Margins,
/// spacing and type are given to that one; later changes of the margins act outside the widget.
class CWidgetLayoutCell : public CBaseWidgetLayoutCell {
public:
    CWidgetLayoutCell(IWidget& widget, int hMargin, int vMargin, int spacing, int layoutType);
    ~CWidgetLayoutCell() override { Deactivate(); }

    /// The light widget that the widget lies in: the place of the cell counts from there while the
    /// widget has a window, which is hidden with it. Null for none.
    void SetReferenceWidget(const ILightWidget* widget) { reference_ = widget; }

    Layout::ILayoutOptions* AddCell(Layout::ILayoutCell* cell,
                                    const Layout::CLayoutOptions& options,
                                    Core::EOwnership ownership) override {
        return inner_.AddCell(cell, options, ownership);
    }
    virtual void RemoveChildCell(Layout::ILayoutCell* cell) { inner_.RemoveCell(cell, true); }
    void RemoveAllCells() override { inner_.RemoveAllCells(); }
    void SetCursorCell(Layout::ILayoutCell* cell) override { inner_.SetCursorCell(cell); }
    Layout::ILayoutCell* GetCursorCell() const override { return inner_.GetCursorCell(); }
    void SetInternalAlign(
        const std::pair<Core::Align::EHAlign, Core::Align::EVAlign>& align) override {
        inner_.SetInternalAlign(align);
    }

    void UpdateShown() override { ShowWidget(IsWidgetShown()); }
    void Arrange(const Core::C2DPoint& origin) override;

protected:
    bool IsWidgetVisible() const override;
    void ComputeContentSize(bool updateChildren) override;
    /// Waits for the next message, and so comes once for all that a change brings about.
    void LayoutTogether() override;

private:
    void OnLayoutTogether();
    /// The frame of a window may come and go with it.
    void FollowClientArea();

    IWidget& widget_;
    const ILightWidget* reference_ = nullptr;
    Layout::CGroupLayoutCell inner_;
    Layout::ILayoutOptions& innerOptions_;

    bool isLayoutPosted_ = false;
    bool isLayingOut_ = false;
    int layoutsInARow_ = 0;  // each of them because of the one before
    System::TAsyncCommand<CWidgetLayoutCell> postLayout_{&widget_.GetThreadInvoker(), this,
                                                         &CWidgetLayoutCell::OnLayoutTogether};
};

}  // namespace Orvel::GUI
