#pragma once

#include "gui/NativeObject.h"
#include "gui/WidgetDrawer.h"
#include "gui/interfaces/Cursor.h"
#include "gui/interfaces/Widget.h"

namespace Orvel::GUI {

/// The messages that a control sends to its parent are sent back to the control, with this value
/// added to the message number.
constexpr UINT kReflectedMessage = 0xBC00;

/// A native widget for any window. It passes the messages on to the window's original procedure.
class CWidgetBase : public CNativeObject, public virtual IWidget {
public:
    ~CWidgetBase() override;

    HWND GetOwnerWindowHandle() const override;

    void SetEnabled(bool enabled) override;
    /// Does not move a top-level window.
    void SetPosition(const Core::C2DPoint& position) override;
    /// Returns the position relative to the corner of the parent's frame, since widgets are drawn
    /// in these coordinates.
    Core::C2DPoint GetPosition() const override;
    void BringToFront() override;
    bool IsTransparent() const override;

    void SetAutoFocus(bool autoFocus) override { autoFocus_ = autoFocus; }
    bool IsAutoFocus() const override { return autoFocus_; }
    bool IsMouseOver() const override { return mouseOver_; }
    bool HitTest(const Core::C2DPoint& point) const override;
    Core::TIArgEventProvider<const Core::C2DPoint&>& GetMouseHoverEventProvider() override {
        return hover_;
    }
    Core::IEventProvider& GetMouseOverChangedEventProvider() override { return mouseOverChanged_; }
    void SetMouseSensitive(bool sensitive) override { mouseSensitive_ = sensitive; }
    bool IsMouseSensitive() const override { return mouseSensitive_; }
    void InvalidateRect(const Core::C2DRectangle& rectangle) override;
    void Invalidate() override { Repaint(); }
    void SetCursor(const ICursor* cursor) override;
    const ICursor* GetCursor() const override { return cursor_.get(); }
    Core::C2DPoint GetPositionInWindow() const override { return GetPositionInParent(); }

    void InvalidateNativeRect(const Core::C2DRectangle& rectangle, bool allChildren) override;
    IWidget* GetParentWidget() const override;
    void SetParentWidget(IWidget& parent) override;
    std::unique_ptr<Containers::I2WaysIterator<IWidget>> CreateChildrenIterator() override;
    void PlaceAbove(IWidget& sibling) override;
    bool IsTabStop() const override;
    void SetTabStop(bool tabStop) override;
    Core::C2DPoint GetPositionInParent() const override { return GetPlace(); }
    Core::C2DPoint GetScreenPosition() const override;
    Graphics::I2DDrawer* GetDrawer() override { return &drawer_; }
    const Graphics::I2DDrawer* GetDrawer() const override { return &drawer_; }
    void SetDrawBackgroundOnErase(bool /*draw*/) override {}
    void SetBufferingMode(EBufferingMode /*mode*/) override {}
    void SetImmediateUpdate(bool immediate) override { immediateUpdate_ = immediate; }

protected:
    CWidgetBase();

    static LRESULT WidgetWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    bool PreFilterMessage(INativeEvent& event) override;
    void PostProcessMessage(const INativeEvent& event) override;
    void ApplyShown() override;
    void ApplyEnabled() override;
    void ApplyOpacity() override;

    /// Repaints the widget and the transparent widgets above it. `Invalidate` may do more: in an
    /// edit box, it also replaces the text that the user is typing with the value.
    void Repaint();
    /// Repaints the transparent widgets above this one in this part of the screen.
    void InvalidateAbove(const Core::C2DRectangle& onScreen) const;

    /// Does not notify the listeners. The caller must first notify the mouse target, then call
    /// `NotifyMouseOverChanged`.
    void SetMouseOver(bool mouseOver);
    void NotifyMouseOverChanged() { mouseOverChanged_.Notify(); }

private:
    /// Calls `change`, which may change the parent or the z-order. Repaints what the widget covered
    /// before and what it covers now.
    template <class TChange>
    void Rearrange(TChange change);
    void TrackMouse();
    /// Returns false if the widget has no cursor, so that the window's procedure chooses one.
    bool ShowCursor() const;
    void UpdateAtOnce();

    std::unique_ptr<ICursor> cursor_;
    bool autoFocus_ = false;
    bool mouseOver_ = false;
    bool mouseSensitive_ = true;
    Core::CEventProvider mouseOverChanged_;
    Core::TArgEventProvider<const Core::C2DPoint&> hover_;
    CWidgetDrawer drawer_{*this};

    bool immediateUpdate_ = false;
    bool updatePending_ = false;
};

}  // namespace Orvel::GUI
