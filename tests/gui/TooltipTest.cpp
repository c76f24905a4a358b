/*
 * Checks when a tooltip appears, hides and loses its window, both for light widgets, which share
 * the window of an adapter, and for widgets with a window of their own. The tests move the
 * pointer, let time pass with Step, and look at the real visibility of the tip's window. A tip can
 * be created only once its tool is inside a window, and it closes when the tool goes away.
 */
#include "gui/Tooltip.h"

#include "gui/LightWidgetAdapter.h"
#include "gui/StandardLightWidgets.h"
#include "platform/controls/Controls.h"
#include "tests/gui/TestWidgets.h"

using namespace Orvel;
using namespace Orvel::GUI;
using Core::C2DRectangle;

namespace {

class CBox : public LightWidgets::CGraphicsLightWidget {
public:
    explicit CBox(const C2DRectangle& place)
        : CGraphicsLightWidget(std::make_unique<CColoredGraphics>(Graphics::CColor(0, 0, 255))) {
        SetPosition(place.GetPosition());
        SetSize(place.GetSize());
    }
};

class TooltipTest : public CDesktopTest {
protected:
    static bool IsShown(const Widgets::CTooltip& tip) { return IsWindowVisible(tip.GetHandle()); }
    // The wait is long enough for the initial delay that a tip has by default.
    static void Rest(int x, int y) {
        MoveTo(x, y);
        Step(500);
    }

    // A pointer, so that a test can destroy the host while the tip still exists.
    std::unique_ptr<CHostWindow> window_ = std::make_unique<CHostWindow>();
    Widgets::CTooltip tip_{Widgets::CTooltip::kPlain};
};

}  // namespace

TEST_F(TooltipTest, EachLightWidgetHasItsOwnTip) {
    auto* const root = new CBox({0, 0, 100, 100});
    auto host = std::make_unique<CLightWidgetAdapter>(root);
    // On the heap and only borrowed by its parent, so that the test can delete it while its tip is
    // open for use.
    auto first = std::make_unique<CBox>(C2DRectangle(0, 0, 40, 40));
    CBox second({50, 0, 40, 40});
    root->AddChild(first.get(), Core::kBorrowed);
    root->AddChild(&second, Core::kBorrowed);
    Widgets::CTooltip other(Widgets::CTooltip::kBalloon);
    tip_.GetText().SetValue("First");
    other.GetText().SetValue("Second");
    // Fails because the adapter that holds the light widget has no window yet.
    EXPECT_FALSE(tip_.CreateInLightWidget(second));
    host->CreateInWidget(window_->GetWidget());
    ASSERT_TRUE(tip_.CreateInLightWidget(*first));
    ASSERT_TRUE(other.CreateInLightWidget(second));

    Rest(10, 10);
    EXPECT_TRUE(IsShown(tip_));
    // A light widget has no window, so the tip reports the adapter as its tool.
    EXPECT_EQ(tip_.GetCurrentTool(), host.get());
    const int height = tip_.GetSize().GetHeight();
    // A new text resizes the visible tip at once, without another delay.
    tip_.GetText().SetValue("First\nand more");
    EXPECT_TRUE(IsShown(tip_));
    EXPECT_GT(tip_.GetSize().GetHeight(), height);

    // Goes straight from the first box to the second, which starts at x = 50. The old tip hides
    // immediately, but the new one needs its own delay.
    MoveTo(60, 10);
    EXPECT_FALSE(IsShown(tip_) || IsShown(other));
    Step(500);
    EXPECT_TRUE(IsShown(other));
    EXPECT_FALSE(IsShown(tip_));

    // While a button is down, the tip stays hidden, even if the pointer leaves and returns.
    Platform::PressButton(MK_LBUTTON);
    HandleMessages();
    EXPECT_FALSE(IsShown(other));
    // This point is in the root but outside both boxes. The x values 60, 61 and 62 differ, so that
    // each return is a real move of the pointer.
    Rest(95, 95);
    Rest(61, 10);
    EXPECT_FALSE(IsShown(other));
    Platform::ReleaseButton(MK_LBUTTON);
    Rest(62, 10);
    EXPECT_TRUE(IsShown(other));

    // Deleting the light widget closes its tip, although the adapter and its window remain.
    first.reset();
    EXPECT_FALSE(tip_.IsCreated());
    Rest(10, 10);
    EXPECT_FALSE(IsShown(tip_) || IsShown(other));
    // The second box still exists here, but the window that showed it is gone.
    host.reset();
    EXPECT_FALSE(other.IsCreated());
}

TEST_F(TooltipTest, ClosesWithItsTool) {
    // Attaches the same tip to a new tool each time. The tool then ends in three ways: the object
    // is deleted, its window is destroyed, or the host window is destroyed around it.
    const auto open = [this] {
        auto tool = std::make_unique<CColoredWidget>(Graphics::CColor(0, 0, 255),
                                                     C2DRectangle(0, 0, 100, 100));
        tool->CreateInWidget(window_->GetWidget());
        EXPECT_TRUE(tip_.CreateInWidget(*tool));
        return tool;
    };
    auto tool = open();
    tool.reset();
    EXPECT_FALSE(tip_.IsCreated());
    tool = open();
    tool->Destroy();
    EXPECT_FALSE(tip_.IsCreated());
    tool = open();
    window_.reset();
    EXPECT_FALSE(tip_.IsCreated());
}

TEST_F(TooltipTest, KeepsItsSettingsForItsNextWindow) {
    // Everything is set before the tip has a window, and must take effect once it gets one.
    tip_.SetBackgroundColor({1, 2, 3});
    tip_.SetInitialDelay(20);
    tip_.GetText().SetValue("Text");
    tip_.SetActiveWhilePressed(true);
    ASSERT_TRUE(tip_.CreateInWidget(window_->GetWidget()));
    MoveTo(50, 50);
    // Just as long as the delay set above, and far too short for a tip with the default delay.
    Step(20);
    ASSERT_TRUE(IsShown(tip_));
    const Core::C2DPoint corner = tip_.GetScreenPosition();
    // Samples two pixels inside the corner, to read the background and not the edge.
    EXPECT_EQ(At(corner.GetX() + 2, corner.GetY() + 2), RGB(1, 2, 3));
    // The setting for pressed buttons reverses the behaviour in the first test, where a press
    // hides the tip.
    Platform::PressButton(MK_LBUTTON);
    HandleMessages();
    EXPECT_TRUE(IsShown(tip_));
    MoveTo(199, 199);
    Platform::ReleaseButton(MK_LBUTTON);
    HandleMessages();
}
