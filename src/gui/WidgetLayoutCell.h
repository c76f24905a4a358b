#pragma once

#include "core/system/AsyncCommand.h"
#include "gui/interfaces/LightWidget.h"
#include "gui/layout/GroupLayoutCell.h"

namespace Orvel::GUI {

/// A layout group that sets the position and size of a widget. Until it gets an explicit size, it
/// follows the size that the widget sets itself, for example to fit its text. The widget must
/// outlive the group.
class CBaseWidgetLayoutCell : public Layout::CGroupLayoutCell {
public:
    /// The widget is visible if `shown` is true and the cell and all groups around it are visible.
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
    /// Uses the size that the widget has set itself. Returns false if this size has not changed, or
    /// if the cell has an explicit size.
    bool TakeWidgetSize();
    void FollowWidget();

    IWidgetBase& widget_;
    Core::C2DSize knownSize_;  // of the widget, at the last check or layout
    bool isSizeGiven_ = false;
    bool isMeasured_ = false;
    bool shown_;
    Core::TListener<CBaseWidgetLayoutCell> widgetResized_{
        widget_.GetSizeChangedEventProvider(), this, &CBaseWidgetLayoutCell::FollowWidget};
};

/// Sets the position and size of a light widget. The cells inside are positioned relative to this
/// widget.
class CLightWidgetLayoutCell : public CBaseWidgetLayoutCell {
public:
    CLightWidgetLayoutCell(ILightWidget& widget, int hMargin, int vMargin, int spacing,
                           int layoutType)
        : CBaseWidgetLayoutCell(widget, hMargin, vMargin, spacing, layoutType) {}

    void Arrange(const Core::C2DPoint& origin) override;
};

/// Sets the position and size of a native widget, and arranges its cells in an inner group that
/// covers the client area. The margins, spacing and type of the constructor are those of the inner
/// group. Margins that are set later are added outside the widget.
class CWidgetLayoutCell : public CBaseWidgetLayoutCell {
public:
    CWidgetLayoutCell(IWidget& widget, int hMargin, int vMargin, int spacing, int layoutType);
    ~CWidgetLayoutCell() override { Deactivate(); }

    /// Sets the light widget that contains the native one, or null. While the native widget has a
    /// window, the cell's position is relative to the light widget. The native widget is hidden if
    /// the light widget or one of its parents is.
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
    /// Posts a message that starts the layout, so that several changes in a row need only one
    /// layout.
    void LayoutTogether() override;

private:
    void OnLayoutTogether();
    /// Moves the inner group to the client area, which depends on whether the window and its frame
    /// exist.
    void FollowClientArea();

    IWidget& widget_;
    const ILightWidget* reference_ = nullptr;
    Layout::CGroupLayoutCell inner_;
    Layout::ILayoutOptions& innerOptions_;

    bool isLayoutPosted_ = false;
    bool isLayingOut_ = false;
    int layoutsInARow_ = 0;  // each caused by the one before
    System::TAsyncCommand<CWidgetLayoutCell> postLayout_{&widget_.GetThreadInvoker(), this,
                                                         &CWidgetLayoutCell::OnLayoutTogether};
};

}  // namespace Orvel::GUI
