#include "core/FunctionCommand.h"
#include "gui/ScrollablePane.h"
#include "gui/TabWidget.h"
#include "platform/controls/ScrollBars.h"
#include "platform/windowing/Input.h"
#include "tests/gui/TestWidgets.h"

using namespace Orvel;
using namespace Orvel::GUI;
using Core::C2DPoint;
using Core::C2DRectangle;
using Core::C2DSize;

namespace {

class TabWidgetTest : public CDesktopTest {
protected:
    /// Returns one character for each page: "1" if it is visible, "-" if it is hidden, and "." if
    /// it has no window yet.
    std::string Show() const {
        HandleMessages();
        std::string pages;
        for (const CColoredWidget* const page : {&first_, &second_}) {
            pages += !page->IsCreated() ? '.' : page->IsVisible() ? '1' : '-';
        }
        return pages;
    }

    const CHostWindow window_;
    CColoredWidget first_{{255, 0, 0}, {5, 30, 50, 50}};
    CColoredWidget second_{{0, 0, 255}, {5, 30, 50, 50}};
    Widgets::CTabWidget tabs_;
};

/// A pane of 100 x 100 pixels.
class ScrollablePaneTest : public CDesktopTest {
protected:
    ScrollablePaneTest() {
        pane_.SetSize({100, 100});
        pane_.SetHorizontalLineStep(5);
        pane_.SetVerticalLineStep(20);
        pane_.CreateInWidget(window_.GetWidget());
        content_.CreateInWidget(pane_);
        pane_.SetContentWidget(&content_);
        pane_.SetFocus(true);
    }

    const CHostWindow window_;
    Widgets::CScrollablePane pane_;
    CColoredWidget content_{{0, 0, 255}, {30, 30, 300, 1000}};
};

}  // namespace

TEST_F(TabWidgetTest, ShowsOnePageAtATime) {
    ASSERT_TRUE(tabs_.CreateInWidget(window_.GetWidget()));
    tabs_.AddTab(&first_, "One");
    tabs_.AddTab(&second_, "Two");
    EXPECT_EQ(Show(), "1.");
    tabs_.SetFocus(true);
    PressKey(VK_RIGHT);
    EXPECT_EQ(Show(), "-1");
    EXPECT_EQ(tabs_.GetSelectedTab(), 1);
    tabs_.SelectTab(0);
    EXPECT_EQ(Show(), "1-");
    tabs_.SelectTab(7);
    EXPECT_EQ(Show(), "1-");
    EXPECT_EQ(tabs_.GetSelectedTab(), 0);
}

TEST_F(TabWidgetTest, CanBeSetUpWithoutAWindow) {
    tabs_.SelectTab(2);
    tabs_.ShowSelectedPage();
    tabs_.AddTab(&first_, "One");
    EXPECT_EQ(Show(), "..");
    ASSERT_TRUE(tabs_.CreateInWidget(window_.GetWidget()));
    EXPECT_EQ(Show(), "1.");

    // After its window was destroyed, the widget still returns the selection, and restores it in a
    // new window.
    tabs_.AddTab(&second_, "Two");
    tabs_.SelectTab(1);
    tabs_.RemoveAllTabs();
    tabs_.ShowSelectedPage();
    tabs_.Destroy();
    EXPECT_EQ(tabs_.GetSelectedTab(), 1);
    tabs_.AddTab(&first_, "One");
    tabs_.AddTab(&second_, "Two");
    ASSERT_TRUE(tabs_.CreateInWidget(window_.GetWidget()));
    EXPECT_EQ(Show(), ".1");
}

TEST_F(TabWidgetTest, DeletesThePagesThatItOwns) {
    ASSERT_TRUE(tabs_.CreateInWidget(window_.GetWidget()));
    auto page = std::make_unique<Widgets::CTabWidget>();
    const int windows = Platform::CountObjects().windows;
    tabs_.AddTab(page.release(), "Owned", Core::kOwned);
    EXPECT_EQ(Platform::CountObjects().windows, windows + 1);
    tabs_.RemoveAllTabs();
    EXPECT_EQ(Platform::CountObjects().windows, windows);
}

TEST_F(ScrollablePaneTest, ScrollsByKeysWheelAndBars) {
    const LONG pageWidth = pane_.GetClientSize().GetWidth();
    const LONG pageHeight = pane_.GetClientSize().GetHeight();
    EXPECT_LT(pageWidth, 100);
    const struct {
        std::function<void()> act;
        C2DPoint place;
    } kSteps[]{
        {[] {}, {0, 0}},
        {[] { PressKey(VK_DOWN); }, {0, -20}},
        {[] { PressKey(VK_RIGHT); }, {-5, -20}},
        {[] {
             Platform::TurnWheel(-2 * WHEEL_DELTA);
             HandleMessages();
         },
         {-5, -60}},
        {[] { PressKey(VK_UP); }, {-5, -40}},
        {[] { PressKey(VK_LEFT); }, {0, -40}},
        {[this] { SendMessageA(pane_.GetHandle(), WM_VSCROLL, SB_PAGEDOWN, 0); },
         {0, static_cast<int>(-40 - pageHeight)}},
        {[this] { SendMessageA(pane_.GetHandle(), WM_HSCROLL, SB_RIGHT, 0); },
         {static_cast<int>(pageWidth - 300), static_cast<int>(-40 - pageHeight)}},
        {[] { PressKey(VK_NEXT); },
         {static_cast<int>(pageWidth - 300), static_cast<int>(pageHeight - 1000)}},
        {[this] { SendMessageA(pane_.GetHandle(), WM_HSCROLL, SB_LEFT, 0); },
         {0, static_cast<int>(pageHeight - 1000)}},
    };
    for (const auto& step : kSteps) {
        step.act();
        EXPECT_EQ(content_.GetPositionInParent(), step.place) << &step - kSteps;
    }
}

TEST_F(ScrollablePaneTest, ShowsItsBarsThroughTranslucentWidgets) {
    const COLORREF bar = At(95, 50);
    const COLORREF content = At(50, 50);
    CColoredWidget glass({255, 0, 0}, {0, 0, 100, 100});
    glass.SetOpacity(0);
    glass.CreateInWidget(window_.GetWidget());
    EXPECT_EQ(At(95, 50), bar);
    EXPECT_EQ(At(50, 50), content);
}

TEST_F(ScrollablePaneTest, MayBeDestroyedWhileItsWindowIsCreated) {
    auto pane = std::make_unique<Widgets::CScrollablePane>();
    Core::CFunctionCommand deletion([&] { pane.reset(); });
    pane->GetSizeChangedEventProvider().AddListener(deletion);
    EXPECT_FALSE(pane->CreateInWidget(window_.GetWidget()));
    EXPECT_FALSE(pane);
}

TEST_F(ScrollablePaneTest, NeverScrollsPastTheContent) {
    pane_.ScrollVertical(1000);
    content_.SetSize({50, 120});
    EXPECT_FALSE(pane_.HasHorizontalScrollBar());
    EXPECT_EQ(content_.GetPositionInParent(), C2DPoint(0, -20));
    pane_.SetSize({100, 150});
    EXPECT_FALSE(pane_.HasVerticalScrollBar());
    EXPECT_EQ(content_.GetPositionInParent(), C2DPoint());

    // New content starts at its top, even if it has the same size.
    pane_.SetSize({100, 100});
    pane_.ScrollVertical(1);
    {
        CColoredWidget other({0, 255, 0}, {0, 0, 50, 120});
        other.CreateInWidget(pane_);
        pane_.SetContentWidget(&other);
        EXPECT_EQ(other.GetPositionInParent(), C2DPoint());
        EXPECT_TRUE(pane_.HasVerticalScrollBar());
    }
    EXPECT_FALSE(pane_.HasVerticalScrollBar());
}

TEST_F(ScrollablePaneTest, WithoutABarItsParentScrolls) {
    CColoredWidget small({0, 255, 0}, {0, 0, 50, 50});
    Widgets::CScrollablePane inner;
    inner.SetSize({80, 80});
    inner.CreateInWidget(content_);
    small.CreateInWidget(inner);
    inner.SetContentWidget(&small);
    inner.SetFocus(true);
    PressKey(VK_DOWN);
    EXPECT_EQ(content_.GetPositionInParent(), C2DPoint(0, -20));
    Platform::TurnWheel(-WHEEL_DELTA);
    HandleMessages();
    EXPECT_EQ(content_.GetPositionInParent(), C2DPoint(0, -40));
}
