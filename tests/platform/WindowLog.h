/*
 * Provides a test fixture whose windows turn the messages they receive into lines of text, so that
 * a test can compare whole sequences. Each message enters Procedure, which logs its description,
 * then runs the test's action for that window name and message, or else paints or falls back to
 * the default. The window list, the actions and the log are static, as a window procedure has no
 * fixture object, so the destructor must empty them for the next test.
 */
#pragma once

#include "platform/windowing/Painting.h"
#include "tests/Desktop.h"

#include <algorithm>
#include <map>
#include <string>
#include <utility>
#include <vector>

/// Windows that log their messages, such as "A paint 0 0 10 10", where "A" is the window's text. A
/// test can set its own action for each message.
class CWindowLogTest : public CDesktopTest {
protected:
    using Action = std::function<LRESULT(HWND window, WPARAM wParam, LPARAM lParam)>;
    using Log = std::vector<std::string>;

    CWindowLogTest() {
        const WNDCLASSA description{CS_DBLCLKS, Procedure, nullptr, nullptr, "Log"};
        EXPECT_TRUE(RegisterClassA(&description));
    }

    ~CWindowLogTest() override {
        // Goes first, because actions may hold references to locals of a test that has already
        // returned.
        actions_.clear();
        while (!windows_.empty()) DestroyWindow(windows_.front());
        // Succeeds only once no window of the class is left. The loop above gets there because
        // Procedure removes each window from the list at WM_NCDESTROY, including children
        // destroyed along with the front one.
        EXPECT_TRUE(UnregisterClassA("Log", nullptr));
        log_.clear();
    }

    static HWND Create(const char* name, DWORD style, const RECT& place, HWND parent = nullptr) {
        // Turns edges into a size: {10, 20, 110, 90} becomes 100 by 70 at 10, 20.
        return CreateWindowExA(0, "Log", name, style, place.left, place.top,
                               place.right - place.left, place.bottom - place.top, parent, nullptr);
    }
    static HWND CreateChild(const char* name, const RECT& place, HWND parent) {
        return Create(name, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, place, parent);
    }

    /// Sets what the named window does with a message, which is still logged.
    static void On(const std::string& name, UINT message, Action action) {
        // The key is the window's text at the time of the message, so windows with equal names
        // share an action, and a second call replaces the first.
        actions_[{name, message}] = std::move(action);
    }

    /// Returns the log since the last call, or only its lines of these kinds.
    static Log TakeLog(const std::vector<std::string>& kinds = {}) {
        Log log;
        // Empties the log even when kinds are given, so lines that are filtered out here are lost
        // to later calls.
        for (const std::string& line : std::exchange(log_, {})) {
            const bool isWanted = std::ranges::any_of(kinds, [&line](const std::string& kind) {
                // Matches the start of a word after a space, so "key" also finds "key up" lines.
                return line.find(' ' + kind) != line.npos;
            });
            if (kinds.empty() || isWanted) log.push_back(line);
        }
        return log;
    }

    static std::string GetName(HWND window) {
        char name[100];
        return std::string(name, GetWindowTextA(window, name, sizeof name));
    }

private:
    static std::string Describe(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
        // Reads both halves of lParam as signed 16-bit numbers, so positions left of or above the
        // origin come out negative.
        const auto point = [lParam] {
            return ' ' + std::to_string(GET_X_LPARAM(lParam)) + ' ' +
                   std::to_string(GET_Y_LPARAM(lParam));
        };
        switch (message) {
            case WM_CREATE: {
                const auto& [params, x, y, width, height] =
                    *reinterpret_cast<const CREATESTRUCTA*>(lParam);
                return "create " + std::to_string(x) + ' ' + std::to_string(y) + ' ' +
                       std::to_string(width) + ' ' + std::to_string(height);
            }
            case WM_DESTROY:
                return "destroy";
            case WM_NCDESTROY:
                return "gone";
            case WM_MOVE:
                return "move" + point();
            case WM_SIZE:
                return "size" + point();
            case WM_ENABLE:
                return wParam ? "enable" : "disable";
            case WM_SETFOCUS:
                return "focus";
            case WM_KILLFOCUS:
                // The focus must have moved on before the old window hears of it; otherwise the
                // different text makes the comparison in a test fail.
                return GetFocus() == window ? "unfocus early" : "unfocus";
            case WM_SETCURSOR:
                return "cursor";
            case WM_MOUSEMOVE:
                return "mouse" + point();
            case WM_MOUSEHOVER:
                return "hover" + point();
            case WM_MOUSELEAVE:
                return "leave";
            case WM_LBUTTONDOWN:
                return "down" + point() + " with " + std::to_string(wParam);
            case WM_LBUTTONUP:
                return "up" + point() + " with " + std::to_string(wParam);
            case WM_LBUTTONDBLCLK:
                return "double";
            case WM_XBUTTONDOWN:
                return "extra " + std::to_string(wParam);
            case WM_MOUSEWHEEL:
                // The distance is the signed high word: 65416 there means -120.
                return "wheel " + std::to_string(static_cast<std::int16_t>(HIWORD(wParam)));
            case WM_KEYDOWN:
                return "key " + std::to_string(wParam) + " x" + std::to_string(LOWORD(lParam));
            case WM_KEYUP:
                return "key up " + std::to_string(wParam);
            case WM_CHAR:
                return std::string("char ") + static_cast<char>(wParam);
            case WM_TIMER:
                return "timer " + std::to_string(wParam);
            case WM_APP:
                return "app " + std::to_string(wParam);
            default:
                // An empty text keeps a message out of the log. WM_PAINT ends up here too, because
                // Paint logs it with the area that only BeginPaint tells.
                return "";
        }
    }

    static LRESULT Paint(HWND window) {
        PAINTSTRUCT paint;
        const HDC dc = BeginPaint(window, &paint);
        const auto [left, top, right, bottom] = paint.rcPaint;
        log_.push_back(GetName(window) + " paint " + std::to_string(left) + ' ' +
                       std::to_string(top) + ' ' + std::to_string(right - left) + ' ' +
                       std::to_string(bottom - top));
        // The fill colour is the window's user data, so a test can choose it for each window.
        const LOGBRUSH color{static_cast<COLORREF>(GetWindowLongPtrA(window, GWLP_USERDATA))};
        const HBRUSH brush = CreateBrushIndirect(&color);
        FillRect(dc, &paint.rcPaint, brush);
        DeleteObject(brush);
        // Gives 0, the result for a handled message, when EndPaint returns TRUE.
        return EndPaint(window, &paint) - TRUE;
    }

    static LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
        // Must come before GetName, which asks for the text and can lead back into this procedure;
        // without this exit it would recurse without end.
        if (message == WM_GETTEXT || message == WM_GETTEXTLENGTH) {
            return DefWindowProcA(window, message, wParam, lParam);
        }
        if (message == WM_CREATE) windows_.push_back(window);
        if (message == WM_NCDESTROY) std::erase(windows_, window);
        const std::string name = GetName(window);
        const std::string description = Describe(window, message, wParam, lParam);
        // Logged before the message is handled, so lines from messages sent meanwhile follow that
        // of the outer message.
        if (!description.empty()) log_.push_back(name + ' ' + description);
        const auto found = actions_.find({name, message});
        // Calls a copy, so an action may replace itself through On while it runs.
        if (found != actions_.end()) return Action(found->second)(window, wParam, lParam);
        if (message == WM_PAINT) return Paint(window);
        return DefWindowProcA(window, message, wParam, lParam);
    }

    static inline std::vector<HWND> windows_;
    static inline std::map<std::pair<std::string, UINT>, Action> actions_;
    static inline Log log_;
};
