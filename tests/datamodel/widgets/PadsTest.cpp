/*
 * Drives two-dimensional pads with simulated mouse, wheel and key input and checks the parameters
 * behind them. The fixture gives each test three fresh parameters that start at 0.5 in a range up
 * to 1, so nothing carries over between tests. A test connects a pad to them, shows it, sends
 * input and reads back values and gesture counts. In a count such as "1/0", the first number is
 * the gestures begun and the second the gestures ended. Vertical parameters grow upwards, so a
 * smaller y coordinate gives a larger value.
 */
#include "core/FunctionCommand.h"
#include "datamodel/widgets/ImageParamJoystick.h"
#include "datamodel/widgets/MouseCoordinates.h"
#include "datamodel/widgets/XYZoomSelector.h"
#include "tests/datamodel/widgets/WidgetsTest.h"

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::GUIWidgets;

class Pads : public CWidgetsTest {
protected:
    CTestParam x_{Objects::kContinuous, 1.0, 0.5, 0.5};
    CTestParam y_{Objects::kContinuous, 1.0, 0.5, 0.5};
    CTestParam z_{Objects::kContinuous, 1.0, 0.5, 0.5};
};

TEST_F(Pads, EndTheirGesturesWhenTheFocusIsLost) {
    CParamScratchPad pad(x_, y_, z_);
    pad.SetSize({100, 100});
    Show(pad);
    MoveTo(50, 50);
    pad.SetFocus(true);

    Key(VK_RIGHT, true);
    Key(VK_RIGHT, true);
    Key(VK_RIGHT, true);
    // Each press of the arrow adds 0.025: 0.5 + 3 * 0.025 = 0.575. The key is not released, so its
    // gesture stays open.
    EXPECT_DOUBLE_EQ(x_.GetValue(), 0.575);
    Key(VK_PRIOR, true);
    EXPECT_DOUBLE_EQ(y_.GetValue(), 0.625);
    Type("+");
    HandleMessages();
    EXPECT_DOUBLE_EQ(z_.GetValue(), 0.525);
    EXPECT_EQ(z_.GetGestures(), "1/1");

    EXPECT_EQ(x_.GetGestures(), "1/0");
    // A key-up message goes to the window that has the focus at that time, so a pad that loses the
    // focus must end its open gestures itself, or the parameters would stay captured.
    pad.SetFocus(false);
    EXPECT_EQ(x_.GetGestures(), "1/1");
    EXPECT_EQ(y_.GetGestures(), "1/1");
}

TEST_F(Pads, DragTwoParametersAndTurnTheThird) {
    CParamScratchPad pad(x_, y_, z_);
    pad.SetSize({100, 100});
    Show(pad);

    Press(50, 50);
    MoveTo(60, 40);
    // Ten pixels change a value by 0.25, which is 0.025 for each pixel.
    EXPECT_DOUBLE_EQ(x_.GetValue(), 0.75);
    EXPECT_DOUBLE_EQ(y_.GetValue(), 0.75);
    pad.SetPosition({20, 20});  // must not count as a drag
    Key(VK_SHIFT, true);
    MoveTo(64, 40);
    // Shift makes the drag ten times finer: 4 pixels * 0.0025 = 0.01. The new position of the pad
    // adds nothing to this.
    EXPECT_DOUBLE_EQ(x_.GetValue(), 0.76);
    Key(VK_SHIFT, false);
    Wheel(-1);
    EXPECT_DOUBLE_EQ(z_.GetValue(), 0.475);
    Release();
    EXPECT_EQ(x_.GetGestures(), "1/1");
    EXPECT_EQ(z_.GetGestures(), "1/1");

    Press(50, 50, MK_RBUTTON);
    Release(MK_RBUTTON);
    for (const CTestParam* const param : {&x_, &y_, &z_}) EXPECT_EQ(param->GetValue(), 0.5);
    EXPECT_EQ(y_.GetGestures(), "2/2");

    // A click with Alt also resets the three parameters. Their gestures have all begun before the
    // first one ends.
    x_.SetValue(0.2);
    bool isWhole = false;
    // Runs at the moment when the gesture of x_ ends. By then z_ has begun its third gesture,
    // after the wheel and the right click, but has ended only two.
    Core::CFunctionCommand check([&] { isWhole = z_.IsCaptured() && z_.GetGestures() == "3/2"; });
    x_.GetEndCaptureEventProvider().AddListener(check);
    Key(VK_MENU, true);
    Press(50, 50);
    Release();
    Key(VK_MENU, false);
    EXPECT_TRUE(isWhole);
    EXPECT_EQ(x_.GetValue(), 0.5);
    EXPECT_EQ(z_.GetGestures(), "3/3");
    x_.GetEndCaptureEventProvider().RemoveListener(&check);
}

TEST_F(Pads, ShiftSlowsBothAxesEvenIfOneHasOnlyIntegers) {
    CTestParam x(Objects::kInteger, 10.0, 5.0);
    CParamScratchPad pad(x, y_, z_);
    pad.SetSize({100, 100});
    Show(pad);
    Key(VK_SHIFT, true);
    Press(50, 50);
    MoveTo(70, 30);
    Release();
    Key(VK_SHIFT, false);
    // 20 pixels with Shift are 0.05 of the range. For x this is 5 + 0.5 = 5.5, which becomes the
    // integer 6, while y_ goes to 0.55.
    EXPECT_EQ(x.GetValue(), 6.0);
    EXPECT_DOUBLE_EQ(y_.GetValue(), 0.55);
}

TEST_F(Pads, ADragAlongOneAxisDoesNotRoundTheOther) {
    CParamScratchPad pad(x_, y_, z_);
    // With three positions, 0.6 lies between two of them. A drag that also wrote y_ would move it
    // to a position, so the exact comparison below shows that the slip of one pixel is ignored.
    pad.GetAxes().y.control.SetPositionsCount(3);
    pad.SetSize({100, 100});
    Show(pad);
    y_.SetValue(0.6);
    Press(50, 50);
    MoveTo(60, 51);
    Release();
    EXPECT_DOUBLE_EQ(x_.GetValue(), 0.75);
    EXPECT_EQ(y_.GetValue(), 0.6);
}

TEST_F(Pads, ShowThePointerFromItsFirstMoveOn) {
    CGUIParamMouseCoordinates pad(x_, y_);
    pad.GetGraphics()->SetSize({101, 101});
    Show(pad, {50, 50});
    // This point lies outside the pad, whose corner is at (50, 50), so the values stay.
    MoveTo(20, 20);
    EXPECT_EQ(x_.GetValue(), 0.5);
    for (const int step : {25, 75}) {
        MoveTo(50 + step, 50 + step);
        // The pad is 101 pixels wide, so pixel 25 is 25 / 100 = 0.25 of the way and the last pixel
        // is exactly 1.
        EXPECT_DOUBLE_EQ(x_.GetValue(), step / 100.0);
        EXPECT_DOUBLE_EQ(y_.GetValue(), 1.0 - step / 100.0);
    }
}

TEST_F(Pads, TheThumbOfAJoystickFollowsThePointer) {
    CGUIImageParamJoystick joystick(x_, y_, z_);
    joystick.GetGraphics()->GetCatalog().SetAlphaImage(PushableWidget::kNormal,
                                                       *MakeStrip({20, 20}, {0xFF0000}), nullptr);
    for (const int state : {PushableWidget::kFocused, PushableWidget::kMouseOver}) {
        joystick.GetGraphics()->GetCatalog().SetAlphaImage(state, *MakeStrip({20, 20}, {0x0000FF}),
                                                           nullptr);
    }
    joystick.SetSize({100, 100});
    // The thumb is 20 pixels wide. Margins of half that size leave 80 pixels of travel, so at 0.5
    // the thumb starts at 0.5 * 80 = 40 and ends at 59.
    joystick.GetGraphics()->SetHMargin(10);
    joystick.GetGraphics()->SetVMargin(10);
    Show(joystick);

    EXPECT_FALSE(joystick.HitTest({39, 50}));
    EXPECT_TRUE(joystick.HitTest({40, 40}));
    EXPECT_TRUE(joystick.HitTest({59, 59}));
    EXPECT_FALSE(joystick.HitTest({50, 60}));

    Press(50, 50);
    MoveTo(58, 42);
    Release();
    // 8 of 80 pixels are 0.1. The thumb now starts at 0.6 * 80 = 48 from the left and (1 - 0.6) *
    // 80 = 32 from the top.
    EXPECT_DOUBLE_EQ(x_.GetValue(), 0.6);
    EXPECT_DOUBLE_EQ(y_.GetValue(), 0.6);
    EXPECT_TRUE(joystick.HitTest({48, 32}));
    EXPECT_FALSE(joystick.HitTest({47, 40}));
    EXPECT_EQ(At(48, 32), RGB(0, 0, 255));
    x_.SetValue(0.0);
    y_.SetValue(0.0);
    EXPECT_TRUE(joystick.HitTest({0, 80}));
}

TEST_F(Pads, ZoomIntoTheSelection) {
    CTestParam xZoom(Objects::kContinuous, 100.0, 1.0, 1.0);
    CTestParam yZoom(Objects::kContinuous, 100.0, 1.0, 1.0);
    CTestParam xOffset(Objects::kContinuous, 1.0, 0.5, 0.5);
    CTestParam yOffset(Objects::kContinuous, 1.0, 0.5, 0.5);
    CGUIXYZoomSelector selector(x_, y_, xZoom, yZoom, xOffset, yOffset);
    selector.SetSize({101, 101});
    Show(selector);

    MoveTo(50, 50);
    MoveTo(75, 75);
    EXPECT_EQ(x_.GetValue(), 0.75);
    EXPECT_EQ(y_.GetValue(), 0.25);

    // Selects to the left and beyond the corner, where the range of the parameters ends.
    Press(49, 49);
    MoveTo(-30, -30);
    Release();
    // The selection is cut off at pixel 0, so it covers the 50 pixels from 0 to 49, and the zoom
    // is 101 / 50 = 2.02.
    EXPECT_DOUBLE_EQ(xZoom.GetValue(), 101.0 / 50.0);
    EXPECT_DOUBLE_EQ(yZoom.GetValue(), 101.0 / 50.0);
    EXPECT_NEAR(xOffset.GetValue(), 0.005 / 1.02, 1e-9);
    EXPECT_NEAR(yOffset.GetValue(), 1.0 - 0.005 / 1.02, 1e-9);
    EXPECT_EQ(xZoom.GetGestures(), "1/1");
    EXPECT_EQ(yOffset.GetGestures(), "1/1");

    // The pointer slips during a click, and during a drag along one axis.
    selector.GetXAxis().axis.SetZoom(2.0);
    selector.GetYAxis().axis.SetZoom(2.0);
    Press(50, 50);
    MoveTo(51, 47);
    Release();
    EXPECT_EQ(xZoom.GetValue(), 2.0);
    EXPECT_EQ(yZoom.GetValue(), 2.0);
    Press(10, 50);
    MoveTo(59, 52);
    Release();
    // Pixels 10 to 59 are 50 pixels again, and the new zoom multiplies the old one. The 2 pixels
    // on the other axis are too few to select anything.
    EXPECT_DOUBLE_EQ(xZoom.GetValue(), 2.0 * 101.0 / 50.0);
    EXPECT_EQ(yZoom.GetValue(), 2.0);

    Press(20, 20, MK_RBUTTON);
    Release(MK_RBUTTON);
    EXPECT_EQ(xZoom.GetValue(), 1.0);
    EXPECT_EQ(yOffset.GetValue(), 0.5);

    // A pad of one pixel cannot zoom.
    Press(50, 50);
    selector.SetSize({1, 1});
    Release();
    EXPECT_EQ(xZoom.GetValue(), 1.0);
    // The five presses in this test gave five complete gestures, including the slipped click and
    // this one, which change no zoom.
    EXPECT_EQ(xZoom.GetGestures(), "5/5");
}
