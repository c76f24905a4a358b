#include "graphics/FloatPoint.h"
#include "tests/gui/TestWidgets.h"

#include <cstdlib>

using namespace Orvel;
using Core::C2DRectangle;
using GUI::IWidget;

namespace {

class WidgetPainting : public CDesktopTest {
protected:
    /// Returns whether the colours differ only by rounding.
    static bool AreClose(COLORREF a, COLORREF b) {
        return std::abs(GetRValue(a) - GetRValue(b)) <= 1 &&
               std::abs(GetGValue(a) - GetGValue(b)) <= 1 &&
               std::abs(GetBValue(a) - GetBValue(b)) <= 1;
    }

    const CHostWindow host_;
};

}  // namespace

TEST_F(WidgetPainting, TranslucentChildrenShowTheWidgetsBelow) {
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

TEST_F(WidgetPainting, TranslucentChildrenShowAllChangesBelow) {
    for (const auto mode : {IWidget::kDirect, IWidget::kDeviceBuffer, IWidget::kBitmapBuffer}) {
        CColoredWidget parent({0, 0, 255}, {0, 0, 100, 100});
        CColoredWidget other({0, 255, 0}, {100, 0, 100, 100});
        auto below = std::make_unique<CColoredWidget>(Graphics::CColor(0, 255, 0),
                                                      C2DRectangle(40, 40, 20, 20));
        CColoredWidget above({255, 0, 0}, {25, 25, 50, 50});
        above.SetOpacity(0.5f);
        above.SetBufferingMode(mode);
        for (CColoredWidget* widget : {&parent, &other}) widget->CreateInWidget(host_.GetWidget());
        for (CColoredWidget* child : {below.get(), &above}) child->CreateInWidget(parent);
        EXPECT_PRED2(AreClose, At(45, 45), RGB(128, 127, 0)) << mode;

        below->BringToFront();
        below->graphics.SetColor({255, 255, 255});
        EXPECT_EQ(At(45, 45), RGB(255, 255, 255)) << mode;
        above.BringToFront();
        EXPECT_PRED2(AreClose, At(45, 45), RGB(255, 127, 127)) << mode;
        below.reset();
        EXPECT_PRED2(AreClose, At(45, 45), RGB(128, 0, 127)) << mode;
        above.SetParentWidget(other);
        EXPECT_PRED2(AreClose, At(145, 45), RGB(128, 127, 0)) << mode;
    }
}

TEST_F(WidgetPainting, BuffersDrawOnlyInvalidatedAreas) {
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

TEST_F(WidgetPainting, BuffersAreFilledWhenTheyAreSwitchedOn) {
    CColoredWidget widget({0, 0, 255}, {0, 0, 100, 100});
    widget.CreateInWidget(host_.GetWidget());
    HandleMessages();
    widget.SetBufferingMode(IWidget::kBitmapBuffer);
    widget.InvalidateRect({10, 10, 20, 20});
    HandleMessages();
    { const CHostWindow cover({50, 50, 80, 80}); }
    EXPECT_EQ(At(60, 60), RGB(0, 0, 255));
    EXPECT_EQ(At(15, 15), RGB(0, 0, 255));
}

TEST_F(WidgetPainting, ChangesInAHiddenWindowShowWhenItAppears) {
    CColoredWidget widget({0, 0, 255}, {0, 0, 100, 100});
    CColoredWidget above({255, 0, 0}, {0, 0, 50, 100});
    above.SetOpacity(0.5f);
    for (CColoredWidget* each : {&widget, &above}) each->SetBufferingMode(IWidget::kBitmapBuffer);
    ASSERT_TRUE(widget.CreateInWidget(host_.GetWidget()) && above.CreateInWidget(widget));
    EXPECT_PRED2(AreClose, At(10, 10), RGB(128, 0, 127));
    ShowWindow(host_.GetHandle(), SW_HIDE);
    widget.graphics.SetColor({0, 255, 0});
    widget.Invalidate();
    HandleMessages();
    ShowWindow(host_.GetHandle(), SW_SHOWNORMAL);
    EXPECT_EQ(At(60, 10), RGB(0, 255, 0));
    EXPECT_PRED2(AreClose, At(10, 10), RGB(128, 127, 0));
}

TEST_F(WidgetPainting, TranslucentLinesStaySmooth) {
    /// A smooth black line between two rows of white pixels.
    class CLine : public CColoredWidget {
    public:
        CLine() : CColoredWidget({255, 255, 255}, {0, 0, 50, 50}) {}

    protected:
        Graphics::I2DGraphics* GetGraphics() const override { return &line_; }

    private:
        struct CLineGraphics : Graphics::C2DGraphicsBase {
            void Draw(Graphics::IDrawSurface& surface,
                      const Graphics::ISimple2DRegion* /*area*/) override {
                surface.SetBackgroundColor({255, 255, 255});
                surface.FillRectangle({0, 0, 50, 50});
                surface.SetColor({0, 0, 0});
                surface.DrawLineAntialiased({0, 10.5f}, {50, 10.5f});
            }
            bool HitTest(const Core::C2DPoint& /*point*/) const override { return true; }
            bool IsTransparent() const override { return false; }
        };
        mutable CLineGraphics line_;
    };

    CColoredWidget parent({0, 0, 255}, {0, 0, 100, 100});
    parent.CreateInWidget(host_.GetWidget());
    CLine line;
    line.SetOpacity(0.5f);
    line.CreateInWidget(parent);
    EXPECT_PRED2(AreClose, At(20, 5), RGB(128, 128, 255));
    EXPECT_PRED2(AreClose, At(20, 10), RGB(64, 64, 191));
    EXPECT_PRED2(AreClose, At(20, 11), RGB(64, 64, 191));
}

TEST_F(WidgetPainting, ControlsGetTheirBackgroundFromTheirParent) {
    CColoredWidget parent({0, 0, 255}, {0, 0, 100, 100});
    parent.CreateInWidget(host_.GetWidget());
    const CCanvas canvas(20, 20);
    const auto erase = [&] {
        return SendMessageA(parent.GetHandle(), WM_ERASEBKGND,
                            reinterpret_cast<WPARAM>(canvas.GetDC()), 0);
    };
    EXPECT_EQ(erase(), 1);
    EXPECT_EQ(GetPixel(canvas.GetDC(), 5, 5), RGB(0, 0, 0));
    parent.SetDrawBackgroundOnErase(true);
    EXPECT_EQ(erase(), 1);
    EXPECT_EQ(GetPixel(canvas.GetDC(), 5, 5), RGB(0, 0, 255));
}

TEST_F(WidgetPainting, WidgetsCanUpdateAtOnce) {
    CColoredWidget widget({0, 0, 255}, {0, 0, 100, 100});
    widget.CreateInWidget(host_.GetWidget());
    HandleMessages();
    widget.graphics.drawn.clear();
    widget.SetImmediateUpdate(true);
    for (int i = 0; i < 3; ++i) widget.InvalidateRect({i, i, 10, 10});
    MSG message;
    ASSERT_TRUE(PeekMessageA(&message, nullptr, 0x8001, 0x8001, PM_REMOVE));
    DispatchMessageA(&message);
    EXPECT_EQ(widget.graphics.drawn, std::vector{C2DRectangle(0, 0, 12, 12)});
    EXPECT_FALSE(PeekMessageA(&message, nullptr, 0x8001, 0x8001, PM_REMOVE));
}
