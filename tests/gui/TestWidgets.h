/*
 * Gives the GUI tests a plain host window, a widget that paints itself in one colour, a recorder
 * of input events and a helper that runs a menu. A test puts widgets into a host, sends input, and
 * compares pixels or log lines with literal values. The recorder is a mix-in: it logs nothing
 * until a widget returns it as its mouse or keyboard target. The host must outlive the use of the
 * windows inside it, because destroying a window destroys its children too.
 */
#pragma once

#include "graphics/Color.h"
#include "graphics/DrawSurface.h"
#include "graphics/GraphicsBase.h"
#include "graphics/Region.h"
#include "gui/CustomWidget.h"
#include "gui/KeyboardTarget.h"
#include "gui/Menu.h"
#include "gui/MouseTarget.h"
#include "gui/WindowFunctions.h"
#include "platform/windowing/Painting.h"
#include "tests/Desktop.h"

#include <functional>
#include <string>
#include <vector>

/// A visible white top-level window, created without the framework, as a host does.
class CHostWindow {
public:
    explicit CHostWindow(const RECT& place = {0, 0, 200, 200}) {
        // A second host registers the same class name again. That call fails and changes nothing,
        // so its result is ignored.
        const WNDCLASSA description{0, &DefWindowProcA, nullptr, GetSysColorBrush(COLOR_WINDOW),
                                    "TestHost"};
        RegisterClassA(&description);
        // The edges of the rectangle become a size: {150, 150, 200, 200} gives a window of 50 x 50
        // pixels. WS_CLIPCHILDREN keeps the white background from being painted over the child
        // widgets.
        window_ =
            CreateWindowExA(0, "TestHost", "", WS_VISIBLE | WS_CLIPCHILDREN, place.left, place.top,
                            place.right - place.left, place.bottom - place.top, nullptr, nullptr);
    }
    ~CHostWindow() { DestroyWindow(window_); }
    // A copy would destroy the same handle a second time.
    CHostWindow(const CHostWindow&) = delete;
    CHostWindow& operator=(const CHostWindow&) = delete;

    HWND GetHandle() const { return window_; }
    // The reference is to an adapter that is deleted with the window, so it must not be kept
    // longer than the host.
    Orvel::GUI::IWidget& GetWidget() const { return *Orvel::GUI::GetWidgetFromHandle(window_); }

private:
    HWND window_;
};

/// Draws one colour, and stores the bounding boxes of the drawn areas.
class CColoredGraphics : public Orvel::Graphics::C2DGraphicsBase {
public:
    explicit CColoredGraphics(const Orvel::Graphics::CColor& color) : color_(color) {}

    // Fills the whole bounds, whatever part was asked for. The area is only recorded, and must not
    // be null.
    void Draw(Orvel::Graphics::IDrawSurface& surface,
              const Orvel::Graphics::ISimple2DRegion* area) override {
        surface.SetBackgroundColor(color_);
        surface.FillRectangle(GetBounds());
        drawn.push_back(area->GetBoundingBox());
    }
    bool HitTest(const Orvel::Core::C2DPoint& /*point*/) const override { return true; }
    bool IsTransparent() const override { return false; }

    // Changes the stored colour only. The pixels on the screen stay as they are until the next
    // Draw.
    void SetColor(const Orvel::Graphics::CColor& color) { color_ = color; }

    // One box for each call of Draw, in the order of the calls.
    std::vector<Orvel::Core::C2DRectangle> drawn;

private:
    Orvel::Graphics::CColor color_;
};

// The constructor sets the place before there is a window. The widget keeps it and uses it when
// CreateInWidget makes the window.
class CColoredWidget : public Orvel::GUI::CCustomWidget {
public:
    CColoredWidget(const Orvel::Graphics::CColor& color, const Orvel::Core::C2DRectangle& place)
        : graphics(color) {
        SetPosition(place.GetPosition());
        SetSize(place.GetSize());
    }

    // Mutable, because the const GetGraphics hands out a pointer through which the graphics can be
    // changed.
    mutable CColoredGraphics graphics;

protected:
    Orvel::Graphics::I2DGraphics* GetGraphics() const override { return &graphics; }
};

/// Opens a menu, which gets the button-up of the mouse. Then Escape closes the menu.
inline void ShowMenuThatGetsTheButtonUp(const Orvel::GUI::IWidget& owner) {
    // Must be set before Track, because the handler supplies the input that ends the menu. The
    // button is released first, while the menu is still open to receive it.
    Platform::SetModalIdleHandler([] {
        Platform::ReleaseButton(MK_LBUTTON);
        Platform::TypeText("\x1B");
    });
    Orvel::GUI::CPopupMenu menu;
    menu.AddTextItem("A");
    menu.Track(owner, {50, 50});
}

using Log = std::vector<std::string>;

// Turns events into lines of text, so that one comparison checks their kind, position and order.
class CEventLog : public Orvel::GUI::CMouseTarget, public Orvel::GUI::CKeyboardTarget {
public:
    // Empties the log as well, so the next call returns only what happened in between.
    Log TakeLog() { return std::exchange(log_, {}); }

    // These hooks run once. They are cleared before the call, so a hook may install its successor.
    std::function<void()> onDown;
    std::function<void()> onClick;
    std::function<void()> onKillFocus;
    // The answer of FilterKey. With false, the widget's keys go to its parent instead.
    bool acceptsKeys = true;

private:
    // Writes the name, x and y with spaces between them, such as "down 6 10".
    void Add(const char* name, const Orvel::GUI::IMouseEvent& event) {
        const Orvel::Core::C2DPoint position = event.GetPosition();
        log_.push_back(std::string(name) + ' ' + std::to_string(position.GetX()) + ' ' +
                       std::to_string(position.GetY()));
    }

    void OnLeftButtonDown(const Orvel::GUI::IMouseEvent& event) override {
        // Logged before the hook runs, so that events caused by the hook come after this line.
        Add("down", event);
        if (onDown) std::exchange(onDown, nullptr)();
    }
    void OnLeftButtonUp(const Orvel::GUI::IMouseEvent& event) override { Add("up", event); }
    void OnLeftButtonClick(const Orvel::GUI::IMouseEvent& event) override {
        Add("click", event);
        // The exchange moves the hook into a temporary that lives until the call returns. The hook
        // may therefore delete this object, and nothing here may touch a member afterwards.
        if (onClick) std::exchange(onClick, nullptr)();
    }
    void OnRightButtonDown(const Orvel::GUI::IMouseEvent& event) override {
        Add("right down", event);
    }
    void OnRightButtonUp(const Orvel::GUI::IMouseEvent& event) override { Add("right up", event); }
    void OnRightButtonClick(const Orvel::GUI::IMouseEvent& event) override {
        Add("right click", event);
    }
    void OnMouseEnter(const Orvel::GUI::IMouseEvent& event) override { Add("enter", event); }
    void OnMouseMove(const Orvel::GUI::IMouseEvent& event) override { Add("move", event); }
    void OnMouseHover(const Orvel::GUI::IMouseEvent& event) override { Add("hover", event); }
    void OnMouseLeave(const Orvel::GUI::IMouseEvent& /*event*/) override {
        log_.push_back("leave");
    }
    void OnMouseDrag(const Orvel::GUI::IMouseEvent& event) override { Add("drag", event); }
    void OnMouseWheel(const Orvel::GUI::IMouseWheelEvent& event) override {
        // The delta counts notches: turning the wheel by -240 is logged as "wheel -2".
        log_.push_back("wheel " + std::to_string(event.GetWheelDelta()));
    }

    bool FilterKey(const Orvel::GUI::IKeyEvent& /*event*/) override { return acceptsKeys; }
    void OnKeyDown(const Orvel::GUI::IKeyEvent& event) override {
        // Typing one letter gives a numbered key line and then a character line, for example "key
        // 15" and "char a".
        log_.push_back(event.GetKey() == Orvel::GUI::IKeyEvent::kCharacter
                           ? std::string("char ") + event.GetCharacter()
                           : "key " + std::to_string(event.GetKey()));
    }
    void OnKeyUp(const Orvel::GUI::IKeyEvent& event) override {
        log_.push_back("key up " + std::to_string(event.GetKey()));
    }
    void OnSetFocus(const Orvel::GUI::IEvent& /*event*/) override { log_.push_back("focus"); }
    void OnKillFocus(const Orvel::GUI::IEvent& /*event*/) override {
        log_.push_back("no focus");
        if (onKillFocus) std::exchange(onKillFocus, nullptr)();
    }

    Log log_;
};
