/*
 * Checks how rows, columns, stacks and tables size and place their cells, by comparing exact
 * coordinates. A test builds a tree of groups and small leaf cells, turns the layout on with
 * SetLayoutActive and then changes sizes, visibility or cells, which has to arrange the tree anew.
 * Leaves store the origin that Arrange gives them, and Print joins it with their current size into
 * the text to compare. Except for one owned cell, the leaves are borrowed locals, so either side
 * may end first.
 */
#include "core/FunctionCommand.h"
#include "gui/layout/TableLayoutCell.h"

#include <gtest/gtest.h>

#include <limits>
#include <memory>
#include <string>
#include <vector>

using namespace Orvel;
using namespace Orvel::Layout;
using Core::C2DPoint;
using Core::C2DSize;

namespace {

/// A cell without children, which stores the position it was given.
class CLeaf : public CLayoutCell {
public:
    CLeaf(int width, int height) { SetSize({width, height}); }

    void RemoveAllCells() override {}
    // The size is set from outside, so nothing is measured here, but the cell still has to be
    // marked as up to date.
    void UpdateContentSize() override { ClearDirty(); }
    void Arrange(const C2DPoint& origin) override { place = StoreOrigin(origin); }

    std::string Print() const {
        return std::to_string(place.GetX()) + "," + std::to_string(place.GetY()) + " " +
               std::to_string(GetSize().GetWidth()) + "x" + std::to_string(GetSize().GetHeight());
    }

    C2DPoint place;
};

// Wraps the setters of the options so that they can be chained in one expression, since each
// wrapper returns the object itself.
struct COptions : CLayoutOptions {
    COptions& Align(int h, int v) {
        SetHAlign(h);
        SetVAlign(v);
        return *this;
    }
    COptions& Width(float part) {
        SetWidth(part);
        return *this;
    }
    COptions& Flex(float share) {
        SetFlex(share);
        return *this;
    }
    COptions& At(int x, int y) {
        SetHPosition(x);
        SetVPosition(y);
        return *this;
    }
};

enum { kStart, kCenter, kEnd };

/// Lists the positions and sizes of the cells.
std::string Print(const std::vector<const CLeaf*>& leaves) {
    std::string text;
    for (const CLeaf* leaf : leaves) text += leaf->Print() + "; ";
    return text;
}

}  // namespace

TEST(Layout, RowsColumnsAndStacksPlaceTheirCells) {
    // The column is 240 - 2 * 10 = 220 wide inside. Its groups are 24, 50 and 14 high, so with two
    // gaps of 6 they take 100 of the 200 - 2 * 8 = 184 pixels. Centring starts them at 8 + 84 / 2
    // = 50.
    CGroupLayoutCell root(0, 0, 10, 8, 6, CGroupLayoutCell::kColumn);
    root.SetAutoSize(false);
    root.SetExplicitSize({240, 200});
    root.SetInternalVAlign(kCenter);
    CGroupLayoutCell head(0, 0, 4, 2, 3, CGroupLayoutCell::kRow);
    CGroupLayoutCell knobs(0, 0, 5, 5, 4, CGroupLayoutCell::kRow);
    CGroupLayoutCell stack(0, 0, 3, 3, 0, CGroupLayoutCell::kStack);
    CLeaf title(60, 12), hidden(50, 50), button(20, 20), k1(31, 40), k2(31, 30), k3(31, 20),
        bar(10, 8), label(25, 9);
    // A hidden cell takes neither width nor spacing in a row, so the button starts at 14 + 60 + 3
    // = 77.
    hidden.SetVisible(false);
    head.AddCell(&title, COptions().Align(kCenter, kStart), Core::kBorrowed);
    head.AddCell(&hidden, {}, Core::kBorrowed);
    head.AddCell(&button, COptions().Align(kCenter, kEnd), Core::kBorrowed);
    // Equal shares split 220 - 2 * 5 - 2 * 4 = 202 pixels into 67, 68 and 67, so rounding loses no
    // pixel at the end of the row.
    knobs.AddCell(&k1, COptions().Flex(1).Align(kCenter, kStart), Core::kBorrowed);
    knobs.AddCell(&k2, COptions().Flex(1), Core::kBorrowed);
    knobs.AddCell(&k3, COptions().Flex(1).Align(kCenter, kEnd), Core::kBorrowed);
    // Half of the stack's inner width, 165 - 2 * 3 = 159, is rounded down to 79.
    stack.AddCell(&bar, COptions().Width(0.5f).Align(kEnd, kStart), Core::kBorrowed);
    // An explicit position counts from the corner of the stack and ignores its margins: 65 + 7 =
    // 72 and 136 + 1 = 137.
    stack.AddCell(&label, COptions().At(7, 1), Core::kBorrowed);
    root.AddCell(&head, COptions().Align(kStart, kCenter), Core::kBorrowed);
    root.AddCell(&knobs, COptions().Width(1.0f), Core::kBorrowed);
    root.AddCell(&stack, COptions().Width(0.75f).Align(kEnd, kCenter), Core::kBorrowed);
    // Adding cells arranges nothing as long as the layout is not active.
    EXPECT_EQ(title.place, C2DPoint(0, 0));
    root.SetLayoutActive(true);

    const std::vector<const CLeaf*> leaves = {&title, &button, &k1, &k2, &k3, &bar, &label};
    const char* const expected =
        "14,52 60x12; 77,52 20x20; 15,85 67x40; 86,90 68x30; 158,105 67x20; 148,139 79x8; "
        "72,137 25x9; ";
    EXPECT_EQ(Print(leaves), expected);
    // The cells now have their stretched sizes, such as 67 instead of 31 for k1. Another pass must
    // not build on these.
    root.Relayout();
    EXPECT_EQ(Print(leaves), expected);

    // The knobs now have 280 - 2 * 5 = 270 pixels, and without k2 one gap remains: (270 - 4) / 2 =
    // 133 for each.
    root.SetExplicitSize({300, 200});
    k2.SetVisible(false);
    const char* const wide = "15,85 133x40; 152,105 133x20; 185,139 102x8; ";
    EXPECT_EQ(Print({&k1, &k3, &bar}), wide);
    knobs.SetLayoutType(7);  // an unknown type, which counts as a row
    EXPECT_EQ(knobs.GetLayoutType(), 7);
    EXPECT_EQ(Print({&k1, &k3, &bar}), wide);
}

TEST(Layout, TablesAlignTheirColumns) {
    CTableLayoutCell table(0, 0, 10, 10, 5, 3);
    CLeaf a(30, 10), b(20, 20), hidden(99, 99), c(10, 10), d(40, 10), e(10, 30);
    // Without a row there is no place for a cell, so AddCell returns null and the cursor stays
    // empty.
    EXPECT_EQ(table.AddCell(&a, {}, Core::kBorrowed), nullptr);
    EXPECT_EQ(table.GetCursorCell(), nullptr);
    table.AddRow(-1.0f, -1);
    table.AddCell(&a, COptions().Align(kStart, kEnd), Core::kBorrowed);
    table.AddCell(&b, {}, Core::kBorrowed);
    ITableLayoutRow& second = table.AddRow(-1.0f, 16);
    hidden.SetVisible(false);
    table.AddCell(&hidden, {}, Core::kBorrowed);
    table.AddCell(&c, {}, Core::kBorrowed);
    table.AddCell(&d, COptions().Align(kEnd, kStart), Core::kBorrowed);
    table.SetLayoutActive(true);
    table.Layout({100, 100});
    // The hidden cell leaves an empty third column, with its spacing.
    EXPECT_EQ(table.GetSize(), C2DSize(10 + 30 + 5 + 40 + 5 + 0 + 10, 10 + 20 + 3 + 16 + 10));
    // Columns are as wide as their widest cell, here 30 and 40. So b is centred at 110 + 30 + 5 +
    // 10 = 155, and c is centred in the row of 16 pixels at 110 + 20 + 3 + 3 = 136.
    EXPECT_EQ(Print({&a, &b, &c, &d}),
              "110,120 30x10; 155,110 20x20; 120,136 10x10; 145,133 40x10; ");

    // New cells go in behind the cursor cell. So e takes the second column and pushes b into the
    // third, which starts at 145 + 40 + 5 = 190.
    table.SetCursorCell(&a);
    table.AddCell(&e, {}, Core::kBorrowed);
    EXPECT_EQ(Print({&e, &b}), "160,110 10x30; 190,115 20x20; ");
    second.Remove();
    EXPECT_FALSE(c.HasParent());
    EXPECT_EQ(table.GetSize().GetHeight(), 10 + 30 + 10);
    // With the last row, the margins vanish too, so the table becomes 0x0 and not 20x20.
    table.GetCurrentRow()->Remove();
    EXPECT_EQ(table.GetSize(), C2DSize(0, 0));
}

TEST(Layout, CellsMayHaveTheirFinalSizeFromTheStart) {
    CGroupLayoutCell row(0, 0, 0, 0, 0, CGroupLayoutCell::kRow);
    CTableLayoutCell table(0, 0, 0, 0, 0, 0);
    table.AddRow(-1.0f, -1);
    const std::vector<CBaseGroupLayoutCell*> groups = {&row, &table};
    for (CBaseGroupLayoutCell* const group : groups) {
        // The sizes already equal 0.4 and 0.6 of 100, so the layout changes no size. It still has
        // to move the second cell to 40.
        CLeaf first(40, 10), second(60, 10);
        group->AddCell(&first, COptions().Width(0.4f), Core::kBorrowed);
        group->AddCell(&second, COptions().Width(0.6f), Core::kBorrowed);
        group->SetAutoWidth(false);
        group->SetExplicitSize({100, 10});
        group->SetInternalHAlign(kCenter);
        group->SetLayoutActive(true);
        EXPECT_EQ(Print({&first, &second}), "0,0 40x10; 40,0 60x10; ");
    }
}

TEST(Layout, CellsMayBeExchangedDuringLayout) {
    for (const bool isTable : {false, true}) {
        CLeaf second(10, 10), third(10, 10);
        std::unique_ptr<CBaseGroupLayoutCell> group;
        if (isTable) {
            auto table = std::make_unique<CTableLayoutCell>(0, 0, 0, 0, 0, 0);
            table->AddRow(-1.0f, -1);
            group = std::move(table);
        } else {
            group = std::make_unique<CGroupLayoutCell>(0, 0, 0, 0, 0, CGroupLayoutCell::kRow);
        }
        auto* const first = new CLeaf(10, 10);
        group->AddCell(first, COptions().Width(0.5f), Core::kOwned);
        group->AddCell(&second, {}, Core::kBorrowed);
        group->SetAutoSize(false);
        Core::CFunctionCommand exchange([&] {
            // The listener runs on each change of size, but the exchange may happen only once.
            if (!second.HasParent()) return;
            second.Detach();
            group->AddCell(&third, COptions().Align(kStart, kStart), Core::kBorrowed);
        });
        // The first cell grows from 10 to 50 in the middle of a layout pass. The pass then has to
        // cope with a cell that is gone and a new one, and still place the new one at 50.
        first->GetSizeChangedEventProvider().AddListener(exchange);
        group->SetLayoutActive(true);
        group->SetExplicitSize({100, 10});
        EXPECT_EQ(first->Print(), "0,0 50x10");
        EXPECT_EQ(third.Print(), "50,0 10x10");
    }
}

TEST(Layout, GroupsAndCellsMayBeDestroyedInAnyOrder) {
    CLeaf outlives(10, 10);
    auto group = std::make_unique<CGroupLayoutCell>(0, 0, 0, 0, 0, CGroupLayoutCell::kRow);
    {
        CLeaf ends(10, 10);
        group->AddCell(&ends, {}, Core::kBorrowed);
        group->SetLayoutActive(true);
        EXPECT_EQ(group->GetSize(), C2DSize(10, 10));
    }
    EXPECT_EQ(group->GetSize().GetWidth(), 0);
    group->AddCell(&outlives, {}, Core::kBorrowed);
    // This time the group ends first. It has to clear the parent of the borrowed cell, which would
    // otherwise point to a destroyed object.
    group.reset();
    EXPECT_FALSE(outlives.HasParent());
}

TEST(Layout, SizesDoNotOverflow) {
    // Margins of 10 leave 80 of 100 pixels, and half of that is 40. A larger product than an int
    // can hold becomes the largest int. With 20 pixels nothing is left inside, and zero times
    // infinity is not a number, which has to become 0.
    const auto getWidth = [](int whole, float part) {
        CGroupLayoutCell group(whole, 10, 10, 0, 0, CGroupLayoutCell::kRow);
        group.SetAutoSize(false);
        CLeaf leaf(1, 1);
        group.AddCell(&leaf, COptions().Width(part), Core::kBorrowed);
        group.SetLayoutActive(true);
        return leaf.GetSize().GetWidth();
    };
    EXPECT_EQ(getWidth(100, 0.5f), 40);
    EXPECT_EQ(getWidth(100, 1e30f), std::numeric_limits<int>::max());
    EXPECT_EQ(getWidth(20, std::numeric_limits<float>::infinity()), 0);

    // Twice this margin exceeds an int, so the sum has to stop at the maximum and must not wrap to
    // a negative width.
    CGroupLayoutCell wide(0, 0, std::numeric_limits<int>::max(), 0, 0, CGroupLayoutCell::kRow);
    wide.SetLayoutActive(true);
    EXPECT_EQ(wide.GetSize().GetWidth(), std::numeric_limits<int>::max());
    CLeaf leaf(1, 1);
    wide.AddCell(&leaf, {}, Core::kBorrowed);
    wide.SetSpacing(std::numeric_limits<int>::min());
    EXPECT_EQ(wide.GetSize().GetWidth(), std::numeric_limits<int>::max());
}
