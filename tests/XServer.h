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

/// An X server of 300 x 200 pixels without a screen, and a user's connection to it.
class CXServer {
public:
    CXServer() {
        int ends[2];
        if (pipe(ends) != 0) return;
        process_ = fork();
        if (process_ == 0) {
            // A test that crashes leaves nothing behind.
            prctl(PR_SET_PDEATHSIG, SIGTERM);
            const std::string fd = std::to_string(ends[1]);
            execlp("Xvfb", "Xvfb", "-displayfd", fd.c_str(), "-screen", "0", "300x200x24",
                   "-nolisten", "tcp", nullptr);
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

    ~CXServer() {
        End();
        unsetenv("DISPLAY");
    }

    void End() {
        if (user) XCloseDisplay(std::exchange(user, nullptr));
        if (process_ <= 0) return;
        kill(process_, SIGTERM);
        waitpid(std::exchange(process_, 0), nullptr, 0);
    }

    Display* user = nullptr;

private:
    pid_t process_ = 0;
};

/// Handles messages until the condition holds, at most for some seconds.
template <class TCondition>
bool RunUntil(TCondition holds) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!holds()) {
        if (std::chrono::steady_clock::now() > end) return false;
        if (!HandleMessages()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
