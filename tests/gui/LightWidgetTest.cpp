/*
 * Tests widgets that have no window of their own and share the window of a host, the adapter. The
 * fixture opens a host with a white root at the screen origin, so screen coordinates are also
 * those of the root. Simulated input runs through the host to the widgets, which log what they get
 * in their own coordinates. Other widgets show plain colours and record the areas they draw, so
 * that the tests can check pixels and repainting. Many tests delete widgets or the host from
 * within an event, and others compare memory or object counts.
 */
#include "core/Command.h"
#include "core/FunctionCommand.h"
#include "core/Listener.h"
#include "graphics/ColorDrawer.h"
#include "graphics/FloatPoint.h"
#include "gui/Cursor.h"
#include "gui/LightWidgetAdapter.h"
#include "gui/StandardLightWidgets.h"
#include "platform/windowing/Cursors.h"
#include "tests/gui/TestWidgets.h"

#include <cstdlib>
#include <ctime>
#include <limits>

#include <sys/resource.h>

using namespace Orvel;
using Core::C2DPoint;
using Core::C2DRectangle;
using Core::C2DSize;
using Graphics::CColor;

namespace {

/// Logs the events that its controls get.
class CLoggingLight : public GUI::LightWidgets::CGraphicsLightWidget, public CEventLog {
public:
    explicit CLoggingLight(const C2DRectangle& place)
        : CGraphicsLightWidget(std::make_unique<Graphics::C2DEmptyGraphics>()) {
        SetPosition(place.GetPosition());
        SetSize(place.GetSize());
    }

    // The widget is its own target for mouse and keyboard, which leads the events into the
    // inherited log.
    GUI::IMouseTarget* GetMouseControl() override { return this; }
    GUI::IKeyboardTarget* GetKeyboardControl() override { return this; }
};

/// Shows one colour.
class CColoredLight : public GUI::CLightWidget {
public:
    // The size is given to the graphics and only the position to the widget. `graphicsLink_` is a
    // member and already exists when this body runs.
    CColoredLight(const CColor& color, const C2DRectangle& place) : graphics(color) {
        graphics.SetSize(place.GetSize());
        SetPosition(place.GetPosition());
    }

    Graphics::I2DGraphics* GetGraphics() override { return &graphics; }

    CColoredGraphics graphics;

private:
    // Declared after `graphics`, so the link is destroyed before the graphics it refers to.
    CGraphicsLink graphicsLink_{*this};
};

// Blending may round up or down, so each channel may differ by one: half of 255 can be 127 or 128.
bool AreClose(COLORREF a, COLORREF b) {
    return std::abs(GetRValue(a) - GetRValue(b)) <= 1 &&
           std::abs(GetGValue(a) - GetGValue(b)) <= 1 && std::abs(GetBValue(a) - GetBValue(b)) <= 1;
}

/// The host is at (0, 0) in a window at (0, 0).
class LightWidgetTest : public CDesktopTest {
protected:
    /// The root is white.
    void Open(const C2DSize& size) {
        // The host takes the root over, and no test deletes it. `root_` must not be used once
        // `host_` is gone. If a host is already open, it is destroyed when the new one is
        // assigned.
        root_ = new CColoredLight({255, 255, 255}, {{}, size});
        host_ = std::make_unique<GUI::CLightWidgetAdapter>(root_);
        host_->CreateInWidget(window_.GetWidget());
        HandleMessages();
        // Forgets the first painting, so that `drawn` lists later ones only.
        root_->graphics.drawn.clear();
    }

    /// Moves the clock forward first, so that two presses are never a double click.
    static void Press(int x, int y) {
        SetClockForward(10'000);
        MoveTo(x, y);
        Platform::PressButton(MK_LBUTTON);
        HandleMessages();
    }
    static void Release() {
        Platform::ReleaseButton(MK_LBUTTON);
        HandleMessages();
    }

    // The root owns the new widget. A test may still delete it through the returned pointer; the
    // widget then has to leave the tree by itself.
    template <class T, class... A>
    T* Add(A&&... arguments) {
        T* const widget = new T(std::forward<A>(arguments)...);
        root_->AddChild(widget, Core::kOwned);
        return widget;
    }

    // Declared before `host_`, so the host is destroyed while its parent window still exists.
    const CHostWindow window_;
    std::unique_ptr<GUI::CLightWidgetAdapter> host_;
    CColoredLight* root_ = nullptr;
};

}  // namespace

TEST_F(LightWidgetTest, AButtonDownCapturesTheMouse) {
    auto* const root = new GUI::LightWidgets::CGraphicsLightWidget(
        std::make_unique<Graphics::C2DEmptyGraphics>(true, false));
    root->SetSize({200, 100});
    // Borrowed by the root, as they are local. They are declared before `host` and thus outlive it
    // and the tree.
    CLoggingLight a({10, 10, 50, 50});
    CLoggingLight b({100, 10, 50, 50});
    root->AddChild(&a, Core::kBorrowed);
    root->AddChild(&b, Core::kBorrowed);
    GUI::CLightWidgetAdapter host(root);
    host.CreateInWidget(window_.GetWidget());

    // Logged positions are relative to the widget: (30, 30) is (20, 20) in `a`, and (120, 30) is
    // (110, 20). Until the button is released, `a` gets the moves, the release and the click,
    // although the pointer is over `b`. It is told at once that the pointer has left it.
    Press(30, 30);
    MoveTo(120, 30);
    // Waiting over `b` with the button held causes no hover in either log. The same wait after the
    // release does.
    Step(1000);
    Release();
    for (const int x : {121, 122}) MoveTo(x, 30);
    Step(1000);
    for (const int x : {60, 10, 11}) MoveTo(x, 30);
    MoveTo(199, 199);
    EXPECT_EQ(a.TakeLog(), (Log{"enter 20 20", "move 20 20", "down 20 20", "focus", "leave",
                                "move 110 20", "drag 110 20", "up 110 20", "click 110 20",
                                "enter 1 20", "move 1 20", "leave"}));
    EXPECT_EQ(b.TakeLog(), (Log{"enter 21 20", "move 22 20", "hover 22 20", "leave"}));
}

TEST_F(LightWidgetTest, AWidgetMayAppearUnderARestingPointer) {
    Open({200, 100});
    auto* const last = Add<CLoggingLight>(C2DRectangle(10, 10, 50, 50));
    MoveTo(30, 30);
    // Covers `last` at the same place while the pointer rests. `last` must get its "leave" and the
    // new widget its "enter" and "hover" without a further movement of the mouse.
    auto* const next = Add<CLoggingLight>(C2DRectangle(10, 10, 50, 50));
    Step(1000);
    MoveTo(199, 99);
    EXPECT_EQ(last->TakeLog(), (Log{"enter 20 20", "move 20 20", "leave"}));
    EXPECT_EQ(next->TakeLog(), (Log{"enter 20 20", "hover 20 20", "leave"}));
}

TEST_F(LightWidgetTest, AButtonDownThatOpensAMenuDoesNotCaptureTheMouse) {
    Open({200, 100});
    auto* const widget = Add<CLoggingLight>(C2DRectangle(10, 10, 50, 50));
    auto* const other = Add<CLoggingLight>(C2DRectangle(110, 10, 50, 50));
    // The menu runs inside the button-down event and receives the release. The widget still gets
    // an "up" to end the press, but no click.
    widget->onDown = [&] { ShowMenuThatGetsTheButtonUp(*host_); };
    Press(30, 30);
    EXPECT_EQ(widget->TakeLog(), (Log{"enter 20 20", "move 20 20", "down 20 20", "leave", "focus",
                                      "up 20 20", "enter 20 20", "move 20 20"}));
    // The other widget is entered at once, which shows that the first one does not hold the mouse.
    MoveTo(130, 30);
    EXPECT_EQ(other->TakeLog(), Log{"enter 20 20"});
}

TEST_F(LightWidgetTest, ADisabledOrHiddenWidgetOnlyGetsTheEndOfItsGestures) {
    Open({200, 100});
    auto* const pane = Add<CLoggingLight>(C2DRectangle(10, 10, 100, 50));
    auto* const widget = new CLoggingLight({10, 10, 50, 30});
    pane->AddChild(widget, Core::kOwned);
    // Three ways to shut the widget off: disabling it, hiding it, or hiding its parent.
    const std::function<void(bool)> switches[]{[&](bool on) { widget->SetEnabled(on); },
                                               [&](bool on) { widget->Show(on); },
                                               [&](bool on) { pane->Show(on); }};
    for (const auto& turn : switches) {
        // Begins two gestures, a mouse press and a held Return key, and drops what they log. The
        // widget lies at (10, 10) in a pane at (10, 10), so the later position (35, 30) is (15,
        // 10) in the widget.
        Press(30, 30);
        Platform::PressKey(VK_RETURN);
        HandleMessages();
        widget->TakeLog();
        turn(false);
        MoveTo(35, 30);
        Platform::TurnWheel(WHEEL_DELTA);
        Platform::PressKey(VK_UP);
        Platform::ReleaseKey(VK_RETURN);
        Release();
        // What ends the two gestures still arrives. The wheel and the new press of VK_UP do not.
        EXPECT_EQ(widget->TakeLog(), (Log{"move 15 10", "key up 1", "up 15 10", "click 15 10"}));
        turn(true);
    }
}

TEST_F(LightWidgetTest, AWidgetMayBeDestroyedByItsOwnEvents) {
    Open({200, 100});
    // Sends input of several kinds after a deletion. If the host still held a pointer to the
    // deleted widget as the target of the mouse, the focus or the capture, this would use it.
    const auto send = [] {
        MoveTo(31, 31);
        Type("x");
        Platform::TurnWheel(120);
        Release();
    };

    // The widget is deleted while it has the focus and the mouse.
    auto* widget = Add<CLoggingLight>(C2DRectangle(10, 10, 50, 50));
    Press(30, 30);
    EXPECT_TRUE(widget->HasFocus());
    delete widget;
    send();

    // The widget deletes itself when it is clicked, or when its parent removes it and it thereby
    // loses the focus.
    widget = Add<CLoggingLight>(C2DRectangle(10, 10, 50, 50));
    // The lambda is stored in the widget that it deletes, so nothing may follow the `delete`.
    widget->onClick = [&] { delete widget; };
    Press(30, 30);
    Release();
    send();
    widget = Add<CLoggingLight>(C2DRectangle(10, 10, 50, 50));
    Press(30, 30);
    Release();
    // The root owns this widget and is just removing it. As the widget deletes itself during the
    // removal, the root must not delete it a second time.
    widget->onKillFocus = [&] { delete widget; };
    root_->RemoveAllChildren();
    send();

    // A click on the widget destroys the host.
    widget = Add<CLoggingLight>(C2DRectangle(10, 10, 50, 50));
    // The click arrives through the host that it destroys, so host and root are gone when the
    // handler returns.
    widget->onClick = [&] { host_.reset(); };
    Press(30, 30);
    Release();
    EXPECT_FALSE(host_);
    send();
}

TEST_F(LightWidgetTest, ARemovedWidgetLosesTheMouseAndTheFocusFirst) {
    Open({200, 100});
    CLoggingLight widget({10, 10, 50, 50});
    auto* const row = Add<CColoredLight>(CColor(0, 0, 255), C2DRectangle(0, 0, 100, 100));
    auto* const other = Add<CColoredLight>(CColor(0, 255, 0), C2DRectangle(100, 0, 100, 100));
    row->AddChild(&widget, Core::kBorrowed);
    Press(30, 30);
    widget.TakeLog();

    // Moving a parent to the front does not remove the widget from the tree.
    row->BringToFront();
    EXPECT_EQ(widget.TakeLog(), Log());
    EXPECT_TRUE(widget.HasFocus() && widget.IsMouseOver());
    EXPECT_EQ(widget.GetHostContext()->GetCapturedWidget(), &widget);

    // A widget that takes the focus again in `OnKillFocus` does not keep it.
    widget.onKillFocus = [&] { widget.SetFocus(true); };
    // Removing `row` also takes away its child, which has the mouse and the focus. The result says
    // that the root owned `row`; from here on the test owns it and deletes it at the end.
    EXPECT_EQ(root_->RemoveChild(row), Core::kOwned);
    // The second "focus" is the widget's own attempt to get it back. It is logged, but the widget
    // does not have the focus afterwards.
    EXPECT_EQ(widget.TakeLog(), (Log{"leave", "no focus", "focus"}));
    EXPECT_FALSE(widget.HasFocus() || widget.IsMouseOver());
    MoveTo(31, 31);
    Type("x");
    Release();
    EXPECT_EQ(widget.TakeLog(), Log());
    // `row` is no longer a child, so nothing is removed and the result is 0.
    EXPECT_EQ(root_->RemoveChild(row), 0);

    // A widget that moves to a new parent loses the focus, and its `OnKillFocus` may even destroy
    // the new parent.
    root_->AddChild(&widget, Core::kBorrowed);
    auto* const next = Add<CColoredLight>(CColor(0, 0, 0), C2DRectangle(0, 0, 10, 10));
    widget.SetFocus(true);
    widget.onKillFocus = [&] { delete next; };
    // The widget first leaves the root and loses the focus, and its handler deletes `next` while
    // `AddChild` is still running. The widget then ends up without a parent.
    next->AddChild(&widget, Core::kBorrowed);
    EXPECT_EQ(widget.GetParent(), nullptr);

    // Only the current parent can remove the widget. Destroying this parent does not destroy the
    // borrowed widget.
    other->AddChild(&widget, Core::kBorrowed);
    EXPECT_EQ(row->RemoveChild(&widget), 0);
    delete other;
    EXPECT_EQ(widget.GetParent(), nullptr);
    delete row;
}

TEST_F(LightWidgetTest, WidgetsLoseTheMouseWhenTheWindowIsDestroyed) {
    Open({200, 100});
    auto* const widget = Add<CLoggingLight>(C2DRectangle(10, 10, 50, 50));
    auto* const other = Add<CLoggingLight>(C2DRectangle(110, 10, 50, 50));
    MoveTo(30, 30);
    // Sent straight to the window, which leaves the button state of the input system unchanged.
    // The `Press` further down is therefore a new press.
    SendMessageA(host_->GetHandle(), WM_LBUTTONDOWN, MK_LBUTTON, MAKELPARAM(30, 30));
    widget->TakeLog();
    // Destroys the window but not the host or its widgets, so the host can be created again below.
    host_->Destroy();
    EXPECT_EQ(widget->TakeLog(), (Log{"no focus", "leave"}));
    EXPECT_EQ(widget->GetState().GetValue(), GUI::IWidgetBase::kNormal);
    host_->CreateInWidget(window_.GetWidget());
    Press(120, 30);
    Release();
    // The first widget held the mouse when the window went away. An empty log shows that the new
    // window does not continue that capture.
    EXPECT_EQ(widget->TakeLog(), Log());
    EXPECT_EQ(other->TakeLog(),
              (Log{"enter 10 20", "move 10 20", "down 10 20", "focus", "up 10 20", "click 10 20"}));
}

TEST_F(LightWidgetTest, TheWindowOfAHostIsDestroyedBeforeItsRoot) {
    /// Stops listening to the root when its own window is destroyed, like a tooltip.
    class CTool : public CColoredWidget, GUI::CWidgetEventsTarget {
    public:
        // The events target wraps the one of `CColoredWidget`, so that base class has to come
        // first.
        explicit CTool(GUI::ILightWidget& root)
            : CColoredWidget({0, 0, 0}, {0, 0, 10, 10}),
              CWidgetEventsTarget(CColoredWidget::GetEventsTarget()),
              listener_(std::in_place, root.GetMouseOverChangedEventProvider(), this,
                        &CTool::Invalidate) {}

        bool IsListening() const { return listener_.has_value(); }

    protected:
        // Puts this class in front of the inherited target, so `OnDestroy` is seen here before it
        // is passed on.
        GUI::IWidgetEventsTarget& GetEventsTarget() override { return *this; }

    private:
        void OnDestroy(const GUI::IEvent& event) override {
            // The listener refers to the root and must be gone before the root is. This works only
            // if the host destroys its window, and with it this child window, first.
            listener_.reset();
            CWidgetEventsTarget::OnDestroy(event);
        }

        std::optional<Core::TListener<CTool>> listener_;
    };
    Open({100, 100});
    CTool tool(*root_);
    tool.CreateInWidget(*host_);
    host_.reset();
    EXPECT_FALSE(tool.IsListening());
}

TEST_F(LightWidgetTest, AHostAndItsRootAgreeOnOneSize) {
    for (const bool listensToHost : {false, true}) {
        Open({50, 50});
        // Changes the size from within the event that reports it: 150 is set, the listener makes
        // it 100, and the host and the root must both end at 100, whichever of them is listened
        // to.
        Core::CFunctionCommand limit([this] {
            if (root_->GetSize().GetWidth() > 100) root_->SetSize({100, 50});
        });
        Core::IEventProvider& resized = listensToHost ? host_->GetSizeChangedEventProvider()
                                                      : root_->GetSizeChangedEventProvider();
        resized.AddListener(limit);
        root_->SetSize({150, 50});
        EXPECT_EQ(root_->GetSize(), C2DSize(100, 50)) << listensToHost;
        EXPECT_EQ(host_->GetSize(), C2DSize(100, 50)) << listensToHost;
        // `limit` is local to this pass of the loop, so the provider must not keep it.
        resized.RemoveListener(&limit);
    }

    // A listener that changes the size every time must not cause an endless loop. Another one may
    // destroy the host.
    Core::CFunctionCommand grow([this] { root_->SetSize({root_->GetSize().GetWidth() + 1, 50}); });
    host_->GetSizeChangedEventProvider().AddListener(grow);
    root_->SetSize({60, 50});
    // Without this, the next change of size would also start the growing again.
    host_->GetSizeChangedEventProvider().RemoveListener(&grow);
    Core::CFunctionCommand deletion([this] { host_.reset(); });
    host_->GetSizeChangedEventProvider().AddListener(deletion);
    root_->SetSize({50, 50});
    EXPECT_FALSE(host_);
}

TEST_F(LightWidgetTest, ThePointerHasTheCursorOfTheWidgetBelowItAtOnce) {
    Open({100, 100});
    auto* const button = Add<CColoredLight>(CColor(0, 0, 255), C2DRectangle(20, 20, 20, 20));
    // Only the button gets a cursor. Over the root, the pointer must return to the arrow.
    button->SetCursor(GUI::CreateSystemCursor(GUI::ECursorKind::kHand).get());
    MoveTo(30, 30);
    EXPECT_EQ(GetCursor(), LoadCursorA(IDC_HAND));
    MoveTo(60, 60);
    EXPECT_EQ(GetCursor(), LoadCursorA(IDC_ARROW));
}

TEST_F(LightWidgetTest, OpacityBlendsAWidgetWithItsChildren) {
    Open({100, 100});
    auto* const red = Add<CColoredLight>(CColor(255, 0, 0), C2DRectangle(5, 5, 10, 10));
    CColoredLight blue({0, 0, 255}, {0, 0, 4, 4});
    red->AddChild(&blue, Core::kBorrowed);
    // Half of red on white is (255, 127, 127). The blue child must blend with the white behind the
    // group, giving (127, 127, 255); blended separately, it would also let the red show through.
    // Values above 1 count as 1, and NaN and negative ones as 0.
    const struct {
        float opacity;
        COLORREF red, blue;
    } cases[]{{0.5f, RGB(255, 127, 127), RGB(127, 127, 255)},
              {1.5f, RGB(255, 0, 0), RGB(0, 0, 255)},
              {std::numeric_limits<float>::quiet_NaN(), RGB(255, 255, 255), RGB(255, 255, 255)},
              {1, RGB(255, 0, 0), RGB(0, 0, 255)},
              {-1, RGB(255, 255, 255), RGB(255, 255, 255)}};
    for (const bool buffered : {false, true}) {
        red->SetBuffered(buffered);
        for (const auto& [opacity, redPixel, bluePixel] : cases) {
            red->SetOpacity(opacity);
            // (12, 12) is inside the red widget but outside its child, which covers 5 to 8 in both
            // directions. (6, 6) is inside the child.
            EXPECT_PRED2(AreClose, At(12, 12), redPixel) << opacity << buffered;
            EXPECT_PRED2(AreClose, At(6, 6), bluePixel) << opacity << buffered;
        }
    }
}

TEST_F(LightWidgetTest, ATranslucentRootShowsTheWindowBehindItsHost) {
    Open({100, 100});
    root_->graphics.SetColor({0, 0, 255});
    root_->SetOpacity(0.5f);
    EXPECT_PRED2(AreClose, At(10, 10), RGB(127, 127, 255));
    // Painting again must start from the white window. Blending with the previous result instead
    // would give about (63, 63, 255).
    root_->Invalidate();
    EXPECT_PRED2(AreClose, At(10, 10), RGB(127, 127, 255));
    root_->Show(false);
    EXPECT_EQ(At(10, 10), RGB(255, 255, 255));
}

TEST_F(LightWidgetTest, OpacityAlsoAppliesToTextAndSmoothLines) {
    /// A smooth black line between two rows of pixels, on a green or a transparent background.
    class CLine : public Graphics::C2DGraphicsBase {
    public:
        explicit CLine(bool transparent) : transparent_(transparent) { SetSize({50, 20}); }
        void Draw(Graphics::IDrawSurface& surface,
                  const Graphics::ISimple2DRegion* /*area*/) override {
            surface.SetBackgroundColor({0, 255, 0});
            if (!transparent_) surface.FillRectangle(GetBounds());
            surface.SetColor({0, 0, 0});
            // The height 10.5 lies between two rows, so smoothing spreads the line over rows 10
            // and 11. With the widgets at y = 40 and y = 70, these are the screen rows 50, 51, 80
            // and 81.
            surface.DrawLineAntialiased({0, 10.5f}, {50, 10.5f});
        }
        bool HitTest(const C2DPoint& /*point*/) const override { return true; }
        bool IsTransparent() const override { return transparent_; }

    private:
        const bool transparent_;
    };
    Open({200, 100});
    auto* const text = Add<GUI::LightWidgets::CTextLightWidget>(false);
    text->drawer.SetBackgroundColor({0, 255, 0});
    text->drawer.SetColor({255, 0, 0});
    text->text.SetValue("HHHHHHHH");
    using CGraphicsWidget = GUI::LightWidgets::CGraphicsLightWidget;
    auto* const onGreen = Add<CGraphicsWidget>(std::make_unique<CLine>(false));
    auto* const onNothing = Add<CGraphicsWidget>(std::make_unique<CLine>(true));
    onGreen->SetPosition({0, 40});
    onNothing->SetPosition({0, 70});

    const C2DSize size = text->GetSize();
    ASSERT_FALSE(size.IsEmpty());
    std::vector<COLORREF> opaque;
    for (int x = 0; x < size.GetWidth(); ++x) opaque.push_back(At(x, size.GetHeight() / 2));
    // Makes sure that the sampled row crosses red letters. Otherwise the comparison below would
    // test the green background alone.
    EXPECT_TRUE(std::ranges::any_of(opaque, [](COLORREF color) { return GetRValue(color) > 200; }));
    // Taken at full opacity, as the reference for the half transparent line.
    const COLORREF line[]{At(20, 50), At(20, 51), At(20, 80), At(20, 81)};

    for (GUI::CLightWidget* widget :
         {static_cast<GUI::CLightWidget*>(text), static_cast<GUI::CLightWidget*>(onGreen),
          static_cast<GUI::CLightWidget*>(onNothing)}) {
        widget->SetOpacity(0.5f);
    }
    // The colour expected at half opacity on white: a level of 0 becomes 127, and 255 stays 255.
    const auto halve = [](COLORREF color) {
        const auto mix = [](int level) { return (level + 255) / 2; };
        return RGB(mix(GetRValue(color)), mix(GetGValue(color)), mix(GetBValue(color)));
    };
    for (int x = 0; x < size.GetWidth(); ++x) {
        EXPECT_PRED2(AreClose, At(x, size.GetHeight() / 2), halve(opaque[x])) << x;
    }
    EXPECT_PRED2(AreClose, At(20, 45), halve(RGB(0, 255, 0)));
    // Above the line, the transparent widget must leave the white root unchanged.
    EXPECT_EQ(At(20, 75), RGB(255, 255, 255));
    EXPECT_PRED2(AreClose, At(20, 50), halve(line[0]));
    EXPECT_PRED2(AreClose, At(20, 51), halve(line[1]));
    EXPECT_PRED2(AreClose, At(20, 80), halve(line[2]));
    EXPECT_PRED2(AreClose, At(20, 81), halve(line[3]));
}

TEST_F(LightWidgetTest, OnlyInvalidAreasArePaintedAgain) {
    Open({200, 200});
    auto* const below = Add<CColoredLight>(CColor(0, 0, 255), C2DRectangle(20, 20, 60, 60));
    auto* const above = Add<CColoredLight>(CColor(0, 255, 0), C2DRectangle(50, 10, 100, 80));
    // Paints what is still invalid and then takes the areas that the root had to draw, leaving an
    // empty list for the next step.
    const auto takeDrawn = [&] {
        HandleMessages();
        return std::exchange(root_->graphics.drawn, {});
    };
    takeDrawn();

    below->Invalidate();  // except for the columns that `above` covers
    // `below` spans the columns 20 to 79, and the opaque `above` covers those from 50 on. This
    // leaves a width of 30.
    EXPECT_EQ(takeDrawn(), std::vector{C2DRectangle(20, 20, 30, 60)});
    // In the root this is (60, 30, 5, 5), which lies entirely under `above`, so nothing needs
    // painting.
    below->InvalidateRect({40, 10, 5, 5});
    EXPECT_EQ(takeDrawn(), std::vector<C2DRectangle>());
    // A translucent widget hides nothing, so the areas below it must be painted from now on.
    above->SetOpacity(0.9f);
    takeDrawn();
    below->InvalidateRect({40, 10, 1000, 5});  // clipped to the parent
    // The area starts at 20 + 40 = 60, and the root ends at 200, so 140 of the 1000 columns
    // remain.
    EXPECT_EQ(takeDrawn(), std::vector{C2DRectangle(60, 30, 140, 5)});

    // A widget that shrinks or moves is erased at its old place.
    above->SetOpacity(1);
    above->SetSize({10, 80});
    EXPECT_EQ(At(140, 50), RGB(255, 255, 255));
    EXPECT_EQ(At(70, 50), RGB(0, 0, 255));
    // Moves by a distance, not to a position: the columns 50 to 59 become 110 to 119.
    above->Move({60, 0});
    EXPECT_EQ(At(55, 50), RGB(0, 0, 255));
    EXPECT_EQ(At(115, 50), RGB(0, 255, 0));
    above->Show(false);
    EXPECT_EQ(At(115, 50), RGB(255, 255, 255));
    delete below;
    EXPECT_EQ(At(55, 50), RGB(255, 255, 255));
}

TEST_F(LightWidgetTest, HundredsOfWidgetsMayChangeAtOnce) {
    Open({200, 200});
    std::vector<CColoredLight*> widgets;
    // A grid of 20 by 20 cells of 10 pixels. The widgets are 9 pixels wide and high, so gaps
    // separate them and their invalid areas do not form one rectangle.
    for (int i = 0; i < 400; ++i) {
        widgets.push_back(
            Add<CColoredLight>(CColor(0, 0, 255), C2DRectangle(i % 20 * 10, i / 20 * 10, 9, 9)));
    }
    HandleMessages();
    for (CColoredLight* const widget : widgets) {
        widget->graphics.SetColor({0, 255, 0});
        widget->Invalidate();
    }
    for (int i = 0; i < 400; i += 7) {
        // Reads the last pixel of a widget. Number 21 is at (10, 10), so its pixel is (18, 18).
        EXPECT_EQ(At(i % 20 * 10 + 8, i / 20 * 10 + 8), RGB(0, 255, 0)) << i;
    }
}

TEST_F(LightWidgetTest, BuffersAreDrawnOnceAndNeverOutdated) {
    Open({100, 100});
    auto* const group = Add<CColoredLight>(CColor(0, 0, 255), C2DRectangle(0, 0, 50, 50));
    CColoredLight child({255, 0, 0}, {10, 10, 10, 10});
    group->AddChild(&child, Core::kBorrowed);

    // Without a buffer, a translucent group draws only the invalidated part into its picture. Such
    // a picture must not become the buffer.
    group->SetOpacity(0.5f);
    HandleMessages();
    group->InvalidateRect({0, 0, 5, 5});
    HandleMessages();
    group->SetBuffered(true);
    group->SetOpacity(1);
    // (40, 40) lies outside the small area painted last. It would be wrong if that partial picture
    // had become the buffer.
    EXPECT_EQ(At(40, 40), RGB(0, 0, 255));

    group->graphics.drawn.clear();
    // The whole root is painted again, but the group must come from its buffer without being
    // drawn.
    root_->Invalidate();
    HandleMessages();
    EXPECT_TRUE(group->graphics.drawn.empty());

    // Changes in a hidden window are visible when it appears again.
    for (const bool changesChild : {true, false}) {
        ShowWindow(window_.GetHandle(), SW_HIDE);
        if (changesChild) {
            // Nothing is painted while the window is hidden, yet the buffer must become outdated.
            // The child moves from (10, 10) to (30, 30), so (15, 15) turns blue and (35, 35) red.
            // In the second pass it is removed, and both are blue.
            child.SetPosition({30, 30});
        } else {
            group->RemoveChild(&child);
        }
        HandleMessages();
        ShowWindow(window_.GetHandle(), SW_SHOWNORMAL);
        EXPECT_EQ(At(15, 15), RGB(0, 0, 255)) << changesChild;
        EXPECT_EQ(At(35, 35), changesChild ? RGB(255, 0, 0) : RGB(0, 0, 255)) << changesChild;
    }
}

TEST_F(LightWidgetTest, NoWidgetIsTooLargeToBePainted) {
    const auto getMemory = [] {
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        // This is the highest use so far, which does not fall again. The difference therefore also
        // shows memory that was released in the meantime.
        return usage.ru_maxrss;  // in KB
    };
    Open({100, 100});
    const long memory = getMemory();
    const std::clock_t start = std::clock();
    // The width is the largest `int`. A buffer for the whole widget would have more than 21
    // billion pixels, so the time and memory limits below hold only if the picture is restricted
    // to what is visible.
    auto* const huge = Add<CColoredLight>(CColor(0, 0, 255), C2DRectangle(0, 0, 2147483647, 10));
    huge->SetOpacity(0.5f);
    huge->SetBuffered(true);
    HandleMessages();
    huge->SetBuffered(false);
    EXPECT_EQ(At(5, 20), RGB(255, 255, 255));
    EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC);
    EXPECT_LT(getMemory() - memory, 100'000);
    // The right edge is now exactly at 0, so the widget is just outside the root. A calculation
    // that overflows could still paint it.
    huge->SetPosition({-2147483647, 0});
    EXPECT_EQ(At(5, 5), RGB(255, 255, 255));
}

TEST_F(LightWidgetTest, ClosingAHostReleasesAllResources) {
    const auto open = [this] {
        Open({100, 100});
        auto* const text = Add<GUI::LightWidgets::CTextLightWidget>(true);
        text->text.SetValue("text");
        text->SetOpacity(0.5f);
        Add<GUI::LightWidgets::CBitmapLightWidget>()->SetSize({20, 20});
        auto* const area = Add<GUI::LightWidgets::CGraphicsLightWidget>(
            std::make_unique<Graphics::CColorDrawer>(CColor(0, 0, 255), true));
        area->SetSize({20, 20});
        area->SetBuffered(true);
        // Reading the pixel makes sure that the widgets have been painted, and their resources
        // created, before the host is closed.
        EXPECT_EQ(At(10, 10), RGB(0, 0, 255));
        host_.reset();
        HandleMessages();
    };
    open();  // creates shared objects, which remain
    // Counted after the first round, so the shared objects are included. A single object left
    // behind per round would add 100 to the second count.
    const Platform::CObjectCounts counts = Platform::CountObjects();
    for (int i = 0; i < 100; ++i) open();
    EXPECT_EQ(Platform::CountObjects(), counts);
}
