/*
 * Checks the drawers and picture tools by painting small pictures on a page in memory and reading
 * the pixels back. The pictures are made in code so that a colour tells which source position was
 * copied, or they are written to a temporary folder as PNG files and loaded by the resource
 * manager. Drawers take their pictures from images or catalogues, report areas to repaint through
 * events and answer hit tests. Other tests cover the caching of files, masks and the limits for
 * extreme sizes and fonts.
 */
#include "graphics/BitmapSurface.h"
#include "graphics/DIBPixels.h"
#include "graphics/FontDescription.h"
#include "graphics/GdiBitmap.h"
#include "graphics/GdiFont.h"
#include "graphics/GdiImage.h"
#include "graphics/GraphicResourcesManager.h"
#include "graphics/GraphicsBase.h"
#include "graphics/ImageDrawers.h"
#include "graphics/ImageUtilities.h"
#include "graphics/Pixels32.h"
#include "graphics/Region.h"
#include "tests/Canvas.h"
#include "tests/graphics/PictureFile.h"

#include <gtest/gtest.h>

#include <cmath>
#include <ctime>
#include <fstream>
#include <functional>
#include <memory>

#include <unistd.h>

using namespace Orvel::Graphics;
using Orvel::Core::C2DPoint;
using Orvel::Core::C2DRectangle;
using Orvel::Core::C2DSize;

namespace {

using CPixel = std::function<CColor(int x, int y)>;

/// An opaque picture.
CSharedImage MakeImage(int width, int height, const CPixel& getPixel) {
    // The pixels are written through the plain handle first. Then the shared image takes the
    // handle and counts its users.
    const HBITMAP bitmap = CreateDIB({width, height}, 32);
    const CDIB32BGRIterator pixels(bitmap);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            pixels.Write(x, y, pixels.Pack(getPixel(x, y)));
        }
    }
    return CSharedImage(bitmap);
}

/// A colour that shows from which position in the picture a pixel was copied.
CColor GetPlace(int x, int y) { return {static_cast<BYTE>(8 * x), static_cast<BYTE>(12 * y), 77}; }

// Changes only red, which wraps around at 256.
CColor Shift(const CColor& color, int by) {
    return {static_cast<BYTE>(color.GetRed() + by), color.GetGreen(), color.GetBlue()};
}

/// A cleared bitmap that drawers paint on.
class CPage {
public:
    CPage(int width, int height, int bitsPerPixel = 32) : bitmap_({width, height}, bitsPerPixel) {}
    ~CPage() { ShowFailure(bitmap_.GetHandle()); }

    // Without an area, the drawer paints all it has.
    void Draw(I2DDrawer& drawer, const ISimple2DRegion* area = nullptr) {
        drawer.Draw(*GetSurface(), area);
    }
    std::unique_ptr<IDrawSurface> GetSurface() { return bitmap_.CreateSurface(nullptr); }
    CColor At(int x, int y) const { return GetPixelColor(bitmap_, {x, y}); }
    // Looks at each pixel of the page, so a test also notices what was painted outside the
    // expected place.
    int Count(const std::function<bool(const CColor&)>& wanted) const {
        int count = 0;
        for (int y = 0; y < bitmap_.GetSize().GetHeight(); ++y) {
            for (int x = 0; x < bitmap_.GetSize().GetWidth(); ++x) count += wanted(At(x, y));
        }
        return count;
    }
    const CDIBBitmap& GetBitmap() const { return bitmap_; }

private:
    CDIBBitmap bitmap_;
};

// The test pictures have a blue of 77, while a cleared page has 0. Counting these pixels gives the
// painted area.
bool IsDrawn(const CColor& color) { return color.GetBlue() == 77; }

/// Records the areas for which a drawer requests a repaint.
struct CChangedAreas : Orvel::Core::TIArgNotify<const C2DRectangle&> {
    void Notify(const C2DRectangle& rectangle) override { areas.push_back(rectangle); }
    std::vector<C2DRectangle> areas;
};

}  // namespace

TEST(GraphicsBase, NotifiesOfSizeChanges) {
    C2DEmptyGraphics graphics;
    int changes = 0;
    struct CCounter : Orvel::Core::INotify {
        explicit CCounter(int& count) : count(count) {}
        void Notify() override { ++count; }
        int& count;
    } counter(changes);
    graphics.GetSizeChangedEventProvider().AddListener(counter);
    graphics.SetSize({10, 5});
    // The same size again is no change, so the counter stays at 1.
    graphics.SetSize({10, 5});
    EXPECT_EQ(changes, 1);
    EXPECT_TRUE(graphics.HitTest({9, 4}));
    // The right and bottom edges do not belong to the graphics: with a width of 10, x = 9 is a hit
    // and x = 10 is not.
    for (const C2DPoint& outside : {C2DPoint(10, 0), C2DPoint(0, 5), C2DPoint(-1, 0)}) {
        EXPECT_FALSE(graphics.HitTest(outside));
    }
    // Negative sizes are raised to 0, which is a change from {10, 5}.
    graphics.SetSize({-3, -4});
    EXPECT_EQ(graphics.GetSize(), C2DSize(0, 0));
    EXPECT_EQ(changes, 2);
}

TEST(GraphicsBase, ARectangleIsAnOutline) {
    C2DRectangleGraphics frame;
    CChangedAreas changed;
    frame.GetChangedEventProvider().AddListener(changed);
    frame.SetSize({4, 3});
    frame.SetColor({255, 255, 255});
    frame.SetColor({1, 2, 3});
    // Of the three calls above, one reports an area, and this covers the whole outline.
    EXPECT_EQ(changed.areas, std::vector{C2DRectangle(0, 0, 4, 3)});

    CPage page(6, 6);
    page.Draw(frame);
    // A rectangle of 4 x 3 has 12 pixels, of which the 2 inner ones stay empty.
    EXPECT_EQ(page.Count([](const CColor& color) { return color == CColor(1, 2, 3); }), 10);
    // The last corner lies inside the size, at width - 1 and height - 1.
    EXPECT_EQ(page.At(3, 2), CColor(1, 2, 3));
}

TEST(Images, AreLoadedAndDrawnAsTiles) {
    const CTemporaryFolder folder;
    const std::string path = folder.Write("a.png", GetSmallPng());
    CGraphicResourcesManager resources;
    const auto image = resources.GetImage(path.c_str(), nullptr);
    ASSERT_NE(image, nullptr);
    CImageGraphics graphics;
    graphics.SetAlphaImage(*image, nullptr);
    graphics.SetMode(CImageGraphics::kRepeat);
    graphics.SetSize({7, 5});

    for (const int bitsPerPixel : {24, 32}) {
        CPage page(7, 5, bitsPerPixel);
        {
            // The surface ends with this block, before `Draw` makes another one for the same
            // bitmap.
            const auto surface = page.GetSurface();
            surface->SetBackgroundColor({0, 200, 0});
            surface->FillRectangle({0, 0, 7, 5});
        }
        page.Draw(graphics);
        const struct {
            int x, y;
            CColor color;
        } expected[] = {{0, 0, {128, 100, 128}},
                        {6, 4, {128, 100, 128}},
                        {1, 0, {10, 20, 30}},
                        {2, 0, {0, 200, 0}},
                        {2, 1, {200, 101, 50}}};
        // Pixel (6, 4) repeats (0, 0) in another tile, and the green at (2, 0) is the background
        // behind a transparent pixel. Blending may round either way, hence the tolerance of 1.
        for (const auto& [x, y, color] : expected) {
            const CColor drawn = page.At(x, y);
            EXPECT_NEAR(drawn.GetRed(), color.GetRed(), 1) << x << y;
            EXPECT_NEAR(drawn.GetGreen(), color.GetGreen(), 1) << x << y;
            EXPECT_NEAR(drawn.GetBlue(), color.GetBlue(), 1) << x << y;
        }
        // The page was opaque before, and drawing translucent pixels on it must not lower its
        // alpha.
        for (const DWORD pixel : GetPixels32(page.GetBitmap().GetHandle())) {
            EXPECT_EQ(pixel >> 24, 255U);
        }
    }
}

TEST(ImageDrawers, DrawOnlyTheRequestedArea) {
    CImageGraphics graphics;
    graphics.SetImage(MakeImage(30, 20, GetPlace), nullptr);
    graphics.SetMode(CImageGraphics::kRepeat);
    graphics.SetSize({70, 45});
    CPage part(80, 60);
    const CSimple2DRegion area({35, 25, 20, 15});
    part.Draw(graphics, &area);
    // With tiles of 30 x 20, (35, 25) shows the picture at (5, 5), whose colour is 8 * 5 = 40 and
    // 12 * 5 = 60. The pattern starts at the origin of the drawer, not at that of the area.
    EXPECT_EQ(part.At(35, 25), CColor(40, 60, 77));
    EXPECT_EQ(part.Count(IsDrawn), 20 * 15);
    CPage whole(80, 60);
    whole.Draw(graphics);
    // 69 % 30 is 9 and 44 % 20 is 4, which gives 72 and 48.
    EXPECT_EQ(whole.At(69, 44), CColor(72, 48, 77));
    EXPECT_EQ(whole.Count(IsDrawn), 70 * 45);

    // The largest size that a skin can set.
    graphics.SetSize({2147483647, 2147483647});
    // The drawer has to limit its work to the page. Visiting all tiles would take far too long,
    // and adding anything to this size would overflow an `int`.
    whole.Draw(graphics);
    EXPECT_EQ(whole.Count(IsDrawn), 80 * 60);

    CMultiFilmStripDrawer strip;
    strip.GetCatalog().SetImagesCount(1);
    // Four frames of 100 x 50 lie side by side. Red grows by 1 for every two columns, so it tells
    // the frames apart.
    const CSharedImage frames = MakeImage(400, 50, [](int x, int y) {
        return Shift({0, BYTE(y), 77}, x / 2);
    });
    strip.GetCatalog().SetImage(0, frames, nullptr);
    strip.SetFramesCount(4);
    strip.SetVertical(false);
    strip.SetFrame(2);
    strip.SetSize({100, 50});
    CPage frame(100, 50);
    const CSimple2DRegion box({10, 5, 20, 20});
    frame.Draw(strip, &box);
    // Frame 2 starts at column 200, so this pixel comes from column 210, where red is 105.
    EXPECT_EQ(frame.At(10, 5), CColor(105, 5, 77));
    EXPECT_EQ(frame.Count(IsDrawn), 20 * 20);
    EXPECT_TRUE(strip.HitTest({99, 49}));
    // The frames are numbered from 0 to 3, so frame 4 has no picture that could be hit.
    strip.SetFrame(4);
    EXPECT_FALSE(strip.HitTest({0, 0}));
    // A count of 0 means one frame.
    strip.SetFramesCount(0);
    strip.SetFrame(0);
    // The single frame is the whole picture, 400 pixels wide. The hit test goes by it and not by
    // the size of 100 x 50 set above.
    EXPECT_TRUE(strip.HitTest({399, 0}));
}

TEST(ImageDrawers, FillWithTilesOfAnySize) {
    // The tiles are smaller or larger than one another in each direction, and some do not divide
    // the page evenly, so the last ones are cut: 300 is four times 70 and 20 more.
    for (const C2DSize size : {C2DSize(1, 1), C2DSize(3, 90), C2DSize(200, 5), C2DSize(70, 80)}) {
        CImageGraphics graphics;
        graphics.SetImage(MakeImage(size.GetWidth(), size.GetHeight(), GetPlace), nullptr);
        graphics.SetMode(CImageGraphics::kRepeat);
        graphics.SetSize({300, 200});
        CPage page(300, 200);
        page.Draw(graphics);
        for (int y = 0; y < 200; ++y) {
            for (int x = 0; x < 300; ++x) {
                // An assertion ends the test at the first wrong pixel. Otherwise, one mistake
                // could be reported up to 60,000 times.
                ASSERT_EQ(page.At(x, y), GetPlace(x % size.GetWidth(), y % size.GetHeight()))
                    << size.GetWidth() << " x " << size.GetHeight() << " at " << x << ", " << y;
            }
        }
        // The drawer has already painted the old tiles, so anything that it keeps from them would
        // show up here.
        graphics.SetImage(MakeImage(1, 1, [](int, int) { return CColor(1, 2, 3); }), nullptr);
        page.Draw(graphics);
        EXPECT_EQ(page.At(299, 199), CColor(1, 2, 3)) << "the new picture";
    }
}

TEST(ImageDrawers, StretchOnce) {
    CImageGraphics graphics;
    EXPECT_TRUE(graphics.IsTransparent());
    graphics.SetMode(CImageGraphics::kStretch);
    graphics.SetSize({20, 20});
    CPage page(20, 20);
    page.Draw(graphics);
    // Without a picture, the drawer is transparent and paints nothing.
    EXPECT_EQ(page.Count(IsDrawn), 0);

    const CSharedImage image = MakeImage(2, 2, [](int, int) { return CColor(1, 2, 77); });
    graphics.SetImage(image, nullptr);
    page.Draw(graphics);
    // The source turns black after the first drawing. The second one still paints the old colour
    // on all 20 * 20 pixels, so it uses the stretched copy from the first.
    for (DWORD& pixel : GetPixels32(image.GetHandle())) pixel = 0xFF000000;
    page.Draw(graphics);
    EXPECT_EQ(page.Count(IsDrawn), 400);
    EXPECT_FALSE(graphics.IsTransparent());
    // The point lies outside the drawer's 20 x 20 pixels, but the hit test in this mode does not
    // check that.
    EXPECT_TRUE(graphics.HitTest({-5, 100}));
    graphics.AdjustSizeToImage();
    EXPECT_EQ(graphics.GetSize(), C2DSize(2, 2));

    // A null image removes the old picture.
    graphics.SetImage(CSharedImage(nullptr), nullptr);
    CPage empty(2, 2);
    // The page gets a known pattern first, so that anything painted by the emptied drawer would be
    // noticed.
    empty.GetSurface()->DrawImage(MakeImage(2, 2, GetPlace), {0, 0}, {0, 0}, {2, 2});
    empty.Draw(graphics);
    EXPECT_EQ(empty.At(1, 1), GetPlace(1, 1));
}

TEST(ImageDrawers, ShowStackedFrames) {
    CMultiFilmStripDrawer strip;
    strip.GetCatalog().SetImagesCount(3);
    // Three frames share 100 rows, so each has 33 and the last row is unused. Red is the row
    // number, so frame 2 starts with 66.
    const CSharedImage frames = MakeImage(1, 100, [](int, int y) { return CColor(y, 0, 77); });
    strip.GetCatalog().SetImage(0, frames, nullptr);
    // States 0 and 1 have the same picture, and state 2 has none.
    strip.GetCatalog().SetImage(1, frames, nullptr);
    strip.SetFramesCount(3);
    strip.SetSize({1, 33});
    CChangedAreas changed;
    strip.GetChangedEventProvider().AddListener(changed);
    for (const int frame : {0, 1, 2}) {
        strip.SetFrame(frame);
        CPage page(1, 33);
        page.Draw(strip);
        EXPECT_EQ(page.At(0, 0), CColor(33 * frame, 0, 77));
    }
    // Frame 0 was already selected, so the three passes of the loop make two changes.
    EXPECT_EQ(changed.areas.size(), 2U);
    strip.SetState(1);
    EXPECT_EQ(changed.areas.size(), 2U) << "it looks the same";
    // The picture disappears, which needs one repaint. Setting the same state again needs none.
    strip.SetState(2);
    strip.SetState(2);
    EXPECT_EQ(changed.areas.size(), 3U);
    EXPECT_TRUE(strip.IsTransparent());
}

TEST(ImageDrawers, ShowOneOfSeveralPictures) {
    CMultiImageDrawer drawer;
    drawer.SetSize({4, 4});
    drawer.GetCatalog().SetImagesCount(2);
    drawer.GetCatalog().SetAlphaImage(1, MakeImage(4, 4, GetPlace), nullptr);
    CPage page(4, 4);
    // -1 and 2 are outside the catalogue, and entry 0 is empty. All three act like a drawer
    // without a picture.
    for (const int missing : {-1, 0, 2}) {
        drawer.SetIndex(missing);
        page.Draw(drawer);
        EXPECT_TRUE(drawer.IsTransparent());
        EXPECT_FALSE(drawer.HitTest({1, 1}));
    }
    EXPECT_EQ(page.Count(IsDrawn), 0);
    drawer.SetIndex(1);
    page.Draw(drawer);
    EXPECT_EQ(page.At(3, 2), GetPlace(3, 2));
    EXPECT_TRUE(drawer.HitTest({3, 3}));
}

TEST(Text, DrawsHugeFontsQuickly) {
    // The second number in this file is the resident memory in pages, so it is multiplied by the
    // page size.
    const auto getMemory = [] {
        long all = 0;
        long resident = 0;
        std::ifstream("/proc/self/statm") >> all >> resident;
        return resident * sysconf(_SC_PAGESIZE);
    };
    CPage page(200, 40);
    const auto surface = page.GetSurface();
    // If the system has no font cache, the first text reads all fonts.
    surface->DrawTextAt("Spectrum 123", {0, 0});
    // Measured after the first text, so that loading the system's fonts does not count.
    const long memoryBefore = getMemory();
    const std::clock_t start = std::clock();
    CFontDescription description;
    // The name, the height and the angle are all beyond what a font can use. Characters a million
    // pixels high would exceed the memory limit below many times over if they were rendered in
    // full.
    description.SetFaceName(std::string(300, 'x').c_str());
    description.SetHeight(1'000'000);
    description.SetEscapement(std::nanf(""));
    surface->SetFont(CFont(description));
    surface->DrawTextAt("Spectrum 123", {0, 0});
    // `std::clock` counts processor time, so waiting for other processes does not make the test
    // fail.
    EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC);
    EXPECT_LT(getMemory() - memoryBefore, 100'000'000);
}

TEST(ImageCatalog, CatchesTheMouseWhereItsMaskIsBright) {
    CImageCatalog catalog(3);
    const CSharedImage image = MakeImage(4, 1, GetPlace);
    const CDIBBitmap mask({4, 1}, 32);
    const CDIB32BGRIterator pixels(mask.GetHandle());
    // The threshold of 0.2 corresponds to 51 of 255, so a grey of 50 is missed and 51 is hit. Pure
    // red is bright enough, too.
    const CColor colors[] = {{50, 50, 50}, {51, 51, 51}, {255, 0, 0}, {0, 0, 0}};
    for (int x = 0; x < 4; ++x) pixels.Write(x, 0, pixels.Pack(colors[x]));
    catalog.SetImage(0, image, &mask);
    catalog.SetAlphaImage(2, image, nullptr);
    for (int x = 0; x < 4; ++x) {
        // The last argument is the position of the picture, so x + 5 is looked up in column x of
        // the mask.
        EXPECT_EQ(catalog.HitTest(0, {x + 5, 0}, 0.2f, {5, 0}), x == 1 || x == 2);
    }
    // Without a mask, the whole picture catches the mouse, up to its width of 4.
    EXPECT_TRUE(catalog.HitTest(2, {3, 0}, 0.2f, {0, 0}));
    EXPECT_FALSE(catalog.HitTest(2, {4, 0}, 0.2f, {0, 0}));
    // The mask of entry 0 does not matter here, only the picture does.
    EXPECT_TRUE(catalog.IsSameImage(0, 2));
    EXPECT_FALSE(catalog.IsSameImage(0, 1));

    // Shrinking drops the entries 1 and 2. Growing again adds empty ones and must not bring the
    // old picture back.
    catalog.SetImagesCount(1);
    catalog.SetImagesCount(3);
    // The valid indices are 0 to 2, so these two calls are ignored.
    catalog.SetImage(3, image, nullptr);
    catalog.SetImage(-1, image, nullptr);
    EXPECT_EQ(catalog.GetImageSize(2), C2DSize(0, 0));
    // The two users are `image` and entry 0. A forgotten reference in a dropped entry would raise
    // the count.
    EXPECT_EQ(image.GetReferenceCount(), 2);
}

TEST(ImageUtilities, SourcesAreClippedToTheImage) {
    const CSharedImage image = MakeImage(10, 10, GetPlace);
    CPage page(20, 20);
    const auto surface = page.GetSurface();
    // The source reaches 5 pixels beyond the left edge and 5 beyond the right. What remains is
    // drawn at the target itself and not moved by the part cut off, so (3, 3) shows the first
    // pixel.
    DrawImageRegion(image, *surface, {-5, 0, 20, 10}, {3, 3});
    EXPECT_EQ(page.At(3, 3), GetPlace(0, 0));
    EXPECT_EQ(page.Count(IsDrawn), 100);
    DrawImageRegion(image, *surface, {8, 8, 5, 5}, {15, 15});
    EXPECT_EQ(page.At(16, 16), GetPlace(9, 9));
    // Only 2 x 2 pixels of the 5 x 5 lie in the picture. They do not touch the first block, so the
    // count rises from 100 to 104.
    EXPECT_EQ(page.Count(IsDrawn), 104);
}

TEST(ImageUtilities, ConvertMasksToAlphaAndBack) {
    const CSharedImage picture = MakeImage(4, 1, [](int, int) { return CColor(200, 100, 50); });
    // The mask is one pixel narrower than the picture, which leaves the last pixel without a
    // level.
    const CSharedImage levels = MakeImage(3, 1, [](int x, int) {
        return x == 0 ? CColor(255, 255, 255)
                      : CColor(x == 1 ? 128 : 0, 128 * (x == 1), 128 * (x == 1));
    });
    const auto masked = ApplyLuminanceMask(picture, levels);
    ASSERT_NE(masked, nullptr);
    const auto pixels = GetPixels32(masked->GetHandle());
    // The colours are multiplied by their alpha: at level 128, 200 becomes 100, or 0x64. Level 0
    // and the pixel beyond the mask both end up fully transparent.
    EXPECT_EQ(std::vector<DWORD>(pixels.begin(), pixels.end()),
              (std::vector<DWORD>{0xFFC86432, 0x80643219, 0, 0}));

    const auto mask = CreateAlphaMask(*masked);
    ASSERT_NE(mask, nullptr);
    EXPECT_EQ(mask->GetBitsPerPixel(), 1);
    for (int x = 0; x < 4; ++x) {
        // The half transparent pixel is white in the mask as well, since one bit has no levels.
        EXPECT_EQ(GetPixelColor(*mask, {x, 0}).GetRed(), x < 2 ? 255 : 0) << x;
    }
    EXPECT_EQ(CreateAlphaMask(CSharedImage(nullptr)), nullptr);
}

TEST(GraphicResourcesManager, ReadsEachFileOnce) {
    const CTemporaryFolder folder;
    const std::string path = WritePng(folder, "a.png", 2, 1, {0xFF102030, 0x00000000});
    const std::string white = WritePng(folder, "mask.png", 2, 1, {0xFFFFFFFF, 0xFFFFFFFF});
    CGraphicResourcesManager resources;
    bool hasAlpha = false;
    auto image = resources.GetImage(path.c_str(), &hasAlpha);
    ASSERT_NE(image, nullptr);
    EXPECT_TRUE(hasAlpha);
    auto masked = resources.GetImage(path.c_str(), white.c_str(), &hasAlpha);
    // From here on, the pictures can come only from the cache.
    folder.Remove("a.png");
    folder.Remove("mask.png");
    auto again = resources.GetImage(path.c_str(), nullptr);
    // The users are `image`, `again` and the cache. The masked version has its own handle and does
    // not count.
    EXPECT_EQ(image->GetReferenceCount(), 3);
    EXPECT_EQ(image->GetHandle(), again->GetHandle());

    // Masked and black-and-white versions do not need the deleted files, either.
    auto maskedAgain = resources.GetImage(path.c_str(), white.c_str(), &hasAlpha);
    EXPECT_EQ(masked->GetHandle(), maskedAgain->GetHandle());
    EXPECT_NE(masked->GetHandle(), image->GetHandle());
    // If the mask cannot be read, the picture is returned without one.
    const auto unmasked = resources.GetImage(path.c_str(), "C:\\none.png", &hasAlpha);
    EXPECT_EQ(unmasked->GetHandle(), image->GetHandle());
    const auto blackAndWhite = resources.GetMonochromeBitmap(path.c_str());
    const auto mask = resources.GetAlphaMaskBitmap(path.c_str());
    EXPECT_EQ(GetPixelColor(*blackAndWhite, {0, 0}), CColor(0, 0, 0));
    EXPECT_EQ(GetPixelColor(*mask, {0, 0}), CColor(255, 255, 255));
    EXPECT_EQ(resources.GetAlphaMaskBitmap(white.c_str()), nullptr);

    // Pictures in use stay in the cache. The others are removed, and missing files are tried again.
    const std::string late = folder.GetPath("late.png");
    EXPECT_EQ(resources.GetImage(late.c_str(), nullptr), nullptr);
    WritePng(folder, "late.png", 1, 1, {0xFFFFFFFF});
    // The failure is remembered, so the file is not found although it exists by now.
    EXPECT_EQ(resources.GetImage(late.c_str(), nullptr), nullptr);
    resources.ReleaseResources(false);
    EXPECT_NE(resources.GetImage(late.c_str(), nullptr), nullptr);
    // Its file is gone, but `image` still uses the picture, which has kept it in the cache.
    EXPECT_NE(again = resources.GetImage(path.c_str(), nullptr), nullptr);
    // Nobody held this picture, so it was removed, and its file cannot be read again.
    EXPECT_EQ(resources.GetImage(white.c_str(), nullptr), nullptr);
    // With `true`, pictures in use leave the cache, too. Their users keep them, but a new request
    // needs the file.
    resources.ReleaseResources(true);
    EXPECT_EQ(resources.GetImage(path.c_str(), nullptr), nullptr);
    image = resources.GetImage(late.c_str(), nullptr);
    EXPECT_NE(image, nullptr);
}
