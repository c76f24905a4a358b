/*
 * Tests locks, events and the thread-safe event provider with real threads. One test probes a
 * section from a second thread, another lets two threads through a pair of events, and the last
 * ones change, notify and destroy a provider while it is in use.
 */
#include "core/Command.h"
#include "core/system/CriticalSection.h"
#include "core/system/Event.h"
#include "core/system/MTEventProvider.h"

#include <atomic>
#include <memory>
#include <stdexcept>
#include <thread>
#include <vector>

#include <gtest/gtest.h>

namespace Orvel::System {
namespace {

TEST(CriticalSection, IsReleasedWhenAnExceptionLeavesTheGuard) {
    CCriticalSection section;
    // Tries the section on another thread, because the thread that holds it may be able to enter
    // it again. The join makes the result readable here.
    const auto isFree = [&section] {
        bool entered = false;
        std::thread([&] {
            entered = section.TryLock();
            if (entered) section.Unlock();
        }).join();
        return entered;
    };
    try {
        const Core::CAutoLock lock(&section);
        EXPECT_FALSE(isFree());
        throw std::runtime_error("");
    } catch (const std::runtime_error&) {
    }
    EXPECT_TRUE(isFree());
}

TEST(Event, WakesAllWaitingThreadsOrOne) {
    CEvent everyone;
    CWaitableEvent one;
    CWaitableEvent passed;
    std::atomic<int> passes = 0;
    const auto waitForBoth = [&] {
        EXPECT_TRUE(everyone.Wait(-5));
        EXPECT_TRUE(one.Wait());
        // Counted before the signal, so the total is up to date once the test's wait for that
        // signal returns.
        ++passes;
        passed.Set();
    };
    std::thread first(waitForBoth);
    std::thread second(waitForBoth);
    EXPECT_TRUE(everyone.Wait(0));

    everyone.Set();
    // Each Set of this event lets a single thread pass, so the total is 0 before the first signal
    // and 1 before the second.
    for (int signals = 1; signals <= 2; ++signals) {
        EXPECT_EQ(passes, signals - 1);
        one.Set();
        passed.Wait();
    }
    first.join();
    second.join();
}

struct CCounter {
    // A plain increment, which gives the right total only while the provider lets no two
    // broadcasts overlap.
    void Count() { ++count; }

    int count = 0;
};

TEST(MTEventProvider, RunsOneBroadcastAtATime) {
    constexpr int kThreads = 4;
    constexpr int kEvents = 500;
    CMTEventProvider provider;
    CCounter counter;
    Core::TCommand<CCounter> count(&counter, &CCounter::Count);
    provider.AddListener(count);

    std::vector<std::thread> threads;
    for (int i = 0; i < kThreads; ++i) {
        threads.emplace_back([&] {
            CCounter own;
            for (int event = 0; event < kEvents; ++event) {
                Core::INotify* const listener =
                    Core::AddCommandListener(provider, &own, &CCounter::Count);
                provider.Notify();
                // Must not return while a broadcast on another thread still uses the listener,
                // because the listener is deleted next and its counter goes out of scope soon
                // after.
                provider.RemoveListener(listener);
                delete listener;
            }
            // Broadcasts of the other threads may reach this listener too while it is registered,
            // so 500 is only the lower limit. The shared counter stays registered throughout and
            // sees 4 * 500 = 2000 broadcasts.
            EXPECT_GE(own.count, kEvents);
        });
    }
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(counter.count, kThreads * kEvents);
}

/// `provider` calls `Close`, which adds a listener to `provider` and then destroys it.
struct CProviderOwner {
    void Close() {
        provider->AddListener(close);
        provider.reset();
    }

    std::unique_ptr<CMTEventProvider> provider = std::make_unique<CMTEventProvider>();
    Core::TCommand<CProviderOwner> close{this, &CProviderOwner::Close};
};

TEST(MTEventProvider, MayBeChangedAndDestroyedByItsListener) {
    CProviderOwner owner;
    owner.provider->AddListener(owner.close);
    // The provider is destroyed while this call is still running, so it must not use its own
    // members after the callback. It must not call the listener added meanwhile either, since a
    // second Close would use a null pointer.
    owner.provider->Notify();
    EXPECT_FALSE(owner.provider);
}

}  // namespace
}  // namespace Orvel::System
