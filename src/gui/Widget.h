#pragma once

#include "gui/KeyboardTarget.h"
#include "gui/MouseTarget.h"
#include "gui/PaintBuffer.h"
#include "gui/WidgetBase.h"
#include "gui/WidgetEventsTarget.h"

#include <array>

namespace Orvel::GUI {

/// A native widget that creates its own window, in `CreateInWidget`. It paints what `GetGraphics`
/// returns, and sends its events to its three targets. To handle some of these events, a derived
/// class returns its own target, which passes all other events on to the target of this class.
class CWidget : public CWidgetBase, public virtual ICreatableWidget {
public:
    CWidget();

    bool CreateInWindow(IWindow& window) override;
    bool CreateInLightWidget(ILightWidget& parent) override;

    void SetSize(const Core::C2DSize& size) override;
    bool IsTransparent() const override;
    void InvalidateNativeRect(const Core::C2DRectangle& rectangle, bool allChildren) override;
    void SetDrawBackgroundOnErase(bool draw) override { drawOnErase_ = draw; }
    void SetBufferingMode(EBufferingMode mode) override { buffer_.SetMode(mode); }

protected:
    /// Returns null if the window paints itself, like the controls of the system.
    virtual Graphics::I2DGraphics* GetGraphics() const { return nullptr; }
    virtual IWidgetEventsTarget& GetEventsTarget() { return nativeEventsTarget_; }
    virtual IMouseTarget& GetMouseTarget() { return nativeMouseTarget_; }
    virtual IKeyboardTarget& GetKeyboardTarget() { return nativeKeyboardTarget_; }
    /// Returns whether the widget reacts to the mouse at this point of its client area.
    virtual bool HitTestClient(const Core::C2DPoint& point) const;

    bool CreateChildWindow(HWND parent, bool clipChildren, bool doubleClicks, UINT classStyle = 0);
    /// Creates a control of the system. `parent` may be null.
    bool CreateSystemWindow(DWORD extendedStyle, const char* className, const char* title,
                            DWORD style, const IWidget* parent);

    bool PreFilterMessage(INativeEvent& event) override;
    void ProcessMessage(INativeEvent& event) override;

private:
    enum EButton { kLeft, kRight, kMiddle, kButtonsCount };
    struct CButtonEvents;
    static const CButtonEvents kButtonEvents[];

    static LRESULT ChildClassWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    HWND CreateNativeWindow(DWORD extendedStyle, const char* className, const char* title,
                            DWORD style, HWND parent, void* parameter);

    void OnCreateMessage(INativeEvent& event);
    void OnSizeMessage(INativeEvent& event);
    void OnPlaceChanged();

    void OnMouseMoveMessage(INativeEvent& event);
    void OnMouseLeaveMessage(INativeEvent& event);
    void OnButtonDownMessage(INativeEvent& event, EButton button);
    /// Sends the missing button-up, if a menu that the button-down opened has received it instead.
    void OnReleaseMissed(INativeEvent& event, EButton button);
    void OnButtonUpMessage(INativeEvent& event, EButton button);
    bool IsAnyButtonDown() const;
    void OnWheelMessage(INativeEvent& event);
    void OnHitTestMessage(INativeEvent& event);

    void OnKeyMessage(INativeEvent& event, void (IKeyboardTarget::*notify)(const IKeyEvent&));
    void OnDialogCodeMessage(INativeEvent& event);

    void OnPaintMessage(INativeEvent& event);
    void OnEraseMessage(INativeEvent& event);
    void OnPrintMessage(INativeEvent& event);

    CNativeWidgetEventsHandler nativeEventsTarget_{*this};
    CNativeMouseTarget nativeMouseTarget_{*this};
    CNativeKeyboardTarget nativeKeyboardTarget_{*this};

    /// Whether each button was pressed on this widget and is still down.
    std::array<bool, kButtonsCount> buttonsDown_{};
    /// The last position of the pointer, on the screen because the widget may move, too.
    Core::C2DPoint lastPointer_;
    bool passedKeyDown_ = false;  // whether the last key-down was sent to the parent
    bool drawOnErase_ = false;
    CPaintBuffer buffer_;
    /// The last known position and size of the window, in the parent's client area.
    Core::C2DRectangle lastPlace_;
};

}  // namespace Orvel::GUI
