/*
 * Opens small skins in a window, drives them with mouse, wheel and keyboard, and checks parameter
 * values, texts and pixels. The fixture wraps the content of each test in a skin of 200 by 200
 * pixels with a parameter p, and the coordinates in the tests rely on that size. Objects are
 * looked up by id in the dictionary of the skin model, where a property of an element is found as
 * "id.property" once something in the skin uses it. That is why many skins contain a formula or a
 * text whose only role is to use a property. Tests that open several skins destroy the window in
 * between.
 */
#include "SkinEngine/UI/GUISkinWindow.h"
#include "datamodel/capture/CaptureObject.h"
#include "platform/controls/Controls.h"
#include "platform/windowing/Input.h"
#include "tests/graphics/PictureFile.h"
#include "tests/gui/TestWidgets.h"

#include <ranges>

using namespace Orvel;
using namespace Orvel::SkinEngine;

namespace {

class SkinElementsTest : public CDesktopTest {
protected:
    // The file name is the same for each call, so a later skin replaces the earlier one on disk.
    // The parameter p starts at 4 and goes up to 10.
    bool Open(const std::string& content) {
        const std::string skin = R"(<SKIN width="200" height="200" layout_type="layer_stack">)"
                                 R"(<PARAM id="p" max="10" default="4"/>)" +
                                 content + "</SKIN>";
        return window_.Open(host_.GetWidget(), folder_.Write("skin.xml", skin).c_str());
    }
    CDynamicObjectsDictionary& GetObjects() {
        return window_.GetSkinUI().GetSkinModel().GetObjectsDictionary();
    }
    double GetValue(const char* name) {
        return GetObjects().FindTypedObject<DataModel::IConstCaptureParam>(name)->GetValue();
    }

    // Members are destroyed in reverse order, so the skin window goes before its host and before
    // the folder with its pictures.
    const CTemporaryFolder folder_;
    const CHostWindow host_;
    CGUISkinWindow window_;
};

TEST_F(SkinElementsTest, AKnobEditsItsParameterAndPublishesUsedProperties) {
    WritePng(folder_, "knob.png", 20, 40, std::vector<unsigned>(800, 0xFF00FF00));
    ASSERT_TRUE(Open(R"(<IMAGE_PARAM_KNOB id="k" image="knob.png" positions_count="-1" param_id="p"
        pixel_range="20"/><FORMULA_PARAM id="used" exposed="true" formula="k.value+k.mouse_over*10" max="99"/>)"));
    // The knob lies in the middle, from 90 to 110 in both directions. Dragging up by 15 of the 20
    // pixels of its range is three quarters of the way, enough to reach the upper of two
    // positions.
    MoveTo(100, 100);
    Platform::PressButton(MK_LBUTTON);
    MoveTo(100, 85);
    Platform::ReleaseButton(MK_LBUTTON);
    EXPECT_EQ(GetValue("p"), 10.0);  // the picture has two frames, so the knob has two positions
    EXPECT_EQ(GetValue("k.value"), 1.0);
    // The pointer ended at y 85, above the knob, so mouse_over is 0. With the pointer still on the
    // knob the sum would be 11.
    EXPECT_EQ(GetValue("used"), 1.0);
    // Nothing in the skin uses the opacity, so it is not published.
    EXPECT_FALSE(GetObjects().FindObject("k.opacity"));
}

// A gesture begun on p must be visible through the values of both elements, and one begun on the
// value of the button must reach p and the meter. The formula is there to get both values
// published.
TEST_F(SkinElementsTest, PublishedValuesShareTheGesturesOnTheirParameter) {
    ASSERT_TRUE(Open(R"(<INVISIBLE_PARAM_BUTTON id="b" param_id="p"/>
        <IMAGE_PARAM_METER id="m" param_id="p"/>
        <FORMULA_PARAM id="used" exposed="true" formula="b.value+m.value"/>)"));
    auto& param = *GetObjects().FindTypedObject<DataModel::ICaptureParam>("p");
    auto& value = *GetObjects().FindTypedObject<DataModel::ICaptureParam>("b.value");
    auto& shown = *GetObjects().FindTypedObject<DataModel::IConstCaptureParam>("m.value");
    param.BeginCapture();
    EXPECT_TRUE(value.IsCaptured() && shown.IsCaptured());
    param.EndCapture();
    EXPECT_FALSE(value.IsCaptured() || shown.IsCaptured());
    value.BeginCapture();
    EXPECT_TRUE(param.IsCaptured() && shown.IsCaptured());
    value.EndCapture();
    EXPECT_FALSE(param.IsCaptured());
}

TEST_F(SkinElementsTest, AllWorkWithoutPicturesAndPublishProperties) {
    // The first text goes right after the opening bracket, so it holds the element name with its
    // attributes. The second is the property that the formula reads.
    const struct {
        const char* element;
        const char* properties;
    } cases[] = {
        {"INVISIBLE_PARAM_BUTTON param_id='p'", "value"},
        {"IMAGE_PARAM_BUTTON param_id='p'", "zoom"},
        {"INVISIBLE_PARAM_TOGGLE_SWITCH param_id='p'", "offset"},
        {"IMAGE_PARAM_TOGGLE_SWITCH param_id='p'", "reverse"},
        {"INVISIBLE_PARAM_MENU_BUTTON param_id='p'", "pushed"},
        {"IMAGE_PARAM_MENU_BUTTON param_id='p'", "value"},
        {"IMAGE_PARAM_SLIDER param_id='p'", "positions_count"},
        {"IMAGE_PARAM_METER param_id='p'", "value"},
        {"IMAGE_PARAM_LINEAR_METER param_id='p'", "visible"},
        {"XY_PARAM_PAD y_param_id='p'", "y_value"},
        {"XY_ZOOM_SELECT_PAD x_zoom_param_id='p'", "x_zoom_value"},
        {"XYZ_PARAM_SCRATCH_PAD x_param_id='p'", "z_pixel_range"},
        {"XYZ_IMAGE_PARAM_JOYSTICK x_param_id='p'", "x_enabled"},
        {"CURVE_GRAPH curve_id='c'", "anti_alias"},
        {"XY_CURVES_GRAPH x_curve_id='c' y_curve_id='c'", "x_curve.y_zoom"},
        {"SURFACE_COLORMAP_2DPLOT surface_id='s'", "y_extra_pixels"},
        {"GRID x_param_info_id='p.info'", "x_zoom"},
        {"CURVE_GRID curve_id='c'", "orientation"},
        {"RULER param_info_id='p.info'", "h_margin"},
        {"CURVE_XSCALE curve_id='c'", "x_offset"},
        {"CURVE_YSCALE curve_id='c'", "display"},
        {"COLOR_SCALE param_info_id='p.info'", "width"},
        {"IMAGE", "opacity"},
        {"VIEW_3D persistent_viewpoint='true'", "transform.ry"},
        {"TEXT value='a'", "mouse_over"},
        {"TEXT string_id='t'", "flex"},
        {"TEXT_FIELD string_id='t'", "enabled"},
        {"TEXT_EDIT_BOX string_id='t'", "opacity"},
        {"PARAM_TEXT param_id='p'", "h_align"},
        {"PARAM_TEXT_EDIT_BOX param_id='p'", "focus"},
        {"PARAM_TEXT_CONTROL param_id='p'", "value"},
        {"IMAGE_GROUP_BOX", "focus"},
    };
    for (const auto& [element, property] : cases) {
        const std::string name = std::string("w.") + property;
        const std::string skin =
            std::string("<") + element +
            " id='w' width='50' height='50'/><STRING id='t'/><FORMULA_CURVE id='c' formula='x'/>"
            "<FORMULA_SURFACE id='s' formula='x'/>"
            "<FORMULA_PARAM id='used' exposed='true' formula='" +
            name + "'/>";
        EXPECT_TRUE(Open(skin)) << element;
        EXPECT_TRUE(GetObjects().FindObject(name.c_str())) << element << " " << name;
        window_.Destroy();
    }
}

TEST_F(SkinElementsTest, WidgetsCanBeDisabledFromTheStart) {
    WritePng(folder_, "on.png", 20, 20, std::vector<unsigned>(400, 0xFF00FF00));
    // The skin names only on.png. The red picture must be found by its _disabled suffix.
    WritePng(folder_, "on_disabled.png", 20, 20, std::vector<unsigned>(400, 0xFFFF0000));
    for (const char* const window : {"false", "true"}) {
        ASSERT_TRUE(Open(
            std::string("<IMAGE_PARAM_BUTTON param_id='p' image='on.png' id='b' images_count='1' "
                        "enabled='false' system_widget='") +
            window + "'/><PARAM_TEXT param_id='b.enabled'/>"));
        // The picture of 20 by 20 pixels is centred and starts at 90, so this point is just inside
        // its corner.
        EXPECT_EQ(At(92, 92), RGB(255, 0, 0)) << window;
        GetObjects().FindTypedObject<DataModel::ICaptureParam>("b.enabled")->SetValue(1);
        EXPECT_EQ(At(92, 92), RGB(0, 255, 0)) << window;
        window_.Destroy();
    }
}

// The string follows each key, but the gesture lasts until Return ends the typing.
TEST_F(SkinElementsTest, TypingIntoATextFieldIsAGesture) {
    ASSERT_TRUE(
        Open("<TEXT_FIELD string_id='t' width='200' height='200'/>"
             "<STRING id='t'/><TEXT string_id='t'/>"));
    const auto& text = *GetObjects().FindTypedObject<DataModel::IConstCaptureString>("t");
    Click(100, 100);
    Type("New");
    EXPECT_STREQ(text.GetValue(), "New");
    EXPECT_TRUE(window_.GetSkinUI().IsCaptured());
    Type("\r");
    EXPECT_FALSE(window_.GetSkinUI().IsCaptured());
}

TEST_F(SkinElementsTest, EditBoxesWriteOnFocusLossOrWhileTyping) {
    ASSERT_TRUE(
        Open("<STRING id='t'/><STRING id='u'/><COLUMN width='200' height='200'>"
             "<TEXT_EDIT_BOX string_id='t' background_color='#FF0000'/>"
             "<TEXT_EDIT_BOX string_id='u' change_on_type='true'/>"
             "<PARAM_TEXT_EDIT_BOX param_id='p' value_format='%.1f dB' width='200' height='40'/>"
             "</COLUMN>"));
    const auto get = [this](const char* name) {
        return GetObjects().FindTypedObject<DataModel::IConstCaptureString>(name)->GetValue();
    };
    // Three boxes of 20, 20 and 40 pixels, in the middle of the column.
    EXPECT_EQ(At(140, 70), RGB(255, 0, 0));
    // The boxes take 80 of the 200 pixels, so the column's content starts at 60. They cover 60 to
    // 80, 80 to 100 and 100 to 140, which the three clicks at 70, 90 and 120 rely on.
    Click(100, 70);
    Type("a");
    EXPECT_TRUE(window_.GetSkinUI().IsCaptured());
    EXPECT_STREQ(get("t"), "");
    // Clicking the second box takes the focus from the first, and only then is its text written.
    // The second box writes with each key.
    Click(100, 90);
    EXPECT_STREQ(get("t"), "a");
    Type("b");
    EXPECT_STREQ(get("u"), "b");
    Click(100, 120);
    // The value 4 is shown as "4.0 dB", which has six characters, so seven backspaces are enough
    // to clear it.
    Type("\b\b\b\b\b\b\b7\r");
    EXPECT_EQ(GetValue("p"), 7.0);
}

TEST_F(SkinElementsTest, ANumberCanBeWrittenWhileItIsTyped) {
    ASSERT_TRUE(
        Open("<PARAM id='level' min='-120' default='-12'/><PARAM_TEXT_EDIT_BOX param_id='level' "
             "width='200' height='200' content='{value} dB' change_on_type='true'/>"));
    auto& level = *GetObjects().FindTypedObject<DataModel::ICaptureParam>("level");
    const auto getText = [] {
        return std::string(GUI::GetWindowTextString(GetFocus()).GetString());
    };
    Click(100, 100);
    // The handle is kept because GetFocus cannot return this box once the focus has been removed.
    const HWND box = GetFocus();
    const std::string before = getText();
    // This selects the whole text, so the first key replaces it.
    SendMessageA(box, EM_SETSEL, 0, -1);
    for (const char* const key : {"-", "3", "0"}) Type(key);
    EXPECT_EQ(level.GetValue(), -30.0);
    // The box must not reformat its own input, or " dB" would get in the way of the next key.
    EXPECT_EQ(getText(), "-30");
    // This is the default value again, so the formatted text must equal the one read at the start.
    level.SetValue(-12.0);
    EXPECT_EQ(getText(), before) << "changed by something else";
    SendMessageA(box, EM_SETSEL, 0, -1);
    // The typed number is already the current level when the focus goes, so no further change of
    // value can trigger the formatting. The box still has to return to its full text.
    for (const char* const key : {"-", "1", "2"}) Type(key);
    SetFocus(nullptr);
    EXPECT_EQ(GUI::GetWindowTextString(box).GetString(), before);
}

TEST_F(SkinElementsTest, TypingGoesOnUntilReturnAClickOrTheWheel) {
    // A layer stack has no window, so the knob gets its own one. In a text, the box is in the same
    // window as the knob.
    for (const std::string parent : {"LAYER_STACK", "TEXT"}) {
        ASSERT_TRUE(
            Open("<" + parent +
                 " width='200' height='200' layout_type='layer_stack'>"
                 "<PARAM_TEXT_EDIT_BOX param_id='p' width='200' height='50' v_align='top'/>"
                 "<PARAM_TEXT_CONTROL param_id='p' width='200' height='50' v_align='bottom' "
                 "positions_count='-1' pixel_range='100'/></" +
                 parent + ">"));
        // The box covers the top 50 pixels and the knob the bottom 50. Moving the pointer onto the
        // knob must not end the typing by itself.
        const auto type = [](const char* text) {
            Click(100, 25);
            SendMessageA(GetFocus(), EM_SETSEL, 0, -1);
            Type(text);
            MoveTo(100, 175);  // over the knob
        };
        type("1");
        Type(".5d");
        // The keys still go to the box, and p keeps its default until the typing ends.
        EXPECT_EQ(GetValue("p"), 4.0);
        // The wheel first ends the typing, which writes 1.5 without the stray letter, and then
        // turns the knob by 0.1.
        Platform::TurnWheel(WHEEL_DELTA);
        HandleMessages();
        EXPECT_DOUBLE_EQ(GetValue("p"), 1.6);

        type("2");
        Type("\r");
        EXPECT_EQ(GetValue("p"), 2.0);
        EXPECT_FALSE(window_.GetSkinUI().IsCaptured());
        Type("d");
        EXPECT_EQ(GetValue("p"), 2.0);
        Platform::TurnWheel(WHEEL_DELTA);
        HandleMessages();
        EXPECT_DOUBLE_EQ(GetValue("p"), 2.1);

        type("5\r");
        // Here Return came before the pointer reached the knob, so the next key is for the knob,
        // and "+" adds 0.1.
        MoveTo(101, 175);
        Type("+");
        EXPECT_DOUBLE_EQ(GetValue("p"), 5.1);

        // The drag begins at the typed number.
        type("3");
        // Ten of the 100 pixels of the range are a tenth of 10, so the drag adds 1 to the typed 3.
        Platform::PressButton(MK_LBUTTON);
        MoveTo(100, 165);
        Platform::ReleaseButton(MK_LBUTTON);
        HandleMessages();
        EXPECT_DOUBLE_EQ(GetValue("p"), 4.0);

        type("6");
        // Once another window has the focus, moving over the knob must not take it back.
        const CHostWindow other({0, 0, 10, 10});
        SetFocus(other.GetHandle());
        MoveTo(101, 175);
        EXPECT_EQ(GetFocus(), other.GetHandle()) << "the user is in another window";
        window_.Destroy();
    }
}

// The click puts the focus into the box, but the wheel must act on the view under the pointer,
// which covers the lower half. The formula publishes the distance so that the test can read it.
TEST_F(SkinElementsTest, TheWheelZoomsAViewWhileTheUserTypes) {
    ASSERT_TRUE(
        Open("<PARAM_TEXT_EDIT_BOX param_id='p' width='200' height='50' v_align='top'/>"
             "<VIEW_3D id='view' auto_focus='true' width='200' height='100' v_align='bottom'/>"
             "<FORMULA_PARAM id='used' exposed='true' formula='view.transform.tz'/>"));
    Click(100, 25);
    MoveTo(100, 150);
    const double before = GetValue("view.transform.tz");
    Platform::TurnWheel(WHEEL_DELTA);
    HandleMessages();
    EXPECT_NE(GetValue("view.transform.tz"), before);
}

TEST_F(SkinElementsTest, TooltipsShowStringsAndParameters) {
    ASSERT_TRUE(
        Open("<STRING id='t' default='One'/>"
             "<INVISIBLE_PARAM_BUTTON param_id='p' width='100' height='200' h_align='left'>"
             "<TOOLTIP string_id='t' background_color='#0000FF'/></INVISIBLE_PARAM_BUTTON>"
             "<INVISIBLE_PARAM_BUTTON param_id='p' width='100' height='200' h_align='right'>"
             "<PARAM_TOOLTIP param_id='p' background_color='#FF0000'/></INVISIBLE_PARAM_BUTTON>"));
    const auto showsTip = [this](int x, COLORREF color) {
        MoveTo(x, 50);
        Step(1000);
        // The height at which a tooltip appears is not assumed. A whole column of pixels beside
        // the pointer is searched for its background colour.
        const auto hasColor = [&](int row) { return At(x + 2, row) == color; };
        return std::ranges::any_of(std::views::iota(0, 200), hasColor);
    };
    EXPECT_TRUE(showsTip(50, RGB(0, 0, 255)));
    EXPECT_TRUE(showsTip(150, RGB(255, 0, 0)));
}

// The two curves form a line from corner to corner of a unit square, and the offsets of -0.5 move
// its middle to the origin. It therefore crosses the centre of the view, while the point near the
// corner stays black.
TEST_F(SkinElementsTest, A3DViewShowsItsObjects) {
    const char* const skin =
        "<FORMULA_CURVE id='a' formula='x' x_max='1' y_max='1'/>"
        "<FORMULA_CURVE id='b' formula='1-x' x_max='1' y_max='1'/>"
        "<FORMULA_SURFACE id='s' formula='x' x_max='1' y_max='1' z_max='1'/>"
        "<VIEW_3D id='v' width='201' height='201' transform.tz='-3' persistent_viewpoint='true'>"
        "<XY_CURVES_3D x_curve_id='a' y_curve_id='b' color='#FF8000' x_position='-0.5' "
        "y_position='-0.5' z_position='-0.5'><COLLECTION id='c' count='2'>"
        "<COLOR_SURFACE_3D id='$item_id$' surface_id='s' z_position='-5'/></COLLECTION>"
        "<GRID_3D x_param_info_id='p.info' y_param_info_id='p.info' z_param_info_id='p.info' "
        "visible='false'/></XY_CURVES_3D></VIEW_3D><PARAM_TEXT param_id='c.count'/>";
    ASSERT_TRUE(Open(skin));
    const COLORREF color = At(100, 100);
    EXPECT_NEAR(GetRValue(color), 255, 3);
    EXPECT_NEAR(GetGValue(color), 128, 3);
    EXPECT_EQ(At(10, 10), RGB(0, 0, 0));
    // An empty collection must be accepted while the view is open, and the view has to keep
    // working for the drag below.
    GetObjects().FindTypedObject<DataModel::ICaptureParam>("c.count")->SetValue(0);
    HandleMessages();

    MoveTo(100, 100);
    Platform::PressButton(MK_LBUTTON);
    MoveTo(150, 100);
    Platform::ReleaseButton(MK_LBUTTON);
    HandleMessages();
    const double turned = GetValue("v.transform.ry");
    EXPECT_NEAR(turned, -29.96, 0.01);
    // The viewpoint is marked as persistent, so opening the same skin again must restore the angle
    // left by the drag.
    window_.Destroy();
    ASSERT_TRUE(Open(skin));
    EXPECT_NEAR(GetValue("v.transform.ry"), turned, 0.001);

    window_.Destroy();
    // This grid is accepted inside a 3D view, but a skin that places it directly in the layer
    // stack must fail to open.
    EXPECT_FALSE(Open("<GRID_3D x_param_info_id='p.info'/>"));
}

TEST_F(SkinElementsTest, ATextInAViewHasItsOwnFontAndColour) {
    ASSERT_TRUE(
        Open("<VIEW_3D width='200' height='200' text_color='#00FF00'>"
             "<TEXT value='-' font_size='200' text_color='#0000FF'/></VIEW_3D>"));
    const auto isBlue = [this](int y) { return At(100, y) == RGB(0, 0, 255); };
    // At this font size the dash is a thick bar, so it fills more than five rows of the middle
    // column. A smaller font, or the green of the view, would not give that many blue pixels.
    EXPECT_GT(std::ranges::count_if(std::views::iota(0, 200), isBlue), 5);
}

}  // namespace
