#include "tests/gui/TestWidgets.h"

using namespace Orvel;
using Core::C2DRectangle;
using GUI::IWidget;

namespace {

class WidgetPainting : public CDesktopTest {
protected:
    /// Whether the colours differ by no more than a rounding.
    static bool AreClose(COLORREF a, COLORREF b) {
        return std::abs(GetRValue(a) - GetRValue(b)) <= 1 &&
               std::abs(GetGValue(a) - GetGValue(b)) <= 1 &&
               std::abs(GetBValue(a) - GetBValue(b)) <= 1;
    }

    const CHostWindow host_;
};

}  // namespace

TEST_F(WidgetPainting, TranslucentChildrenShowWhatLiesBelow) {
    for (const auto mode : {IWidget::kDirect, IWidget::kDeviceBuffer, IWidget::kBitmapBuffer}) {
        CColoredWidget parent({0, 0, 255}, {0, 0, 100, 100});
        CColoredWidget below({0, 255, 0}, {40, 40, 20, 20});
        CColoredWidget above({255, 0, 0}, {25, 25, 50, 50});
        above.SetOpacity(0.5f);
        for (CColoredWidget* widget : {&parent, &below, &above}) widget->SetBufferingMode(mode);
        ASSERT_TRUE(parent.CreateInWidget(host_.GetWidget()));
        ASSERT_TRUE(below.CreateInWidget(parent) && above.CreateInWidget(parent));

        const auto expectPicture = [&](const char* when) {
            EXPECT_EQ(At(10, 10), RGB(0, 0, 255)) << when << mode;
            EXPECT_PRED2(AreClose, At(30, 30), RGB(128, 0, 127)) << when << mode;
            EXPECT_PRED2(AreClose, At(45, 45), RGB(128, 127, 0)) << when << mode;
        };
        expectPicture("at first, mode ");
        above.SetPosition({70, 70});
        EXPECT_EQ(At(45, 45), RGB(0, 255, 0)) << mode;
        EXPECT_EQ(At(30, 30), RGB(0, 0, 255)) << mode;
        EXPECT_PRED2(AreClose, At(90, 90), RGB(128, 0, 127)) << mode;
        above.SetPosition({25, 25});
        expectPicture("moved back, mode ");
        above.SetOpacity(1);
        EXPECT_EQ(At(45, 45), RGB(255, 0, 0)) << mode;
    }
}

TEST_F(WidgetPainting, BuffersDrawOnlyWhatWasInvalidated) {
    for (const auto mode : {IWidget::kDeviceBuffer, IWidget::kBitmapBuffer}) {
        CColoredWidget widget({0, 0, 255}, {0, 0, 200, 200});
        widget.SetBufferingMode(mode);
        widget.CreateInWidget(host_.GetWidget());
        HandleMessages();
        EXPECT_EQ(widget.graphics.drawn, std::vector{C2DRectangle(0, 0, 200, 200)}) << mode;

        widget.graphics.drawn.clear();
        widget.InvalidateRect({10, 10, 20, 20});
        HandleMessages();
        EXPECT_EQ(widget.graphics.drawn, std::vector{C2DRectangle(10, 10, 20, 20)}) << mode;

        widget.graphics.drawn.clear();
        {
            const CHostWindow cover({50, 50, 80, 80});
            EXPECT_EQ(At(60, 60), RGB(255, 255, 255)) << mode;
        }
        EXPECT_EQ(At(60, 60), RGB(0, 0, 255)) << mode;
        EXPECT_TRUE(widget.graphics.drawn.empty()) << mode;
    }
}
