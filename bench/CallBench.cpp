/*
 * Times 100 synchronous calls to a message loop's thread against 100 bare round trips between two
 * threads. A bare call sets the state to `kCalled` and sleeps until the other thread has set it
 * back to `kIdle`. One mutex and one condition variable serve both directions.
 */
#include "bench/Compare.h"
#include "core/Command.h"
#include "core/system/MessageLoop.h"

#include <condition_variable>
#include <mutex>
#include <thread>

namespace {

/// The minimum cost of a call to another thread: one signal to the thread and one back.
class CBareCalls {
public:
    ~CBareCalls() {
        // No `Call` may still be waiting here, since `kStop` replaces a request that the thread
        // has not seen yet.
        Pass(kStop);
        thread_.join();
    }
    void Call() {
        Pass(kCalled);
        AwaitIdle();
    }

private:
    enum EState { kIdle, kCalled, kStop };

    void Pass(EState state) {
        {
            const std::lock_guard lock(mutex_);
            state_ = state;
        }
        changed_.notify_all();
    }
    void AwaitIdle() {
        std::unique_lock lock(mutex_);
        changed_.wait(lock, [this] { return state_ == kIdle; });
    }
    void Run() {
        for (;;) {
            {
                // The lock must end with this scope, because `Pass` locks the same mutex.
                std::unique_lock lock(mutex_);
                changed_.wait(lock, [this] { return state_ != kIdle; });
                if (state_ == kStop) return;
            }
            Pass(kIdle);
        }
    }

    std::mutex mutex_;
    std::condition_variable changed_;
    EState state_ = kIdle;
    // Declared last, so that the thread starts after the members that it uses have been
    // initialised.
    std::thread thread_{&CBareCalls::Run, this};
};

struct CCounter {
    void Count() { ++count; }
    int count = 0;
};

void CallSync(benchmark::State& state) {
    constexpr int kCalls = 100;
    Orvel::System::CMessageLoopThread loop;
    CCounter counter;
    const auto command = Orvel::Core::MakeCommand(&counter, &CCounter::Count);
    CBareCalls bare;
    Compare(
        state,
        [&] {
            for (int i = 0; i < kCalls; ++i) loop.InvokeSync(&*command, Orvel::Core::kBorrowed);
        },
        [&] {
            for (int i = 0; i < kCalls; ++i) bare.Call();
        });
}
BENCHMARK(CallSync)->Unit(benchmark::kMicrosecond);

}  // namespace
