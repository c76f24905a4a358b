/*
 * Tests a thread object, a command with a thread of its own and a command that posts its calls to
 * an invoker. The functions on the threads record what they see in plain fields, which the test
 * reads only after Wait. For the posted calls a queue replaces the thread, so that a test can
 * destroy the command and its target between the post and the run.
 */
#include "core/system/AsyncCommand.h"
#include "core/system/Thread.h"

#include <memory>
#include <vector>

#include <gtest/gtest.h>

namespace Orvel::System {
namespace {

struct CTestThread {
    static bool Run(void* self) {
        auto& test = *static_cast<CTestThread*>(self);
        ++test.runs;
        test.wasCurrent = test.thread.IsCurrentThread();
        test.id = test.thread.GetThreadId();
        // Becomes the exit code 1 that the test reads through the thread's handle.
        return true;
    }

    // Receives the object before the fields below are initialised, which works because the
    // function first uses them after Start.
    CThread thread{Run, this};
    int runs = 0;
    bool wasCurrent = false;
    DWORD id = 0;
};

TEST(Thread, IsCurrentOnlyInItsFunction) {
    CTestThread test;
    EXPECT_FALSE(test.thread.IsCurrentThread());
    EXPECT_EQ(test.thread.GetThreadId(), 0u);
    // The second pass starts the same object again after its function has ended. The id of the
    // ended thread can still be read, although that thread is no longer current.
    for (int run = 1; run <= 2; ++run) {
        test.wasCurrent = false;
        const HANDLE handle = test.thread.Start();
        ASSERT_TRUE(handle);
        EXPECT_EQ(test.thread.Wait(INFINITE), WAIT_OBJECT_0);
        DWORD exitCode = 0;
        EXPECT_TRUE(GetExitCodeThread(handle, &exitCode));
        EXPECT_EQ(exitCode, 1u);
        EXPECT_EQ(test.runs, run);
        EXPECT_TRUE(test.wasCurrent);
        EXPECT_EQ(test.thread.GetThreadId(), test.id);
        EXPECT_FALSE(test.thread.IsCurrentThread());
    }
}

/// Counts its runs and records its deletion.
class CRecorder : public virtual Core::ICommand {
public:
    CRecorder(int& runs, bool& deleted) : runs_(runs), deleted_(deleted) {}
    ~CRecorder() override { deleted_ = true; }

    void Execute() override { ++runs_; }

private:
    int& runs_;
    bool& deleted_;
};

TEST(CommandThread, OwnsItsCommandAndRunsItOnce) {
    // Without a start the command does not run, but it still has to be deleted with its thread
    // object.
    for (const bool started : {false, true}) {
        int runs = 0;
        bool deleted = false;
        {
            CCommandThread thread(std::make_unique<CRecorder>(runs, deleted));
            if (started) {
                const HANDLE handle = thread.Start();
                EXPECT_EQ(thread.Wait(INFINITE), WAIT_OBJECT_0);
                // Begins with 1, so that the check for 0 would notice an exit code that is never
                // written.
                DWORD exitCode = 1;
                EXPECT_TRUE(GetExitCodeThread(handle, &exitCode));
                EXPECT_EQ(exitCode, 0u);
            }
            // Running the command does not delete it; that happens at the end of this block.
            EXPECT_FALSE(deleted);
        }
        // The flag converts to 0 or 1, which is the expected number of runs.
        EXPECT_EQ(runs, started);
        EXPECT_TRUE(deleted);
    }
}

/// Stores posted commands until the test runs them.
class CQueue : public IThreadInvoker {
public:
    bool InvokeSync(Core::ICommand*, Core::EOwnership) override { return false; }
    bool InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) override {
        // The queue deletes the commands it stores, which is right only if ownership is passed to
        // it.
        EXPECT_EQ(ownership, Core::kOwned);
        commands_.emplace_back(command);
        return true;
    }

    void Run() {
        for (const auto& command : commands_) command->Execute();
        commands_.clear();
    }

private:
    std::vector<std::unique_ptr<Core::ICommand>> commands_;
};

struct CHistory {
    // Returns a bool, so the test also covers a method whose result the asynchronous command has
    // no use for.
    bool Undo() { return ++undone; }

    int undone = 0;
};

TEST(AsyncCommand, PostsACallForEachExecution) {
    CQueue queue;
    CHistory history;
    TAsyncCommand<CHistory> undo(&queue, &history, &CHistory::Undo);
    // Execute only posts, and two executions are not merged, so the count goes from 0 to 2 when
    // the queue runs.
    undo.Execute();
    undo.Execute();
    EXPECT_EQ(history.undone, 0);
    queue.Run();
    EXPECT_EQ(history.undone, 2);
}

TEST(AsyncCommand, DropsItsCallsWhenItIsDestroyed) {
    CQueue queue;
    auto history = std::make_unique<CHistory>();
    auto undo = std::make_unique<TAsyncCommand<CHistory>>(&queue, history.get(), &CHistory::Undo);
    undo->Execute();
    // The posted call is still in the queue when the command and then its target are destroyed. It
    // has to notice the end of the command and leave the target alone.
    undo.reset();
    history.reset();
    queue.Run();
}

}  // namespace
}  // namespace Orvel::System
