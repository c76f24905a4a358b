#pragma once

#include "core/Listener.h"
#include "core/Ownership.h"
#include "core/system/AliveMark.h"
#include "gui/KeyboardTarget.h"
#include "gui/LightWidgetGraphics.h"
#include "gui/MouseTarget.h"
#include "gui/interfaces/Cursor.h"
#include "gui/interfaces/LightWidget.h"

#include <vector>

namespace Orvel::GUI {

/// The base of all widgets without a window of their own. A concrete class owns the graphics that
/// it shows and returns them from `GetGraphics`. The size of the graphics is the size of the
/// widget. The last member of the concrete class must be `CGraphicsLink graphicsLink_{*this};`.
///
/// To react to the mouse and the keyboard, a class overrides `GetMouseControl` and
/// `GetKeyboardControl` and returns its own targets. These pass on every event to the targets of
/// this class:
/// `CKnobMouse mouse_{CLightWidget::GetMouseControl()};`
///
/// The native widget that hosts the tree sends all events to `GetMouseTarget` and
/// `GetKeyboardTarget`. These update hover and focus, call the controls and notify the listeners.
/// Do not override them, and do not pass events on to them.
///
/// An event may remove and destroy any widget, even the one that receives it.
class CLightWidget : public virtual ILightWidget {
public:
    CLightWidget();
    ~CLightWidget() override;
    CLightWidget(const CLightWidget&) = delete;
    CLightWidget& operator=(const CLightWidget&) = delete;

    bool IsEnabled() const override { return enabled_; }
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }
    void SetEnabled(bool enabled) override;

    Core::C2DSize GetSize() const override { return GetGraphics()->GetSize(); }
    Core::IEventProvider& GetSizeChangedEventProvider() override { return sizeChanged_; }
    void SetSize(const Core::C2DSize& size) override { GetGraphics()->SetSize(size); }

    HWND GetOwnerWindowHandle() const override;
    void Show(bool shown) override;
    bool IsShown() const override { return shown_; }
    /// Light parents are not checked: returns whether the widget is shown, and the native widget
    /// that hosts it is visible.
    bool IsVisible() const override;
    Core::IEventProvider& GetVisibilityChangedEventProvider() override {
        return visibilityChanged_;
    }

    void SetPosition(const Core::C2DPoint& position) override;
    void Move(const Core::C2DVector& offset) override { SetPosition(position_ + offset); }
    Core::C2DPoint GetPosition() const override { return position_; }
    void BringToFront() override;

    bool IsTransparent() const override;
    void SetFocus(bool focused) override;
    bool HasFocus() const override;
    Core::IEventProvider& GetFocusChangedEventProvider() override { return focusChanged_; }
    /// Stores any value. Drawing clamps it to [0, 1].
    void SetOpacity(float opacity) override;
    float GetOpacity() const override { return opacity_; }
    Core::IEventProvider& GetOpacityChangedEventProvider() override { return opacityChanged_; }
    /// Fires for every event that the widget receives, after its control has handled the event.
    Core::TIArgEventProvider<const IEvent&>& GetNativeEventProvider() override { return native_; }

    void SetAutoFocus(bool autoFocus) override;
    bool IsAutoFocus() const override { return autoFocus_; }
    bool IsMouseOver() const override { return mouseOver_; }
    bool HitTest(const Core::C2DPoint& point) const override {
        return GetGraphics()->HitTest(point);
    }
    Core::TIArgEventProvider<const Core::C2DPoint&>& GetMouseHoverEventProvider() override {
        return hover_;
    }
    Core::IEventProvider& GetMouseOverChangedEventProvider() override { return mouseOverChanged_; }
    void SetMouseSensitive(bool sensitive) override { mouseSensitive_ = sensitive; }
    bool IsMouseSensitive() const override { return mouseSensitive_; }
    void InvalidateRect(const Core::C2DRectangle& rectangle) override;
    void Invalidate() override { InvalidateRect({{}, GetSize()}); }
    void SetCursor(const ICursor* cursor) override { cursor_ = cursor ? cursor->Clone() : nullptr; }
    const ICursor* GetCursor() const override { return cursor_.get(); }
    Core::C2DPoint GetPositionInWindow() const override;

    std::weak_ptr<void> Watch() const override { return alive_.Watch(); }
    Core::IEventProvider& GetDeleteEventProvider() override { return deleted_; }
    IWidget* GetHostWidget() const override { return parent_ ? parent_->GetHostWidget() : host_; }
    IInputManager* GetHostContext() const override {
        return parent_ ? parent_->GetHostContext() : context_;
    }
    void SetParent(ILightWidget* parent, Core::EOwnership ownership) override;
    void SetHost(IWidget* host, IInputManager* context) override;
    ILightWidget* GetParent() const override { return parent_; }
    void AddChild(ILightWidget* child, Core::EOwnership ownership) override;
    int RemoveChild(ILightWidget* child) override;
    void RemoveAllChildren() override;
    void BringChildToFront(ILightWidget& child) override;
    std::unique_ptr<Containers::I2WaysIterator<ILightWidget>> CreateChildrenIterator() override;

    Graphics::I2DGraphics* GetGraphics() override = 0;
    const Graphics::I2DGraphics* GetGraphics() const override {
        return const_cast<CLightWidget*>(this)->GetGraphics();
    }
    Graphics::I2DGraphics* GetRecursiveGraphics() override { return &recursiveGraphics_; }
    IKeyboardTarget* GetKeyboardTarget() override { return &keyboardTarget_; }
    IMouseTarget* GetMouseTarget() override { return &mouseTarget_; }
    Core::TIConstValue<EWidgetState>& GetState() override { return state_; }
    void SetBuffered(bool buffered) override { recursiveGraphics_.SetBuffered(buffered); }
    bool IsBuffered() const override { return recursiveGraphics_.IsBuffered(); }

    /// Returns (0, 0) if no native widget hosts the tree.
    Core::C2DPoint GetScreenPosition() const;
    Core::IEventProvider& GetInvalidatedEventProvider() { return invalidated_; }
    Core::TIArgEventProvider<const Core::C2DRectangle&>& GetInvalidatedAreaEventProvider() {
        return invalidatedArea_;
    }

    /// These targets implement how the widget reacts to events. By default, they do nothing.
    virtual IKeyboardTarget* GetKeyboardControl() { return &keyboardControl_; }
    virtual IMouseTarget* GetMouseControl() { return &mouseControl_; }

protected:
    /// Connects the widget to its graphics. As the last member, it is destroyed first, and removes
    /// the widget from its parent while the graphics can still return the widget's size.
    class CGraphicsLink {
    public:
        explicit CGraphicsLink(CLightWidget& widget);
        ~CGraphicsLink();

    private:
        CLightWidget& widget_;
        Core::TListener<CLightWidget, const Core::C2DRectangle&> graphicsChanged_;
        Core::TListener<CLightWidget> graphicsResized_;
    };

private:
    class CLightMouseTarget : public CMouseTarget {
    public:
        explicit CLightMouseTarget(CLightWidget& owner) : owner_(owner) {}

        void OnLeftButtonDown(const IMouseEvent& event) override;
        void OnRightButtonDown(const IMouseEvent& event) override;
        void OnMouseEnter(const IMouseEvent& event) override;
        void OnMouseHover(const IMouseEvent& event) override;
        void OnMouseLeave(const IMouseEvent& event) override;

    private:
        void PassOn(const IEvent& event, const std::function<void(IMouseTarget&)>& notify) override;

        CLightWidget& owner_;
    };

    class CLightKeyboardTarget : public CKeyboardTarget {
    public:
        explicit CLightKeyboardTarget(CLightWidget& owner) : owner_(owner) {}

        bool FilterKey(const IKeyEvent& event) override;
        void OnSetFocus(const IEvent& event) override;
        void OnKillFocus(const IEvent& event) override;

    private:
        void PassOn(const IEvent& event,
                    const std::function<void(IKeyboardTarget&)>& notify) override;

        CLightWidget& owner_;
    };

    struct CChild {
        ILightWidget* widget;
        Core::EOwnership ownership;
    };

    std::vector<CChild>::iterator FindChild(const ILightWidget* child);
    void InvalidateChild(const ILightWidget& child);
    int UnlinkChild(ILightWidget* child);
    void InvalidateParent(const Core::C2DRectangle& rectangle);
    /// Called after a change while the widget is not visible. Marks the buffered pictures of the
    /// widget and of its parents as outdated.
    void InvalidateUnseen();
    void UpdateState();
    void SetMouseOver(bool mouseOver);
    void OnGraphicsResized();

    std::vector<CChild> children_;  // from bottom to top
    ILightWidget* parent_ = nullptr;
    // Only the root of a tree has these.
    IWidget* host_ = nullptr;
    IInputManager* context_ = nullptr;

    bool shown_ = true;
    bool enabled_ = true;
    bool mouseSensitive_ = true;
    bool mouseOver_ = false;
    bool autoFocus_ = false;
    Core::C2DPoint position_;
    Core::C2DSize lastSize_;  // so that a resize also repaints the old area
    float opacity_ = 1;
    Core::TValue<EWidgetState> state_{kNormal};
    std::unique_ptr<const ICursor> cursor_;

    Core::CEventProvider enableChanged_;
    Core::CEventProvider sizeChanged_;
    Core::CEventProvider visibilityChanged_;
    Core::CEventProvider focusChanged_;
    Core::CEventProvider opacityChanged_;
    Core::CEventProvider mouseOverChanged_;
    Core::CEventProvider deleted_;
    Core::CEventProvider invalidated_;
    Core::TArgEventProvider<const Core::C2DRectangle&> invalidatedArea_;
    Core::TArgEventProvider<const Core::C2DPoint&> hover_;
    Core::TArgEventProvider<const IEvent&> native_;

    CKeyboardTarget keyboardControl_;
    CMouseTarget mouseControl_;
    CLightMouseTarget mouseTarget_{*this};
    CLightKeyboardTarget keyboardTarget_{*this};
    CLightWidgetGraphics recursiveGraphics_{*this};

    System::CAliveMark alive_;
};

}  // namespace Orvel::GUI
