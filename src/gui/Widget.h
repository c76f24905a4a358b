#pragma once

#include "gui/KeyboardTarget.h"
#include "gui/MouseTarget.h"
#include "gui/PaintBuffer.h"
#include "gui/WidgetBase.h"
#include "gui/WidgetEventsTarget.h"

#include <array>

namespace Orvel::GUI {

/// A native widget with a window of its own, which it makes in `CreateInWidget`. It paints what
/// `GetGraphics` returns and hands its events to its three targets. A class that handles some of
/// them returns a target of its own, which passes the others on to the one of this class.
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
    /// Null for a widget that paints itself, like the controls of the system.
    virtual Graphics::I2DGraphics* GetGraphics() const { return nullptr; }
    virtual IWidgetEventsTarget& GetEventsTarget() { return nativeEventsTarget_; }
    virtual IMouseTarget& GetMouseTarget() { return nativeMouseTarget_; }
    virtual IKeyboardTarget& GetKeyboardTarget() { return nativeKeyboardTarget_; }
    /// Answers what `HitTest` asks the window.
    virtual bool HitTestClient(const Core::C2DPoint& point) const;

    bool CreateChildWindow(HWND parent, bool clipChildren, bool doubleClicks, UINT classStyle = 0);
    /// For controls of the system. The parent may be null.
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
    /// A menu that the press opened has taken the release.
    void OnReleaseMissed(INativeEvent& event, EButton button);
    void OnButtonUpMessage(INativeEvent& event, EButton button);
    bool IsAnyButtonDown() const;
    void OnHitTestMessage(INativeEvent& event);

    void OnKeyMessage(INativeEvent& event, void (IKeyboardTarget::*notify)(const IKeyEvent&));
    void OnDialogCodeMessage(INativeEvent& event);

    void OnPaintMessage(INativeEvent& event);
    void OnEraseMessage(INativeEvent& event);
    void OnPrintMessage(INativeEvent& event);

    CNativeWidgetEventsHandler nativeEventsTarget_{*this};
    CNativeMouseTarget nativeMouseTarget_{*this};
    CNativeKeyboardTarget nativeKeyboardTarget_{*this};

    /// Those that went down on this widget and have not come up.
    std::array<bool, kButtonsCount> buttonsDown_{};
    /// Where the last move ended on the screen: the widget may move, too.
    Core::C2DPoint lastPointer_;
    bool passedKeyDown_ = false;  // to the parent
    bool drawOnErase_ = false;
    CPaintBuffer buffer_;
    /// Where the window was seen last, in the parent's client area.
    Core::C2DRectangle lastPlace_;
};

}  // namespace Orvel::GUI
