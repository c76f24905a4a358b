/*
 * Loads a module with an editor, as a host program would, and opens the editor in a window of the
 * host. The editor then moves to a second window, is closed, and the module is unloaded. Pixels,
 * clicks, window procedures and object counts show that the editor works in both windows and that
 * nothing of it remains.
 */
#include "platform/windowing/Painting.h"
#include "tests/Desktop.h"
#include "tests/gui/module/Module.h"

#include <dlfcn.h>

namespace {

class EditorInHost : public CDesktopTest {
protected:
    static HWND CreateHostWindow(int x) {
        return CreateWindowExA(0, "Host", "", WS_VISIBLE | WS_CLIPCHILDREN, x, 0, 100, 100, nullptr,
                               nullptr);
    }

    // Samples row 50 at every fifth column, which gives 20 colours. Entry 4 is therefore the pixel
    // at x + 20.
    std::vector<COLORREF> GetPicture(int x) const {
        std::vector<COLORREF> picture;
        for (int column = 0; column < 100; column += 5) picture.push_back(At(x + column, 50));
        return picture;
    }
};

}  // namespace

TEST_F(EditorInHost, MovesBetweenWindowsAndLeavesNothingBehind) {
    const WNDCLASSA description{0, &DefWindowProcA, nullptr, GetSysColorBrush(COLOR_WINDOW),
                                "Host"};
    RegisterClassA(&description);
    const HWND first = CreateHostWindow(0);
    const HWND second = CreateHostWindow(100);
    const std::vector<COLORREF> white = GetPicture(100);
    const Platform::CObjectCounts before = Platform::CountObjects();

    void* const module = dlopen(MODULE_PATH, RTLD_NOW | RTLD_LOCAL);
    ASSERT_TRUE(module) << dlerror();
    const auto getEditor =
        reinterpret_cast<decltype(&DllGetTestEditor)>(dlsym(module, "DllGetTestEditor"));
    const CTestEditor& editor = *getEditor();
    editor.open(first);
    const std::vector<COLORREF> picture = GetPicture(0);
    EXPECT_EQ(picture[4], RGB(20, 100, 200));
    Click(50, 50);
    EXPECT_EQ(editor.getClicks(), 1);

    // The editor must leave the first window before this is destroyed, since a window takes its
    // children with it.
    editor.moveTo(second);
    DestroyWindow(first);
    EXPECT_EQ(GetPicture(100), picture);
    Click(150, 50);
    EXPECT_EQ(editor.getClicks(), 2);

    editor.close();
    // Closing the editor does not yet restore the window procedure. Unloading the module does, as
    // the second comparison shows.
    EXPECT_NE(GetWindowLongPtrA(second, GWLP_WNDPROC),
              reinterpret_cast<std::intptr_t>(&DefWindowProcA));
    dlclose(module);
    // With RTLD_NOLOAD, `dlopen` returns a handle only for a module that is still loaded.
    EXPECT_FALSE(dlopen(MODULE_PATH, RTLD_NOW | RTLD_NOLOAD));
    EXPECT_EQ(GetWindowLongPtrA(second, GWLP_WNDPROC),
              reinterpret_cast<std::intptr_t>(&DefWindowProcA));
    EXPECT_EQ(GetPicture(100), white);
    // One window fewer, because `first` was counted and has been destroyed since.
    EXPECT_EQ(Platform::CountObjects().windows, before.windows - 1);
    DestroyWindow(second);
}
