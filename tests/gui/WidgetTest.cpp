/*
 * Checks native widgets from input to lifetime: mouse capture, clicks, keys, focus, timers,
 * commands, stacking order and settings that outlast a window. The fixture puts a logging widget
 * at (10, 20) in a host at the origin, so a pointer at (15, 30) is logged as "5 10". TakeLog
 * empties the log, so a comparison covers just the events since the previous call. Several tests
 * destroy a widget or its window inside a callback, where the code that made the call must cope
 * with it. The last test takes its input from an X server instead.
 */
#include "core/Command.h"
#include "core/Listener.h"
#include "tests/XServer.h"
#include "tests/gui/TestWidgets.h"

#include <iterator>

#include <X11/keysym.h>

using namespace Orvel;
using Core::C2DPoint;
using Core::C2DRectangle;
using Core::C2DSize;

namespace {

// The widget is its own mouse and keyboard target, so that its events go to the log it inherits.
class CLoggingWidget : public CColoredWidget, public CEventLog {
public:
    explicit CLoggingWidget(const C2DRectangle& place) : CColoredWidget({0, 0, 255}, place) {}

protected:
    GUI::IMouseTarget& GetMouseTarget() override { return *this; }
    GUI::IKeyboardTarget& GetKeyboardTarget() override { return *this; }
};

class WidgetTest : public CDesktopTest {
protected:
    WidgetTest() { widget_->CreateInWidget(host_.GetWidget()); }

    const CHostWindow host_;
    // A pointer, so that tests can delete the widget in the middle of a callback. It is declared
    // after the host and therefore destroyed before it.
    std::unique_ptr<CLoggingWidget> widget_ =
        std::make_unique<CLoggingWidget>(C2DRectangle(10, 20, 50, 50));
};

}  // namespace

TEST_F(WidgetTest, MouseIsCapturedWhileAButtonIsDown) {
    MoveTo(15, 30);
    MoveTo(16, 30);
    EXPECT_TRUE(widget_->IsMouseOver());
    EXPECT_EQ(widget_->TakeLog(), (Log{"enter 5 10", "move 5 10", "move 6 10"}));
    Platform::PressButton(MK_LBUTTON);
    HandleMessages();
    // Far outside the widget. The events still arrive because of the capture, with coordinates
    // counted from the widget: 150 - 10 = 140 and 150 - 20 = 130.
    MoveTo(150, 150);
    Platform::PressButton(MK_RBUTTON);
    // The left button goes up while the right one is down. The capture has to last until the last
    // button is released.
    Platform::ReleaseButton(MK_LBUTTON);
    HandleMessages();
    EXPECT_EQ(GetCapture(), widget_->GetHandle());
    Platform::ReleaseButton(MK_RBUTTON);
    HandleMessages();
    EXPECT_EQ(GetCapture(), nullptr);
    // The clicks count although the pointer is outside, because both presses belong to the
    // captured widget. The leave line is held back until the capture ends.
    EXPECT_EQ(widget_->TakeLog(), (Log{"down 6 10", "focus", "move 140 130", "drag 140 130",
                                       "right down 140 130", "up 140 130", "click 140 130",
                                       "right up 140 130", "right click 140 130", "leave"}));
    EXPECT_FALSE(widget_->IsMouseOver());

    // A mouse button that was pressed outside the widget causes no click.
    Platform::PressButton(MK_LBUTTON);
    MoveTo(15, 30);
    Platform::ReleaseButton(MK_LBUTTON);
    // The middle button has no lines of its own in the log, but a move while it is down still
    // counts as a drag.
    Platform::PressButton(MK_MBUTTON);
    HandleMessages();
    MoveTo(16, 30);
    Platform::ReleaseButton(MK_MBUTTON);
    Platform::TurnWheel(-240);
    HandleMessages();
    EXPECT_EQ(widget_->TakeLog(),
              (Log{"enter 5 10", "move 5 10", "up 5 10", "move 6 10", "drag 6 10", "wheel -2"}));
}

TEST_F(WidgetTest, MayMoveWithThePointerThatDragsIt) {
    MoveTo(15, 30);
    Platform::PressButton(MK_LBUTTON);
    HandleMessages();
    for (const int distance : {1, 2, 3}) {
        // Drops what the press or the last change of position has logged.
        widget_->TakeLog();
        MoveTo(15 + distance, 30);
        EXPECT_EQ(widget_->TakeLog(), (Log{"move 6 10", "drag 6 10"}));
        // The widget follows after the pointer has moved. In the second round it is at x = 11 and
        // the pointer at 17, so the distance is again 6.
        widget_->SetPosition({10 + distance, 20});
    }
    Platform::ReleaseButton(MK_LBUTTON);
}

TEST_F(WidgetTest, AButtonDownThatOpensAMenuDoesNotCaptureTheMouse) {
    // The menu opens inside the button-down handler and takes the button-up. If the widget
    // captured the mouse after the handler, no release would come to end the capture.
    widget_->onDown = [&] { ShowMenuThatGetsTheButtonUp(*widget_); };
    MoveTo(15, 30);
    Platform::PressButton(MK_LBUTTON);
    HandleMessages();
    EXPECT_EQ(GetCapture(), nullptr);
    // The up line comes without a click, and the widget is entered anew once the menu has closed.
    EXPECT_EQ(widget_->TakeLog(), (Log{"enter 5 10", "move 5 10", "down 5 10", "leave", "focus",
                                       "up 5 10", "enter 5 10", "move 5 10"}));
    MoveTo(16, 30);
    EXPECT_EQ(widget_->TakeLog(), Log{"move 6 10"});
}

TEST_F(WidgetTest, SendsKeysThatItDoesNotAcceptToItsParent) {
    CLoggingWidget child({0, 0, 10, 10});
    child.CreateInWidget(*widget_);
    child.SetFocus(true);
    // Drops the line about the focus that the child has just received.
    child.TakeLog();
    Type("a");
    // The key number is the same for both letters of this test; only the character line tells them
    // apart.
    EXPECT_EQ(child.TakeLog(), (Log{"key 15", "char a", "key up 15"}));
    child.acceptsKeys = false;
    Type("b");
    EXPECT_EQ(child.TakeLog(), Log());
    // The whole sequence moves to the parent, including the character and the key-up.
    EXPECT_EQ(widget_->TakeLog(), (Log{"key 15", "char b", "key up 15"}));
}

TEST_F(WidgetTest, LosesTheMouseWhenItsWindowIsDestroyed) {
    MoveTo(15, 30);
    Platform::PressButton(MK_LBUTTON);
    HandleMessages();
    // The button is still down here, and its release comes while there is no window. The next
    // window must start without a capture or a drag left over.
    widget_->Destroy();
    EXPECT_FALSE(widget_->IsMouseOver());
    Platform::ReleaseButton(MK_LBUTTON);
    HandleMessages();
    widget_->CreateInWidget(host_.GetWidget());
    widget_->TakeLog();
    MoveTo(16, 30);
    EXPECT_EQ(widget_->TakeLog(), (Log{"enter 6 10", "move 6 10"}));
}

TEST_F(WidgetTest, MayBeDeletedByItsOwnClickTimerAndCommand) {
    // Refers to the fixture's pointer and not to a widget, so the same command also deletes the
    // widgets that reopen creates later.
    struct CDeleter {
        void Delete() { widget.reset(); }
        std::unique_ptr<CLoggingWidget>& widget;
    } deleter{widget_};
    Core::TCommand<CDeleter> command(&deleter, &CDeleter::Delete);
    const auto reopen = [this] {
        widget_ = std::make_unique<CLoggingWidget>(C2DRectangle(10, 20, 50, 50));
        widget_->CreateInWidget(host_.GetWidget());
    };

    // In this test the widget is gone when its callback returns. The code that called it must not
    // use the widget afterwards.
    widget_->onClick = [&] { deleter.Delete(); };
    Click(15, 30);
    EXPECT_FALSE(widget_);

    reopen();
    widget_->GetTimerProvider().StartTimer(10, &command);
    Step(10);
    EXPECT_FALSE(widget_);

    reopen();
    // Borrowed, because the command is a local variable that is used again below.
    widget_->GetThreadInvoker().InvokeAsync(&command, Core::kBorrowed);
    HandleMessages();
    EXPECT_FALSE(widget_);

    reopen();
    // Called on the thread of the window itself. The command has to run before the call returns,
    // since no messages are handled in between.
    EXPECT_TRUE(widget_->GetThreadInvoker().InvokeSync(&command, Core::kBorrowed));
    EXPECT_FALSE(widget_);

    reopen();
    widget_->GetVisibilityChangedEventProvider().AddListener(command);
    // The listener deletes the widget while Show is still running.
    widget_->Show(false);
    EXPECT_FALSE(widget_);
}

TEST_F(WidgetTest, TimersOutliveTheWindow) {
    struct CCounter {
        void Count() { ++count; }
        int count = 0;
    } counter;
    // From here on the raw pointer is the owner, until StopTimer takes it over below.
    Core::ICommand* command = Core::MakeCommand(&counter, &CCounter::Count).release();
    widget_->Destroy();
    widget_->GetTimerProvider().StartTimer(100, command);
    // Starting the same command again changes its interval from 100 to 10.
    widget_->GetTimerProvider().StartTimer(10, command);
    Step(100);
    // The timers are remembered without a window but do not fire. The time that passes here is not
    // made up for later.
    EXPECT_EQ(counter.count, 0);
    widget_->CreateInWidget(host_.GetWidget());
    for (int i = 0; i < 5; ++i) Step(10);
    EXPECT_EQ(counter.count, 5);
    // With true, the command is deleted and the caller's pointer is set to null.
    widget_->GetTimerProvider().StopTimer(command, true);
    EXPECT_EQ(command, nullptr);
    // Long enough for the first interval of 100, so a timer left over from it would show up here.
    Step(100);
    EXPECT_EQ(counter.count, 5);
}

TEST_F(WidgetTest, KeepsItsSettingsForTheNextWindow) {
    CColoredWidget widget({0, 0, 0}, {3, 4, 20, 30});
    widget.Show(false);
    widget.SetEnabled(false);
    EXPECT_EQ(widget.GetSize(), C2DSize(20, 30));
    // The graphics follow the size of the widget even before there is a window.
    EXPECT_EQ(widget.graphics.GetSize(), C2DSize(20, 30));
    widget.CreateInWidget(*widget_);
    EXPECT_FALSE(IsWindowVisible(widget.GetHandle()) || IsWindowEnabled(widget.GetHandle()));
    EXPECT_EQ(widget.GetPositionInParent(), C2DPoint(3, 4));
    // The parent is at (10, 20) and the widget at (3, 4) inside it.
    EXPECT_EQ(widget.GetScreenPosition(), C2DPoint(13, 24));
    // The owner is the top-level window and not the direct parent.
    EXPECT_EQ(widget.GetOwnerWindowHandle(), host_.GetHandle());

    widget.Show(true);
    widget.SetEnabled(true);
    HandleMessages();
    EXPECT_TRUE(widget.IsVisible() && IsWindowEnabled(widget.GetHandle()));
    // Moves the window without the widget's methods. The widget must still take over the new
    // place, and keep it after Destroy.
    MoveWindow(widget.GetHandle(), 5, 6, 7, 8, TRUE);
    widget.Destroy();
    EXPECT_FALSE(widget.IsCreated() || widget.IsVisible());
    EXPECT_EQ(widget.GetPosition(), C2DPoint(5, 6));
    EXPECT_EQ(widget.graphics.GetSize(), C2DSize(7, 8));

    // The width is the largest int. The window ends up 32767 wide, and the bitmap buffer has to
    // cope with such a size.
    CColoredWidget huge({0, 0, 255}, {0, 0, 2147483647, 10});
    huge.SetBufferingMode(GUI::IWidget::kBitmapBuffer);
    huge.CreateInWidget(*widget_);
    EXPECT_EQ(huge.GetSize(), C2DSize(32767, 10));
    EXPECT_EQ(At(11, 21), RGB(0, 0, 255));

    // Was not given a size, so it must report empty areas both before and after it gets a window.
    GUI::CIsolationWidget unsized;
    EXPECT_EQ(unsized.GetClientArea(), C2DRectangle());
    unsized.CreateInWidget(*widget_);
    EXPECT_EQ(unsized.GetSize(), C2DSize());
}

TEST_F(WidgetTest, LetsTheMouseThroughWhileItIsInsensitive) {
    // Covers its parent completely, so the parent gets the mouse only if this widget lets it
    // through.
    CLoggingWidget above({0, 0, 50, 50});
    above.CreateInWidget(*widget_);
    EXPECT_TRUE(above.HitTest({1, 1}));
    above.SetMouseSensitive(false);
    EXPECT_FALSE(above.HitTest({1, 1}));
    MoveTo(15, 30);
    EXPECT_EQ(above.TakeLog(), Log());
    EXPECT_EQ(widget_->TakeLog(), (Log{"enter 5 10", "move 5 10"}));
}

TEST_F(WidgetTest, AdaptersAreDeletedWithTheirWindow) {
    auto host = std::make_unique<CHostWindow>();
    GUI::IWidget& adapter = host->GetWidget();
    // Asking twice must give the same adapter, not a second one for the same window.
    EXPECT_EQ(&host->GetWidget(), &adapter);
    EXPECT_EQ(GUI::GetWidgetFromHandle(nullptr), nullptr);

    // The window is destroyed while the adapter is handling another message.
    struct CDestroyer {
        void Destroy() { window.reset(); }
        void Count() { ++deleted; }
        // A reference to the local pointer, so the command can reset it. The adapter must not be
        // used after that.
        std::unique_ptr<CHostWindow>& window;
        int deleted = 0;
    } destroyer{host};
    Core::TCommand<CDestroyer> destroy(&destroyer, &CDestroyer::Destroy);
    Core::TCommand<CDestroyer> count(&destroyer, &CDestroyer::Count);
    adapter.GetDeleteEventProvider().AddListener(count);
    adapter.GetTimerProvider().StartTimer(10, &destroy);
    Step(10);
    EXPECT_FALSE(host);
    // The adapter must be deleted once, even though its own timer call was running when the window
    // went away.
    EXPECT_EQ(destroyer.deleted, 1);
}

TEST_F(WidgetTest, ChildrenAreListedFromTopToBottom) {
    CLoggingWidget first({0, 0, 10, 10});
    CLoggingWidget second({0, 0, 10, 10});
    // Made once and used for all the lists below, so MoveToBegin has to pick up later changes in
    // the order.
    const auto children = widget_->CreateChildrenIterator();
    const auto list = [&] {
        std::vector<GUI::IWidget*> widgets;
        for (children->MoveToBegin(); !children->IsAtEnd(); children->MoveNext()) {
            widgets.push_back(&children->GetCurrent());
        }
        return widgets;
    };
    EXPECT_TRUE(list().empty());
    first.CreateInWidget(*widget_);
    second.CreateInWidget(*widget_);
    // A new window is placed on top, so the widget created last is listed first.
    EXPECT_EQ(list(), (std::vector<GUI::IWidget*>{&second, &first}));
    first.BringToFront();
    EXPECT_EQ(list(), (std::vector<GUI::IWidget*>{&first, &second}));
    second.PlaceAbove(first);
    EXPECT_EQ(list(), (std::vector<GUI::IWidget*>{&second, &first}));
    children->MoveToLast();
    EXPECT_EQ(&children->GetCurrent(), &first);
    EXPECT_EQ(second.GetParentWidget(), widget_.get());
    // The list covers direct children, so a widget that moves into its sibling disappears from it.
    second.SetParentWidget(first);
    EXPECT_EQ(list(), (std::vector<GUI::IWidget*>{&first}));
}

TEST_F(WidgetTest, GetsTheFocusUnderTheMouseOnlyInTheActiveWindow) {
    widget_->SetAutoFocus(true);
    {
        // The newer host is now the active window. It covers only 50 x 50 pixels from (150, 150),
        // so the pointer does reach the widget.
        const CHostWindow other({150, 150, 200, 200});
        MoveTo(15, 30);
        EXPECT_FALSE(widget_->HasFocus());
    }
    // Makes the first host active again. The pointer then moves by one pixel, because the widget
    // takes the focus on a mouse event.
    SetFocus(host_.GetHandle());
    MoveTo(16, 30);
    EXPECT_TRUE(widget_->HasFocus());
    widget_->SetFocus(false);
    EXPECT_EQ(GetFocus(), nullptr);
}

TEST_F(WidgetTest, MayRefuseItsWindow) {
    class CRefusing : public CColoredWidget, GUI::CWidgetEventsTarget {
    public:
        // Passes the target of the base class on to the forwarding base, so that events not
        // overridden here are handled as usual. The qualified call matters: the plain one would
        // return this object, which would then forward to itself.
        CRefusing()
            : CColoredWidget({0, 0, 0}, {0, 0, 10, 10}),
              CWidgetEventsTarget(CColoredWidget::GetEventsTarget()) {}

        bool refuses = true;

    protected:
        GUI::IWidgetEventsTarget& GetEventsTarget() override { return *this; }

    private:
        // With false, the creation fails and the widget is left without a window. The same object
        // can try again later.
        bool OnCreate(const GUI::IWindowCreateEvent& event) override {
            EXPECT_EQ(event.GetCreateRect(), C2DRectangle(0, 0, 10, 10));
            return !refuses;
        }
    } widget;
    EXPECT_FALSE(widget.CreateInWidget(*widget_));
    EXPECT_FALSE(widget.IsCreated());
    widget.refuses = false;
    EXPECT_TRUE(widget.CreateInWidget(*widget_));
    EXPECT_TRUE(widget.IsCreated());
}

TEST_F(WidgetTest, DoesNotCaptureTheMouseWithoutAMouseTarget) {
    struct CCounter {
        void Count() { ++count; }
        int count = 0;
    } counter;
    CColoredWidget plain({0, 0, 0}, {0, 0, 10, 10});
    plain.CreateInWidget(*widget_);
    const Core::TListener<CCounter> listener(plain.GetEnableChangedEventProvider(), &counter,
                                             &CCounter::Count);
    MoveTo(15, 25);
    Platform::PressButton(MK_LBUTTON);
    HandleMessages();
    // A press gives the widget the focus even though it has no mouse target and does not capture
    // the mouse.
    EXPECT_TRUE(plain.HasFocus());
    EXPECT_EQ(GetCapture(), nullptr);
    Platform::ReleaseButton(MK_LBUTTON);

    plain.SetEnabled(false);
    HandleMessages();
    EXPECT_FALSE(IsWindowEnabled(plain.GetHandle()) || plain.HasFocus());
    // Enabled through the system and not through the widget. The widget must notice this too,
    // which makes two notifications with the one above.
    EnableWindow(plain.GetHandle(), TRUE);
    EXPECT_TRUE(plain.IsEnabled());
    EXPECT_EQ(counter.count, 2);
}

TEST_F(WidgetTest, GetsClicksAndKeysFromAnXServer) {
    const CXServer server;
    ASSERT_NE(server.user, nullptr);
    ASSERT_TRUE(Platform::ShowOnDisplay());
    // Lies beside the first widget, which ends at x = 60, so that the click and the key have
    // different receivers.
    CLoggingWidget other({100, 20, 50, 50});
    other.CreateInWidget(host_.GetWidget());
    HandleMessages();

    XTestFakeMotionEvent(server.user, 0, 15, 30, 0);
    XTestFakeButtonEvent(server.user, 1, True, 0);
    XTestFakeButtonEvent(server.user, 1, False, 0);
    // The requests wait in the client's buffer until they are flushed.
    XFlush(server.user);
    Log log;
    // Events from a server arrive at no fixed time, so the log is read repeatedly. TakeLog empties
    // the widget's log, so the lines are gathered in a list of the test's own.
    const auto receives = [&log](CLoggingWidget& widget, const char* event) {
        return RunUntil([&] {
            std::ranges::move(widget.TakeLog(), std::back_inserter(log));
            return std::ranges::count(log, event) > 0;
        });
    };
    EXPECT_TRUE(receives(*widget_, "click 5 10"));
    // The pointer did not move between press and release, so there must be no drag.
    EXPECT_EQ(std::ranges::count(log, "drag 5 10"), 0);

    // The pointer is still over the first widget. The key has to go to the widget with the focus
    // instead.
    other.SetFocus(true);
    // The server expects a key code, and which code stands for a letter depends on its keyboard
    // map.
    server.Type(XKeysymToKeycode(server.user, XK_a));
    EXPECT_TRUE(receives(other, "char a"));
}
