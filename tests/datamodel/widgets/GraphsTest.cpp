/*
 * Draws graphs, grids, rulers and colour maps into bitmaps and compares single pixels with
 * positions worked out by hand. Test functions supply the curves, a picture object keeps the
 * pixels of one drawing, and its lists of lit columns or rows are compared as strings. Sizes such
 * as 21 by 11 are chosen so that steps of the axes fall on whole pixels. Other cases use huge
 * sizes, huge step counts and values that are not finite, where drawing has to end in a reasonable
 * time and leave the rest of the picture intact.
 */
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/widgets/ColorMapGraphics.h"
#include "datamodel/widgets/CurveGraphics.h"
#include "datamodel/widgets/GridGraphics.h"
#include "datamodel/widgets/RulerGraphics.h"
#include "datamodel/widgets/XYCurvesGraphics.h"
#include "graphics/BitmapSurface.h"
#include "graphics/Pixels32.h"
#include "math/FunctionsLibrary.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <string>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::GUIWidgets;
using Core::C2DSize;
using Graphics::CColor;

namespace {

/// A curve that the test computes.
class CTestFunction : public Math::IFunction {
public:
    // Wraps any callable, so a test can give a curve spikes, gaps or infinite values at chosen
    // places.
    explicit CTestFunction(std::function<double(double)> function)
        : function_(std::move(function)) {}

    double GetValue(double x) const override { return function_(x); }
    // The clone holds its own copy of the callable and does not depend on the original, which in
    // these tests is often a temporary object.
    std::unique_ptr<IFunction> Clone() const override {
        return std::make_unique<CTestFunction>(function_);
    }
    const char* GetClassId() const override { return ""; }
    // Storing is not supported: both directions report failure and leave the stream alone.
    bool Serialize(Serialization::IWriteDataStream&) const override { return false; }
    bool DeSerialize(const Serialization::IReadDataStream&) override { return false; }

private:
    std::function<double(double)> function_;
};

// The origin becomes the default of the axis. It stays 0 unless it is given, even where 0 lies
// outside the range, as in a range from 1 to 9.
void SetRange(Objects::IParamInfo& axis, double min, double max, double origin = 0.0) {
    axis.SetMin(min);
    axis.SetMax(max);
    axis.SetDefault(origin);
}

/// The picture that graphics draw on a black background.
class CPicture {
public:
    // Draws once, on construction. Later changes to the graphics do not reach the picture, so
    // pictures from before and after a change can be compared.
    explicit CPicture(Graphics::I2DGraphics& graphics)
        : size_(graphics.GetSize()), bitmap_(graphics.GetSize(), 32) {
        const auto surface = bitmap_.CreateSurface(nullptr);
        graphics.Draw(*surface, nullptr);
    }

    DWORD At(int x, int y) const {
        // The bitmap stores its bottom row first: in a picture 11 pixels high, y = 0 is stored row
        // 10. The caller must keep x and y inside the picture.
        const auto row = static_cast<std::size_t>(size_.GetHeight() - 1 - y);
        return Graphics::GetPixels32(bitmap_.GetHandle())[row * size_.GetWidth() + x] & 0xFFFFFF;
    }
    bool operator==(const CPicture& other) const {
        // Compares whole 32-bit pixels, including the top byte that At() masks out. The dimensions
        // themselves are not compared.
        return std::ranges::equal(Graphics::GetPixels32(bitmap_.GetHandle()),
                                  Graphics::GetPixels32(other.bitmap_.GetHandle()));
    }
    /// Returns the columns in which row `place` is not black or, with `vertical`, the rows in which
    /// column `place` is not black.
    std::string GetLit(int place, bool vertical = false) const {
        std::string lit;
        // The flag also serves as the index: 0 selects the width, 1 the height. A space follows
        // each number, so a single lit column 20 gives "20 ".
        for (int i = 0; i < size_[vertical]; ++i) {
            if (vertical ? At(place, i) : At(i, place)) lit += std::to_string(i) + " ";
        }
        return lit;
    }

private:
    const C2DSize size_;
    Graphics::CDIBBitmap bitmap_;
};

}  // namespace

class CCurveGraphTest : public testing::Test {
protected:
    CCurveGraphTest() {
        SetRange(curve_.GetInfo().GetXInfo(), 0.0, 1.0);
        SetRange(curve_.GetInfo().GetYInfo(), 0.0, 1.0);
        curve_.SetValue(*Math::FunctionsLibrary::GetSquareFunction());
        widget_.SetSize({21, 11});
        graphics_.SetColor({255, 255, 255});
        graphics_.SetSampleRate(0.25f);
    }

    Objects::CCaptureCurve curve_;
    CGUICurveViewer widget_{curve_};
    CCurveGraphics& graphics_{*widget_.GetGraphics()};
};

TEST_F(CCurveGraphTest, DrawsEachPixelOfTheCurve) {
    // At a rate of 0.25 there is a sample at every fourth column. The squares at columns 0, 4, 8,
    // 12, 16 and 20 are 0, 0.04, 0.16, 0.36, 0.64 and 1, which lie nearest to rows 10, 10, 8, 6, 4
    // and 0. Straight lines join them, for example one row per column from 16 to 20.
    const char* const rows[] = {"20 ",    "19 ",    "18 ",  "17 ",  "16 ",         "14 15 ",
                                "12 13 ", "10 11 ", "8 9 ", "6 7 ", "0 1 2 3 4 5 "};
    const CPicture picture(graphics_);
    for (int row = 0; row < 11; ++row) EXPECT_EQ(picture.GetLit(row), rows[row]) << row;
    // Row 1 is lit only at column 19, so the hit test also accepts a point right beside the curve.
    EXPECT_TRUE(graphics_.HitTest({20, 1}));
    EXPECT_FALSE(graphics_.HitTest({20, 5}));

    widget_.GetControl().SetVertical(true);
    widget_.SetSize({11, 21});
    const CPicture turned(graphics_);
    // In the vertical graph x runs downwards and the value grows to the right, so what was row 0
    // is now column 10.
    for (int row = 0; row < 11; ++row) EXPECT_EQ(turned.GetLit(10 - row, true), rows[row]) << row;
}

TEST_F(CCurveGraphTest, ShowsPeaksBetweenThePixels) {
    // A single peak, and one with a gap in the same column and a dip in the next column.
    curve_.SetValue(CTestFunction([](double x) {
        // Each feature is 0.002 wide. At 40 samples per pixel the samples are 0.05 / 40 = 0.00125
        // apart, so at least one falls on it. The places 0.21, 0.51 and 0.56 belong to columns 4,
        // 10 and 11.
        if (std::abs(x - 0.21) < 0.001 || std::abs(x - 0.51) < 0.001) return 1.0;
        if (std::abs(x - 0.52) < 0.001) return std::nan("");
        return std::abs(x - 0.56) < 0.001 ? 0.0 : 0.5;
    }));
    graphics_.SetSampleRate(40.0F);
    const CPicture plain(graphics_);
    EXPECT_EQ(plain.GetLit(4, true), "0 1 2 3 4 5 ");
    EXPECT_EQ(plain.GetLit(9, true), "5 ");
    EXPECT_EQ(plain.GetLit(10, true), "0 1 2 3 4 5 ");
    EXPECT_EQ(plain.GetLit(11, true), "5 6 7 8 9 10 ");
    graphics_.SetAntiAliased(true);
    const CPicture smooth(graphics_);
    // Smoothing may soften the peak and the dip, but must leave them brighter than half.
    EXPECT_GT(smooth.At(10, 1) & 0xFF, 0x80u);
    EXPECT_GT(smooth.At(11, 9) & 0xFF, 0x80u);
}

TEST_F(CCurveGraphTest, FollowsItsAxis) {
    // After each change, the picture must differ from the last one, and match that of a new object.
    curve_.SetValue(CTestFunction([](double x) { return 0.5 + 0.5 * std::sin(x); }));
    Controls::IParamViewerConfig& axis = widget_.GetControl().GetXConfig();
    // The changes add up, so their order matters: the range has to start above 0 before the
    // logarithmic scale is switched on.
    const std::function<void()> changes[] = {
        [&] { SetRange(curve_.GetInfo().GetXInfo(), 1.0, 9.0); },
        [&] { axis.SetLogScale(true); },
        [&] { axis.SetZoom(2.0); },
        [&] { axis.SetPositionsCount(7); },
        [&] { axis.SetPositionsCount(-1); },
        [&] { graphics_.SetSampleRate(3.0F); },
        [&] {
            widget_.SetSize({33, 11});
        },
    };
    for (const auto& change : changes) {
        // Drawing before the change gives the object a chance to keep computed points, which the
        // change must then make invalid.
        const CPicture before(graphics_);
        change();
        CCurveGraphics fresh(widget_.GetControl());
        fresh.SetSize(widget_.GetSize());
        fresh.SetColor({255, 255, 255});
        // The address tells the index of the change. From the sixth change on, the tested object
        // has a rate of 3, so the new one needs it too.
        fresh.SetSampleRate(&change < &changes[5] ? 0.25F : 3.0F);
        const CPicture after(graphics_);
        EXPECT_TRUE(after == CPicture(fresh)) << &change - changes;
        EXPECT_FALSE(after == before) << &change - changes;
    }
}

TEST_F(CCurveGraphTest, StepsMatchTheGrid) {
    curve_.SetValue(*Math::FunctionsLibrary::GetIdentityFunction());
    Controls::IParamViewerConfig& axis = widget_.GetControl().GetXConfig();
    axis.SetZoom(2.0);
    axis.SetOffset(0.5);
    axis.SetPositionsCount(11);
    const CPicture line(graphics_);
    // Zoom 2 with offset 0.5 shows 0.25 to 0.75. The positions 0.3, 0.4 and so on up to 0.7 then
    // lie at columns 2, 6, 10, 14 and 18, for example (0.3 - 0.25) / 0.5 * 20 = 2.
    for (int i = 0; i < 5; ++i) EXPECT_NE(line.At(2 + 4 * i, 7 - i), 0u) << i;
    // Column 0 lies halfway between position 0.2, which is outside the picture, and 0.3, so the
    // line has to begin beyond the edge.
    EXPECT_EQ(line.GetLit(0, true), "8 ");
    EXPECT_EQ(line.GetLit(20, true), "3 ");

    graphics_.SetGraphStyle(CCurveGraphics::kBarGraph);
    EXPECT_EQ(CPicture(graphics_).GetLit(10), "2 6 10 14 18 ");
    // Row 5 is the value 0.5, which only the bars for 0.5, 0.6 and 0.7 reach.
    EXPECT_EQ(CPicture(graphics_).GetLit(5), "10 14 18 ");
}

TEST_F(CCurveGraphTest, BarsBeginAtTheDefault) {
    curve_.GetInfo().GetYInfo().SetDefault(0.5);
    curve_.SetValue(*Math::FunctionsLibrary::GetIdentityFunction());
    graphics_.SetGraphStyle(CCurveGraphics::kBarGraph);
    // One sample per ten pixels puts bars at columns 0, 10 and 20, with the values 0, 0.5 and 1.
    // They start at row 5, the default, and go down, nowhere and up.
    graphics_.SetSampleRate(0.1f);
    const CPicture picture(graphics_);
    EXPECT_EQ(picture.GetLit(0, true), "5 6 7 8 9 10 ");
    EXPECT_EQ(picture.GetLit(10, true), "5 ");
    EXPECT_EQ(picture.GetLit(20, true), "0 1 2 3 4 5 ");
    EXPECT_TRUE(graphics_.HitTest({20, 3}));
    EXPECT_FALSE(graphics_.HitTest({20, 6}));

    // Bars without a height are drawn as points, even at the edge.
    for (const int row : {0, 5, 10}) {
        // The default and the curve get the same value, so each bar has a height of 0. Rows 0 and
        // 10 are the edges of the picture.
        const double origin = 1.0 - row / 10.0;
        curve_.GetInfo().GetYInfo().SetDefault(origin);
        curve_.SetValue(CTestFunction([=](double) { return origin; }));
        for (const bool smooth : {false, true}) {
            graphics_.SetAntiAliased(smooth);
            EXPECT_EQ(CPicture(graphics_).GetLit(row), "0 10 20 ") << smooth;
        }
    }
}

TEST_F(CCurveGraphTest, DenseBarsFillTheirColumnsUpToTheHighestOne) {
    // A spike between two pixels, which only a few of the 64 bars in the column touch.
    curve_.SetValue(CTestFunction([](double x) { return std::abs(x - 0.51) < 0.002 ? 1.0 : 0.5; }));
    graphics_.SetGraphStyle(CCurveGraphics::kBarGraph);
    graphics_.SetAntiAliased(true);
    graphics_.SetSampleRate(64.0F);
    const CPicture picture(graphics_);
    // Row 2 is the value 0.8, above the flat part at 0.5. Only the spike at 0.51, which is in
    // column 10, crosses it.
    EXPECT_EQ(picture.GetLit(2), "10 ");
    for (int column = 0; column < 21; ++column) EXPECT_EQ(picture.At(column, 7), 0xFFFFFF);
}

TEST_F(CCurveGraphTest, AcceptsAnyNumberFromCurvesAndSkins) {
    const double infinity = std::numeric_limits<double>::infinity();
    const double bad[] = {infinity, -infinity, std::numeric_limits<double>::quiet_NaN(), 1e300};
    // The three bits of the counter select smoothing, bars and the vertical direction, which gives
    // all eight combinations.
    for (int routine = 0; routine < 8; ++routine) {
        graphics_.SetAntiAliased(routine & 1);
        graphics_.SetGraphStyle(routine & 2 ? CCurveGraphics::kBarGraph : CCurveGraphics::kCurve);
        widget_.GetControl().SetVertical(routine & 4);
        for (const double value : bad) {
            curve_.SetValue(CTestFunction([=](double) { return value; }));
            // A curve made only of bad values has no expected picture; it just has to be drawn
            // without failing.
            CPicture all(graphics_);
            curve_.SetValue(
                CTestFunction([=](double x) { return x > 0.3 && x < 0.5 ? value : x; }));
            CPicture some(graphics_);
            // The bad values end at x = 0.5, so the curve must still be visible at x = 0.8. That
            // is column 16, row 2, or, in the vertical graph, column 16, row 8.
            EXPECT_NE(some.At(16, routine & 4 ? 8 : 2), 0u) << routine << " " << value;
            graphics_.HitTest({10, 5});
        }
    }
    for (const float rate : {1e30f, 0.0f, -1.0f, 1e-30f}) {
        graphics_.SetSampleRate(rate);
        EXPECT_EQ(CPicture(graphics_).GetLit(5), "") << rate;
    }
    // A usable rate again, so that the size of one pixel is the reason why nothing is drawn.
    graphics_.SetSampleRate(2.0f);
    widget_.SetSize({1, 1});
    EXPECT_EQ(CPicture(graphics_).GetLit(0), "");
}

TEST(GridGraphics, LinesMatchTheCurve) {
    Objects::CParamInfo x(Objects::kContinuous, 0.0, 10.0, 0.0, "", "", "", nullptr);
    CGUIGrid grid(x, x);
    grid.SetSize({101, 3});
    CGridGraphics& graphics = *grid.GetGraphics();
    // The Y lines would run along whole rows and hide the columns that are examined here.
    graphics.HideYLines();
    graphics.SetColor({0, 0, 255});
    graphics.SetSubdivColor({0, 255, 0});
    graphics.SetOriginColor({255, 0, 0});
    graphics.SetXSubdivCount(1);
    Controls::IParamViewerConfig& config = grid.GetControl().x;
    config.SetPositionsCount(11);
    config.SetZoom(2.0);
    config.SetOffset(0.5);
    const auto getLines = [&] {
        // Maps each colour to the columns that have it in the middle row. Looking up a colour that
        // does not occur gives an empty string.
        std::map<DWORD, std::string> lines;
        const CPicture picture(graphics);
        for (int column = 0; column < 101; ++column) {
            lines[picture.At(column, 1)] += std::to_string(column) + " ";
        }
        return lines;
    };
    auto lines = getLines();
    // Zoom 2 with offset 0.5 shows 2.5 to 7.5 at 20 pixels per unit, so 3 lies at (3 - 2.5) * 20 =
    // 10. The subdivisions are the halves between, from 2.5 at column 0. The origin 0 is outside.
    EXPECT_EQ(lines[0x0000FF], "10 30 50 70 90 ");
    EXPECT_EQ(lines[0x00FF00], "0 20 40 60 80 100 ");
    EXPECT_EQ(lines[0xFF0000], "");
    // The whole axis is twice as long as the picture of 101 pixels, so another 101 do not fit.
    EXPECT_EQ(graphics.GetExtraPixels().GetX(), 101.0);

    config.SetZoom(1.0);
    lines = getLines();
    EXPECT_EQ(lines[0x0000FF], "10 20 30 40 50 60 70 80 90 100 ");
    EXPECT_EQ(lines[0xFF0000], "0 ");

    // On a logarithmic axis, the default 0 has no position. There are also more steps than pixels.
    x.SetMin(20.0);
    x.SetMax(20000.0);
    config.SetLogScale(true);
    config.SetPositionsCount(2000000000);
    graphics.SetXSubdivCount(-1);
    // Black is the background, so no black column means that the lines fill the whole picture.
    EXPECT_EQ(getLines()[0], "");

    // Steps outside the picture must be skipped: drawing them all would take too long.
    grid.SetSize({2000000000, 3});
    const Graphics::CDIBBitmap bitmap({10, 3}, 32);
    graphics.Draw(*bitmap.CreateSurface(nullptr), nullptr);
    EXPECT_EQ(Graphics::GetPixels32(bitmap.GetHandle())[5] & 0xFFFFFF, 0x0000FFu);
}

TEST(RulerGraphics, LabelsAreAtTheSteps) {
    const Objects::CParamInfo info(Objects::kInteger, 0.0, 10.0, 0.0, "", "", "", nullptr);
    CGUIRuler ruler(info);
    CGUIRulerGraphics& graphics = *ruler.GetGraphics();
    graphics.SetTextColor({255, 255, 255});
    graphics.SetMargin(5);
    graphics.SetCenterText(false);
    // Three positions on an axis from 0 to 10 are 0, 5 and 10. The margins leave 111 - 2 * 5 = 101
    // pixels, which puts them at columns 5, 55 and 105, where the labels begin because they are
    // not centred.
    ruler.GetControl().SetPositionsCount(3);
    ruler.SetSize({111, 20});
    const CPicture horizontal(graphics);
    const auto isLit = [&](int from, int to) {
        for (int column = from; column < to; ++column) {
            if (!horizontal.GetLit(column, true).empty()) return true;
        }
        return false;
    };
    EXPECT_FALSE(isLit(0, 5));
    EXPECT_TRUE(isLit(5, 15));
    EXPECT_FALSE(isLit(20, 55));
    EXPECT_TRUE(isLit(55, 65));
    EXPECT_TRUE(isLit(105, 111));

    // Steps outside the picture must be skipped: drawing them all would take too long.
    ruler.SetSize({2147483647, 20});
    ruler.GetControl().SetPositionsCount(-1);
    // No pixel is checked afterwards; it is enough that drawing comes to an end.
    const Graphics::CDIBBitmap bitmap({10, 20}, 32);
    graphics.Draw(*bitmap.CreateSurface(nullptr), nullptr);
}

TEST(RulerGraphics, StepsBeginAtTheStartIfTheDefaultHasNoPosition) {
    const auto draw = [](double origin) {
        const Objects::CParamInfo info(Objects::kContinuous, 10.0, 1000.0, origin, "", "", "",
                                       nullptr);
        CGUIRuler ruler(info);
        ruler.GetControl().SetLogScale(true);
        ruler.GetControl().SetPositionsCount(13);
        ruler.GetControl().SetZoom(2.5);
        ruler.GetControl().SetOffset(0.7);
        ruler.GetGraphics()->SetTextColor({255, 255, 255});
        ruler.SetSize({300, 20});
        return CPicture(*ruler.GetGraphics());
    };
    // The logarithm of 0 does not exist, so the steps must be counted from the minimum 10, as if
    // that were the default.
    EXPECT_TRUE(draw(0.0) == draw(10.0));
    // Two empty pictures would also be equal, so this makes sure that something was drawn.
    EXPECT_NE(draw(0.0).GetLit(10), "");
}

TEST(XYCurvesGraphics, DrawsOneCurveAgainstTheOther) {
    Objects::CCaptureCurve x, y;
    for (Objects::CCaptureCurve* curve : {&x, &y}) {
        SetRange(curve->GetInfo().GetXInfo(), 0.0, 1.0);
        SetRange(curve->GetInfo().GetYInfo(), 0.0, 1.0);
    }
    x.SetValue(*Math::FunctionsLibrary::GetIdentityFunction());
    // The points (t, 1 - t) run from the top left to the bottom right corner, so on the curve the
    // column equals the row. Three positions give dots at 0, 5 and 10.
    y.SetValue(CTestFunction([](double t) { return 1.0 - t; }));
    CXYCurvesViewer widget(x, y);
    widget.SetSize({11, 11});
    CXYCurvesGraphics& graphics = *widget.GetGraphics();
    graphics.SetColor({255, 255, 255});
    graphics.SetPositionsCount(3);
    // Smoothing is off in the second round and stays off for the exact rows checked below.
    for (const bool smooth : {true, false}) {
        graphics.SetAntiAliased(smooth);
        const CPicture dots(graphics);
        EXPECT_EQ(dots.GetLit(5), "5 ");
        EXPECT_EQ(dots.GetLit(2), "");
        EXPECT_GT(dots.At(5, 5) & 0xFF, 0xF0u);
    }
    graphics.SetGraphStyle(CXYCurvesGraphics::kCurve);
    EXPECT_EQ(CPicture(graphics).GetLit(2), "2 ");
    // With this many positions the same diagonal must appear, and in a reasonable time.
    graphics.SetPositionsCount(2147483647);
    EXPECT_EQ(CPicture(graphics).GetLit(2), "2 ");
}

TEST(ColorMapGraphics, ColoursFollowTheHeight) {
    Objects::CCaptureSurface surface;
    SetRange(surface.GetInfo().GetXInfo(), 0.0, 1.0);
    SetRange(surface.GetInfo().GetYInfo(), 0.0, 1.0);
    SetRange(surface.GetInfo().GetZInfo(), 0.0, 1.0);
    surface.SetValue(*Math::FunctionsLibrary::GetMinFunction());
    CGUISurfaceColorMap map(surface);
    map.SetSize({10, 10});
    map.GetGraphics()->SetLowColor({255, 0, 0});
    map.GetGraphics()->SetHighColor({0, 0, 255});
    const CPicture picture(*map.GetGraphics());
    // The surface is the smaller of x and y, so it is 1 only at the top right, where both are 1.
    // It is 0 in the other two corners, where x or y is 0.
    EXPECT_EQ(picture.At(9, 0), 0x0000FFu);
    EXPECT_EQ(picture.At(0, 0), 0xFF0000u);
    EXPECT_EQ(picture.At(9, 9), 0xFF0000u);

    // The last step of the zoomed axis begins at column 5, as in the grid.
    Controls::IParamViewerConfig& axis = map.GetControl().GetXConfig();
    surface.SetValue(*Math::FunctionsLibrary::GetXFunction());
    // The positions are 0, 0.5 and 1, and the zoomed axis shows 0.5 to 1. The left half therefore
    // has the colour of 0.5, the right half that of 1.
    axis.SetPositionsCount(3);
    axis.SetZoom(2.0);
    axis.SetOffset(1.0);
    const CPicture steps(*map.GetGraphics());
    EXPECT_EQ(steps.At(4, 5), steps.At(0, 5));
    EXPECT_EQ(steps.At(5, 5), 0x0000FFu);

    map.GetGraphics()->SetSampleRate(1e9f);
    CPicture nothing(*map.GetGraphics());
    EXPECT_EQ(nothing.At(5, 5), 0u);
}

TEST(ColorScaleGraphics, HasABandForEachPosition) {
    const Objects::CParamInfo info(Objects::kInteger, 0.0, 2.0, 0.0, "", "", "", nullptr);
    CGUIColorScaleViewer scale(info);
    scale.SetSize({9, 2});
    const auto getBands = [&] {
        const CPicture picture(*scale.GetGraphics());
        std::string bands;
        for (int i = 0; i < 9; ++i) bands += std::to_string(picture.At(i, 1) & 0xFF) + " ";
        return bands;
    };
    EXPECT_EQ(getBands(), "0 0 0 127 127 127 255 255 255 ");
    // Shows the upper half of the axis, with the border between two positions in the middle.
    scale.GetControl().SetZoom(2.0);
    scale.GetControl().SetOffset(1.0);
    // The visible range is 1 to 2, with the border at 1.5. Nine columns cannot be halved, and the
    // middle one, column 4, goes to the lower position.
    EXPECT_EQ(getBands(), "127 127 127 127 255 255 255 255 255 ");
    scale.GetControl().SetZoom(1.0);
    scale.SetSize({2, 9});
    scale.GetGraphics()->SetVertical();
    const CPicture upright(*scale.GetGraphics());
    // An upright scale has its highest value at the top.
    EXPECT_EQ(upright.At(0, 0), 0xFFFFFFu);
    EXPECT_EQ(upright.At(0, 8), 0u);
}
