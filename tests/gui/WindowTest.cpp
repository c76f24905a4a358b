/*
 * Drives a frame window through the desktop fixture and checks its size, title, opacity, focus,
 * modal loop and destruction. The window object is set up without a native window, so a test first
 * calls Create and then adds content or controls. Keys are pressed through the platform or sent as
 * messages, and the results are read back from the window, from GetFocus or from values that
 * button and idle handlers set.
 */
#include "gui/Window.h"

#include "core/Listener.h"
#include "gui/interfaces/Button.h"
#include "tests/gui/TestWidgets.h"
#include "core/FunctionCommand.h"

#include <memory>
#include <string>

using namespace Orvel;
using namespace Orvel::GUI;
using Core::C2DPoint;
using Core::C2DSize;

namespace {

class CWindowTest : public CDesktopTest {
protected:
    CWindowTest() {
        // No native window exists yet, so Create has to apply these values.
        window_.SetPosition({10, 10});
        window_.SetSize({100, 80});
        window_.SetTitle("First");
    }

    CFrameWindow window_;
};

class CTestButton : public CColoredWidget, public virtual IButton {
public:
    explicit CTestButton(const Core::C2DRectangle& place) : CColoredWidget({9, 9, 9}, place) {}

    void SetDefault(bool isDefault) override { looksDefault = isDefault; }
    void Click() override { onClick(); }

    bool looksDefault = false;
    // Starts as an empty lambda, since calling a std::function without a target throws.
    std::function<void()> onClick = [] {};
};

}  // namespace

TEST_F(CWindowTest, KeepsItsSettingsWithAndWithoutAWindow) {
    window_.SetOpacity(0.5f);
    EXPECT_EQ(window_.GetClientSize(), C2DSize(100, 80));
    // The second pass checks that Destroy ends only the native window. Position, size, title and
    // opacity must survive in the object for the next Create.
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(window_.Create(nullptr));
        EXPECT_EQ(window_.GetPosition(), C2DPoint(10, 10));
        EXPECT_EQ(window_.GetSize(), C2DSize(100, 80));
        EXPECT_STREQ(window_.GetTitle(), "First");
        EXPECT_TRUE(window_.IsTransparent());
        EXPECT_TRUE(window_.IsVisible());
        SetWindowTextA(window_.GetHandle(), "First");
        window_.Destroy();
        EXPECT_FALSE(window_.IsCreated());
    }
    ASSERT_TRUE(window_.Create(nullptr));
    // Changes the title without the object, so GetTitle has to follow the native window and not
    // just the last SetTitle.
    SetWindowTextA(window_.GetHandle(), "Second");
    EXPECT_STREQ(window_.GetTitle(), "Second");
    // Opacity is limited to 1.0, and a fully opaque window no longer counts as transparent.
    window_.SetOpacity(1.5f);
    EXPECT_FALSE(window_.IsTransparent());
    EXPECT_EQ(window_.GetOpacity(), 1.0f);
}

TEST_F(CWindowTest, IsAsLargeAsItsContent) {
    CColoredWidget content({255, 0, 0}, {0, 0, 30, 20});
    ASSERT_TRUE(window_.Create(nullptr));
    ASSERT_TRUE(content.CreateInWindow(window_));
    content.SetSize({50, 40});
    EXPECT_EQ(window_.GetClientSize(), C2DSize(50, 40));
    // The last pixel of the content: 10 + 50 - 1 = 59 across and 10 + 40 - 1 = 49 down.
    EXPECT_EQ(At(59, 49), RGB(255, 0, 0));

    auto other = std::make_unique<CColoredWidget>(Graphics::CColor(0, 255, 0),
                                                  Core::C2DRectangle(0, 0, 9, 9));
    // The newer widget replaces the content. Once it is gone, the old one does not come back: its
    // change to 10x10 leaves the window at 50x40.
    ASSERT_TRUE(other->CreateInWindow(window_));
    other.reset();
    EXPECT_EQ(window_.GetContentWidget(), nullptr);
    content.SetSize({10, 10});
    EXPECT_EQ(window_.GetClientSize(), C2DSize(50, 40));
}

TEST_F(CWindowTest, ReturnClicksTheButtonThatHadTheFocusLast) {
    std::string clicked;
    ASSERT_TRUE(window_.Create(nullptr));
    IWidget& parent = *GetWidgetFromHandle(window_.GetHandle());
    auto first = std::make_unique<CTestButton>(Core::C2DRectangle(0, 0, 10, 10));
    CTestButton second({20, 0, 10, 10});
    // The last pass makes the second button the default, so the first Return clicks it while the
    // window itself has the focus. Tab then hands the default over to the focused button.
    for (CTestButton* button : {first.get(), &second}) {
        button->CreateInWidget(parent);
        button->SetTabStop(true);
        button->onClick = [&, button] { clicked += button == &second ? "2" : "1"; };
        window_.GetDefaultButtonManager()->SetDefaultButton(button);
    }
    window_.SetFocus(true);
    PressKey(VK_RETURN);
    PressKey(VK_TAB);
    EXPECT_TRUE(first->HasFocus());
    PressKey(VK_TAB);
    EXPECT_TRUE(second.HasFocus());
    PressKey(VK_TAB);
    EXPECT_TRUE(first->HasFocus());
    EXPECT_TRUE(first->looksDefault);
    EXPECT_FALSE(second.looksDefault);
    PressKey(VK_RETURN);
    // The manager must forget a default button that is destroyed. The last Return adds nothing,
    // and the text stays at two clicks.
    first.reset();
    window_.SetFocus(true);
    PressKey(VK_RETURN);
    EXPECT_EQ(clicked, "21");
}

TEST_F(CWindowTest, TheTabKeySelectsTheTextThatItReaches) {
    ASSERT_TRUE(window_.Create(nullptr));
    const HWND box = CreateWindowExA(0, "Edit", "old", WS_CHILD | WS_VISIBLE | WS_TABSTOP, 0, 0, 40,
                                     20, window_.GetHandle(), nullptr);
    window_.SetFocus(true);
    PressKey(VK_TAB);
    Type("new");
    EXPECT_STREQ(GetWindowTextString(box).GetString(), "new");
}

TEST_F(CWindowTest, TheTabKeyAlsoReachesTheControlsInsideOthers) {
    ASSERT_TRUE(window_.Create(nullptr));
    // HWND_TOP puts each new child in front of its older siblings, so the Z order runs against the
    // order of creation, in which Tab is expected to visit them.
    const auto add = [](HWND parent, DWORD style) {
        const HWND window =
            CreateWindowExA(0, "Button", "", WS_CHILD | style, 0, 0, 40, 20, parent, nullptr);
        SetWindowPos(window, HWND_TOP, 0, 0, 40, 20, 0);  // like the widgets of the framework
        return window;
    };
    constexpr DWORD kStop = WS_VISIBLE | WS_TABSTOP;
    const HWND tabs = add(window_.GetHandle(), kStop);
    add(add(tabs, 0), kStop);  // on a hidden page
    add(add(tabs, WS_VISIBLE | WS_DISABLED), kStop);
    const HWND page = add(tabs, WS_VISIBLE);
    const HWND first = add(page, kStop);
    const HWND second = add(page, kStop);
    const HWND ok = add(window_.GetHandle(), kStop);
    window_.SetFocus(true);
    const auto expectNext = [&](HWND next) {
        // Framework controls pass the key on to their window. These do not.
        SendMessageA(window_.GetHandle(), WM_KEYDOWN, VK_TAB, 0);
        EXPECT_EQ(GetFocus(), next);
    };
    // A parent comes before its children, the page itself is no tab stop, and after the last
    // control the search starts again at the first.
    for (const HWND next : {tabs, first, second, ok, tabs}) expectNext(next);
    Platform::PressKey(VK_SHIFT);
    HandleMessages();
    for (const HWND next : {ok, second, first, tabs}) expectNext(next);
    Platform::ReleaseKey(VK_SHIFT);
}

TEST_F(CWindowTest, AModalLoopEndsWithItsWindowOrTheProgram) {
    ASSERT_TRUE(window_.Create(nullptr));
    CFrameWindow dialog;
    dialog.SetCloseOnEscape(true);
    dialog.SetSize({40, 30});
    ASSERT_TRUE(dialog.CreateInWindow(window_));
    CenterWindow(dialog);
    // Centred over the owner: 10 + (100 - 40) / 2 = 40 and 10 + (80 - 30) / 2 = 35.
    EXPECT_EQ(dialog.GetPosition(), C2DPoint(40, 35));
    dialog.SetFocus(true);
    bool wasDisabled = false;
    Platform::SetModalIdleHandler([&] {
        wasDisabled = !IsWindowEnabled(window_.GetHandle());
        Platform::PressKey(VK_ESCAPE);
        Platform::ReleaseKey(VK_ESCAPE);
    });
    RunModalLoop(dialog);
    EXPECT_TRUE(wasDisabled);
    EXPECT_FALSE(dialog.IsCreated());
    EXPECT_TRUE(IsWindowEnabled(window_.GetHandle()));
    EXPECT_TRUE(window_.HasFocus());

    ASSERT_TRUE(dialog.CreateInWindow(window_));
    // Quitting must also end the loop and enable the owner. WM_QUIT has to stay in the queue with
    // its exit code, so that outer loops end too.
    Platform::SetModalIdleHandler([] { PostQuitMessage(7); });
    RunModalLoop(dialog);
    EXPECT_TRUE(IsWindowEnabled(window_.GetHandle()));
    MSG message;
    while (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE) && message.message != WM_QUIT) {
    }
    EXPECT_EQ(message.message, static_cast<UINT>(WM_QUIT));
    EXPECT_EQ(message.wParam, 7u);
}

TEST_F(CWindowTest, MayBeDestroyedByItsOwnEvents) {
    auto dialog = std::make_unique<CFrameWindow>();
    ASSERT_TRUE(dialog->Create(nullptr));
    CTestButton button({0, 0, 10, 10});
    button.CreateInWidget(*GetWidgetFromHandle(dialog->GetHandle()));
    // Deletes the window whose key press is still being handled, so nothing that runs after the
    // click may touch the window. The button object survives, but loses its native window.
    button.onClick = [&] { dialog.reset(); };
    dialog->GetDefaultButtonManager()->SetDefaultButton(&button);
    dialog->SetFocus(true);
    PressKey(VK_RETURN);
    EXPECT_FALSE(dialog);
    EXPECT_FALSE(button.IsCreated());
}
