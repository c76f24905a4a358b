/*
 * Checks text that is drawn on bitmaps, first through surfaces and then through the drawers that
 * use them. The surface tests examine pixels for alpha, rotation, wrapping, background, origin and
 * clip. The drawer tests follow a text value to the size of its drawer and to the notifications
 * its listeners get, including a listener that destroys the drawer during the call. CTextPage
 * supplies a bitmap with a surface ready for white text, and its GetTouched reduces the result to
 * the box of painted pixels.
 */
#include "graphics/TextDrawer.h"

#include "graphics/ColorDrawer.h"
#include "graphics/DrawSurface.h"
#include "graphics/FontManager.h"
#include "graphics/GdiBitmap.h"
#include "graphics/ImageUtilities.h"
#include "graphics/Pixels32.h"
#include "graphics/Region.h"
#include "tests/Canvas.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <memory>
#include <utility>

using namespace Orvel::Graphics;
using Orvel::Core::C2DPoint;
using Orvel::Core::C2DRectangle;
using Orvel::Core::C2DSize;

namespace {

constexpr char kText[] = "Spectrum 123";

// Only the angle varies, so sizes measured with two of these fonts can be compared directly.
CFont MakeFont(float degrees = 0) {
    CFontDescription description;
    description.SetFaceName("DejaVu Sans");
    description.SetHeight(-20);
    description.SetEscapement(degrees);
    return CFont(description);
}

/// A transparent bitmap for white text without a background.
class CTextPage {
public:
    CTextPage(int width, int height, int bitsPerPixel = 32)
        : bitmap_({width, height}, bitsPerPixel), surface_(bitmap_.CreateSurface(nullptr)) {
        surface_->SetColor({255, 255, 255});
        surface_->SetTransparentBackground(true);
    }
    // The body of a destructor runs before the members are destroyed, so the bitmap still exists
    // here.
    ~CTextPage() { ShowFailure(bitmap_.GetHandle()); }

    IDrawSurface& GetSurface() { return *surface_; }
    const CDIBBitmap& GetBitmap() const { return bitmap_; }

    /// Returns the box around all pixels that are not transparent black.
    C2DRectangle GetTouched() const {
        // 1 << 20 is larger than the pages used here, so the first painted pixel replaces it. If
        // nothing is painted, right stays 0 and the result is an empty rectangle.
        int left = 1 << 20, top = 1 << 20, right = 0, bottom = 0;
        const C2DSize size = bitmap_.GetSize();
        const auto pixels = GetPixels32(bitmap_.GetHandle());
        for (int y = 0; y < size.GetHeight(); ++y) {
            for (int x = 0; x < size.GetWidth(); ++x) {
                // Rows are stored from the bottom up: on a page 40 pixels high, y = 0 is row 39 in
                // memory. The index counts one DWORD for each pixel, so this is for 32-bit pages
                // only.
                if (!pixels[(size.GetHeight() - 1 - y) * size.GetWidth() + x]) continue;
                left = std::min(left, x);
                top = std::min(top, y);
                right = std::max(right, x + 1);
                bottom = std::max(bottom, y + 1);
            }
        }
        return right > 0 ? C2DRectangle(left, top, right - left, bottom - top) : C2DRectangle();
    }

private:
    // The surface draws on this bitmap, so the bitmap must be declared first. It is then created
    // before the surface and destroyed after it.
    CDIBBitmap bitmap_;
    std::unique_ptr<IDrawSurface> surface_;
};

}  // namespace

TEST(TextOnBitmaps, HasTheRightAlpha) {
    const CFont font = MakeFont();
    CTextPage text(200, 40);
    text.GetSurface().SetFont(font);
    const C2DSize size = text.GetSurface().GetTextSize(kText);
    text.GetSurface().DrawTextAt(kText, {0, 0});
    const C2DRectangle touched = text.GetTouched();
    EXPECT_LE(touched.GetRight(), size.GetWidth());
    EXPECT_LE(touched.GetBottom(), size.GetHeight());
    DWORD highest = 0;
    for (const DWORD pixel : GetPixels32(text.GetBitmap().GetHandle())) {
        const DWORD alpha = pixel >> 24;
        // Colours are stored multiplied by their alpha, so no channel may exceed it.
        EXPECT_LE(pixel & 0xFF, alpha);
        EXPECT_LE(pixel >> 16 & 0xFF, alpha);
        highest = std::max(highest, alpha);
    }
    // An empty page would pass the checks above, so some pixels must be nearly opaque.
    EXPECT_GT(highest, 200U);

    // Blending the text over grey must look like drawing it there directly.
    CTextPage blended(200, 40, 24), direct(200, 40, 24);
    for (CTextPage* page : {&blended, &direct}) {
        page->GetSurface().SetBackgroundColor({128, 128, 128});
        page->GetSurface().FillRectangle({0, 0, 200, 40});
    }
    blended.GetSurface().DrawBitmapAlpha(text.GetBitmap(), {0, 0}, {0, 0}, {200, 40}, 255);
    direct.GetSurface().SetFont(font);
    direct.GetSurface().DrawTextAt(kText, {0, 0});
    for (int y = 0; y < 40; ++y) {
        for (int x = 0; x < 200; ++x) {
            const int a = GetPixelColor(blended.GetBitmap(), {x, y}).GetGreen();
            const int b = GetPixelColor(direct.GetBitmap(), {x, y}).GetGreen();
            // The tolerance allows for rounding in the extra blending step. ASSERT stops at the
            // first bad pixel, where EXPECT could report 8000 of them.
            ASSERT_LE(std::abs(a - b), 4) << x << ' ' << y;
        }
    }
}

TEST(TextOnBitmaps, RotatesAndWraps) {
    const CFont font = MakeFont();
    const CTextFormat oneLine{.singleLine = true};
    const C2DSize size = MeasureText(kText, oneLine, 0, &font);
    const CFont turned = MakeFont(90);
    // A quarter turn exchanges the width and height of the box.
    EXPECT_EQ(MeasureText(kText, oneLine, 0, &turned), C2DSize(size.GetHeight(), size.GetWidth()));

    CTextPage upright(60, 200);
    upright.GetSurface().SetFont(turned);
    upright.GetSurface().DrawTextInRectangle(kText, {10, 10, 60, 180}, oneLine);
    const C2DRectangle touched = upright.GetTouched();
    EXPECT_LE(touched.GetWidth(), size.GetHeight());
    // Text that was drawn level would be about one line high and fail here.
    EXPECT_GT(touched.GetHeight(), 2 * size.GetHeight());
    CTextPage cut(60, 200);
    cut.GetSurface().SetFont(turned);
    // This rectangle ends at y = 10 + 20 = 30, and the text must be cut off there.
    cut.GetSurface().DrawTextInRectangle(kText, {10, 10, 60, 20}, oneLine);
    EXPECT_LE(cut.GetTouched().GetBottom(), 30);

    const CTextFormat broken{.wordBreak = true};
    // This is too narrow for the whole text, which then breaks at its only space into two lines.
    const int half = size.GetWidth() / 2 + 20;
    const C2DSize lines = MeasureText(kText, broken, half, &font);
    EXPECT_GE(lines.GetHeight(), 2 * size.GetHeight());
    CTextPage page(200, 100);
    page.GetSurface().SetFont(font);
    page.GetSurface().DrawTextInRectangle(kText, {0, 0, half, 100}, broken);
    EXPECT_LE(page.GetTouched().GetRight(), lines.GetWidth());
    // Pixels below the height of one line prove that the second line was drawn too.
    EXPECT_GT(page.GetTouched().GetBottom(), size.GetHeight());
}

TEST(TextOnBitmaps, OpaqueTextFillsItsBackground) {
    CTextPage page(200, 40);
    page.GetSurface().SetFont(MakeFont());
    page.GetSurface().SetTransparentBackground(false);
    page.GetSurface().SetBackgroundColor({0, 0, 200});
    page.GetSurface().DrawTextAt(kText, {0, 0});
    const C2DRectangle touched = page.GetTouched();
    // The background fills exactly the measured box, so the painted area and the text size must
    // agree.
    EXPECT_EQ(touched.GetSize(), page.GetSurface().GetTextSize(kText));
    EXPECT_EQ(GetPixelColor(page.GetBitmap(), {0, 0}), CColor(0, 0, 200));
    // Index 39 * 200 is the pixel (0, 0), since the top row comes last in memory. Opaque text has
    // to set the alpha as well as the colour.
    EXPECT_EQ(GetPixels32(page.GetBitmap().GetHandle())[39 * 200] >> 24, 255U);
}

TEST(TextOnBitmaps, FollowsOriginAndClip) {
    // Underlined, because different code clips the glyphs of rotated text and the lines under them.
    constexpr int kNotSmooth = 3;
    for (const auto& [degrees, quality] :
         {std::pair{0.0F, 1}, std::pair{30.0F, 1}, std::pair{26.0F, kNotSmooth}}) {
        CFontDescription description(MakeFont(degrees));
        description.SetQuality(quality);
        description.SetUnderline(true);
        const CFont font(description);
        CTextPage whole(160, 120), cut(160, 120);
        whole.GetSurface().SetFont(font);
        // The text starts 20 pixels to the left of the page, so the edge of the bitmap cuts it as
        // well.
        whole.GetSurface().DrawTextAt(kText, {-20, 60});
        cut.GetSurface().SetFont(font);
        cut.GetSurface().OffsetOrigin({30, -25});
        // The clip is relative to the origin: (0, 45) plus (30, -25) is (30, 20) on the page. In
        // the same way the text at (-50, 85) starts at (-20, 60), exactly as on the other page.
        cut.GetSurface().IntersectClip({0, 45, 40, 55});
        cut.GetSurface().DrawTextAt(kText, {-50, 85});

        const C2DRectangle clip(30, 20, 40, 55);
        const auto all = GetPixels32(whole.GetBitmap().GetHandle());
        const auto part = GetPixels32(cut.GetBitmap().GetHandle());
        int covered = 0;
        for (int y = 0; y < 120; ++y) {
            for (int x = 0; x < 160; ++x) {
                const int i = (119 - y) * 160 + x;
                ASSERT_EQ(part[i], C2DPoint(x, y).IsInside(clip) ? all[i] : 0) << x << ' ' << y;
                covered += part[i] != 0;
            }
        }
        // Makes sure that the clip contains enough text for the comparison to mean something.
        EXPECT_GT(covered, 100) << degrees;
    }
}

TEST(TextDrawer, HasTheSizeOfItsText) {
    Orvel::Core::TValue<const char*> text;
    text.SetValue(kText);
    // The drawer follows this value: later calls of text.SetValue change its size without any call
    // to the drawer.
    CTextDrawer drawer(text);
    EXPECT_EQ(drawer.GetSize(), MeasureText(kText, {.singleLine = true}, 0, &GetDefaultFont()));
    const int oneLine = drawer.GetSize().GetHeight();

    // This fixes the width and lets the height follow the text, so the height of 0 in the next
    // call gives way to the height of the wrapped lines.
    drawer.SetAutoSize(false, true);
    drawer.SetSize({50, 0});
    drawer.SetTextFormat({.wordBreak = true});
    EXPECT_EQ(drawer.GetSize().GetWidth(), 50);
    EXPECT_GE(drawer.GetSize().GetHeight(), 2 * oneLine);
    text.SetValue("1");
    EXPECT_EQ(drawer.GetSize(), C2DSize(50, oneLine));
    // The width follows the text again, and a single digit is narrower than 50.
    drawer.EnableAutoSize();
    EXPECT_LT(drawer.GetSize().GetWidth(), 50);
}

TEST(TextDrawer, RequestsRepaints) {
    Orvel::Core::TValue<const char*> text;
    struct CCounter : Orvel::Core::TIArgNotify<const C2DRectangle&> {
        void Notify(const C2DRectangle&) override { ++count; }
        int count = 0;
    } changes;
    {
        CTextDrawer drawer(text);
        drawer.GetChangedEventProvider().AddListener(changes);
        // Each change runs twice with the same value. Repeating a text, a colour or the
        // transparency must be silent, while setting a font or a format notifies the listener each
        // time.
        const struct {
            std::function<void()> change;
            int first, again;
        } cases[] = {
            {[&] { text.SetValue(kText); }, 1, 0},
            {[&] {
                 drawer.SetColor({1, 2, 3});
             },
             1, 0},
            {[&] {
                 drawer.SetBackgroundColor({1, 2, 3});
             },
             1, 0},
            {[&] { drawer.SetTransparentBackground(true); }, 1, 0},
            {[&] { drawer.SetFont(MakeFont()); }, 1, 1},
            {[&] { drawer.SetTextFormat({.wordBreak = true}); }, 1, 1},
        };
        for (const auto& test : cases) {
            for (const int expected : {test.first, test.again}) {
                changes.count = 0;
                test.change();
                EXPECT_EQ(changes.count, expected) << &test - cases;
            }
        }
        // The format now breaks words, but with automatic size there is no width to break at, so
        // the size is that of the text without breaks.
        const CFont font = MakeFont();
        EXPECT_EQ(drawer.GetSize(), MeasureText(kText, {}, 0, &font));
    }
    // The drawer has been destroyed and must have removed itself from the value, or this call
    // would reach a dead object.
    text.SetValue("no listener is left");
}

TEST(TextDrawer, MayBeDestroyedByAListener) {
    Orvel::Core::TValue<const char*> text;
    std::unique_ptr<CTextDrawer> drawer;
    struct CDestroyer : Orvel::Core::TIArgNotify<const C2DRectangle&> {
        explicit CDestroyer(std::unique_ptr<CTextDrawer>& drawer) : drawer(drawer) {}
        // Deletes the drawer while one of its methods may still be running, so such a method must
        // not touch any member after it has notified its listeners.
        void Notify(const C2DRectangle&) override { drawer.reset(); }
        // Refers to the pointer and not to a drawer, so the same listener serves the new drawer of
        // each round.
        std::unique_ptr<CTextDrawer>& drawer;
    } destroyer(drawer);
    const std::function<void()> changes[] = {[&] { text.SetValue(kText); },
                                             [&] { drawer->SetFont(MakeFont()); },
                                             [&] { drawer->SetTextFormat({}); }};
    for (const auto& change : changes) {
        drawer = std::make_unique<CTextDrawer>(text);
        drawer->GetChangedEventProvider().AddListener(destroyer);
        change();
        // A null pointer also proves that the change did reach the listener.
        EXPECT_EQ(drawer, nullptr);
    }
}

TEST(TextDrawer, RestoresTheSurface) {
    Orvel::Core::TValue<const char*> text;
    CTextDrawer drawer(text);
    CTextPage page(100, 40);
    drawer.SetAutoSize(false, false);
    drawer.SetSize({100, 40});
    // No text has been set yet, so the opaque background alone must fill the full size.
    drawer.Draw(page.GetSurface(), nullptr);
    EXPECT_EQ(page.GetTouched(), C2DRectangle(0, 0, 100, 40));
    // The page draws in white. If the drawer left its own colour behind, this point would come out
    // differently.
    page.GetSurface().DrawPoint({5, 5});
    EXPECT_EQ(GetPixelColor(page.GetBitmap(), {5, 5}), CColor(255, 255, 255));

    CTextPage clear(100, 40);
    text.SetValue("I");
    drawer.SetTransparentBackground(true);
    drawer.SetColor({200, 0, 0});
    drawer.Draw(clear.GetSurface(), nullptr);
    EXPECT_TRUE(drawer.IsTransparent());
    // With a transparent background only the glyph is painted. It is a few pixels wide and has to
    // be centred in the 100 by 40 area, close to (50, 20).
    const C2DRectangle touched = clear.GetTouched();
    EXPECT_LT(touched.GetWidth(), 10);
    EXPECT_NEAR(touched.GetX() + touched.GetWidth() / 2.0, 50, 3);
    EXPECT_NEAR(touched.GetY() + touched.GetHeight() / 2.0, 20, 4);
}

TEST(ColorDrawer, FillsTheRequestedArea) {
    CColorDrawer drawer({1, 2, 3}, true);
    drawer.SetSize({20, 20});
    CTextPage page(40, 40);
    const CSimple2DRegion area({5, 6, 7, 8});
    // Only the part of the drawer inside the region may be painted. A null region, as in the
    // second call, stands for the whole 20 by 20 area.
    drawer.Draw(page.GetSurface(), &area);
    EXPECT_EQ(page.GetTouched(), C2DRectangle(5, 6, 7, 8));
    drawer.Draw(page.GetSurface(), nullptr);
    EXPECT_EQ(page.GetTouched(), C2DRectangle(0, 0, 20, 20));
    // This point lies far outside the 20 by 20 area and still counts as a hit.
    EXPECT_TRUE(drawer.HitTest({100, 100}));
}
