#include "tests/SkinEngine/SkinCalls.h"

#include <gtest/gtest.h>

using namespace Orvel;
using namespace Orvel::SkinEngine;

namespace {

/// `ExpectOrder` creates files beside a skin and checks which one is found first. It removes this
/// file and checks again, until none is left.
class SkinImageFiles : public testing::Test {
protected:
    using CFind = std::function<std::optional<Core::CCharString>(const CSkinParser&)>;

    void ExpectOrder(const CFind& find, const std::vector<const char*>& files) {
        for (const char* file : files) skin_.folder.Write(file, "");
        for (const char* file : files) {
            EXPECT_EQ(Find(find), file);
            skin_.folder.Remove(file);
        }
        EXPECT_EQ(Find(find), "");
    }

    std::string Find(const CFind& find) {
        CSkinParser parser(
            &skin_.log);  // a new one each time, since a parser caches which files exist
        Serialization::CMemDataObject state;
        state.WriteString("rootFilePath", skin_.folder.GetPath("").c_str());
        state.WriteString("currentFile", "");
        parser.GetPublicState().DeSerialize(state);
        const std::optional<Core::CCharString> path = find(parser);
        if (!path) return "";
        Core::CCharString name(*path);
        name.Replace(skin_.folder.GetPath("").c_str(), "");
        return name.GetString();
    }

    CSkinCalls skin_;
    Containers::CNamedAttributes attributes_;
};

}  // namespace

TEST_F(SkinImageFiles, AreSearchedInOrder) {
    const auto find = [this](const CSkinParser& parser) {
        return parser.FindImageFile(attributes_, {"image", "_on", "_pushed"});
    };
    attributes_.SetValue("image", "a.png");
    attributes_.SetValue("image_on", "b.png");
    ExpectOrder(find, {"b_pushed.png", "a_on_pushed.png", "b.png", "a_on.png", "a.png"});
    attributes_.SetValue("image_on_pushed", "c.png");
    EXPECT_EQ(Find(find), "c.png");

    // A path without an extension is used as it is.
    attributes_.Clear();
    attributes_.SetValue("image", "plain");
    ExpectOrder(find, {"plain"});
}

TEST_F(SkinImageFiles, HaveMasks) {
    const auto find = [this](const CSkinParser& parser) {
        return parser.FindImageFileWithSuffixes(attributes_, {"image"}, {"_mouse", "_mask"});
    };
    skin_.folder.Write("a.png", "");
    attributes_.SetValue("image", "a.png");
    attributes_.SetValue("image_mouse", "b.png");
    attributes_.SetValue("image_mask", "c.png");
    ExpectOrder(find, {"b_mask.png", "a_mouse_mask.png", "c.png", "a_mask.png"});
    attributes_.SetValue("image_mouse_mask", "d.png");
    EXPECT_EQ(Find(find), "d.png");
}
