/*
 * Draws the same page on five threads at once and compares the results pixel by pixel. Each thread
 * has its own bitmap, surface and fonts, but takes its pictures from one resource manager and its
 * font handles from one font manager. Any interference in these shared caches shows up as a
 * different page or a missing picture.
 */
#include "graphics/DrawSurface.h"
#include "graphics/FontManager.h"
#include "graphics/GdiBitmap.h"
#include "graphics/GraphicResourcesManager.h"
#include "graphics/Pixels32.h"
#include "tests/graphics/PictureFile.h"

#include <future>
#include <string>
#include <vector>

#include <gtest/gtest.h>

namespace Orvel::Graphics {

/// The editors of one process may run on different threads, but share pictures and fonts.
TEST(Editors, DrawOnTheirOwnThreads) {
    const CTemporaryFolder folder;
    const std::string path = WritePng(folder, "a.png", 2, 1, {0xFF102030, 0x80FFFFFF});
    const std::string mask = WritePng(folder, "mask.png", 2, 1, {0xFFFFFFFF, 0xFF808080});
    CGraphicResourcesManager resources;

    const auto draw = [&] {
        CDIBBitmap page({100, 220}, 32);
        const auto surface = page.CreateSurface(nullptr);
        for (int i = 0; i < 40; ++i) {
            CSharedFont font(CFontManager::GetInstance(), GetDefaultFontDescription());
            // Ten heights, from -8 to -17, and two qualities keep the threads asking for changing
            // fonts.
            font.SetHeight(-8 - i % 10);
            font.SetQuality(i % 3 == 0 ? 3 : 1);
            surface->SetFont(font);
            surface->DrawTextAt("Spectrum", {i, 5 * i});
            const auto image = resources.GetImage(path.c_str(), mask.c_str(), nullptr);
            surface->DrawImageAlpha(*image, {0, 0}, {i, 0}, {2, 1}, 255);
            EXPECT_NE(resources.GetAlphaMaskBitmap(path.c_str()), nullptr);
            // This drops unused pictures while other threads may be looking them up. `image` still
            // holds its own.
            resources.ReleaseResources(false);
        }
        const auto pixels = GetPixels32(page.GetHandle());
        return std::vector(pixels.begin(), pixels.end());
    };

    std::vector<std::future<std::vector<DWORD>>> editors;
    // Without `std::launch::async`, the drawing could be put off until `get` and run on this
    // thread.
    for (int i = 0; i < 4; ++i) editors.push_back(std::async(std::launch::async, draw));
    const std::vector<DWORD> expected = draw();
    for (auto& editor : editors) EXPECT_EQ(editor.get(), expected);
}

}  // namespace Orvel::Graphics
