/*
 * Tests the classes that combine timers, queues and threads, without a real clock or a second
 * thread. CManualTimers ticks when the test says so, and CManualInvoker keeps posted commands
 * until Run, so each test decides what happens between a tick, a post and a run. Commands append
 * letters to a text that shows what ran and in which order, while the timer log shows when the
 * underlying timer was started or stopped. Several tests let a command stop or delete timers, or
 * destroy the object that is calling it.
 */
#include "core/FunctionCommand.h"
#include "core/system/InvocationQueue.h"
#include "core/system/ThreadInvokerSerializer.h"
#include "core/system/TimerCommandAdapter.h"
#include "core/system/TimerSerializer.h"
#include "core/system/TimerWithThreadSynchronization.h"
#include "tests/core/system/ManualTimers.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

using namespace Orvel::System;
using enum Orvel::Core::EOwnership;
using Orvel::Core::CFunctionCommand;
using Orvel::Core::EOwnership;
using Orvel::Core::ICommand;
using Orvel::Core::MakeCommand;

namespace {

/// Simulates another thread: posted commands wait until the test calls `Run`.
class CManualInvoker : public IThreadInvoker {
public:
    bool InvokeSync(ICommand* command, EOwnership) override {
        command->Execute();
        return true;
    }
    bool InvokeAsync(ICommand* command, EOwnership ownership) override {
        ++posted;
        queue_.Add(command, ownership);
        return true;
    }
    void Run() {
        while (queue_.RunNext()) {
        }
    }

    int posted = 0;

private:
    CInvocationQueue queue_;
};

class CNote : public CFunctionCommand {
public:
    CNote(std::string& notes, char name) : CFunctionCommand([&notes, name] { notes += name; }) {}
};

}  // namespace

TEST(TimerSerializer, UsesOneTimerForMany) {
    CManualTimers timers;
    CTimerSerializer serializer(&timers);
    std::string notes;
    ICommand* a = new CNote(notes, 'a');
    ICommand* b = new CNote(notes, 'b');
    ICommand* c = new CNote(notes, 'c');
    // Periods are kept in steps of 10, so 25 becomes 30 and the timer starts with 30. Adding 40
    // lowers it to 10, the greatest common divisor of 30 and 40.
    serializer.StartTimer(25, a);
    serializer.StartTimer(40, b);
    // Each tick counts as 10 ms, so a runs at ticks 3, 6, 9 and 12 and b at 4, 8 and 12. At tick
    // 12 both are due and run in the order in which they were started.
    for (int tick = 1; tick <= 12; ++tick) {
        notes += '.';
        timers.Tick();
    }
    EXPECT_EQ(notes, "...a.b..a..b.a...ab");
    // A period of 20 fits the 10 ms timer, and 30 and 20 still need it after b is gone, so neither
    // step appears in the log. With a alone the timer returns to 30, and without any command it
    // stops.
    serializer.StartTimer(20, c);
    serializer.StopTimer(b, true);
    serializer.StopTimer(c, true);
    serializer.StopTimer(a, true);
    EXPECT_EQ(timers.log, "stop, start 30, stop, start 10, stop, start 30, stop, ");
    EXPECT_EQ(a, nullptr);
}

TEST(TimerSerializer, KeepsItsTimersWhileDisabled) {
    CManualTimers timers, others;
    CTimerSerializer serializer(&timers);
    std::string notes;
    CNote a(notes, 'a');
    serializer.SetEnabled(false);
    serializer.StartTimer(0, &a);
    timers.Tick();
    EXPECT_EQ(notes, "");
    // The command was registered while the serializer was disabled, and it is kept. Setting
    // another provider starts its timer there, with the period 0 raised to 10.
    serializer.SetTimerProvider(&others);
    timers.Tick();
    EXPECT_EQ(notes, "");
    others.Tick();
    EXPECT_EQ(notes, "a");
    EXPECT_EQ(others.log, "start 10, ");
}

TEST(TimerSerializer, ResetsAllPeriodsTogether) {
    CManualTimers timers;
    CTimerSerializer serializer(&timers);
    std::string notes;
    CNote a(notes, 'a'), b(notes, 'b');
    serializer.StartTimer(10, &a);
    serializer.StartTimer(20, &b);
    timers.Tick();
    // After one tick b has reached 10 of its 20 ms. The reset sets it back to 0, so the second
    // tick brings it to 10 again and only a runs; otherwise the notes would be "aab".
    serializer.ResetElapsed();
    timers.Tick();
    EXPECT_EQ(notes, "aa");
}

TEST(TimerSerializer, CommandsChangeTheTimers) {
    CManualTimers timers;
    CTimerSerializer serializer(&timers);
    std::string notes;
    CNote started(notes, 's');
    ICommand* removed = new CNote(notes, 'r');
    ICommand* mortal = nullptr;
    mortal = new CFunctionCommand([&] {
        notes += 'm';
        // This command is registered twice and comes later in the same tick. Both entries must be
        // gone before it is deleted, or the tick would go on to call a deleted command.
        serializer.StopTimer(removed, true);
        serializer.StopTimer(mortal, true);
        // Timers that are added during a tick wait for the next one. A command runs once for each
        // of its entries, so the second tick adds ten letters, and the list must be able to grow
        // while it is walked.
        for (int i = 0; i < 10; ++i) serializer.StartTimer(10, &started);
    });
    CNote last(notes, 'l');
    serializer.StartTimer(10, mortal);
    for (int i = 0; i < 2; ++i) serializer.StartTimer(10, removed);
    serializer.StartTimer(10, &last);
    timers.Tick();
    EXPECT_EQ(notes, "ml");
    timers.Tick();
    EXPECT_EQ(notes, "mllssssssssss");
}

TEST(TimerSerializer, MayBeDestroyedByItsCommand) {
    CManualTimers timers;
    auto serializer = std::make_unique<CTimerSerializer>(&timers);
    std::string notes;
    CNote last(notes, 'l');
    CFunctionCommand close([&] {
        // Destroys the serializer in the middle of its own tick. The tick must then end without
        // touching the object, so the command that comes next does not run.
        serializer->SetEnabled(false);
        serializer.reset();
    });
    serializer->StartTimer(10, &close);
    serializer->StartTimer(10, &last);
    timers.Tick();
    EXPECT_EQ(notes, "");
}

TEST(TimerCommandAdapter, RunsOncePerTick) {
    CManualTimers timers;
    std::string notes;
    {
        CTimerCommandAdapter adapter(&timers, std::make_unique<CNote>(notes, 'a'));
        timers.Tick();
        EXPECT_EQ(notes, "");
        // Calls made between two ticks merge into one run, and a tick without a call before it
        // runs nothing.
        for (int i = 0; i < 5; ++i) adapter.Execute();
        timers.Tick();
        timers.Tick();
        EXPECT_EQ(notes, "a");
        // The period 0 is raised to 1, and the change restarts the timer, which began with 50.
        adapter.SetRefreshTime(0);
        EXPECT_EQ(adapter.GetRefreshTime(), 1);
        // Still waiting for a tick when the adapter is destroyed, so it is dropped.
        adapter.Execute();
    }
    timers.Tick();
    EXPECT_EQ(notes, "a");
    EXPECT_EQ(timers.log, "start 50, stop, start 1, stop, ");
}

TEST(ThreadInvokerSerializer, RunsItsQueueOnTheTimer) {
    CManualTimers timers;
    CManualInvoker invoker;
    CThreadInvokerSerializer serializer(&invoker, &timers);
    std::string notes;
    CNote b(notes, 'b');
    serializer.InvokeAsync(MakeCommand([&] {
        notes += 'a';
        // A command added while the queue is being run still belongs to the same tick, so one tick
        // gives "ab".
        serializer.InvokeAsync(&b, kBorrowed);
    }));
    // Set before the start, so it does not touch the timer yet; the log begins with "start 20".
    serializer.SetRefreshTime(20);
    timers.Tick();
    EXPECT_EQ(notes, "");
    serializer.Start();
    timers.Tick();
    EXPECT_EQ(notes, "ab");

    // Stopping from within a command ends the run at once, and b stays in the queue behind it.
    serializer.InvokeAsync(MakeCommand([&] { serializer.Stop(); }));
    serializer.InvokeAsync(&b, kBorrowed);
    timers.Tick();
    EXPECT_EQ(notes, "ab");
    serializer.Start();
    // Removes the command that the stop left in the queue, which the next tick would run
    // otherwise.
    serializer.Clear();
    timers.Tick();
    EXPECT_EQ(notes, "ab");
    EXPECT_EQ(timers.log, "start 20, stop, start 20, ");
}

TEST(ThreadInvokerSerializer, MayBeDestroyedByItsCommand) {
    CManualTimers timers;
    CManualInvoker invoker;
    auto serializer = std::make_unique<CThreadInvokerSerializer>(&invoker, &timers);
    serializer->Start();
    // A second start leaves the running timer alone, so the log shows a single start.
    serializer->Start();
    serializer->InvokeAsync(MakeCommand([&] {
        // The queue that is being run is destroyed along with its owner, so the command behind
        // this one is dropped. The log has one stop, although both the call and the destruction
        // end the timer.
        serializer->Stop();
        serializer.reset();
    }));
    serializer->InvokeAsync(MakeCommand([] { ADD_FAILURE(); }));
    timers.Tick();
    EXPECT_EQ(timers.log, "start 50, stop, ");
}

TEST(TimerWithThreadSynchronization, DropsTicksWhileACallbackWaits) {
    CManualTimers timers;
    CManualInvoker invoker;
    CTimerWithThreadSynchronization synchronized(&timers, &invoker);
    std::string notes;
    CNote a(notes, 'a');
    synchronized.StartTimer(10, &a);
    // The first tick posts the callback, and the next 16 find it still waiting and are dropped.
    // The 18th tick posts it once more.
    for (int tick = 0; tick < 17; ++tick) timers.Tick();
    EXPECT_EQ(invoker.posted, 1);
    timers.Tick();
    EXPECT_EQ(invoker.posted, 2);
    // Runs both posted callbacks. None is waiting afterwards, so the next tick posts again at
    // once.
    invoker.Run();
    EXPECT_EQ(notes, "aa");
    timers.Tick();
    invoker.Run();
    EXPECT_EQ(notes, "aaa");
}

TEST(TimerWithThreadSynchronization, NothingRunsAfterStopTimer) {
    CManualTimers timers;
    CManualInvoker invoker;
    std::string notes;
    CNote a(notes, 'a');
    ICommand* mortal = nullptr;
    {
        CTimerWithThreadSynchronization synchronized(&timers, &invoker);
        mortal = new CFunctionCommand([&] {
            notes += 'm';
            synchronized.StopTimer(mortal, true);
        });
        synchronized.StartTimer(10, &a);
        synchronized.StartTimer(10, mortal);
        timers.Tick();
        ICommand* stopped = &a;
        // The last tick has already posted a callback for this command. Stopping cancels it, and
        // starting the command again does not revive it, so only 'm' is noted.
        synchronized.StopTimer(stopped, false);
        synchronized.StartTimer(10, &a);
        invoker.Run();
        EXPECT_EQ(notes, "m");
        EXPECT_EQ(mortal, nullptr);
        // Posts a callback that is still in the invoker's queue when the timer object is
        // destroyed. Running it later must do nothing.
        timers.Tick();
    }
    invoker.Run();
    timers.Tick();
    EXPECT_EQ(notes, "m");
}

TEST(InvocationQueue, DroppedCallsReleaseTheirCallers) {
    CInvocationQueue queue;
    std::string notes;
    CNote a(notes, 'a'), b(notes, 'b');
    // A new queue is closed to calls that somebody waits for, so there is nothing to wait on and
    // the command does not run.
    EXPECT_EQ(queue.AddCall(new CNote(notes, 'x'), kOwned), nullptr);
    queue.Open();
    const auto ran = queue.AddCall(new CNote(notes, 'a'), kOwned);
    queue.RunNext();
    EXPECT_TRUE(ran->Wait());

    const auto closed = queue.AddCall(new CNote(notes, 'x'), kOwned);
    queue.Add(&b, kBorrowed);
    // Closing drops the waiting call and releases its caller with false, but keeps the plain
    // command, which RunNext still runs.
    queue.Close();
    EXPECT_FALSE(closed->Wait());
    EXPECT_TRUE(queue.RunNext());
    EXPECT_EQ(notes, "ab");

    queue.Open();
    const auto cleared = queue.AddCall(&a, kBorrowed);
    // Clearing an open queue has to release the callers too, or this wait would never end.
    queue.Clear();
    EXPECT_FALSE(cleared->Wait());
}
