/*
 * Opens small skins and checks the window from outside: what it paints, how its layout follows
 * changed texts and sizes, how links pass on values, which values survive closing, and which
 * messages bad skins cause. Many tests open several skins in the same window with Destroy between
 * them, so that anything left over from one skin shows up in the next. Some effects, such as the
 * notifications of changed state, arrive when messages are handled, so those tests call
 * HandleMessages or Step before they check.
 */
#include "tests/SkinEngine/UI/OpenedSkin.h"

#include "platform/windowing/Cursors.h"
#include "serialization/MemDataObject.h"
#include "serialization/incremental/HistoryManager.h"

#include <gmock/gmock.h>

#include <map>

using namespace Orvel;
using namespace Orvel::SkinEngine;
using testing::HasSubstr;

namespace {

class SkinWindowTest : public COpenedSkinTest {};

TEST_F(SkinWindowTest, ShowsPicturesInARow) {
    ASSERT_TRUE(Open(R"(<SKIN width="200" height="40"><ROW width="200" height="40" spacing="10"
        internal_h_align="left"><IMAGE image="red.png"/><IMAGE image="blue.png"/></ROW></SKIN>)"));
    EXPECT_EQ(GetRow(20), "rr.bb...............");
    // Below the 40 pixels of the skin, the host shows its own background.
    EXPECT_EQ(At(100, 45), GetSysColor(COLOR_WINDOW));
}

TEST_F(SkinWindowTest, NestsNativeWidgets) {
    // A native widget is shown in front of the widget that was created before it.
    for (const char* const mode :
         {R"(light_mode="true")", R"(light_mode="false")", R"(system_widget="true")"}) {
        ASSERT_TRUE(Open("<SKIN " + std::string(mode) + R"( width="60" height="40">
            <LAYER_STACK width="60" height="40"><IMAGE image="green.png" h_align="left"/>
            <IMAGE image="red.png" h_align="left" system_widget="true"/>
            </LAYER_STACK></SKIN>)"));
        // Red covers 20 of the 30 green pixels, so one letter of green is left.
        EXPECT_EQ(GetRow(20).substr(0, 6), "rrg...") << mode;
        window.Destroy();
    }
}

TEST_F(SkinWindowTest, RepaintsTheSpaceAroundASmallPicture) {
    const std::string size = " width='200' height='40'";
    const std::string red = "<IMAGE id='i' image='red.png' h_align='right'/>";
    const std::string column = "<COLUMN" + size + ">" + red + "</COLUMN>";
    const std::string buffered = " image='blue.png' buffered='true'" + size + ">" + column;
    // Each skin has a blue picture 20 pixels wide in an area of 200, and a red one at the far
    // right. Hiding red must bring back the empty space there. In the third skin red comes first
    // and so lies behind the blue widget, but must show beside the blue picture.
    for (const std::string& skin :
         {" background_image='blue.png'>" + column,
          " background_image='blue.png' light_mode='false' buffered='false'>" + column,
          " layout_type='layer_stack'>" + red + "<IMAGE image='blue.png'" + size + "/>",
          "><IMAGE" + buffered + "</IMAGE>",
          "><IMAGE_PARAM_SLIDER param_id='p'" + buffered + "</IMAGE_PARAM_SLIDER>"}) {
        ASSERT_TRUE(
            Open("<SKIN" + size + skin +
                 "<PARAM id='p'/><PARAM_TEXT param_id='i.visible' display='false'/></SKIN>"));
        EXPECT_EQ(GetRow(15), "bb................rr") << skin;
        SetValue("i.visible", 0);
        EXPECT_EQ(GetRow(15), "bb..................") << skin;
        window.Destroy();
    }
}

TEST_F(SkinWindowTest, TextsResizeTheirCells) {
    // Returns the x of the first red pixel at y = 20, or 200 if there is none.
    const auto findPicture = [this] {
        int x = 0;
        while (x < 200 && At(x, 20) != RGB(255, 0, 0)) ++x;
        return x;
    };
    for (const std::string mode : {"", "light_mode='false'", "system_widget='true'"}) {
        // With flex 1, both texts share the space that is left over, and a longer text must still
        // push the picture away.
        for (const std::string flex : {"0", "1"}) {
            ASSERT_TRUE(Open("<SKIN " + mode + " width='200' height='40'><VARIABLE id='f' value='" +
                             flex + R"('/><STRING id="s" default="one"/>
                <PARAM_TEXT param_id="t.width" display="false"/>
                <ROW width="200" height="40" internal_h_align="left">
                <TEXT id="t" string_id="s" flex="$f$"/><IMAGE image="red.png"/>
                <TEXT value="other" flex="$f$"/></ROW></SKIN>)"));
            auto& text = *Find<DataModel::ICaptureString>("s");
            const int first = findPicture();
            text.SetValue("one and another");
            EXPECT_GT(findPicture(), first + 20) << mode << flex;
            // The row starts at 0 and has no spacing, so the picture begins where the first text
            // ends.
            EXPECT_EQ(findPicture(), GetValue("t.width")) << mode << flex;
            text.SetValue("one");
            EXPECT_EQ(findPicture(), first) << mode << flex;
            window.Destroy();
        }
    }
    // A fixed width does not change, and the height fits all lines.
    for (const std::string width : {"60", "30%"}) {
        ASSERT_TRUE(Open("<SKIN width='200' height='200'><VARIABLE id='w' value='" + width +
                         R"('/><STRING id="s" default="one two three four five six seven"/>
            <COLUMN width="200" height="200" internal_v_align="top">
            <TEXT string_id="s" multiline="true" word_break="true" width="$w$"/>
            <IMAGE image="red.png"/></COLUMN></SKIN>)"));
        // 30% of 200 pixels is 60, so both widths wrap the text alike. Position 5 in the column
        // stands for y = 55, and position 2 for y = 25.
        EXPECT_GT(GetColumn(100).find('r'), 4u) << width;
        Find<DataModel::ICaptureString>("s")->SetValue("one");
        EXPECT_LT(GetColumn(100).find('r'), 3u) << width;
        window.Destroy();
    }
}

TEST_F(SkinWindowTest, AnEmptyTextUsesNoSpace) {
    // The offset of an empty text must not move the picture either.
    for (const std::string offset : {"0", "5"}) {
        ASSERT_TRUE(
            Open("<SKIN width='200' height='40'><STRING id='s'/><ROW width='200' "
                 "internal_h_align='left'><TEXT string_id='s' h_offset='" +
                 offset + "'/><IMAGE image='red.png'/></ROW></SKIN>"));
        EXPECT_EQ(At(0, 20), RGB(255, 0, 0)) << offset;
        window.Destroy();
    }
}

TEST_F(SkinWindowTest, APageMayChangeWhileItIsHidden) {
    ASSERT_TRUE(Open(R"(<SKIN width="200" height="40"><STRING id="s" default="a long value"/>
        <ROW id="page" width="200"><TEXT id="t" string_id="s"/>
        <IMAGE image="green.png" layout_type="row"><IMAGE id="i" image="red.png" flex="1"/></IMAGE>
        </ROW>
        <PARAM_TEXT param_id="page.display" display="false"/>
        <PARAM_TEXT param_id="t.width" display="false"/>
        <PARAM_TEXT param_id="i.width" display="false"/></SKIN>)"));
    const auto width = GetValue("t.width");
    // The inner picture is 20 pixels wide by itself, but flex stretches it to the 30 of green.png.
    EXPECT_EQ(GetValue("i.width"), 30);
    SetValue("page.display", 0);
    // The last text equals the first, so the widths must come out as before, although the texts
    // changed while the page was hidden.
    for (const char* const text : {"g", "a long value"}) {
        Find<DataModel::ICaptureString>("s")->SetValue(text);
        HandleMessages();
    }
    SetValue("page.display", 1);
    EXPECT_EQ(GetValue("t.width"), width);
    EXPECT_EQ(GetValue("i.width"), 30);
}

TEST_F(SkinWindowTest, NativeWidgetsAreHiddenWithTheirLightParents) {
    ASSERT_TRUE(Open(R"(<SKIN width="200" height="40">
        <IMAGE id="outer" width="200" height="40" visible="false" layout_type="row">
        <TABLE><TABLE_ROW/><IMAGE id="inner" width="100" height="40" layout_type="row">
        <IMAGE id="own" image="red.png" stretch="true" width="40%" system_widget="true"/>
        <IMAGE image="blue.png" stretch="true" flex="1" system_widget="true"/></IMAGE></TABLE>
        </IMAGE>
        <PERSISTENT_OBJECTS object_ids="outer.visible;inner.visible;own.visible"/></SKIN>)"));
    // The steps build on each other. A picture shows only when it and both its parents are
    // visible, so the first step changes nothing on the screen. The inner box is 100 pixels wide
    // and centred at 50 to 150: own takes 40%, or four letters, and blue the other six. In the
    // last step but one, own is hidden yet keeps its place, so blue does not move.
    const struct {
        const char* name;
        bool isShown;
        const char* row;
    } steps[] = {
        {"own", true, "...................."},    {"outer", true, ".....rrrrbbbbbb....."},
        {"inner", false, "...................."}, {"own", false, "...................."},
        {"outer", false, "...................."}, {"inner", true, "...................."},
        {"outer", true, ".........bbbbbb....."},  {"own", true, ".....rrrrbbbbbb....."},
    };
    for (const auto& [name, isShown, row] : steps) {
        SetValue((std::string(name) + ".visible").c_str(), isShown);
        EXPECT_EQ(GetRow(20), row) << name << isShown;
    }
}

TEST_F(SkinWindowTest, ATextMayShowTheWidthOfTheCellBesideIt) {
    // The first text and the cell depend on each other: a longer number widens the text and
    // narrows the cell, which changes the number again. Once the messages are handled, the number
    // must match the final width.
    ASSERT_TRUE(Open(R"(<SKIN width="200" height="40"><STRING id="s" default="one"/>
        <STRING id="w"/><PARAM_TO_STRING_LINK from="c.width" to="w" value_format=".0"/>
        <ROW width="200"><TEXT string_id="w"/><CELL id="c" flex="1"/><TEXT string_id="s"/>
        </ROW></SKIN>)"));
    for (const char* const text : {"one", "one and another", ""}) {
        Find<DataModel::ICaptureString>("s")->SetValue(text);
        HandleMessages();
        const char* const shown = Find<DataModel::IConstCaptureString>("w")->GetValue();
        EXPECT_EQ(std::atof(shown), GetValue("c.width")) << text;
    }
}

TEST_F(SkinWindowTest, LinksMoveWidgetsToBothSides) {
    ASSERT_TRUE(Open(R"(<SKIN width="200" height="40"><PARAM id="p" min="-50" max="50"/>
        <IMAGE id="i" image="red.png"/>
        <PARAM_ANIMATED_LINK from="p" to="i.h_offset" duration_ms="0"/></SKIN>)"));
    // The picture is centred at 90 to 110. An offset of 50 moves its left edge to 140, and -50
    // moves it to 40.
    SetValue("p", 50);
    EXPECT_EQ(GetRow(20), "..............rr....");
    SetValue("p", -50);
    EXPECT_EQ(GetRow(20), "....rr..............");
}

/// "b" gradually follows "a", and "c" follows "b".
TEST_F(SkinWindowTest, ClosingItFinishesGlides) {
    const std::string link = "<PARAM_ANIMATED_LINK trigger_condition='modify' ";
    const std::string first =
        "<COLLECTION id='items' count='1'>" + link + "from='a' to='b'/></COLLECTION>";
    const std::string second = link + "from='b' to='c'/>";
    // The result must not depend on which link was created first.
    for (const std::string& links : {first + second, second + first}) {
        const std::string skin =
            "<SKIN><PARAM id='a' max='5'/><PARAM id='b' max='5'/>"
            "<PARAM id='c' max='5' persistent='true'/>" +
            links + "</SKIN>";
        ASSERT_TRUE(Open(skin));
        SetValue("c", 0);  // the last value is restored
        SetValue("a", 5);
        Step(50);
        // Closing must bring b to 5, and c as well, which follows b. Only c is persistent, so it
        // is the value that the next load can show.
        window.Destroy();
        ASSERT_TRUE(Open(skin));
        EXPECT_EQ(GetValue("c"), 5);
        window.Destroy();
    }
}

/// Neither target stores the exact number: a knob rounds it, and an offset drops its decimals.
TEST_F(SkinWindowTest, RelativeLinksReturnToWhereTheyBegan) {
    ASSERT_TRUE(Open(R"(<SKIN width="200" height="40"><PARAM id="from" max="1"/>
        <PARAM id="p" type="integer" max="10"/><IMAGE id="i" image="red.png"/>
        <IMAGE_PARAM_KNOB id="k" images_count="11" param_id="p"/>
        <PARAM_LINK from="from" to="k.value" mode="diff"/>
        <PARAM_LINK from="from" to="i.h_offset" mode="diff" formula="x*10"/></SKIN>)"));
    // Each step of 0.04 adds 0.4 to the offset. If the link added that to the stored whole number,
    // each step would be cut back to 0. It has to work from the exact sum to reach 0.2 * 10 = 2,
    // and to end at 0 on the way back.
    for (const double value : {0.04, 0.08, 0.12, 0.16, 0.2}) SetValue("from", value);
    EXPECT_EQ(GetValue("i.h_offset"), 2);
    for (const double value : {0.16, 0.12, 0.08, 0.04, 0.0}) SetValue("from", value);
    EXPECT_EQ(GetValue("i.h_offset"), 0);
    EXPECT_EQ(GetValue("p"), 0);
}

TEST_F(SkinWindowTest, BindsWidgetsWhenEverythingExists) {
    ASSERT_TRUE(Open(
        R"(<SKIN><IMAGE_PARAM_KNOB id="k" images_count="11" param_id="p"/><PARAM_TEXT param_id="k.value"/>
        <PARAM id="p" max="10" default="4"/></SKIN>)"));
    // The knob comes before p in the skin, and still shows 4 of 10 as 0.4. Changes then pass in
    // both directions.
    EXPECT_EQ(GetValue("k.value"), 0.4);
    SetValue("p", 7);
    EXPECT_EQ(GetValue("k.value"), 0.7);
    SetValue("k.value", 0.5);
    EXPECT_EQ(GetValue("p"), 5);
}

TEST_F(SkinWindowTest, AcceptsModelSectionsAnywhere) {
    ASSERT_TRUE(Open(R"(<SKIN width="200" height="40"><PARAM_TOOLTIP param_id="alive"/>
        <MODEL><PARAM_LINK from="alive" to="late.visible"/></MODEL>
        <COLLECTION id="a" count="2"><MODEL><PARAM id="$item_id$.g" default="3" max="9"/></MODEL>
        <PARAM_TOOLTIP param_id="$item_id$.g"/></COLLECTION>
        <MODEL/><IMAGE id="late" image="red.png" visible="false"/></SKIN>)"));
    EXPECT_THAT(boxes, testing::IsEmpty());
    // $item_id$ is replaced inside a model section too, which gives the second item its own
    // a[1].g.
    EXPECT_EQ(GetValue("a[1].g"), 3);
    EXPECT_EQ(GetValue("alive"), 1);
    // The link copies the 1 of alive over the picture's own setting, although the picture comes
    // later in the skin than the link.
    EXPECT_EQ(GetValue("late.visible"), 1);
}

TEST_F(SkinWindowTest, DestroysAllItsObjects) {
    // The first round only stores its counts, as objects that are made once may remain. Each later
    // round must end with the same counts.
    std::optional<Platform::CObjectCounts> left;
    for (int i = 0; i < 3; ++i) {
        ASSERT_TRUE(Open(R"(<SKIN background_image="red.png" repeat="true" font_size="20">
            <PARAM id="p" max="1"/><COLUMN><IMAGE_PARAM_KNOB image="green.png" param_id="p"/>
            <PARAM_TEXT param_id="p" system_widget="true" cursor="system::hand"/></COLUMN></SKIN>)"));
        GetRow(10);
        Find<DataModel::ICaptureParam>("p")->SetValue(1);
        // Also looks up a name that the skin does not define, as a failed search must leave
        // nothing behind either.
        window.GetSkinUI()
            .GetSkinModel()
            .GetObjectsDictionary()
            .FindTypedObject<DataModel::ICaptureParam>("?");
        window.Destroy();
        const Platform::CObjectCounts now = Platform::CountObjects();
        EXPECT_TRUE(!left || *left == now);
        left = now;
    }
}

TEST_F(SkinWindowTest, TheNextSkinGetsAWindowWithDefaultSettings) {
    for (const std::string last : {"", "enabled='false'", "cursor='system::hand'"}) {
        ASSERT_TRUE(Open("<SKIN light_mode='false' width='200' height='200' " + last + "/>"));
        window.Destroy();
        ASSERT_TRUE(Open(R"(<SKIN width="200" height="200"><PARAM id="p" type="boolean"/>
            <INVISIBLE_PARAM_BUTTON param_id="p" width="100" height="100"/></SKIN>)"));
        // The button covers the middle, from 50 to 150. The click reaches it only if the window is
        // enabled, and the corner must show the arrow, not the hand of the last skin.
        Click(100, 100);
        EXPECT_EQ(GetValue("p"), 1) << last;
        MoveTo(5, 5);
        EXPECT_EQ(GetCursor(), LoadCursorA(IDC_ARROW)) << last;
        window.Destroy();
    }
}

TEST_F(SkinWindowTest, RefusesSkinsWithErrors) {
    // Each message is a part of the text expected in the box. The case with the template T shows
    // that an error names the line where the element stands in the file, here 2, even when the
    // element is created through a template, a collection and a repetition. There the knob has no
    // param_id, because the attribute is spelled parm_id.
    const struct {
        const char* skin;
        const char* message;
    } kCases[] = {
        {"<SKIN><TABLE_ROW/></SKIN>", "Cannot use TABLE_ROW element outside a TABLE element."},
        {R"(<SKIN><IMAGE id="a"/><IMAGE id="a"/><PARAM_TEXT param_id="a.visible"/></SKIN>)",
         "'a.visible' : this object identifier already exists, use another identifier."},
        {R"(<SKIN window.opacity="0.5"><ROW><IMAGE image="red.png"/></ROW>)", "Fatal"},
        {R"(<SKIN><IMAGE_PARAM_KNOB param_id="nope"/></SKIN>)",
         "nope: Unknown identifier (object does not exist)."},
        {R"(<SKIN><IMAGE_PARAM_KNOB param_id="s"/><STRING id="s"/></SKIN>)",
         "s: Unknown parameter identifier (wrong object type)."},
        {R"(<SKIN><TEMPLATE id="T">
            <IMAGE_PARAM_KNOB
                parm_id="p"/></TEMPLATE>
            <REPEAT count="1"><COLLECTION id="c" count="1"><T/></COLLECTION></REPEAT></SKIN>)",
         "IMAGE_PARAM_KNOB (skin.xml, line 2): Unknown identifier (object does not exist)."},
        {"<MODEL/>", "Fatal error: skin parsing failed"},
    };
    host.GetWidget();  // creates a hidden window before the objects are counted
    const Platform::CObjectCounts before = Platform::CountObjects();
    for (const auto& [skin, message] : kCases) {
        EXPECT_FALSE(Open(skin)) << skin;
        EXPECT_THAT(boxes, testing::ElementsAre(
                               testing::AllOf(HasSubstr("Skin Parsing Error"), HasSubstr(message))))
            << skin;
        boxes.clear();
        // A skin that fails must leave no window behind, and no layered style on the host from its
        // opacity.
        EXPECT_FALSE(window.IsCreated());
        EXPECT_FALSE(GUI::HasStyle(host.GetHandle(), GWL_EXSTYLE, WS_EX_LAYERED));
        EXPECT_EQ(Platform::CountObjects().windows, before.windows);

        ASSERT_TRUE(Open(R"(<SKIN width="40" height="40"><IMAGE image="red.png"/></SKIN>)"));
        EXPECT_EQ(GetRow(20).substr(0, 4), ".rr.");
        window.Destroy();
    }
}

TEST_F(SkinWindowTest, ListsMissingPicturesOnRequest) {
    folder.Write("photo.jpg", "");
    // A group box with the image frame.png is content with this file, so it is not listed, unlike
    // the one with box.png.
    std::filesystem::copy(folder.GetNative("red.png"), folder.GetNative("frame_top.png"));
    ASSERT_TRUE(Open(R"(<SKIN show_info="true" background_image="ground.png">
        <REPEAT count="3"><IMAGE_PARAM_KNOB param_id="p" image="photo.jpg"/></REPEAT>
        <IMAGE_PARAM_KNOB param_id="p" image="red.png"/><IMAGE image=""/><PARAM id="p"/>
        <IMAGE_GROUP_BOX image="frame.png"/><IMAGE_GROUP_BOX image="box.png"/></SKIN>)"));
    ASSERT_EQ(boxes.size(), 1u);
    for (const char* const name : {"ground.png", "photo.jpg", "box.png"}) {
        const std::string line = "\n- No PNG or BMP picture: " + folder.GetNative(name).string();
        const std::size_t place = boxes[0].find(line);
        ASSERT_NE(place, std::string::npos) << name;
        // Each expected line is removed once. A line that is left would mean a picture listed
        // twice, such as photo.jpg with its three uses, or one listed without need.
        boxes[0].erase(place, line.size());
    }
    EXPECT_THAT(boxes[0], testing::Not(HasSubstr("No PNG")));
}

TEST_F(SkinWindowTest, ShowsOneBoxWithWhatTheSkinAsksFor) {
    const struct {
        const char* attributes;
        std::vector<const char*> titles;
    } kCases[] = {{"", {"Warning"}},
                  {"show_info='true' show_warnings='false'", {"Info"}},
                  {"show_warnings='false'", {}}};
    for (const auto& [attributes, titles] : kCases) {
        const std::string skin = std::string("<SKIN ") + attributes +
                                 "><VARIABLE id='a'/><VARIABLE id='a' value='1'/>"
                                 "<VARIABLE id='a' value='2'/></SKIN>";
        // The boxes are counted over this call and Open together, so parsing in advance must not
        // add one.
        EXPECT_TRUE(window.PreParseSkin(folder.Write("skin.xml", skin).c_str()));
        ASSERT_TRUE(Open(skin));
        ASSERT_EQ(boxes.size(), titles.size()) << attributes;
        for (const char* const title : titles) EXPECT_THAT(boxes[0], HasSubstr(title));
        boxes.clear();
        window.Destroy();
    }
}

TEST_F(SkinWindowTest, TakesMissingSidesFromItsPicture) {
    const struct {
        const char* attributes;
        Core::C2DSize size;
    } kCases[] = {{"", {30, 20}}, {"width='50'", {50, 20}}, {"height='50'", {30, 50}}};
    // A missing side takes its size from green.png, which is 30 by 20, and does not follow the
    // other side in proportion: a width of 50 keeps the height at 20.
    for (const auto& [attributes, size] : kCases) {
        for (const std::string mode : {"", " light_mode='false'", " stretch='true'"}) {
            ASSERT_TRUE(Open("<SKIN background_image='green.png' " + (attributes + mode) + "/>"));
            EXPECT_EQ(window.GetSize(), size) << attributes << mode;
            window.Destroy();
        }
    }
}

TEST_F(SkinWindowTest, ACorrectedSkinLoads) {
    // Two widgets may share an identifier as long as nothing refers to it. The error of the first
    // skin must not stick to the second.
    const std::string pictures = R"(<SKIN><IMAGE id="a"/><IMAGE id="a"/>)";
    EXPECT_FALSE(Open(pictures + R"(<PARAM_TEXT param_id="a.visible"/></SKIN>)"));
    EXPECT_TRUE(Open(pictures + "</SKIN>"));
}

TEST_F(SkinWindowTest, LooksForItsFilesAtEachLoad) {
    EXPECT_FALSE(window.Open(host.GetWidget(), folder.GetPath("skin.xml").c_str()));
    const char* const skin = R"(<SKIN width="60" height="40"><ROW>
        <IMAGE image="red.png"/><IMAGE image="late.png"/></ROW></SKIN>)";
    ASSERT_TRUE(Open(skin));
    // late.png does not exist yet and takes no space, so red is centred alone in the 60 pixels.
    EXPECT_EQ(GetRow(20).substr(0, 6), "..rr..");
    window.Destroy();
    std::filesystem::copy(folder.GetNative("blue.png"), folder.GetNative("late.png"));
    // Replaces red.png, so a picture kept from the first load would be noticed. Green and blue
    // together are 50 pixels wide and start at 5.
    std::filesystem::rename(folder.GetNative("green.png"), folder.GetNative("red.png"));
    ASSERT_TRUE(Open(skin));
    EXPECT_EQ(GetRow(20).substr(0, 6), "gggbb.");
}

TEST_F(SkinWindowTest, KeepsTheValuesOfItsModel) {
    const char* const skin =
        R"(<SKIN><PARAM id="a" persistent="true" max="9" default="1"/></SKIN>)";
    ASSERT_TRUE(Open(skin));
    EXPECT_EQ(GetValue("a"), 1);
    SetValue("a", 5);
    // Closing removes the parameter, but the window keeps its value for the next load.
    window.Destroy();
    EXPECT_EQ(GetValue("a"), std::nullopt);

    // A skin that failed to load does not change the saved values.
    window.SetShowMessages(false);
    EXPECT_FALSE(Open(R"(<SKIN><PARAM id="a" persistent="true" max="9"/><TABLE_ROW/></SKIN>)"));
    ASSERT_TRUE(Open(skin));
    EXPECT_EQ(GetValue("a"), 5);

    // The value is stored as 5 and then changed to 7, so getting 5 back proves that it was
    // restored. An empty store brings back the default of 1.
    Serialization::CMemDataObject stored;
    window.Serialize(stored);
    SetValue("a", 7);
    window.DeSerialize(stored);
    EXPECT_EQ(GetValue("a"), 5);
    window.DeSerialize(Serialization::CMemDataObject());
    EXPECT_EQ(GetValue("a"), 1);
}

TEST_F(SkinWindowTest, APanelRemembersItsWidth) {
    const struct {
        const char* panel;
        const char* row;
    } kCases[] = {
        {"width='100'", "....bb....rr........"},
        {"width='50%'", "....bb....rr........"},
        {"flex='1'", "........bb........rr"},
        {"", "bbrr................"},
    };
    // The blue picture sits in the middle of its panel: at 40 to 60 in a panel of 100 pixels, and
    // at 80 to 100 in the 180 that red leaves with flex.
    for (const auto& [panel, row] : kCases) {
        const std::string skin =
            "<SKIN width='200' height='40'><PERSISTENT_OBJECTS object_ids='c.width'/>"
            "<ROW width='200' height='40' internal_h_align='left'><COLUMN id='c' " +
            std::string(panel) +
            "><IMAGE image='blue.png'/></COLUMN><IMAGE image='red.png'/></ROW></SKIN>";
        ASSERT_TRUE(Open(skin));
        EXPECT_EQ(GetRow(20), row) << panel;
        // This width takes the place of the one from the skin, even a flexible one. Blue is then
        // at 20 to 40, and red starts at 60.
        SetValue("c.width", 60);
        EXPECT_EQ(GetRow(20), "..bb..rr............") << panel;
        window.Destroy();
        ASSERT_TRUE(Open(skin));
        EXPECT_EQ(GetRow(20), "..bb..rr............") << panel;
        window.DeSerialize(Serialization::CMemDataObject());
        EXPECT_EQ(GetRow(20), row) << panel;
        window.Destroy();
        // The next case uses the same window, and must not start with the width from this one.
        window.DeSerialize(Serialization::CMemDataObject());
    }
}

TEST_F(SkinWindowTest, CommitsTheChangesOfAGesture) {
    ASSERT_TRUE(Open(R"(<SKIN><PARAM id="a" persistent="true" max="9"/></SKIN>)"));
    int commits = 0;
    int changes = 0;
    const CCounter committed(window.GetChangeCommittedEventProvider(), commits);
    const CCounter changed(window.GetStateChangedEventProvider(), changes);

    ISkinUI& skin = window.GetSkinUI();
    SetValue("a", 1);  // outside of any gesture
    skin.BeginCapture();
    skin.EndCapture();
    // Neither a change outside a gesture nor a gesture without changes is a commit.
    EXPECT_EQ(commits, 0);
    skin.BeginCapture();
    skin.BeginCapture();
    SetValue("a", 2);
    SetValue("a", 3);
    // Ends only the inner gesture. The commit waits for the outer one and covers both changes.
    skin.EndCapture();
    EXPECT_EQ(commits, 0);
    skin.EndCapture();
    EXPECT_EQ(commits, 1);

    EXPECT_EQ(changes, 0);  // listeners are notified when messages are handled
    HandleMessages();
    // One for each value that was set: 1, 2 and 3.
    EXPECT_EQ(changes, 3);
}

TEST_F(SkinWindowTest, RestoresTheOpacityOfTopLevelWindows) {
    const auto getAlpha = [](const CHostWindow& tested) {
        // A window that is not layered has no alpha to read, and then 255 stays.
        BYTE alpha = 255;
        GetLayeredWindowAttributes(tested.GetHandle(), nullptr, &alpha, nullptr);
        return static_cast<int>(alpha);
    };
    // The alpha runs from 35 to 255, so 25% gives 35 + 220 * 0.25 = 90 and 0.5 gives 145. Numbers
    // below 0 count as 0, which still leaves the window faintly visible.
    for (const auto& [opacity, alpha] : std::map<std::string, int>{
             {"0", 35}, {"-2", 35}, {"25%", 90}, {"0.5", 145}, {"100%", 255}}) {
        ASSERT_TRUE(Open("<SKIN window.opacity=\"" + opacity + "\"/>"));
        EXPECT_EQ(getAlpha(host), alpha) << opacity;
        window.Destroy();
        EXPECT_EQ(getAlpha(host), 255) << opacity;
    }

    const CHostWindow other;
    // 0.7 * 255 is cut to 178, the value that must come back at the end.
    GUI::SetLayeredAlpha(other.GetHandle(), 0.7f);
    ASSERT_TRUE(Open(R"(<SKIN window.opacity="25%"/>)"));

    GUI::SetParentWindow(window.GetHandle(), other.GetHandle());
    // The skin now lies in another top-level window. The old one must get its 255 back, and the
    // new one takes the 25%.
    window.UpdateOpacity();
    EXPECT_EQ(getAlpha(host), 255);
    EXPECT_EQ(getAlpha(other), 90);
    EXPECT_EQ(window.GetWindowOpacity(), 0.25);
    window.SetWindowOpacity(1);
    EXPECT_EQ(getAlpha(other), 255);
    EXPECT_EQ(window.GetWindowOpacity(), 1);
    window.Destroy();
    EXPECT_EQ(getAlpha(other), 178);
}

TEST_F(SkinWindowTest, PublishesUsedProperties) {
    ASSERT_TRUE(Open("<SKIN/>"));
    // No element refers to the opacity, so there is no parameter for it.
    EXPECT_EQ(GetValue("window.opacity"), std::nullopt);
    EXPECT_EQ(window.GetSize(), Core::C2DSize(20, 20));
    window.Destroy();

    ASSERT_TRUE(Open(R"(<SKIN name="n" author="a"><PARAM_TEXT param_id="window.loaded"/>
        <PARAM_TEXT param_id="window.opacity"/></SKIN>)"));
    EXPECT_STREQ(window.GetName(), "n");
    EXPECT_EQ(GetValue("window.loaded"), 1);
    EXPECT_EQ(GetValue("window.opacity"), 1);
    SetValue("window.opacity", 0.5);
    EXPECT_EQ(window.GetWindowOpacity(), 0.5);
}

TEST_F(SkinWindowTest, RunsTheCommandOfItsOwner) {
    struct CCounting : public virtual Core::ICommand {
        void Execute() override { ++runs; }
        int runs = 0;
    } command;
    window.SetContextCommand(&command);
    // The background has a tip, which must not keep clicks from the command.
    ASSERT_TRUE(Open(R"(<SKIN width="50" height="50"><ROW width="50" height="50">
        <TOOLTIP text="Tip"/></ROW></SKIN>)"));
    const HWND tip = window.GetSkinUI().GetWidgets().back()->GetHandle();
    // A plain click must not run the command, while the right button and a click with Ctrl do.
    Click(10, 10);
    EXPECT_FALSE(IsWindowVisible(tip));
    Step(1000);
    EXPECT_TRUE(IsWindowVisible(tip));
    EXPECT_EQ(command.runs, 0);
    Platform::PressButton(MK_RBUTTON);
    Platform::ReleaseButton(MK_RBUTTON);
    HandleMessages();
    EXPECT_EQ(command.runs, 1);
    Platform::PressKey(VK_CONTROL);
    Click(10, 10);
    Platform::ReleaseKey(VK_CONTROL);
    EXPECT_EQ(command.runs, 2);

    // The space around a small background picture belongs to the skin, too.
    for (const std::string mode : {"", " light_mode='false'"}) {
        window.Destroy();
        ASSERT_TRUE(Open("<SKIN background_image='blue.png' width='50' height='50'" + mode + "/>"));
        EXPECT_EQ(At(40, 40), RGB(0, 0, 0)) << mode;
        // 10 lies on the blue picture, which is 20 pixels wide and high, and 40 lies beside it.
        for (const int place : {10, 40}) {
            command.runs = 0;
            MoveTo(place, place);
            Platform::PressButton(MK_RBUTTON);
            Platform::ReleaseButton(MK_RBUTTON);
            HandleMessages();
            EXPECT_EQ(command.runs, 1) << mode << place;
        }
    }
}

}  // namespace
