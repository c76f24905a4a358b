/*
 * Checks font descriptions, the platform handles made from them and the sharing of these handles.
 * A description holds the fields and reports changes, a `CFont` turns it into a handle of its own
 * on demand, and a `CSharedFont` gets its handle from a font manager, which gives equal
 * descriptions the same one. The tests watch handles through weak references to see when they are
 * deleted, and read them back from the platform to see what they contain.
 */
#include "core/FunctionCommand.h"
#include "graphics/FontManager.h"
#include "platform/gdi/GdiText.h"
#include "tests/TemporaryFolder.h"

#include <cmath>
#include <cstring>
#include <filesystem>
#include <limits>
#include <memory>
#include <string>

#include <gtest/gtest.h>

using namespace Orvel::Graphics;

namespace {

// Asks the platform what the font really contains. `GetHandle` may make a new handle here, so this
// call can also end the life of an outdated one.
LOGFONTA Read(const IFont& font) {
    LOGFONTA read{};
    EXPECT_TRUE(GetObject(font.GetHandle(), &read));
    return read;
}

CFontDescription Describe(const char* faceName, int height) {
    CFontDescription description;
    description.SetFaceName(faceName);
    description.SetHeight(height);
    return description;
}

}  // namespace

TEST(Font, NotifiesOnceForEachChange) {
    CFontDescription description;
    int changes = 0;
    Orvel::Core::CFunctionCommand count([&changes] { ++changes; });
    description.GetChangedEventProvider().AddListener(count);

    const struct {
        const char* field;
        std::function<void(IFontDescription&)> set;
    } setters[] = {
        {"face", [](IFontDescription& d) { d.SetFaceName("Sans"); }},
        {"width", [](IFontDescription& d) { d.SetWidth(7); }},
        {"height", [](IFontDescription& d) { d.SetHeight(-12); }},
        {"quality", [](IFontDescription& d) { d.SetQuality(2); }},
        {"weight", [](IFontDescription& d) { d.SetWeight(700); }},
        {"italic", [](IFontDescription& d) { d.SetItalic(true); }},
        {"underline", [](IFontDescription& d) { d.SetUnderline(true); }},
        {"strike-out", [](IFontDescription& d) { d.SetStrikeOut(true); }},
        {"escapement", [](IFontDescription& d) { d.SetEscapement(12.5f); }},
    };
    // Setting the same value a second time must not notify, so the two calls count as one change.
    // The fields add up from pass to pass, because the last `Assign` restores them.
    for (const auto& [field, set] : setters) {
        changes = 0;
        set(description);
        set(description);
        EXPECT_EQ(changes, 1) << field;

        // `Assign` notifies only if the descriptions differ.
        CFontDescription other(description);
        changes = 0;
        description.Assign(other);
        EXPECT_EQ(changes, 0) << field;
        // Several fields may differ by now, but they are replaced together and reported once.
        description.Assign(CFontDescription());
        EXPECT_EQ(changes, 1) << field;
        description.Assign(other);
    }
}

TEST(Font, ConvertsToThePlatformAndBack) {
    // The platform counts angles in tenths of a degree, so 12.34 becomes 123 and comes back as
    // 12.3. Angles that are not finite become 0, and an unknown quality such as 9 becomes the
    // default.
    const struct {
        int quality;
        BYTE platformQuality;
        int qualityBack;
        float angle;
        int platformAngle;
        float angleBack;
    } cases[] = {
        {0, DEFAULT_QUALITY, 0, 90, 900, 90},
        {1, ANTIALIASED_QUALITY, 1, 12.34f, 123, 12.3f},
        {2, CLEARTYPE_QUALITY, 2, -45, -450, -45},
        {3, NONANTIALIASED_QUALITY, 3, std::nanf(""), 0, 0},
        {9, DEFAULT_QUALITY, 0, std::numeric_limits<float>::infinity(), 0, 0},
    };
    for (const auto& test : cases) {
        CFontDescription description = Describe("DejaVu Sans", 20);
        description.SetWidth(5);
        description.SetWeight(700);
        description.SetItalic(true);
        description.SetStrikeOut(true);
        description.SetQuality(test.quality);
        description.SetEscapement(test.angle);
        const CFont font(description);
        EXPECT_EQ(Read(font).lfQuality, test.platformQuality);
        EXPECT_EQ(Read(font).lfEscapement, test.platformAngle);

        CFontDescription back;
        ReadFontDescription(font.GetHandle(), back);
        EXPECT_EQ(back.GetEscapement(), test.angleBack);
        EXPECT_EQ(back.GetQuality(), test.qualityBack);
        // These two fields can lose information on the way, so they are copied over before all
        // fields are compared at once.
        back.SetEscapement(description.GetEscapement());
        back.SetQuality(description.GetQuality());
        EXPECT_EQ(CFontFields(back), CFontFields(description));
    }

    // This platform quality has no counterpart among the values 0 to 3 and is read as the default.
    LOGFONTA proof{};
    proof.lfQuality = PROOF_QUALITY;
    EXPECT_EQ(CFont(CreateFontIndirectA(&proof)).GetQuality(), 0);
}

TEST(Font, CutsLongNamesBetweenCharacters) {
    // The platform allows 255 bytes: an "x" and 127 umlauts. Without the "x", one byte stays
    // unused, since only half an umlaut would fit.
    std::string name = "x";
    // An umlaut has two bytes in UTF-8, so the name grows to 301 bytes.
    for (int i = 0; i < 150; ++i) name += "\xC3\xBC";
    EXPECT_EQ(Read(CFont(Describe(name.c_str(), 10))).lfFaceName, name.substr(0, 255));
    EXPECT_EQ(Read(CFont(Describe(name.c_str() + 1, 10))).lfFaceName, name.substr(1, 254));
}

TEST(Font, MakesItsHandleWhenNeeded) {
    CFont font(Describe("DejaVu Sans", 10));
    const auto first = font.GetHandle()->weak_from_this();
    EXPECT_EQ(font.GetHandle(), first.lock().get());

    font.SetHeight(12);
    font.SetHeight(14);
    // Changing a field only marks the handle as outdated. `Read` asks for it, which replaces it
    // once for both changes.
    EXPECT_FALSE(first.expired()) << "not needed yet";
    EXPECT_EQ(Read(font).lfHeight, 14);
    EXPECT_TRUE(first.expired());

    const auto clone = font.Clone();
    // The clone copies the fields, not the handle, so either font can change or go without the
    // other.
    EXPECT_NE(clone->GetHandle(), font.GetHandle());
    EXPECT_EQ(Read(*clone).lfHeight, 14);

    const HFONT detached = font.Detach();
    // After `Detach`, the font makes no new handle by itself. It does so once a field has changed,
    // as the next lines show.
    EXPECT_EQ(font.GetHandle(), nullptr);
    font.SetHeight(16);
    EXPECT_EQ(Read(font).lfHeight, 16);

    const auto second = font.GetHandle()->weak_from_this();
    // Attaching deletes the handle that the font has made meanwhile and takes the fields from the
    // new one, so the height goes from 16 back to 14.
    font.Attach(detached);
    EXPECT_TRUE(second.expired());
    EXPECT_EQ(font.GetHeight(), 14);
    EXPECT_EQ(font.GetHandle(), detached);
    // If the font deleted its old handle without comparing, it would be left with a deleted one
    // here.
    font.Attach(detached);
    EXPECT_EQ(Read(font).lfHeight, 14) << "its own handle again";

    {
        // A borrowed handle must survive its borrower. `Read` checks this after the block.
        const CFont borrower(detached, Orvel::Core::kBorrowed);
        EXPECT_EQ(borrower.GetHandle(), detached);
    }
    EXPECT_EQ(Read(font).lfHeight, 14);

    font.Attach(nullptr);
    // No handle and default fields are a valid state, in which no handle is made on request.
    EXPECT_EQ(font.GetHandle(), nullptr);
    EXPECT_EQ(CFontFields(font), CFontFields());
}

TEST(Font, SharesHandlesOfEqualDescriptions) {
    CFontManager manager;
    const CFontDescription a = Describe("DejaVu Sans", 10);
    const CFontDescription b = Describe("dejavu sans", 10);
    auto first = std::make_unique<CSharedFont>(manager, a);
    auto second = std::make_unique<CSharedFont>(manager, a);
    const CSharedFont other(manager, b);
    // A weak reference shows when the last user of this handle is gone, without being a user
    // itself.
    const auto handleOfA = first->GetHandle()->weak_from_this();
    EXPECT_EQ(second->GetHandle(), first->GetHandle());
    EXPECT_NE(other.GetHandle(), first->GetHandle()) << "the letter case counts";

    // `first` moves to the handle that `other` uses. The old one lives on until `second`, its last
    // user, is deleted.
    first->Assign(b);
    EXPECT_EQ(first->GetHandle(), other.GetHandle());
    EXPECT_FALSE(handleOfA.expired());
    second.reset();
    EXPECT_TRUE(handleOfA.expired());
    first.reset();
    EXPECT_EQ(Read(other).lfHeight, 10);

    // Nobody uses a font for `a` any more, and releasing it again must leave the font for `b`
    // alone.
    manager.ReleaseFont(a);
    EXPECT_EQ(manager.AcquireFont(b).Get(), other.GetHandle());
    // Gives back the use that `AcquireFont` has counted in the line above.
    manager.ReleaseFont(b);
}

TEST(Font, DefaultLooksLikeThePlatformsFont) {
    EXPECT_EQ(&GetDefaultFontDescription(), &GetDefaultFont());
    // In GDI, a negative height is that of the characters, without the internal leading.
    EXPECT_EQ(GetDefaultFont().GetHeight(), -11);
    EXPECT_EQ(GetDefaultFont().GetWeight(), 400);
    EXPECT_NE(GetDefaultFont().GetHandle(), GetStockObject(DEFAULT_GUI_FONT));
    const auto clone = GetDefaultFont().Clone();
    // Unlike the clone of a `CFont`, this one shares the handle.
    EXPECT_EQ(clone->GetHandle(), GetDefaultFont().GetHandle());
}

/// A handle that was created before may use a substitute for a face in the file.
TEST(Font, GetsANewHandleAfterAFontFileWasAdded) {
    const CTemporaryFolder folder;
    std::filesystem::copy_file("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf",
                               folder.GetNative("own.ttf"));
    const std::string path = folder.GetPath("own.ttf");
    CFontManager manager;
    const CFontDescription description = Describe("Own", 10);
    const CSharedFont before(manager, description);
    // Handles are made on demand, so this one must be requested before the file is added.
    before.GetHandle();
    const auto file = AddPrivateFont(path.c_str());
    EXPECT_NE(file, nullptr);
    const CSharedFont after(manager, description);
    EXPECT_NE(after.GetHandle(), before.GetHandle());
    // The older font keeps its handle and stays usable.
    EXPECT_EQ(Read(before).lfHeight, 10);

    // Each editor with the same skin adds the file again, which must not replace the handle.
    const auto sameFile = AddPrivateFont(path.c_str());
    EXPECT_EQ(CSharedFont(manager, description).GetHandle(), after.GetHandle());
}
