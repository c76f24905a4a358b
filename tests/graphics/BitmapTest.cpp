/*
 * Checks who owns a bitmap handle and what a bitmap reports without one. Bitmaps, their clones and
 * the images made from them count references to one shared handle, while an adapter refers to a
 * handle without owning it. Further tests resize a bitmap, ask for access to its pixels and show
 * that an empty size leads to no handle at all.
 */
#include "graphics/BitmapPixelAccess.h"
#include "graphics/BitmapSurface.h"
#include "graphics/GdiImage.h"
#include "graphics/GdiOffscreen.h"

#include <algorithm>
#include <memory>

#include <gtest/gtest.h>

namespace Orvel::Graphics {

using Core::C2DSize;

TEST(Bitmap, LivesAsLongAsItsLastOwner) {
    auto bitmap = std::make_unique<CDIBBitmap>(C2DSize(4, 3), 24);
    const auto handle = bitmap->GetHandle()->weak_from_this();
    auto clone = bitmap->Clone();
    auto image = clone->CreateImage();
    auto second = image->Clone();
    EXPECT_EQ(bitmap->GetReferenceCount(), 4);
    EXPECT_EQ(image->GetReferenceCount(), 4);

    // This gives up one of the four references. A bitmap without a handle reports a count of 1.
    bitmap->SetHandle(nullptr);
    EXPECT_EQ(bitmap->GetReferenceCount(), 1);
    bitmap.reset();
    clone.reset();
    image.reset();
    EXPECT_EQ(second->GetReferenceCount(), 1);
    EXPECT_EQ(second->GetSize(), C2DSize(4, 3));
    EXPECT_EQ(second->GetBitsPerPixel(), 24);
    second.reset();
    EXPECT_TRUE(handle.expired());
}

TEST(Bitmap, IsNeverDeletedByAnAdapter) {
    const CDIBBitmap first({4, 3}, 24);
    const CDIBBitmap second({5, 6}, 24);
    CBitmapAdapter adapter(first.GetHandle());
    adapter.SetHandle(second.GetHandle());
    EXPECT_EQ(adapter.GetSize(), C2DSize(5, 6));
    EXPECT_EQ(first.GetSize(), C2DSize(4, 3));
}

TEST(Bitmap, ChangesItsSize) {
    CDIBBitmap bitmap({0, 5}, 16);
    EXPECT_EQ(bitmap.GetHandle(), nullptr);
    EXPECT_EQ(bitmap.GetBits(), nullptr);
    EXPECT_EQ(bitmap.GetSize(), C2DSize());
    // The depth is kept without a handle, and the later `SetSize` uses it.
    EXPECT_EQ(bitmap.GetBitsPerPixel(), 16);
    bitmap.Clear();

    bitmap.SetSize({3, 2});
    auto* const bytes = static_cast<BYTE*>(bitmap.GetBits());
    // A row of 3 pixels takes 6 bytes, padded to 8 because DIB rows end on 4-byte boundaries. Two
    // rows make 16 bytes.
    EXPECT_EQ(std::count(bytes, bytes + 16, 0), 16);
    std::fill_n(bytes, 16, BYTE{7});
    // Setting the current size again must keep both the memory and its contents.
    bitmap.SetSize({3, 2});
    EXPECT_EQ(bitmap.GetBits(), bytes);
    EXPECT_EQ(std::count(bytes, bytes + 16, 7), 16);
    bitmap.Clear();
    EXPECT_EQ(std::count(bytes, bytes + 16, 0), 16);

    bitmap.SetSize({3, 0});
    EXPECT_EQ(bitmap.GetHandle(), nullptr);
    EXPECT_EQ(bitmap.GetBitsPerPixel(), 16);
}

TEST(Bitmap, GivesAccessToItsPixelsOrNone) {
    const CDDBOffscreen offscreen({4, 3});
    EXPECT_EQ(CBitmapAdapter(offscreen.GetHandle()).CreatePixelAccess(), nullptr);
    const CDIBBitmap bitmap({4, 3}, 1);
    const auto access = bitmap.CreatePixelAccess();
    EXPECT_NE(dynamic_cast<CSysBitmapPixelAccess*>(access.get()), nullptr);
}

TEST(Offscreen, NeedsASize) {
    const CDDBOffscreen empty({0, 10});
    EXPECT_EQ(empty.GetHandle(), nullptr);
    EXPECT_EQ(empty.GetSize(), C2DSize());
    EXPECT_EQ(empty.CreateSurface(nullptr), nullptr);
    EXPECT_EQ(CDDBOffscreen({3, 10}).GetSize(), C2DSize(3, 10));
}

}  // namespace Orvel::Graphics
