/*
 * These tests check which thread handles the messages of a window when several threads post, send,
 * create and destroy. One window procedure serves them all: it either counts a message or runs a
 * function that the sender hands over, so a test can run code on the thread of a window. The
 * thread that creates a window has to keep handling messages in RunUntil, or a send from another
 * thread would block. Results travel back as the return value of the send.
 */
#include "platform/windowing/Input.h"
#include "platform/windowing/Windows.h"

#include <atomic>
#include <chrono>
#include <functional>
#include <thread>
#include <vector>

#include <gtest/gtest.h>

namespace {

constexpr UINT kCount = WM_APP;
constexpr UINT kRun = WM_APP + 1;

/// A window procedure that counts messages and runs functions, both on the window's thread.
LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case kCount:
            // Counts before returning, so a handled message yields at least 1, and a send that
            // ended unhandled can be told apart by its 0.
            return ++*reinterpret_cast<int*>(GetWindowLongPtrA(window, GWLP_USERDATA));
        case kRun:
            (*reinterpret_cast<const std::function<void()>*>(lParam))();
            return 1;
        default:
            return DefWindowProcA(window, message, wParam, lParam);
    }
}

class WindowThreadsTest : public testing::Test {
protected:
    WindowThreadsTest() {
        const WNDCLASSA description{0, Procedure, nullptr, nullptr, "Threads"};
        EXPECT_TRUE(RegisterClassA(&description));
    }
    // A class cannot be unregistered while it has windows, so this also checks that none is left.
    ~WindowThreadsTest() override { EXPECT_TRUE(UnregisterClassA("Threads", nullptr)); }

    HWND Create() {
        const HWND window = CreateWindowExA(0, "Threads", "", 0, 0, 0, 1, 1, nullptr, nullptr);
        SetWindowLongPtrA(window, GWLP_USERDATA, reinterpret_cast<std::intptr_t>(&count_));
        return window;
    }

    /// Handles messages until the condition holds.
    template <class TCondition>
    static void RunUntil(TCondition isDone) {
        while (!isDone()) {
            MSG message;
            while (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE)) DispatchMessageA(&message);
            // Asks again because PeekMessageA also handles sent messages without returning them.
            // One of these may have met the condition, and no further message might come to end
            // the wait.
            if (!isDone()) WaitMessage();
        }
    }

    static LRESULT Run(HWND window, const std::function<void()>& function) {
        // Passing the address is enough, since the send returns only after the function has run.
        return SendMessageA(window, kRun, 0, reinterpret_cast<LPARAM>(&function));
    }

    int count_ = 0;
};

}  // namespace

TEST_F(WindowThreadsTest, MessagesAreHandledOnTheThreadOfTheWindow) {
    const HWND window = Create();
    std::atomic<int> done = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i) {
        threads.emplace_back([&] {
            for (int k = 0; k < 1000; ++k) EXPECT_TRUE(PostMessageA(window, kCount, 0, 0));
            for (int k = 0; k < 100; ++k) EXPECT_GT(SendMessageA(window, kCount, 0, 0), 0);
            ++done;
            // Wakes the waiting thread, which may have handled the last count before `done`
            // reached 4.
            PostMessageA(window, 0, 0, 0);
        });
    }
    // 4 threads with 1000 posted and 100 sent messages each make 4400. The plain int suffices
    // because one thread does the counting.
    RunUntil([&] { return done == 4 && count_ == 4400; });
    for (std::thread& thread : threads) thread.join();
    DestroyWindow(window);
}

TEST_F(WindowThreadsTest, ThreadsAnswerEachOtherWhileTheyWait) {
    const HWND window = Create();
    std::atomic<bool> done = false;
    int answers = 0;
    std::thread thread([&] {
        // This window belongs to this thread, and is destroyed when the thread ends.
        const HWND other = Create();
        // The innermost function adds 1, then each of the two sends adds its result of 1, which
        // makes 3. The right side of += is evaluated first, so no addition is lost.
        answers += Run(window, [&] { answers += Run(other, [&] { ++answers; }); });
        done = true;
        PostMessageA(window, 0, 0, 0);
    });
    RunUntil([&] { return done.load(); });
    thread.join();
    EXPECT_EQ(answers, 3);
    EXPECT_EQ(GetWindow(window, GW_HWNDNEXT), nullptr);
    DestroyWindow(window);
}

TEST_F(WindowThreadsTest, EndOfAThreadDestroysItsWindows) {
    std::atomic<HWND> parent = nullptr;
    std::thread owner([&] {
        parent = Create();
        RunUntil([&] { return GetWindow(parent, GW_CHILD) != nullptr; });
    });
    while (!parent) std::this_thread::yield();
    // Only the thread that created a window may destroy it.
    EXPECT_FALSE(DestroyWindow(parent));
    const HWND child = CreateWindowExA(0, "Threads", "", WS_CHILD, 0, 0, 1, 1, parent, nullptr);
    // Wakes the owner, so that it looks for the child again.
    PostMessageA(parent, 0, 0, 0);
    owner.join();
    EXPECT_FALSE(IsWindow(parent));
    RunUntil([&] { return !IsWindow(child); });
}

TEST_F(WindowThreadsTest, DestroyingAWindowEndsOnlyMessagesThatStillWait) {
    const HWND window = Create();
    std::atomic<bool> isServed = false;
    std::atomic<bool> isWaiting = false;
    LRESULT served = 0;
    LRESULT waited = -1;
    std::thread first([&] {
        served = Run(window, [&] {
            isServed = true;
            while (!isWaiting) std::this_thread::yield();
            // Gives the message time to arrive. The result is the same if it does not.
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            // The message being handled still returns 1 to `first`, while the one in the queue
            // ends with 0 and is not counted.
            DestroyWindow(window);
        });
    });
    std::thread second([&] {
        while (!isServed) std::this_thread::yield();
        isWaiting = true;
        waited = SendMessageA(window, kCount, 0, 0);
    });
    RunUntil([&] { return !IsWindow(window); });
    first.join();
    second.join();
    EXPECT_EQ(served, 1);
    EXPECT_EQ(waited, 0);
    EXPECT_EQ(count_, 0);
}
