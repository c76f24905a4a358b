/*
 * Sends mouse, wheel and key input to knobs, sliders, meters, buttons, switches and lists, and
 * checks the parameter, the pixels and the gestures that result. A test binds a parameter to a
 * widget, shows it at a place in the test window, and addresses it with window coordinates.
 * Gesture counts are compared as strings such as "2/2"; equal numbers mean that no gesture was
 * left open. Much of the input is awkward on purpose: the focus is lost, the widget is destroyed
 * or disabled, or another parameter is connected while a button or key is down.
 */
#include "core/FunctionCommand.h"
#include "datamodel/objects/EnumToText.h"
#include "datamodel/widgets/DropDownLists.h"
#include "datamodel/widgets/ImageParamKnob.h"
#include "datamodel/widgets/ImageParamMeters.h"
#include "datamodel/widgets/LinearParamSlider.h"
#include "datamodel/widgets/PushableWidgets.h"
#include "datamodel/widgets/TextWidgets.h"
#include "tests/datamodel/capture/Destroyer.h"
#include "tests/datamodel/objects/ListenerCount.h"
#include "tests/datamodel/widgets/WidgetsTest.h"

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::GUIWidgets;

namespace {

// These match the pixels read from the window. The strips are given as 0xRRGGBB, while RGB() puts
// red in the lowest byte, so the strip colour 0xFF0000 is read back as kRed.
constexpr COLORREF kRed = RGB(255, 0, 0);
constexpr COLORREF kGreen = RGB(0, 255, 0);
constexpr COLORREF kBlue = RGB(0, 0, 255);
constexpr COLORREF kYellow = RGB(255, 255, 0);

}  // namespace

TEST_F(CWidgetsTest, AKnobFollowsADragAndShowsItsFrame) {
    CTestParam param(Objects::kInteger, 4.0);
    CGUIImageParamKnob knob(param);
    const auto strip = MakeStrip({20, 20}, {0xFF0000, 0x00FF00, 0x0000FF, 0xFFFF00, 0xFFFFFF});
    for (int state = 0; state < 5; ++state) knob.GetGraphics()->SetImage(state, *strip, nullptr);
    // Five frames for the values 0 to 4, so each value has a colour of its own.
    knob.GetGraphics()->SetImagesCount(5);
    knob.GetGraphics()->FitSizeToImages();
    EXPECT_EQ(knob.GetSize(), Core::C2DSize(20, 20));
    Show(knob, {50, 50});
    EXPECT_EQ(At(60, 60), kRed);
    knob.SetSize({40, 40});
    // The knob now reaches down to row 90, but the frame ends at row 70. The second, green frame
    // of the strip must not show below it.
    EXPECT_NE(At(60, 80), kGreen) << "one frame only";

    const auto expect = [&](double value, COLORREF color) {
        EXPECT_EQ(param.GetValue(), value);
        EXPECT_EQ(At(60, 60), color);
    };
    Press(60, 60);
    MoveTo(60, 45);
    expect(1.0, kGreen);
    // One position takes 15 pixels: a way of 37 gives 2.47 and stays at 2, while 38 gives 2.53 and
    // goes to 3.
    MoveTo(60, 23);
    expect(2.0, kBlue);
    MoveTo(60, 22);
    expect(3.0, kYellow);
    Key(VK_SHIFT, true);
    MoveTo(60, 23);
    expect(2.0, kBlue);
    Key(VK_SHIFT, false);
    Release();
    EXPECT_EQ(param.GetGestures(), "1/1");
    MoveTo(60, 60);
    Wheel(-1);
    expect(1.0, kGreen);
    Press(60, 60, MK_RBUTTON);
    Release(MK_RBUTTON);
    expect(0.0, kRed);
    // The drag, the turn of the wheel and the reset with the right button are one gesture each.
    // Pressing Shift did not split the drag.
    EXPECT_EQ(param.GetGestures(), "3/3");
}

TEST_F(CWidgetsTest, OnlyADragToAnotherPositionChangesTheValue) {
    // The value lies between two of the 101 positions, which are 50 apart.
    CTestParam param(Objects::kContinuous, 5000.0, 60.0);
    CListenerCount writes(param.GetValueSetEventProvider());
    CGUIParamTextControl text(param, true);
    text.GetControl().SetPositionsCount(101);
    // 150 pixels for 100 steps make 1.5 pixels per position.
    text.SetPixelRange(150);
    Show(text, {50, 50});

    Press(55, 55);
    // One pixel is already 0.67 of a position, so rounding alone would not keep the value; such
    // small movements must not count as a drag.
    for (const auto& [x, y] : {std::pair(55, 54), {55, 56}, {58, 55}}) MoveTo(x, y);
    Release();
    EXPECT_EQ(writes(), 0) << "a click with a trembling hand";
    EXPECT_EQ(param.GetGestures(), "1/1");

    Press(55, 55);
    MoveTo(55, 25);
    // 30 pixels are 20 positions of 50 each. 60 + 1000 = 1060 goes to the nearest position, 1050.
    EXPECT_DOUBLE_EQ(param.GetValue(), 1050.0);
    MoveTo(55, 55);
    // Once a drag has begun, going back to its start gives the position nearest to 60, not 60
    // itself.
    EXPECT_EQ(param.GetValue(), 50.0) << "the position where the drag began";
    Release();

    param.SetValue(60.0);
    Key(VK_SHIFT, true);
    Press(55, 55);
    MoveTo(55, 35);
    // 20 of 150 pixels are 666.7, and Shift reduces that to a tenth, 66.7. The sum 126.7 becomes
    // 125, in steps of 5, a tenth of the normal distance.
    EXPECT_DOUBLE_EQ(param.GetValue(), 125.0);
    Key(VK_SHIFT, false);
    MoveTo(56, 34);
    Release();
    EXPECT_DOUBLE_EQ(param.GetValue(), 125.0) << "Shift was released before the button";

    // Now a position takes 15 pixels, so the 6 pixels below are only 0.4 of one. The value must
    // not even be rounded to a multiple of 50.
    text.SetPixelRange(1500);
    Press(55, 55);
    MoveTo(55, 49);
    Release();
    EXPECT_DOUBLE_EQ(param.GetValue(), 125.0) << "too short for another position";

    param.SetValue(4980.0);
    // 20 pixels add 1.33 positions, or 66.7, which would lead past the maximum.
    Press(55, 55);
    MoveTo(55, 35);
    Release();
    EXPECT_EQ(param.GetValue(), 5000.0) << "the last position";
    param.SetValue(60.0);
    text.GetControl().SetPositionsCount(1);
    Press(55, 55);
    MoveTo(55, 5);
    Release();
    EXPECT_EQ(param.GetValue(), 60.0) << "there is no other position";
}

TEST_F(CWidgetsTest, StepsReachEachWholeNumberOnACurvedScale) {
    CTestParam param(Objects::kInteger, 100.0);
    param.GetInfo().SetMin(1.0);
    param.SetValue(1.0);
    CTurnedParam turned(param, 100.0);
    turned.control.SetLogScale(true);
    // Near 1 on a logarithmic scale the whole numbers are far apart, and a step must still go from
    // one to the next without skipping or sticking.
    for (const double value : {2.0, 3.0}) {
        turned.MoveBySteps(1.0);
        EXPECT_EQ(param.GetValue(), value);
    }
    // Two steps are enough to get from 3 back to 1; the other three must stop at the minimum.
    for (int i = 0; i < 5; ++i) turned.MoveBySteps(-1.0);
    EXPECT_EQ(param.GetValue(), 1.0);
    turned.control.SetReversed(true);
    turned.MoveBySteps(-1.0);
    EXPECT_EQ(param.GetValue(), 2.0);

    turned.control.SetReversed(false);
    // The control now shows a quarter of the scale from 1 to 100, up to 100^(1/4) = 3.16. The
    // second step therefore finds no further whole number.
    turned.control.SetZoom(4.0);
    for (int i = 0; i < 2; ++i) turned.MoveBySteps(1.0);
    EXPECT_EQ(param.GetValue(), 3.0) << "the last number that the zoomed control shows";
    param.GetInfo().SetMin(0.0);
    param.SetValue(0.0);
    turned.MoveBySteps(1.0);
    EXPECT_EQ(param.GetValue(), 0.0) << "a logarithmic scale from 0 has no other positions";
}

TEST_F(CWidgetsTest, AKnobEndsEachGestureOnce) {
    CTestParam param(Objects::kContinuous, 1.0, 0.5);
    const auto picture = MakeStrip({20, 20}, {0xFF0000, 0x00FF00});
    // Gives a knob a picture for each state, and with it a size. Without one, a click at (10, 10)
    // would have nothing to hit.
    const auto dress = [&](CGUIImageParamKnob& knob) {
        for (int state = 0; state < 5; ++state) {
            knob.GetGraphics()->SetImage(state, *picture, nullptr);
        }
        knob.GetGraphics()->FitSizeToImages();
        knob.GetControl().SetPositionsCount(-1);
    };
    CGUIImageParamKnob knob(param);
    dress(knob);
    Show(knob);
    knob.SetFocus(true);

    // The wheel and Shift do not end the gesture of a drag.
    Press(10, 10);
    // The wheel has a gesture of its own when used alone. During a drag it has to join the open
    // one, so the count stays at one.
    Wheel(1);
    Key(VK_SHIFT, true);
    Key(VK_SHIFT, false);
    EXPECT_TRUE(param.IsCaptured());
    Release();
    EXPECT_EQ(param.GetGestures(), "1/1");

    // The knob loses the focus before the key-up.
    Key(VK_UP, true);
    EXPECT_TRUE(param.IsCaptured());
    knob.SetFocus(false);
    // The loss of the focus has to be delivered before the gesture can end.
    HandleMessages();
    EXPECT_EQ(param.GetGestures(), "2/2");
    knob.SetFocus(true);
    Type("+");
    EXPECT_EQ(param.GetGestures(), "3/3");
    // The late key-up belongs to a gesture that has already ended and must not be counted again;
    // the total of five at the end confirms it.
    Key(VK_UP, false);

    // With a pixel range of 0, drags do nothing: they do not even round the value.
    knob.GetControl().SetPositionsCount(3);
    // With no pixels for the range, a distance cannot be converted into a change of the value.
    knob.SetPixelRange(0);
    param.SetValue(0.3);
    Press(10, 10);
    MoveTo(10, 5);
    Release();
    // The three positions are 0, 0.5 and 1, so a rounded value would be visible here.
    EXPECT_EQ(param.GetValue(), 0.3);

    // The knob is destroyed during a drag.
    auto other = std::make_unique<CGUIImageParamKnob>(param);
    dress(*other);
    Show(*other, {50, 0});
    Press(60, 10);
    other.reset();
    EXPECT_EQ(param.GetGestures(), "5/5");
    // The button comes up after its knob is gone, so the release has no widget to go to.
    Release();
}

TEST_F(CWidgetsTest, AKnobMayBeDestroyedByListeners) {
    // The body runs with a destroyer that may delete the control from inside one of the listened
    // events. The remaining input then meets an empty window and must do no harm.
    DestroyAtEachEvent([this](CDestroyer& destroyer) {
        CTestParam param(Objects::kContinuous, 1.0, 0.5);
        auto text = std::make_unique<CGUIParamTextControl>(param, true);
        destroyer.SetVictim(text);
        destroyer.ListenToAll(param);
        destroyer.ListenTo(text->GetPushableState().GetValueChangedEventProvider());
        Show(*text);
        Press(5, 5);
        MoveTo(5, 0);
        Release();
        Wheel(1);
        Press(5, 5, MK_RBUTTON);
        Release(MK_RBUTTON);
        Key(VK_UP, true);
        Key(VK_UP, false);
        // One character each for a step, the default and the edit box, and then a digit for that
        // box.
        Type("+de5");
        // Does nothing if a listener has already destroyed the control; otherwise the control goes
        // here. In both cases the parameter, which was declared first, is still there to be
        // checked.
        text.reset();
        HandleMessages();
        EXPECT_FALSE(param.IsCaptured());
    });
}

TEST_F(CWidgetsTest, AKnobBeginsANewGestureOnAnotherParameter) {
    CTestParam first(Objects::kContinuous, 1.0, 0.5);
    CTestParam second(Objects::kContinuous, 1.0, 0.5);
    CGUIParamTextControl text(first, true);
    Show(text);
    Press(5, 5);
    // The button is still down. The first parameter must be released at once, and the rest of the
    // drag belongs to the second one.
    text.Connect(second);
    EXPECT_EQ(first.GetGestures(), "1/1");
    MoveTo(5, 0);
    EXPECT_TRUE(second.IsCaptured());
    Release();
    EXPECT_EQ(second.GetGestures(), "1/1");
}

TEST_F(CWidgetsTest, ASliderMovesToAClick) {
    CTestParam param(Objects::kContinuous, 1.0, 0.0, 0.5);
    CSkinLinearParamSlider slider(param);
    slider.SetHorizontal(true);
    const auto track = MakeStrip({101, 11}, {0x0000FF});
    const auto thumb = MakeStrip({11, 11}, {0xFF0000});
    CSkinParamLinearSliderGraphics& graphics = *slider.GetGraphics();
    for (int state = 0; state < 4; ++state) {
        graphics.GetTrack().GetTrackImages().SetAlphaImage(state, *track, nullptr);
        graphics.GetTrack().GetSelectedImages().SetAlphaImage(state, *track, nullptr);
        graphics.GetThumb().GetCatalog().SetAlphaImage(state, *thumb, nullptr);
    }
    graphics.FitSizeToImages();
    // The middle of the thumb can reach both ends of the track, so half a thumb sticks out on each
    // side: 5 + 101 + 5 = 111.
    EXPECT_EQ(slider.GetSize(), Core::C2DSize(111, 11));
    Show(slider);
    EXPECT_EQ(At(0, 5), kRed);
    EXPECT_EQ(At(11, 5), kBlue);

    // The middle of the thumb follows the pointer, from pixel 5 on.
    Press(30, 5);
    EXPECT_NEAR(param.GetValue(), (30 - 5) / 101.0, 1e-6);
    MoveTo(50, 5);
    EXPECT_NEAR(param.GetValue(), (50 - 5) / 101.0, 1e-6);
    // With its middle at column 50, the thumb of 11 pixels covers columns 45 to 55.
    EXPECT_EQ(At(45, 5), kRed);
    EXPECT_EQ(At(44, 5), kBlue);
    Key(VK_SHIFT, true);
    MoveTo(80, 5);
    // Shift slows down only the part of the way after it was pressed: the 30 pixels from 50 to 80
    // count as 3.
    EXPECT_NEAR(param.GetValue(), (50 - 5 + (80 - 50) / 10.0) / 101.0, 1e-6);
    Key(VK_SHIFT, false);
    Release();
    EXPECT_EQ(param.GetGestures(), "1/1");
    Press(50, 5, MK_RBUTTON);
    Release(MK_RBUTTON);
    EXPECT_EQ(param.GetValue(), 0.5);
    EXPECT_EQ(param.GetGestures(), "2/2");

    // A vertical slider with margins.
    slider.SetHorizontal(false);
    const auto column = MakeStrip({20, 120}, {0x0000FF});
    const auto wide = MakeStrip({20, 10}, {0xFF0000});
    for (int state = 0; state < 4; ++state) {
        graphics.GetTrack().GetTrackImages().SetAlphaImage(state, *column, nullptr);
        graphics.GetThumb().GetCatalog().SetAlphaImage(state, *wide, nullptr);
    }
    graphics.GetTrack().SetMarginBefore(15);
    graphics.GetTrack().SetMarginAfter(5);
    graphics.FitSizeToImages();
    param.SetValue(0.25);
    // The margin before is at the bottom, where the range begins. That puts 0 at row 120 - 15 =
    // 105 and leaves 100 pixels for the range. 0.25 is at row 80, and half a thumb higher is 75.
    EXPECT_EQ(graphics.GetThumbPosition().GetY(), 75);

    // Each change moves the slider and its window, which must not count as a movement of the
    // pointer.
    Core::CFunctionCommand move([&] {
        slider.SetPosition(slider.GetPosition() + Core::C2DPoint(0, 3));
        host_->SetPosition(host_->GetPosition() + Core::C2DPoint(0, 3));
    });
    param.GetValueChangedEventProvider().AddListener(move);
    Press(10, 60);
    const double clicked = param.GetValue();
    EXPECT_NE(clicked, 0.25);
    for (const int way : {2, 3, 4}) {
        MoveTo(10, 60 - way);
        // A pixel is 0.01 of the range. If the moves of the slider or the window were counted,
        // each step would be off by several hundredths.
        EXPECT_NEAR(param.GetValue(), clicked + way / 100.0, 1e-6);
    }
    Release();
    // The command is a local object that the parameter refers to, so it must be removed before it
    // is destroyed.
    param.GetValueChangedEventProvider().RemoveListener(&move);
}

/// Widgets are not repainted where an opaque widget covers them, so a widget that leaves gaps must
/// not count as opaque.
TEST_F(CWidgetsTest, AWidgetIsOpaqueOnlyIfItsPictureFillsIt) {
    // Two frames of 10 by 20 make a picture of 10 by 40. The button and the meter show all of it,
    // the knob only one frame, which explains the sizes in the table.
    const auto picture = MakeStrip({10, 20}, {0x0000FF, 0xFF0000});
    Graphics::CMultiImageDrawer button;
    button.GetCatalog().SetImagesCount(1);
    button.GetCatalog().SetImage(0, *picture, nullptr);
    Graphics::CMultiFilmStripDrawer knob;
    knob.SetFramesCount(2);
    knob.GetCatalog().SetImagesCount(1);
    knob.GetCatalog().SetImage(0, *picture, nullptr);
    CTestParam param(Objects::kContinuous, 1.0, 0.5);
    CGUIImageParamLinearMeter meter(param);
    CMultiBitmapLinearDrawer& track = meter.GetGraphics()->GetTrack();
    track.GetTrackImages().SetImage(1, *picture, nullptr);
    track.GetSelectedImages().SetImage(1, *picture, nullptr);
    meter.GetGraphics()->FitSizeToImages();

    const struct {
        const char* name;
        Graphics::C2DGraphicsBase& graphics;
        Core::C2DSize size;
    } cases[] = {
        {"button", button, {10, 40}},
        {"knob", knob, {10, 20}},
        {"meter", *meter.GetGraphics(), {10, 40}},
    };
    for (const auto& [name, graphics, size] : cases) {
        graphics.SetSize(size);
        EXPECT_FALSE(graphics.IsTransparent()) << name;
        // One more column or row than the picture has is enough to leave a gap, and the background
        // must then be painted.
        graphics.SetSize(size + Core::C2DSize(1, 0));
        EXPECT_TRUE(graphics.IsTransparent()) << name;
        graphics.SetSize(size + Core::C2DSize(0, 1));
        EXPECT_TRUE(graphics.IsTransparent()) << name;
    }
    // A thumb that is wider than its track leaves a gap beside the track.
    meter.GetGraphics()->GetThumb().GetCatalog().SetImage(1, *MakeStrip({14, 4}, {0}), nullptr);
    meter.GetGraphics()->FitSizeToImages();
    EXPECT_TRUE(meter.GetGraphics()->IsTransparent());
}

TEST_F(CWidgetsTest, AMeterFillsItsBar) {
    CTestParam param(Objects::kContinuous, 1.0, 0.5);
    CGUIImageParamLinearMeter meter(param);
    CMultiBitmapLinearDrawer& track = meter.GetGraphics()->GetTrack();
    track.GetTrackImages().SetAlphaImage(1, *MakeStrip({10, 100}, {0x0000FF}), nullptr);
    track.GetSelectedImages().SetAlphaImage(1, *MakeStrip({10, 100}, {0xFF0000}), nullptr);
    track.SetMarginBefore(10);
    track.SetMarginAfter(10);
    meter.GetGraphics()->FitSizeToImages();
    Show(meter);
    /// Returns the colour at the top, then the rows at which the colour changes.
    const auto getEdges = [&] {
        // A fill that starts at row 50 under a blue top gives "blue 50 ".
        std::string edges = At(5, 0) == kRed ? "red " : "blue ";
        for (int y = 1; y < 100; ++y) {
            if (At(5, y) != At(5, y - 1)) edges += std::to_string(y) + " ";
        }
        return edges;
    };
    // The margins leave 80 pixels, from row 10 to row 90, and half of them filled from the bottom
    // begin at row 90 - 40 = 50.
    EXPECT_EQ(getEdges(), "blue 50 ");
    param.SetValue(0.0);
    // At both ends of the range the margins take the colour of the rest, so no edge appears.
    EXPECT_EQ(getEdges(), "blue ");
    param.SetValue(1.0);
    EXPECT_EQ(getEdges(), "red ");
    param.SetValue(0.7);
    meter.GetViewer().SetReversed(true);
    // The reversed meter fills from the top: 10 + 0.7 * 80 = 66.
    EXPECT_EQ(getEdges(), "red 66 ");
    track.SetMarginBefore(1 << 30);
    // The margin is far larger than the bar, so there is no sensible picture to expect; drawing
    // just has to end.
    getEdges();
}

TEST_F(CWidgetsTest, AButtonActsOnlyIfItIsReleasedInside) {
    CTestParam param(Objects::kInteger, 2.0, 1.0);
    CGUIInvisibleParamButton button(param);
    button.SetSize({20, 20});
    Show(button);
    const auto click = [&] {
        Press(10, 10);
        Release();
        return param.GetValue();
    };
    EXPECT_EQ(click(), 2.0);
    // After the maximum 2, the button starts again at 0.
    EXPECT_EQ(click(), 0.0);
    button.GetUserControl().SetLoop(false);
    param.SetValue(2.0);
    EXPECT_EQ(click(), 2.0);
    // A click at the last value without the loop is a complete gesture too, although it changes
    // nothing.
    EXPECT_EQ(param.GetGestures(), "3/3");

    param.SetValue(0.0);
    Press(10, 10);
    MoveTo(100, 100);
    // Leaving the button ends the gesture, but the button remembers the press: it is pushed again
    // when the pointer returns.
    EXPECT_FALSE(param.IsCaptured());
    MoveTo(10, 10);
    EXPECT_EQ(button.GetPushableState().GetValue(), PushableWidget::kPushed);
    Release();
    EXPECT_EQ(param.GetValue(), 1.0);
    Press(10, 10);
    MoveTo(100, 100);
    Release();
    EXPECT_EQ(param.GetValue(), 1.0);

    // The key-up comes while the pointer is outside.
    MoveTo(10, 10);
    Key(VK_RETURN, true);
    EXPECT_TRUE(param.IsCaptured());
    MoveTo(100, 100);
    // The key is released away from the button, which must still notice it, or the parameter would
    // stay captured.
    Key(VK_RETURN, false);
    MoveTo(10, 10);
    EXPECT_FALSE(param.IsCaptured());

    // If the button is disabled while it is held, its parameter does not change, and the gesture
    // ends.
    Press(10, 10);
    button.SetEnabled(false);
    Release();
    button.SetEnabled(true);
    EXPECT_EQ(param.GetValue(), 1.0);
    EXPECT_FALSE(param.IsCaptured());
    EXPECT_FALSE(button.GetPushableState().IsPushed());
}

TEST_F(CWidgetsTest, ASwitchIsOnWhileItIsHeld) {
    CTestParam param(Objects::kContinuous, 8.0, 3.0);
    CGUIInvisibleParamToggleSwitch toggle(param);
    toggle.SetSize({20, 20});
    Show(toggle);
    Press(10, 10);
    EXPECT_EQ(param.GetValue(), 8.0);
    Release();
    // The switch goes to the minimum, not back to the 3 that the parameter had before.
    EXPECT_EQ(param.GetValue(), 0.0);
    Key(VK_RETURN, true);
    EXPECT_EQ(param.GetValue(), 8.0);
    // Losing the focus counts as letting go of the key, because the key-up will go elsewhere.
    toggle.SetFocus(false);
    HandleMessages();
    EXPECT_EQ(param.GetValue(), 0.0);
    EXPECT_EQ(param.GetGestures(), "2/2");

    // The second press of a double click.
    const auto pressTwice = [&] {
        Press(10, 10);
        Release();
        // Presses at the place where the pointer rests, without naming a point, so that the two
        // presses form a double click.
        Platform::PressButton(MK_LBUTTON);
        HandleMessages();
    };
    pressTwice();
    EXPECT_EQ(param.GetValue(), 8.0);
    Release();
    EXPECT_EQ(param.GetValue(), 0.0);
    EXPECT_EQ(param.GetGestures(), "4/4");

    // The button is released outside.
    pressTwice();
    MoveTo(100, 100);
    EXPECT_EQ(param.GetValue(), 0.0);
    MoveTo(10, 10);
    EXPECT_EQ(param.GetValue(), 8.0);
    MoveTo(100, 100);
    Release();
    MoveTo(10, 10);
    EXPECT_EQ(param.GetValue(), 0.0);
    EXPECT_FALSE(param.IsCaptured());

    // The switch appears under the resting pointer between the two presses.
    toggle.Show(false);
    Press(10, 10);
    Release();
    toggle.Show(true);
    // The first press did not reach the hidden switch, so for the switch this second press of a
    // double click is the first one and must turn it on.
    Platform::PressButton(MK_LBUTTON);
    HandleMessages();
    EXPECT_EQ(param.GetValue(), 8.0);
    MoveTo(100, 100);
    Release();
    EXPECT_EQ(param.GetValue(), 0.0);
}

TEST_F(CWidgetsTest, AnActionButtonFollowsItsActionWhichMayDestroyIt) {
    struct COwner {
        void Act() {
            ++actions;
            // Deletes the button while it is still handling the release that led to this call, so
            // the button must not use its own members afterwards.
            if (button) button->reset();
        }
        int actions = 0;
        std::unique_ptr<CGUIInvisibleActionButton>* button = nullptr;
    } owner;
    Core::TCommand<COwner> command(&owner, &COwner::Act);
    // The action only borrows the command, which is a local object and must outlive it.
    Objects::CAction action(&command, Core::kBorrowed);
    auto button = std::make_unique<CGUIInvisibleActionButton>(action);
    button->SetSize({20, 20});
    Show(*button);
    Press(10, 10);
    Release();
    EXPECT_EQ(owner.actions, 1);
    action.SetEnabled(false);
    EXPECT_FALSE(button->IsEnabled());
    Press(10, 10);
    // Enabled between press and release: the press was made on a disabled button, so the release
    // must not trigger the action.
    action.SetEnabled(true);
    Release();
    EXPECT_EQ(owner.actions, 1);
    owner.button = &button;
    Press(10, 10);
    Release();
    EXPECT_EQ(owner.actions, 2);
    EXPECT_FALSE(button);
}

TEST_F(CWidgetsTest, AMenuHasAnItemForEachValue) {
    CTestParam param(Objects::kInteger, 2.0, 1.0);
    param.GetInfo().SetValueToText(new Objects::CEnumToText("Off;On;Auto", 0), Core::kOwned);
    CGUIInvisibleParamDropDownList list(param);
    list.SetSize({40, 20});
    Show(list, {50, 50});

    // The open menu blocks the call that opened it, so the keys that close it have to come from
    // this handler. It must be set before the click.
    Platform::SetModalIdleHandler([&] {
        Platform::PressKey(VK_ESCAPE);
        Platform::ReleaseKey(VK_ESCAPE);
    });
    Press(60, 60);
    Release();
    EXPECT_EQ(param.GetValue(), 1.0);
    // A cancelled menu keeps the value, but its gesture is still begun and ended.
    EXPECT_EQ(param.GetGestures(), "1/1");
    Answer({"Auto "});  // a space separates the name from the unit, which is empty
    Press(60, 60);
    Release();
    EXPECT_EQ(param.GetValue(), 2.0);
    Press(60, 60, MK_RBUTTON);
    Release(MK_RBUTTON);
    EXPECT_EQ(param.GetValue(), 0.0);
    EXPECT_EQ(param.GetGestures(), "3/3");

    // A parameter with a billion values has no menu.
    CTestParam large(Objects::kInteger, 1e9);
    CGUIInvisibleParamDropDownList other(large);
    other.SetSize({40, 20});
    Show(other, {100, 50});
    Press(110, 60);
    Release();
    // No menu opens, so no gesture begins either.
    EXPECT_EQ(large.GetGestures(), "0/0");
}
