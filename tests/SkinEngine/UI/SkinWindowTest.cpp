#include "SkinEngine/UI/GUISkinWindow.h"

#include "tests/graphics/PictureFile.h"
#include "tests/gui/TestWidgets.h"

using namespace Orvel;
using namespace Orvel::SkinEngine;

namespace {

class SkinWindowTest : public CDesktopTest {
protected:
    SkinWindowTest() {
        WritePlain("red.png", 20, 0xFFFF0000);
        WritePlain("green.png", 30, 0xFF00FF00);
        WritePlain("blue.png", 20, 0xFF0000FF);
    }

    void WritePlain(const char* name, int width, unsigned color) {
        WritePng(folder, name, width, 20, std::vector<unsigned>(width * 20, color));
    }
    bool Open(const std::string& skin) {
        return window.Open(host.GetWidget(), folder.Write("skin.xml", skin).c_str());
    }

    const CTemporaryFolder folder;
    const CHostWindow host;
    CGUISkinWindow window;
};

TEST_F(SkinWindowTest, ShowsPicturesInARow) {
    ASSERT_TRUE(Open(R"(<SKIN width="200" height="40"><ROW width="200" height="40" spacing="10"
        internal_h_align="left"><IMAGE image="red.png"/><IMAGE image="blue.png"/></ROW></SKIN>)"));
    EXPECT_EQ(At(0, 20), RGB(255, 0, 0));
    EXPECT_EQ(At(19, 20), RGB(255, 0, 0));
    EXPECT_EQ(At(25, 20), RGB(0, 0, 0));
    EXPECT_EQ(At(30, 20), RGB(0, 0, 255));
    EXPECT_EQ(At(49, 20), RGB(0, 0, 255));
    EXPECT_EQ(At(50, 20), RGB(0, 0, 0));
    EXPECT_EQ(At(100, 45), RGB(255, 255, 255));
}

}  // namespace
