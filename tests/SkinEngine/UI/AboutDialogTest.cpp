/*
 * Opens an about dialog from a skin file and checks its title, size, picture and closing. The
 * fixture fills in the product and the skin variables before it creates the window, because the
 * skin takes its size and its image from them.
 */
#include "SkinEngine/UI/GUISkinAboutDialog.h"
#include "datamodel/objects/ProductInfo.h"
#include "tests/SkinEngine/UI/OpenedSkin.h"

using namespace Orvel;
using namespace Orvel::SkinEngine;

namespace {

class AboutDialogTest : public COpenedSkinTest {
protected:
    std::unique_ptr<CGUISkinAboutDialog> Create(const std::string& skin) {
        auto dialog =
            std::make_unique<CGUISkinAboutDialog>(folder.Write("about.xml", skin).c_str());
        DataModel::Objects::CProductInfo info;
        // The test skin uses the version as its width and the comment as its height, so these
        // texts give a client area of 30 by 20.
        info.SetName("Thing");
        info.SetVersion("30");
        info.SetComment("20");
        dialog->SetProductInfo(info);
        dialog->GetSkinVariables().SetValue("PICTURE", "red.png");
        dialog->Create(host.GetHandle());
        return dialog;
    }
};

TEST_F(AboutDialogTest, ShowsTheProductInASkinThatClosesIt) {
    const std::string skin = R"(<SKIN width="$SOFTWARE_VERSION$" height="$SOFTWARE_COMMENT$">
        <IMAGE_ACTION_BUTTON action="CloseWindow" image="$PICTURE$"/></SKIN>)";
    const auto dialog = Create(skin);
    // The first pass closes the dialog by a click, the second by Escape. Creating it again after
    // each pass shows that a closed dialog can be reopened.
    for (const bool byKey : {false, true}) {
        ASSERT_TRUE(dialog->IsCreated());
        EXPECT_STREQ(dialog->GetTitle(), "About Thing");
        EXPECT_EQ(dialog->GetClientSize(), Core::C2DSize(30, 20));
        EXPECT_EQ(At(10, 10), RGB(255, 0, 0));
        if (byKey) {
            dialog->SetFocus(true);
            Type("\x1B");
        } else {
            Click(10, 10);
        }
        EXPECT_FALSE(dialog->IsCreated());
        dialog->Create(host.GetHandle());
    }
    EXPECT_TRUE(boxes.empty());
}

TEST_F(AboutDialogTest, HasNoWindowIfTheSkinHasErrors) {
    // The element is not closed, so the skin cannot be parsed.
    EXPECT_FALSE(Create("<SKIN>")->IsCreated());
    EXPECT_EQ(boxes.size(), 1u);
}

}  // namespace
