/*
 * Checks the small box in which a user types an exact value for a widget. A test shows a widget,
 * opens the box with a double click or the E key, types, and then reads the title of the focused
 * dialog, the parameter and its capture state. Typed text reaches the parameter at once, so
 * Return, Escape or a click elsewhere only close the box. The parameter has to stay captured while
 * the box is open and be released when it closes. The last case drives a real X server instead of
 * simulated input.
 */
#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/widgets/ImageParamKnob.h"
#include "datamodel/widgets/ScratchPad.h"
#include "datamodel/widgets/TextWidgets.h"
#include "platform/windowing/Input.h"
#include "tests/XServer.h"
#include "tests/datamodel/widgets/WidgetsTest.h"

#include <cstring>

#include <X11/keysym.h>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::GUIWidgets;

// The knob takes the size of one frame, 20 by 20 pixels, so at {50, 50} it contains the point (60,
// 65) that several tests click.
class FineEdit : public CWidgetsTest {
protected:
    FineEdit() {
        for (int state = 0; state < PushableWidget::kStatesCount; ++state) {
            knob_->GetGraphics()->SetImage(state, *MakeStrip({20, 20}, {0xFFFFFF, 0}), nullptr);
        }
        knob_->GetGraphics()->FitSizeToImages();
    }

    static void DoubleClick(int x, int y) {
        // The jump of the clock keeps the first click from pairing with a click of an earlier
        // call.
        SetClockForward(10'000);
        Click(x, y);
        Click(x, y);
    }
    /// Returns the title of the dialog that has the focus, or "" if there is none.
    std::string GetDialog() const {
        // The opening or closing of the box may still wait in the message queue, so the queue is
        // emptied before the active window is read.
        HandleMessages();
        const HWND window = GetActiveWindow();
        if (!window || window == window_.GetHandle()) return "";
        return GUI::GetWindowTextString(window).GetString();
    }
    static void Return() {
        Key(VK_RETURN, true);
        Key(VK_RETURN, false);
    }

    // With this many decimals, an exact comparison reveals a box that writes its rounded text back
    // when it closes.
    CTestParam param_{Objects::kContinuous, 10.0, 2.123456789};
    CTestParam other_{Objects::kInteger, 60.0, 7.0};
    // A pointer, so that a test can destroy the knob while the box is open. As the last member it
    // is destroyed before the parameters it may be connected to.
    std::unique_ptr<CGUIImageParamKnob> knob_ = std::make_unique<CGUIImageParamKnob>(param_);
};

TEST_F(FineEdit, WritesWhatIsTypedAndNothingElse) {
    CParamScratchPad elsewhere(param_, param_, param_);
    elsewhere.SetSize({20, 20});
    Show(elsewhere);
    Show(*knob_, {50, 50});
    DoubleClick(60, 65);
    ASSERT_EQ(GetDialog(), "Test");
    // The box opens 12 pixels left of the click and 10 above it: 60 - 12 = 48 and 65 - 10 = 55.
    EXPECT_EQ(GUI::GetWindowRectangle(GetActiveWindow()).GetPosition(), Core::C2DPoint(48, 55));
    EXPECT_NE(GetFocus(), GetActiveWindow());
    EXPECT_TRUE(param_.IsCaptured());
    Step(1'000);
    EXPECT_EQ(GetDialog(), "Test");

    Click(5, 5);
    EXPECT_EQ(GetDialog(), "");
    EXPECT_TRUE(elsewhere.HasFocus());
    EXPECT_EQ(param_.GetValue(), 2.123456789);
    EXPECT_FALSE(param_.IsCaptured());

    DoubleClick(60, 65);
    Type("7.5");
    Return();
    EXPECT_EQ(GetDialog(), "");
    EXPECT_EQ(param_.GetValue(), 7.5);
    EXPECT_FALSE(param_.IsCaptured());

    knob_->SetFocus(true);
    Type("e");
    // Without a click, the corner of the knob at (50, 50) is the starting point: 50 - 12 = 38 and
    // 50 - 10 = 40.
    EXPECT_EQ(GUI::GetWindowRectangle(GetActiveWindow()).GetPosition(), Core::C2DPoint(38, 40));
    Type("3");
    // Escape closes the box on the key-down and does not take back the 3, which was written as it
    // was typed.
    Key(VK_ESCAPE, true);
    EXPECT_EQ(GetDialog(), "");
    EXPECT_EQ(param_.GetValue(), 3.0);
    Key(VK_ESCAPE, false);

    DoubleClick(60, 65);
    ASSERT_EQ(GetDialog(), "Test");
    knob_.reset();
    EXPECT_EQ(GetDialog(), "");
    EXPECT_FALSE(param_.IsCaptured());
    const std::string gestures = param_.GetGestures();
    // The string holds two counts, as in "4/4". The comparison works while the first count has one
    // digit.
    EXPECT_EQ(gestures.substr(0, 1), gestures.substr(2)) << gestures;
}

TEST_F(FineEdit, StaysOnTheScreen) {
    Show(*knob_, {180, 0});
    DoubleClick(190, 5);
    ASSERT_EQ(GetDialog(), "Test");
    // From the click, the corner would be (178, -5). The box is 75 wide and is moved left to end
    // at 200, and down to row 0.
    EXPECT_EQ(GUI::GetWindowRectangle(GetActiveWindow()), Core::C2DRectangle(125, 0, 75, 23));
}

TEST_F(FineEdit, FollowsItsWidgetToAnotherParameter) {
    Show(*knob_, {50, 50});
    other_.GetInfo().SetName("Other");
    DoubleClick(60, 65);
    // The open box moves to the new parameter: the gesture on the old one ends, and one on the new
    // one begins.
    knob_->GetControl().Connect(other_);
    EXPECT_EQ(GetDialog(), "Other");
    EXPECT_EQ(param_.GetGestures().substr(0, 1), param_.GetGestures().substr(2));
    EXPECT_TRUE(other_.IsCaptured());
    Type("8");
    Return();
    EXPECT_EQ(other_.GetValue(), 8.0);
    EXPECT_EQ(param_.GetValue(), 2.123456789);
    EXPECT_FALSE(other_.IsCaptured());
}

/// The dialog ends the gesture while the mouse button is still down.
TEST_F(FineEdit, LeavesNoChangeOutsideAGesture) {
    int changesOutside = 0;
    // Runs at each change of the value and counts those that happen while the parameter is not
    // captured.
    Core::CFunctionCommand check([&] { changesOutside += !param_.IsCaptured(); });
    param_.GetValueChangedEventProvider().AddListener(check);
    Show(*knob_, {50, 50});
    knob_->SetFocus(true);
    Press(60, 65);
    Type("E");
    ASSERT_EQ(GetDialog(), "Test");
    Type("5");
    Return();
    // The button is still down, so the drag goes on after the box has closed and needs a gesture
    // of its own.
    MoveTo(60, 30);
    EXPECT_NE(param_.GetValue(), 5.0);
    knob_->SetFocus(true);
    Type("E");
    // This release ends the drag but not the gesture of the box, which still has to cover the 7.
    Release();
    Type("7");
    Return();
    EXPECT_EQ(param_.GetValue(), 7.0);
    knob_->SetFocus(true);
    Type("d");
    EXPECT_EQ(param_.GetValue(), 0.0);
    EXPECT_EQ(changesOutside, 0);
    EXPECT_FALSE(param_.IsCaptured());
    // The listener is a local object and the parameter outlives it, so it must be removed here.
    param_.GetValueChangedEventProvider().RemoveListener(&check);
}

TEST_F(FineEdit, ChangesZOfAPad) {
    CTestParam x(Objects::kContinuous, 1.0, 0.5);
    CParamScratchPad pad(x, x, param_);
    pad.SetSize({100, 60});
    Show(pad, {10, 20});
    pad.SetFocus(true);
    Type("E");
    ASSERT_EQ(GetDialog(), "Test");
    // The middle of the pad is (10 + 50, 20 + 30) = (60, 50), and the box has the usual distance
    // of 12 and 10 from it.
    EXPECT_EQ(GUI::GetWindowRectangle(GetActiveWindow()).GetPosition(), Core::C2DPoint(48, 40));
    Type("4");
    Return();
    EXPECT_EQ(param_.GetValue(), 4.0);
    EXPECT_EQ(x.GetValue(), 0.5);

    pad.GetAxes().z.control.SetEnabled(false);
    pad.SetFocus(true);
    Type("e");
    EXPECT_EQ(GetDialog(), "");
    // Enabled again, so that only DisableFineEdit can be the reason why no box opens below.
    pad.GetAxes().z.control.SetEnabled(true);
    pad.DisableFineEdit();
    DoubleClick(30, 30);
    Type("e");
    EXPECT_EQ(GetDialog(), "");
}

TEST_F(FineEdit, OpensOverAText) {
    Objects::CCaptureString string;
    string.GetInfo().SetName("Title");
    string.GetInfo().SetDefaultText("New");
    string.SetValue("Old text");
    auto viewer = std::make_unique<CGUIStringEditableViewer>(string);
    Show(*viewer, {50, 50});
    for (const char* const text : {"First", "Second"}) {
        // The second half of a double click does not change the selection in the box.
        DoubleClick(60, 55);
        ASSERT_EQ(GetDialog(), "Title");
        Type(text);
        EXPECT_STREQ(string.GetValue(), text);
        EXPECT_TRUE(string.IsCaptured());
        Return();
    }
    EXPECT_EQ(GetDialog(), "");
    EXPECT_FALSE(string.IsCaptured());
    Click(60, 55);
    Step(500);
    // After the pause this is a separate click, which removes the selection. The plus sign is then
    // added to "Second", giving 6 + 1 characters, instead of replacing it.
    Click(60, 55);
    Type("+");
    EXPECT_EQ(std::strlen(string.GetValue()), 7U);
    Return();

    Press(60, 55, MK_RBUTTON);
    EXPECT_STREQ(string.GetValue(), "New");
    EXPECT_FALSE(string.IsCaptured());
    Release(MK_RBUTTON);

    // An empty text can also be clicked.
    string.SetValue("");
    for (const bool singleLine : {true, false}) {
        viewer->GetGraphics()->SetTextFormat({.singleLine = singleLine});
        EXPECT_EQ(viewer->GetSize().GetWidth(), viewer->GetSize().GetHeight());
        DoubleClick(60, 55);
        ASSERT_EQ(GetDialog(), "Title");
        Return();
    }

    DoubleClick(60, 55);
    ASSERT_EQ(GetDialog(), "Title");
    viewer.reset();
    EXPECT_EQ(GetDialog(), "");
    EXPECT_FALSE(string.IsCaptured());
}

TEST_F(FineEdit, StaysOpenWhileAnXServerMovesTheFocus) {
    const CXServer server;
    ASSERT_NE(server.user, nullptr);
    ASSERT_TRUE(Platform::ShowOnDisplay());
    Show(*knob_, {50, 50});
    const auto getFocus = [&server] {
        ::Window focus;
        int revert;
        XGetInputFocus(server.user, &focus, &revert);
        return focus;
    };
    // None and PointerRoot are the special values 0 and 1, so a larger number is a real window.
    ASSERT_TRUE(RunUntil([&] { return getFocus() > PointerRoot; }));
    const ::Window host = getFocus();
    XTestFakeMotionEvent(server.user, 0, 60, 60, 0);
    // Two presses and releases without a delay make a double click.
    for (const Bool down : {True, False, True, False}) {
        XTestFakeButtonEvent(server.user, 1, down, 0);
    }
    XFlush(server.user);
    ASSERT_TRUE(RunUntil([&] { return getFocus() > PointerRoot && getFocus() != host; }));
    for (const KeySym key : {XK_9, XK_Return}) server.Type(XKeysymToKeycode(server.user, key));
    EXPECT_TRUE(RunUntil([&] { return param_.GetValue() == 9.0 && getFocus() == host; }));

    // Some window managers take the focus away once more, for a moment.
    EXPECT_TRUE(RunUntil([&] { return knob_->HasFocus(); }));
    // Takes the X focus from the host window and then gives it back; the knob has to lose its own
    // focus and regain it without a click.
    XSetInputFocus(server.user, PointerRoot, RevertToNone, CurrentTime);
    XFlush(server.user);
    EXPECT_TRUE(RunUntil([&] { return !knob_->HasFocus(); }));
    XSetInputFocus(server.user, host, RevertToParent, CurrentTime);
    XFlush(server.user);
    EXPECT_TRUE(RunUntil([&] { return knob_->HasFocus(); }));
}
