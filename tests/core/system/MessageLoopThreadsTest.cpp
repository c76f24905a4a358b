/*
 * Tests the message loop, shared singletons and the threaded timer with real threads. Commands are
 * posted with InvokeAsync or waited for with InvokeSync, run on the loop's thread, and leave
 * traces that the test reads after an event, a stop or a finished call. Several tests use four
 * threads at once, so that invoking, starting, stopping and deleting overlap. The timer test puts
 * its own invoker in place of the loop and empties the queue by hand.
 */
#include "core/system/MessageLoop.h"

#include "core/FunctionCommand.h"
#include "core/SingletonInstance.h"
#include "core/system/CriticalSection.h"
#include "core/system/Event.h"
#include "core/system/InvocationQueue.h"
#include "core/system/ThreadedTimer.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <semaphore>
#include <string>
#include <thread>
#include <vector>

using namespace Orvel::System;
using enum Orvel::Core::EOwnership;
using Orvel::Core::CFunctionCommand;
using Orvel::Core::EOwnership;
using Orvel::Core::ICommand;
using Orvel::Core::MakeCommand;

namespace {

// Returns only when the four threads have finished, because a std::jthread joins in its
// destructor. An action may therefore refer to the caller's local variables.
void OnFourThreads(const std::function<void()>& action) {
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i) threads.emplace_back(action);
}

}  // namespace

TEST(MessageLoop, RunsCommandsInOrder) {
    CMessageLoop loop;
    std::string notes;
    CEvent done;
    CFunctionCommand last([&] {
        notes += 'd';
        done.Set();
    });
    // The first command that the thread runs.
    CFunctionCommand first([&] {
        // Queued behind the command that adds 'c', which was posted before the loop started. The
        // synchronous call below comes from the loop's own thread, so it has to run at once
        // instead of waiting for itself. This gives "abcd".
        loop.InvokeAsync(&last, kBorrowed);
        EXPECT_TRUE(loop.InvokeSync(MakeCommand([&] { notes += 'a'; })));
        notes += 'b';
    });
    loop.InvokeAsync(&first, kBorrowed);
    loop.InvokeAsync(MakeCommand([&] { notes += 'c'; }));
    // Without a running thread a synchronous call fails and its command does not run, while the
    // asynchronous commands above are kept until the start.
    EXPECT_FALSE(loop.InvokeSync(MakeCommand([&] { notes += 'x'; })));
    EXPECT_TRUE(loop.Start());
    EXPECT_TRUE(loop.Start());
    done.Wait();
    EXPECT_EQ(notes, "abcd");
    loop.Stop();
    EXPECT_FALSE(loop.InvokeSync(MakeCommand([&] { notes += 'x'; })));
}

TEST(MessageLoop, OwnedCommandsAreDeletedWhenTheCallReturns) {
    int sum = 0;  // only used on the loop's thread
    CMessageLoopThread loop;
    OnFourThreads([&] {
        for (int i = 0; i < 10'000; ++i) {
            auto token = std::make_shared<int>(1);
            // The command holds the last reference to the token, so this pointer expires only when
            // the command is deleted. That has to happen before InvokeSync returns, not some time
            // later.
            const std::weak_ptr<int> alive = token;
            auto* const command =
                new CFunctionCommand([&sum, token = std::move(token)] { sum += *token; });
            ASSERT_TRUE(loop.InvokeSync(command, kOwned));
            ASSERT_TRUE(alive.expired());
        }
    });
    // Four threads with 10,000 calls that add 1 each give 40,000. The sum has no lock, so it is
    // read on the loop's thread as well.
    loop.InvokeSync(MakeCommand([&] { EXPECT_EQ(sum, 40'000); }));
}

TEST(MessageLoop, ReleasesItsCallersAtTheEnd) {
    CMessageLoopThread loop;
    for (int round = 0; round < 20; ++round) {
        int calls = 0;
        // The 100th call stops the loop from the loop's own thread, where a new start is refused
        // while the command still runs. Callers that wait at this moment have to get false without
        // a run, or the total would pass 100 or the four threads would never end.
        CFunctionCommand call([&] {
            if (++calls < 100) return;
            loop.Stop();
            EXPECT_FALSE(loop.Start());
        });
        OnFourThreads([&] {
            while (loop.InvokeSync(&call, kBorrowed)) {
            }
        });
        EXPECT_EQ(calls, 100);
        EXPECT_TRUE(loop.Start());
    }
}

TEST(MessageLoop, IsDestroyedByItsOwnCommand) {
    auto* const loop = new CMessageLoopThread;
    CEvent destroyed;
    loop->InvokeAsync(MakeCommand([&] {
        // The destructor runs on the loop's own thread here, so it cannot wait for that thread to
        // end. The command must outlive the loop, because it still has to set the event.
        delete loop;
        destroyed.Set();
    }));
    destroyed.Wait();
}

TEST(MessageLoop, StoppedTimersDoNotRun) {
    struct CTimerCommand : ICommand {
        CTimerCommand(ITimerProvider& timers, bool stopsItself, bool startsItself)
            : timers(timers), stopsItself(stopsItself), startsItself(startsItself) {}
        void Execute() override {
            // A complete run adds 2, here and at the end, so an odd number means that a run has
            // not finished.
            ++runs;
            ran.Set();
            // StopTimer takes the pointer by reference and may change it, so it needs a variable.
            ICommand* self = this;
            if (stopsItself) timers.StopTimer(self, false);
            // Keep running for a moment, to notice a command that is deleted too early.
            std::this_thread::yield();
            if (startsItself) timers.StartTimer(0, this);
            ++runs;
        }

        ITimerProvider& timers;
        const bool stopsItself;
        const bool startsItself;
        CEvent ran;
        int runs = 0;  // needs no lock: the test reads it after stopping the timer
    };

    CMessageLoopThread loop;
    OnFourThreads([&] {
        for (int round = 0; round < 2'000; ++round) {
            // The remainders mix the cases: the command stops itself in even rounds, restarts
            // itself when round % 7 is 0, 1 or 2, is awaited in each third round and started twice
            // in each fifth. Round 0 does all of this.
            auto* const timer = new CTimerCommand(loop, round % 2 == 0, round % 7 < 3);
            loop.StartTimer(0, timer);
            if (round % 3 == 0) timer->ran.Wait();
            if (round % 5 == 0) loop.StartTimer(0, timer);
            ICommand* command = timer;
            // Once this returns, no run may be going on or begin, even if the command has just
            // restarted itself. The second call finds the timer stopped, but still deletes the
            // command and clears the pointer.
            loop.StopTimer(command, false);
            EXPECT_EQ(timer->runs % 2, 0);
            loop.StopTimer(command, true);
            EXPECT_EQ(command, nullptr);
        }
    });
}

TEST(SingletonInstance, IsSharedByAllThreads) {
    OnFourThreads([] {
        for (int i = 0; i < 200; ++i) {
            // The holders are created and destroyed again and again on four threads, so getting
            // and releasing the instance overlap. One of them never asks for it, and its end must
            // not take the instance from the others.
            Orvel::Core::TSingletonInstance<CMessageLoopThread, CCriticalSection> unused, first,
                second;
            CMessageLoopThread* const loop = first.GetInstance();
            ASSERT_EQ(loop, first.GetInstance());
            ASSERT_EQ(loop, second.GetInstance());
            ASSERT_TRUE(loop->InvokeSync(MakeCommand([] {})));
        }
    });
}

TEST(ThreadedTimer, RunsItsCommandsOnTheInvokersThread) {
    // Runs the commands on the test's thread.
    class CInvoker : public IThreadInvoker {
    public:
        bool InvokeSync(ICommand*, EOwnership) override { return false; }
        bool InvokeAsync(ICommand* command, EOwnership ownership) override {
            queue_.Add(command, ownership);
            // The command goes into the queue before the semaphore is released, so that whoever is
            // woken finds it there.
            posted_.release();
            return true;
        }
        void RunNext() {
            WaitForPost();
            queue_.RunNext();
        }
        void RunPosted() {
            while (queue_.RunNext()) {
            }
        }
        void WaitForPost() { posted_.acquire(); }

    private:
        CInvocationQueue queue_;
        std::counting_semaphore<> posted_{0};
    } invoker;

    const auto testThread = std::this_thread::get_id();
    int runs = 0;
    CFunctionCommand command([&] {
        EXPECT_EQ(std::this_thread::get_id(), testThread);
        ++runs;
    });
    {
        CThreadedTimer timer(&invoker);
        timer.StartTimer(0, &command);
        // Adding a command does not enable the timer; that takes the call of SetEnabled below.
        EXPECT_FALSE(timer.IsEnabled());
        timer.SetEnabled(true);
        EXPECT_TRUE(timer.IsEnabled());
        invoker.RunNext();
        timer.SetEnabled(false);
        timer.SetEnabled(true);
        invoker.RunNext();
        EXPECT_EQ(runs, 2);
        // Waits until a third callback is posted but leaves it in the queue while the timer is
        // destroyed. Running it afterwards must do nothing, so the count stays at 2.
        invoker.WaitForPost();
    }
    invoker.RunPosted();
    EXPECT_EQ(runs, 2);
}
