#pragma once

#include "tests/Desktop.h"

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <string>
#include <thread>
#include <utility>

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <X11/Xlib.h>
#include <X11/extensions/XTest.h>

/// Starts an X server without a real screen. `user` is the test's own connection to it, or null on
/// failure.
class CXServer {
public:
    explicit CXServer(const char* size = "300x200x24") {
        int ends[2];
        if (pipe(ends) != 0) return;
        process_ = fork();
        if (process_ == 0) {
            // Ends the server even if the test crashes.
            prctl(PR_SET_PDEATHSIG, SIGTERM);
            const std::string fd = std::to_string(ends[1]);
            execlp("Xvfb", "Xvfb", "-displayfd", fd.c_str(), "-screen", "0", size, "-nolisten",
                   "tcp", nullptr);
            _exit(1);
        }
        close(ends[1]);
        char number[16] = ":";
        if (read(ends[0], number + 1, sizeof number - 2) > 0) {
            setenv("DISPLAY", std::string(number, std::strcspn(number, "\n")).c_str(), 1);
            user = XOpenDisplay(nullptr);
        }
        close(ends[0]);
    }

    ~CXServer() { End(); }

    void End() {
        if (user) XCloseDisplay(std::exchange(user, nullptr));
        if (process_ <= 0) return;
        kill(process_, SIGTERM);
        waitpid(std::exchange(process_, 0), nullptr, 0);
        // Later code must not connect to another X server that gets the same display number.
        unsetenv("DISPLAY");
    }

    /// Returns the window with this title, or 0 if there is none.
    ::Window FindWindow(const char* title) const {
        ::Window root;
        ::Window parent;
        ::Window* windows = nullptr;
        ::Window found = 0;
        unsigned count = 0;
        XQueryTree(user, DefaultRootWindow(user), &root, &parent, &windows, &count);
        for (unsigned i = 0; i < count; ++i) {
            char* name = nullptr;
            if (XFetchName(user, windows[i], &name) && !std::strcmp(name, title)) {
                found = windows[i];
            }
            XFree(name);
        }
        XFree(windows);
        return found;
    }

    /// Presses and releases the key.
    void Type(KeyCode key) const {
        XTestFakeKeyEvent(user, key, True, 0);
        XTestFakeKeyEvent(user, key, False, 0);
        XFlush(user);
    }

    /// Asks the window to close, like the button in its frame.
    void CloseWindow(::Window window) const {
        XEvent event{};
        event.xclient.type = ClientMessage;
        event.xclient.window = window;
        event.xclient.message_type = XInternAtom(user, "WM_PROTOCOLS", False);
        event.xclient.format = 32;
        event.xclient.data.l[0] = XInternAtom(user, "WM_DELETE_WINDOW", False);
        XSendEvent(user, window, False, 0, &event);
        XFlush(user);
    }

    Display* user = nullptr;

private:
    pid_t process_ = 0;
};

/// Handles messages until the condition is true. Returns false if that takes more than 20 seconds.
template <class TCondition>
bool RunUntil(TCondition holds) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!holds()) {
        if (std::chrono::steady_clock::now() > end) return false;
        if (!HandleMessages()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
