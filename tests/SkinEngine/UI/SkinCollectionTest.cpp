/*
 * Changes the count of collections in an open skin and checks what appears on the screen, in which
 * order, and what remains of removed items. A test opens a skin, SetValue creates or removes
 * items, and the letters from the fixture show the result. Removal has two stages: items leave the
 * screen and the dictionary of objects at once, while their windows are destroyed later, so the
 * tests call Step before they expect those windows to be gone.
 */
#include "platform/controls/MessageBox.h"
#include "tests/SkinEngine/UI/OpenedSkin.h"

#include <gmock/gmock.h>

using namespace Orvel;
using namespace Orvel::SkinEngine;

namespace {

class SkinCollectionTest : public COpenedSkinTest {
public:
    // Removes the item whose notification is still running. The listener goes first, before the
    // parameter it is connected to. The windows are counted last, when the window of the removed
    // item still exists.
    void RemoveItems() {
        mouseOver.reset();
        SetValue("a.count", 0);
        windows = Platform::CountObjects().windows;
    }

    void ShowBox() {
        // The flag is set before the box opens, because the box handles messages itself and the
        // listener could be called again meanwhile.
        if (!std::exchange(isBoxShown, true)) MessageBoxA(nullptr, "", "", MB_OK);
    }

    std::optional<Core::TListener<SkinCollectionTest>> mouseOver;
    bool isBoxShown = false;
    int windows = 0;
};

// SetValue needs the parameter a.count to exist. As SkinWindowTest shows for window.opacity, a
// property can be absent until the skin refers to it, so the skins here do.
constexpr char kUseCount[] = R"(<PARAM_TOOLTIP param_id="a.count"/>)";

TEST_F(SkinCollectionTest, ItemsAreShownAtThePlaceOfTheCollection) {
    const std::string content = R"(<IMAGE image="red.png"/><COLLECTION id="a" count="3">
        <IMAGE image="green.png"/></COLLECTION><IMAGE image="blue.png"/>)";
    // The collection is tried inside a ROW and directly in a skin with a row layout.
    for (
        const std::string& skin :
        {R"(<SKIN width="200" height="40"><ROW width="200" height="40" spacing="10"
             internal_h_align="left">)" +
             content + "</ROW>" + kUseCount + "</SKIN>",
         R"(<SKIN width="200" height="40" layout_type="row" spacing="10" internal_h_align="left">)" +
             content + kUseCount + "</SKIN>"}) {
        ASSERT_TRUE(Open(skin));
        // Red, three green items and blue with gaps of 10 take 20 + 10 + 3 * (30 + 10) + 20 = 170
        // pixels, or 17 letters. With four items, only 10 pixels of blue fit into the 200. An
        // empty collection leaves one gap between red and blue, not two.
        EXPECT_EQ(GetRow(20), "rr.ggg.ggg.ggg.bb...");
        SetValue("a.count", 4);
        EXPECT_EQ(GetRow(20), "rr.ggg.ggg.ggg.ggg.b");
        SetValue("a.count", 0);
        EXPECT_EQ(GetRow(20), "rr.bb...............");
        SetValue("a.count", 1);
        EXPECT_EQ(GetRow(20), "rr.ggg.bb...........");
        window.Destroy();
    }
}

TEST_F(SkinCollectionTest, NeighbouringCollectionsKeepTheirOrder) {
    // The items of the first collection contain further collections.
    ASSERT_TRUE(Open(std::string(R"(<SKIN width="200" height="40"><ROW width="200" height="40"
        internal_h_align="left"><COLLECTION id="a" count="1"><COLLECTION id="$item_id$" count="1">
        <IMAGE image="red.png"/></COLLECTION><PARAM_TOOLTIP param_id="$item_id$.count"/></COLLECTION>
        <COLLECTION id="b" count="1"><IMAGE image="blue.png"/></COLLECTION><IMAGE image="green.png"/>
        </ROW><PARAM_TOOLTIP param_id="b.count"/>)") +
                     kUseCount + "</SKIN>"));
    EXPECT_EQ(GetRow(20), "rrbbggg.............");
    // The new item brings its own inner collection, named a[1] through $item_id$.
    SetValue("a.count", 2);
    EXPECT_EQ(GetRow(20), "rrrrbbggg...........");
    SetValue("a.count", 0);
    SetValue("b.count", 2);
    EXPECT_EQ(GetRow(20), "bbbbggg.............");
    SetValue("a.count", 2);
    // Empties the first item and doubles the second, so all four red letters come from a[1], and
    // blue must still follow them.
    SetValue("a[0].count", 0);
    SetValue("a[1].count", 2);
    EXPECT_EQ(GetRow(20), "rrrrbbbbggg.........");
    SetValue("b.count", 3);
    EXPECT_EQ(GetRow(20), "rrrrbbbbbbggg.......");
}

TEST_F(SkinCollectionTest, ItemsStayBehindWhatFollowsTheCollection) {
    // The blue panel covers the first column of the item, and must get the clicks there. The second
    // collection covers the second column. The widget before them has another parent.
    const std::string skin = R"(><PARAM id="item" type="boolean"/><PARAM id="panel" type="boolean"/>
        <LAYER_STACK width="200" height="40"><PARAM_TEXT param_id="item" display="false"/>
        <TEXT width="200" height="40" layout_type="layer_stack">
        <COLLECTION id="a" count="1"><IMAGE image="red.png" h_position="0"/>
        <IMAGE image="red.png" h_position="20"/>
        <INVISIBLE_PARAM_BUTTON param_id="item" width="20" height="20" h_position="0"/></COLLECTION>
        <COLLECTION id="b" count="1"><IMAGE image="green.png" h_position="20"/></COLLECTION>
        <IMAGE image="blue.png" h_position="0"/>
        <INVISIBLE_PARAM_BUTTON param_id="panel" width="20" height="20" h_position="0"/>
        </TEXT></LAYER_STACK><PARAM_TOOLTIP param_id="b.count"/>)";
    for (const std::string mode : {"", " light_mode='false'"}) {
        ASSERT_TRUE(Open("<SKIN width='200' height='40'" + mode + skin + kUseCount + "</SKIN>"));
        for (const auto& [a, b] : {std::pair(1, 1), {3, 1}, {0, 0}, {2, 2}}) {
            // Set before the count of a, so that new items of a are created when those of b
            // already exist, and must still go behind them.
            SetValue("b.count", b);
            SetValue("a.count", a);
            // The click of the last round left 1 here, which would hide a lost click.
            SetValue("panel", 0);
            EXPECT_EQ(GetRow(20), b ? "bbggg..............." : "bb..................") << mode << a;
            Click(10, 20);
            EXPECT_EQ(GetValue("panel"), 1) << mode << a;
            EXPECT_EQ(GetValue("item"), 0) << mode << a;
        }
        window.Destroy();
    }
}

TEST_F(SkinCollectionTest, ItemsCanBeRowsOfATable) {
    ASSERT_TRUE(Open(std::string(R"(<SKIN width="100" height="200"><TABLE width="100" height="200"
        internal_h_align="left" internal_v_align="top"><TABLE_ROW><IMAGE image="red.png"/></TABLE_ROW>
        <COLLECTION id="a" count="1"><TABLE_ROW height="30"><IMAGE image="green.png"/></TABLE_ROW>
        </COLLECTION><COLLECTION id="b" count="2"><TABLE_ROW><IMAGE image="blue.png"/></TABLE_ROW>
        </COLLECTION><TABLE_ROW><IMAGE image="red.png"/></TABLE_ROW></TABLE>
        <PARAM_TOOLTIP param_id="b.count"/>)") +
                     kUseCount + "</SKIN>"));
    // The green rows are 30 pixels high and their pictures 20, which leaves the dot after gg.
    EXPECT_EQ(GetColumn(10), "rrgg.bbbbrr.........");
    SetValue("a.count", 2);
    SetValue("b.count", 1);
    EXPECT_EQ(GetColumn(10), "rrgg.gg.bbrr........");
    SetValue("a.count", 0);
    EXPECT_EQ(GetColumn(10), "rrbbrr..............");
}

TEST_F(SkinCollectionTest, ItemsCanBeNativeWidgets) {
    ASSERT_TRUE(Open(std::string(R"(<SKIN width="60" height="40"><LAYER_STACK width="60" height="40"
        internal_h_align="left"><IMAGE image="green.png" h_align="left" system_widget="true"/>
        <COLLECTION id="a" count="1"><IMAGE image="red.png" h_align="left" system_widget="true"/>
        </COLLECTION></LAYER_STACK>)") +
                     kUseCount + "</SKIN>"));
    const int windows = Platform::CountObjects().windows;
    // The pictures all lie at the left edge, so red covers 20 of the 30 green pixels with one item
    // or with three. The number of windows tells these cases apart.
    EXPECT_EQ(GetRow(20).substr(0, 4), "rrg.");
    SetValue("a.count", 3);
    EXPECT_EQ(GetRow(20).substr(0, 4), "rrg.");
    EXPECT_EQ(Platform::CountObjects().windows, windows + 2);
    SetValue("a.count", 0);
    EXPECT_EQ(GetRow(20).substr(0, 4), "ggg.");
    // The removed items are off the screen already, but their windows are destroyed later.
    Step(50);
    EXPECT_EQ(Platform::CountObjects().windows, windows - 1);
}

TEST_F(SkinCollectionTest, LateItemsReportTheirErrorsOnce) {
    const auto makeSkin = [](const char* count) {
        return std::string(R"(<SKIN width="40" height="40"><COLLECTION id="a" count=")") + count +
               R"("><IMAGE image="red.png"/><TABLEROW/><TABLE_ROW/></COLLECTION>)" + kUseCount +
               "</SKIN>";
    };
    // While a skin loads, an error in an item makes it fail. Items created later cannot do that,
    // so their errors go into a box instead.
    EXPECT_FALSE(Open(makeSkin("1")));
    boxes.clear();
    ASSERT_TRUE(Open(makeSkin("0")));
    SetValue("a.count", 2);
    EXPECT_THAT(boxes, testing::IsEmpty());
    // The box appears after the change, not within SetValue. Two items with the same mistakes give
    // one box, and the third item adds none.
    Step(50);
    EXPECT_THAT(boxes,
                testing::ElementsAre(testing::AllOf(testing::HasSubstr("Cannot use TABLE_ROW"),
                                                    testing::HasSubstr("'TABLEROW'"))));
    EXPECT_EQ(GetRow(10).substr(0, 4), ".rr.");
    SetValue("a.count", 3);
    Step(50);
    EXPECT_EQ(boxes.size(), 1u);
}

TEST_F(SkinCollectionTest, RemovedItemsNoLongerCountTowardsTheLimit) {
    ASSERT_TRUE(Open(R"(<SKIN width="40" height="40"><COLLECTION id="a"><X text=")" +
                     std::string(100'000, 'x') + R"("/></COLLECTION>)" + kUseCount + "</SKIN>"));
    // Creates and removes 60 items per round. The steps come after the last round, so the items
    // removed in one call pile up until then.
    const auto swing = [&](int times) {
        for (int i = 0; i < times; ++i) {
            SetValue("a.count", 60);
            SetValue("a.count", 0);
        }
        Step(50);
        Step(50);
    };
    // In the third round of swing(3), 120 removed items count as 30 beside the 60 new ones. In the
    // last round of swing(30), 1740 removed items count as 435.
    for (int i = 0; i < 3; ++i) swing(3);
    EXPECT_THAT(boxes, testing::IsEmpty());
    // Until removed items are destroyed, a quarter of their elements still counts towards the
    // limit.
    swing(30);
    EXPECT_THAT(boxes, testing::ElementsAre(testing::HasSubstr("too many elements")));
}

TEST_F(SkinCollectionTest, WidgetsDisconnectFromRemovedItems) {
    ASSERT_TRUE(Open(std::string(R"(<SKIN><COLLECTION id="a" count="2">
        <PARAM id="$item_id$.gain" max="1" default="0.5"/></COLLECTION>
        <IMAGE_PARAM_KNOB id="k" images_count="11" param_id="a[1].gain"/><PARAM_TEXT param_id="k.value"/>)") +
                     kUseCount + "</SKIN>"));
    EXPECT_EQ(GetValue("k.value"), 0.5);
    SetValue("a.count", 1);
    // The parameter is gone with a[1], so the knob falls from 0.5 to 0.
    EXPECT_EQ(GetValue("a[1].gain"), std::nullopt);
    EXPECT_EQ(GetValue("k.value"), 0);
    // The knob has no parameter left to write to, and must accept the value all the same.
    SetValue("k.value", 1);
}

TEST_F(SkinCollectionTest, AnItemMayRemoveItself) {
    ASSERT_TRUE(Open(std::string(R"(<SKIN width="20" height="20"><COLLECTION id="a" count="1">
        <IMAGE id="i" image="red.png" mouse_sensitive="true" system_widget="true"/></COLLECTION>
        <PARAM_TEXT param_id="i.mouse_over"/>)") +
                     kUseCount + "</SKIN>"));
    mouseOver.emplace(
        Find<DataModel::IConstCaptureParam>("i.mouse_over")->GetValueChangedEventProvider(), this,
        &SkinCollectionTest::RemoveItems);
    EXPECT_EQ(GetRow(5).substr(0, 2), "rr");
    MoveTo(10, 10);
    // Shows that the listener ran, as the member starts at 0.
    EXPECT_NE(windows, 0);
    EXPECT_EQ(GetValue("i.mouse_over"), std::nullopt);
    EXPECT_EQ(GetRow(5).substr(0, 2), "..");
    Step(50);
    // The listener counted while the window of the item still existed. By now it must be
    // destroyed.
    EXPECT_EQ(Platform::CountObjects().windows, windows - 1);
}

TEST_F(SkinCollectionTest, RemovedItemsAreDestroyedDuringAMenu) {
    // The first item is still handling the mouse message that opened the message box, so it must
    // exist until the box is closed. Items that are created and removed meanwhile must be destroyed
    // before that.
    ASSERT_TRUE(Open(std::string(R"(<SKIN width="20" height="20"><COLLECTION id="a" count="1">
        <IMAGE id="$item_id$" image="red.png" mouse_sensitive="true" system_widget="true"/>
        </COLLECTION><PARAM_TEXT param_id="a[0].mouse_over"/>)") +
                     kUseCount + "</SKIN>"));
    std::vector<int> counts;
    // Takes the place of the fixture's handler, which would close the box at once. Here the item
    // is replaced three times before Enter closes the box.
    Platform::SetModalIdleHandler([&] {
        for (int i = 0; i < 3; ++i) {
            window.GetThreadInvoker().InvokeAsync(Core::MakeCommand([this] {
                SetValue("a.count", 0);
                SetValue("a.count", 1);
            }));
            HandleMessages();
            Step(50);
            counts.push_back(Platform::CountObjects().windows);
        }
        Platform::TypeText("\r");
    });
    mouseOver.emplace(
        Find<DataModel::IConstCaptureParam>("a[0].mouse_over")->GetValueChangedEventProvider(),
        this, &SkinCollectionTest::ShowBox);
    const int before = Platform::CountObjects().windows;
    MoveTo(10, 10);
    mouseOver.reset();
    ASSERT_EQ(counts.size(), 3u);
    // Equal counts mean that no round left a window behind.
    EXPECT_THAT(counts, testing::ElementsAre(counts[0], counts[0], counts[0]));
    Step(50);
    // With the box closed, the first item is destroyed too, and one item remains as before.
    EXPECT_EQ(Platform::CountObjects().windows, before);
}

}  // namespace
