/*
 * Checks that layout cells put widgets where the arithmetic says, by looking at the screen itself.
 * Each light widget has its own colour, so the place of a colour is the place of its widget. The
 * first test nests row, stack and column groups in a light widget; the second uses native widgets,
 * where the cells must also allow for a window frame. Groups and options are built first, and
 * SetLayoutActive then starts the arranging.
 */
#include "gui/WidgetLayoutCell.h"

#include "gui/LightWidgetAdapter.h"
#include "gui/StandardLightWidgets.h"
#include "tests/gui/TestWidgets.h"

#include <map>

using namespace Orvel;
using Core::C2DPoint;
using Core::C2DRectangle;
using Core::C2DSize;
using Graphics::CColor;
using GUI::CLightWidgetLayoutCell;
using Layout::CGroupLayoutCell;

namespace {

// Passed as plain integers to the alignment setters, so the order of the names matters.
enum { kStart, kCenter, kEnd };

/// A light widget of one colour, with its layout cell. Logs its events.
class CLeaf : public GUI::CLightWidget, public CEventLog {
public:
    CLeaf(GUI::ILightWidget& parent, const CColor& color, int width, int height)
        : color(color), graphics_(color) {
        SetSize({width, height});
        // Borrowed, because the leaves are local variables of the test.
        parent.AddChild(this, Core::kBorrowed);
    }

    Graphics::I2DGraphics* GetGraphics() override { return &graphics_; }
    GUI::IMouseTarget* GetMouseControl() override { return this; }

    const CColor color;

private:
    // Members are built in the order of their declaration. The graphics come before the cell and
    // the link, which both receive this object, and are destroyed after them.
    CColoredGraphics graphics_;

public:
    CLightWidgetLayoutCell cell{*this, 0, 0, 0, CGroupLayoutCell::kColumn};

private:
    CGraphicsLink graphicsLink_{*this};
};

/// A native widget with a frame.
class CFramedWidget : public GUI::CWidget {
public:
    // The window class is the one that CHostWindow registers, so a host must have been created
    // before.
    bool CreateInWidget(GUI::IWidget& parent) override {
        return CreateSystemWindow(WS_EX_CLIENTEDGE, "TestHost", "", WS_CHILD, &parent);
    }
};

class WidgetLayoutCells : public CDesktopTest {
protected:
    WidgetLayoutCells() { Platform::SetScreenSize(kWidth, kHeight); }

    /// Returns the place of each colour on the screen. Omits colours that do not fill a rectangle.
    std::map<COLORREF, C2DRectangle> FindColors() const {
        // Finishes pending painting and moving, so that the copied screen is up to date.
        HandleMessages();
        const CCanvas screen(kWidth, kHeight);
        Platform::DrawScreen(screen.GetDC());
        std::map<COLORREF, C2DRectangle> places;
        std::map<COLORREF, int> counts;
        for (int y = 0; y < kHeight; ++y) {
            for (int x = 0; x < kWidth; ++x) {
                const COLORREF color = GetPixel(screen.GetDC(), x, y);
                // Keeps the box of a colour that was seen before, and starts a box of one pixel
                // for a new colour.
                const auto place = places.try_emplace(color, x, y, 1, 1).first;
                C2DRectangle& box = place->second;
                const int left = std::min(box.GetX(), x);
                const int right = std::max(box.GetRight(), x + 1);
                // Rows are scanned downwards, so the top stays that of the first pixel found, and
                // the bottom is the current row. Pixels at (3, 5) and (2, 6) give the box {2, 5,
                // 2, 2}.
                box = {left, box.GetY(), right - left, y + 1 - box.GetY()};
                ++counts[color];
            }
        }
        std::erase_if(places, [&](const auto& place) {
            const C2DRectangle& box = place.second;
            // A box that is filled has as many pixels as its area. The two pixels of the example
            // above do not fill an area of 4, so that colour is dropped, as is a widget that is
            // partly covered.
            return counts[place.first] != box.GetWidth() * box.GetHeight();
        });
        return places;
    }

    static constexpr int kWidth = 320;
    static constexpr int kHeight = 220;
    const CHostWindow window_{{0, 0, kWidth, kHeight}};
};

}  // namespace

TEST_F(WidgetLayoutCells, LightWidgetsAppearWhereTheirCellsAre) {
    auto* const root = new GUI::LightWidgets::CGraphicsLightWidget(
        std::make_unique<CColoredGraphics>(CColor(255, 255, 255)));
    root->SetSize({240, 200});
    GUI::CLightWidgetAdapter host(root);
    host.CreateInWidget(window_.GetWidget());

    // The group has 220 x 184 pixels inside its margins of 10 and 8. Its rows are 24, 50 and 14
    // high with gaps of 6, together 100. Centring leaves 42 above them, so the first row starts at
    // 8 + 42 = 50.
    CLightWidgetLayoutCell column(*root, 10, 8, 6, CGroupLayoutCell::kColumn);
    column.SetInternalVAlign(kCenter);
    CGroupLayoutCell head(0, 0, 4, 2, 3, CGroupLayoutCell::kRow);
    CGroupLayoutCell knobs(0, 0, 5, 5, 4, CGroupLayoutCell::kRow);
    CGroupLayoutCell stack(0, 0, 3, 3, 0, CGroupLayoutCell::kStack);
    CLeaf title(*root, {10, 0, 0}, 60, 12), hidden(*root, {20, 0, 0}, 50, 50),
        button(*root, {30, 0, 0}, 20, 20), k1(*root, {40, 0, 0}, 31, 40),
        k2(*root, {50, 0, 0}, 31, 30), k3(*root, {60, 0, 0}, 31, 20), bar(*root, {70, 0, 0}, 10, 8),
        label(*root, {80, 0, 0}, 25, 9);
    hidden.cell.SetVisible(false);
    // Returns the options of the added cell, so that a caller can set more than the alignment.
    const auto add = [](CGroupLayoutCell& group, Layout::ILayoutCell& cell, int hAlign = kCenter,
                        int vAlign = kCenter) -> Layout::ILayoutOptions& {
        Layout::ILayoutOptions& options = *group.AddCell(&cell, {}, Core::kBorrowed);
        options.SetHAlign(hAlign);
        options.SetVAlign(vAlign);
        return options;
    };
    add(head, title.cell, kCenter, kStart);
    add(head, hidden.cell);
    add(head, button.cell, kCenter, kEnd);
    // The three cells share 220 - 2 * 5 - 2 * 4 = 202 pixels evenly, which gives widths of 67, 68
    // and 67.
    add(knobs, k1.cell, kCenter, kStart).SetFlex(1);
    add(knobs, k2.cell).SetFlex(1);
    add(knobs, k3.cell, kCenter, kEnd).SetFlex(1);
    // The stack is 0.75 * 220 = 165 wide and ends at x = 230, so it starts at 65. Half of its
    // inner 159 pixels is 79, and the bar ends at 227, so it starts at 148.
    add(stack, bar.cell, kEnd, kStart).SetWidth(0.5f);
    Layout::ILayoutOptions& labelOptions = add(stack, label.cell);
    // An explicit position replaces the alignment and ignores the margins of the stack: 65 + 7 =
    // 72 and 136 + 1 = 137.
    labelOptions.SetHPosition(7);
    labelOptions.SetVPosition(1);
    add(column, head, kStart);
    add(column, knobs).SetWidth(1);
    add(column, stack, kEnd).SetWidth(0.75f);
    column.SetLayoutActive(true);

    const auto expectPlaces = [&](std::map<const CLeaf*, C2DRectangle> expected) {
        auto colors = FindColors();
        for (const auto& [leaf, place] : expected) {
            // A missing colour yields an empty rectangle here, so the comparison fails with a
            // message. The plus sign prints the red value as a number, which tells the leaves
            // apart.
            EXPECT_EQ(colors[Graphics::ToColorRef(leaf->color)], place) << +leaf->color.GetRed();
        }
        EXPECT_FALSE(colors.contains(Graphics::ToColorRef(hidden.color)));
    };
    const std::map<const CLeaf*, C2DRectangle> places{
        {&title, {14, 52, 60, 12}}, {&button, {77, 52, 20, 20}}, {&k1, {15, 85, 67, 40}},
        {&k2, {86, 90, 68, 30}},    {&k3, {158, 105, 67, 20}},   {&bar, {148, 139, 79, 8}},
        {&label, {72, 137, 25, 9}}};
    expectPlaces(places);
    // A second pass must not take the stretched sizes as its input, such as the width of 67 that
    // k1 got in place of 31.
    column.Relayout();
    expectPlaces(places);

    MoveTo(160, 110);
    Platform::PressButton(MK_LBUTTON);
    HandleMessages();
    // The leaf k3 starts at (158, 105), so the pointer at (160, 110) is at (2, 5) inside it.
    EXPECT_EQ(k3.TakeLog(), (Log{"enter 2 5", "move 2 5", "down 2 5"}));
    Platform::ReleaseButton(MK_LBUTTON);

    // Now 280 pixels are available. Without k2 there is one gap fewer, so k1 and k3 get (280 - 10
    // - 4) / 2 = 133 each. The heights stay, because k1 is still the tallest.
    column.SetExplicitSize({300, 200});
    k2.cell.SetVisible(false);
    EXPECT_EQ(host.GetSize(), C2DSize(300, 200));
    expectPlaces(
        {{&k1, {15, 85, 133, 40}}, {&k3, {152, 105, 133, 20}}, {&bar, {185, 139, 102, 8}}});

    // A widget stays hidden while a group around its cell is hidden.
    knobs.SetVisible(false);
    k1.cell.ShowWidget(false);
    k1.cell.ShowWidget(true);
    EXPECT_FALSE(k1.IsShown());
    knobs.SetVisible(true);
    EXPECT_TRUE(k1.IsShown() && k3.IsShown());
    // The cell of k2 was hidden by itself, and showing the group again must not undo that.
    EXPECT_FALSE(k2.IsShown());
}

TEST_F(WidgetLayoutCells, NativeWidgetsArrangeTheirCellsInsideTheirFrame) {
    CFramedWidget outside;
    outside.SetSize({100, 80});
    CColoredWidget first({255, 0, 0}, {0, 0, 20, 10});
    CColoredWidget second({0, 0, 255}, {0, 0, 30, 10});
    GUI::CWidgetLayoutCell cell(outside, 5, 4, 0, CGroupLayoutCell::kRow);
    const auto addWidget = [&](GUI::IWidget& widget) {
        auto* const added = new GUI::CWidgetLayoutCell(widget, 0, 0, 0, CGroupLayoutCell::kRow);
        cell.AddCell(added, {}, Core::kOwned);
        return added;
    };
    Layout::ILayoutCell* const firstCell = addWidget(first);
    // With no cursor cell, the next cell is inserted at the front. The second widget therefore
    // ends up to the left of the first.
    cell.SetCursorCell(nullptr);
    EXPECT_EQ(cell.GetCursorCell(), nullptr);
    addWidget(second);

    // The widget gets its frame only when its window is created.
    outside.CreateInWidget(window_.GetWidget());
    first.CreateInWidget(outside);
    second.CreateInWidget(outside);
    // The frame takes 2 pixels on each side, which leaves 96 x 76 of 100 x 80.
    ASSERT_EQ(outside.GetClientArea(), C2DRectangle(2, 2, 96, 76));
    cell.SetLayoutActive(true);
    cell.Layout({10, 20});
    EXPECT_EQ(outside.GetSize(), C2DSize(100, 80));
    EXPECT_EQ(second.GetPositionInParent(), C2DPoint(5, 4 + (76 - 8 - 10) / 2));
    // The margin of 5 plus the 30 pixels of the second widget, which comes first in the row.
    EXPECT_EQ(first.GetPositionInParent().GetX(), 35);

    cell.SetAutoSize(true);
    // Margins and contents, plus 4 pixels for both sides of the frame in each direction.
    EXPECT_EQ(outside.GetSize(), C2DSize(5 + 20 + 30 + 5 + 4, 4 + 10 + 4 + 4));
    EXPECT_EQ(outside.GetPositionInParent(), C2DPoint(10, 20));
    auto places = FindColors();
    // On the screen, the position, the frame and the margin add up: 10 + 2 + 5 = 17 and 20 + 2 + 4
    // = 26.
    EXPECT_EQ(places[RGB(0, 0, 255)], C2DRectangle(17, 26, 30, 10));
    EXPECT_EQ(places[RGB(255, 0, 0)], C2DRectangle(47, 26, 20, 10));

    // Margins that are set after construction are outside the widget.
    cell.SetHMargin(3);
    EXPECT_EQ(second.GetPositionInParent(), C2DPoint(5, 4));
    cell.RemoveChildCell(firstCell);
    GUI::LightWidgets::CGraphicsLightWidget around(
        std::make_unique<CColoredGraphics>(CColor(255, 255, 255)));
    around.SetPosition({10, 20});
    cell.SetReferenceWidget(&around);
    // The point is now relative to the reference widget, so (0, 0) leads to the same place as (10,
    // 20) did before.
    cell.Layout({0, 0});
    EXPECT_EQ(outside.GetPositionInParent(), C2DPoint(10, 20));
}
