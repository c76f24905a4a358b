/*
 * Checks locks, events and threads of the platform layer by using them from several real threads.
 * Most waits that must succeed are infinite, so a lost signal shows as a hanging test, while waits
 * that must fail use 0 or 1 ms. The thread tests use events to hold a new thread back until the
 * test has looked at it.
 */
#include "platform/CriticalSection.h"
#include "platform/Threads.h"

#include <atomic>
#include <set>
#include <thread>
#include <vector>

#include <gtest/gtest.h>

TEST(CriticalSection, IsHeldUntilTheLastLeave) {
    CRITICAL_SECTION section;
    InitializeCriticalSection(&section);
    // Tries from a new thread, since the owner may enter again at will and would learn nothing. It
    // leaves at once after a success, so the probe does not change the state, and the join makes
    // reading the flag free of races.
    const auto otherThreadGetsIn = [&section] {
        bool entered = false;
        std::thread([&] {
            entered = TryEnterCriticalSection(&section);
            if (entered) LeaveCriticalSection(&section);
        }).join();
        return entered;
    };

    EnterCriticalSection(&section);
    // The section is now entered twice, so the first leave below must still keep other threads
    // out.
    EXPECT_TRUE(TryEnterCriticalSection(&section));
    EXPECT_FALSE(otherThreadGetsIn());
    LeaveCriticalSection(&section);
    EXPECT_FALSE(otherThreadGetsIn());
    LeaveCriticalSection(&section);
    EXPECT_TRUE(otherThreadGetsIn());
    DeleteCriticalSection(&section);
}

TEST(Event, KeepsASignalForTheNextWait) {
    for (const BOOL manualReset : {FALSE, TRUE}) {
        const HANDLE event = CreateEventA(manualReset);
        EXPECT_EQ(WaitForSingleObject(event, 0), WAIT_TIMEOUT);
        SetEvent(event);
        EXPECT_EQ(WaitForSingleObject(event, INFINITE), WAIT_OBJECT_0);
        // The infinite wait has used up the signal of an auto-reset event, but a manual-reset
        // event stays signalled.
        EXPECT_EQ(WaitForSingleObject(event, 1), manualReset ? WAIT_OBJECT_0 : WAIT_TIMEOUT);
        SetEvent(event);
        ResetEvent(event);
        EXPECT_EQ(WaitForSingleObject(event, 0), WAIT_TIMEOUT);
        CloseHandle(event);
    }
}

TEST(Event, WakesOneOrAllWaitingThreads) {
    constexpr int kThreads = 8;
    for (const BOOL manualReset : {FALSE, TRUE}) {
        const HANDLE event = CreateEventA(manualReset);
        const HANDLE passed = CreateEventA(FALSE);
        std::atomic<int> passes = 0;
        std::vector<std::thread> threads;
        for (int i = 0; i < kThreads; ++i) {
            threads.emplace_back([&] {
                WaitForSingleObject(event, INFINITE);
                ++passes;
                SetEvent(passed);
            });
        }
        for (int signals = 1; signals <= (manualReset ? 1 : kThreads); ++signals) {
            SetEvent(event);
            // Signals do not add up: setting an auto-reset event again before a thread took the
            // last signal would lose one, and a join would hang.
            WaitForSingleObject(passed, INFINITE);
            EXPECT_GE(passes, signals);
            // With manual reset, one signal frees all threads, so anything from 1 to 8 may have
            // passed by now.
            EXPECT_TRUE(manualReset || passes == signals);
        }
        for (std::thread& thread : threads) thread.join();
        CloseHandle(passed);
        CloseHandle(event);
    }
}

TEST(Thread, ReturnsAnExitCodeAndMayBeWaitedForAgain) {
    const HANDLE mayEnd = CreateEventA(FALSE);
    // The comparison becomes the exit code, 1 after a successful wait.
    const HANDLE thread = CreateThread(
        [](void* event) -> DWORD { return WaitForSingleObject(event, INFINITE) == WAIT_OBJECT_0; },
        mayEnd);
    DWORD exitCode = 0;
    EXPECT_EQ(WaitForSingleObject(thread, 1), WAIT_TIMEOUT);
    EXPECT_FALSE(GetExitCodeThread(thread, &exitCode));
    EXPECT_FALSE(SetEvent(thread));

    SetEvent(mayEnd);
    EXPECT_EQ(WaitForSingleObject(thread, INFINITE), WAIT_OBJECT_0);
    EXPECT_EQ(WaitForSingleObject(thread, 0), WAIT_OBJECT_0);
    EXPECT_TRUE(GetExitCodeThread(thread, &exitCode));
    EXPECT_EQ(exitCode, 1u);
    CloseHandle(thread);
    CloseHandle(mayEnd);
    EXPECT_EQ(WaitForSingleObject(nullptr, INFINITE), WAIT_FAILED);
}

TEST(Thread, ContinuesWhenItsHandleIsClosed) {
    const HANDLE closed = CreateEventA(FALSE);
    const HANDLE ran = CreateEventA(FALSE);
    HANDLE events[] = {closed, ran};
    CloseHandle(CreateThread(
        [](void* argument) -> DWORD {
            const auto* events = static_cast<HANDLE*>(argument);
            WaitForSingleObject(events[0], INFINITE);
            SetEvent(events[1]);
            return 0;
        },
        events));
    SetEvent(closed);
    EXPECT_EQ(WaitForSingleObject(ran, INFINITE), WAIT_OBJECT_0);
    CloseHandle(ran);
    CloseHandle(closed);
}

TEST(Thread, HasAUniqueId) {
    // Starts with 2 ids, so 22 are reached only if all 20 threads get new, non-zero ones, even
    // after earlier threads have ended.
    std::set<DWORD> ids = {0, GetCurrentThreadId()};
    EXPECT_TRUE(ids.contains(GetCurrentThreadId()));
    for (int i = 0; i < 20; ++i) {
        std::thread([&ids] { ids.insert(GetCurrentThreadId()); }).join();
    }
    EXPECT_EQ(ids.size(), 22u);
}
