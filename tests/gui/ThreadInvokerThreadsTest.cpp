/*
 * Checks that commands from other threads run on the thread of the window, and that they are freed
 * even if the window goes first. Worker threads pass commands to a widget's invoker while the test
 * thread handles messages; without that, the synchronous calls would keep waiting. The commands
 * report through shared atomic counters, which the fixture resets before each test.
 */
#include "core/Command.h"
#include "tests/gui/TestWidgets.h"

#include <atomic>
#include <thread>

using namespace Orvel;

namespace {

std::atomic<int> ran;
std::atomic<int> alive;
std::atomic<bool> ranElsewhere;

// Counts its runs and its living instances. If the second count is back at 0, the invoker has
// deleted the commands it owned, whether they ran or not.
class CCountingCommand : public virtual Core::ICommand {
public:
    explicit CCountingCommand(std::thread::id guiThread) : guiThread_(guiThread) { ++alive; }
    ~CCountingCommand() override { --alive; }

    void Execute() override {
        ++ran;
        // Set but not cleared here, so one run on a wrong thread is enough to fail the test.
        if (std::this_thread::get_id() != guiThread_) ranElsewhere = true;
    }

private:
    const std::thread::id guiThread_;
};

class InvokerThreads : public CDesktopTest {
protected:
    InvokerThreads() {
        // The counters are globals and would otherwise keep the values of the previous test.
        ran = alive = 0;
        ranElsewhere = false;
        widget_.CreateInWidget(host_.GetWidget());
    }

    /// Handles messages until `count` threads have ended.
    void HandleMessagesUntil(const std::atomic<int>& ended, int count) {
        while (ended < count) {
            if (!HandleMessages()) std::this_thread::yield();
        }
        // The last thread may have queued commands just before it counted itself as ended, so one
        // more round is needed.
        HandleMessages();
    }

    Core::ICommand* MakeCommand() const { return new CCountingCommand(guiThread_); }

    // Read while the fixture is built, on the test thread. MakeCommand runs on the workers, where
    // get_id would give a different thread.
    const std::thread::id guiThread_ = std::this_thread::get_id();
    // Declared before the widget, so that the widget is destroyed first.
    const CHostWindow host_;
    CColoredWidget widget_{{0, 0, 0}, {0, 0, 10, 10}};
};

}  // namespace

TEST_F(InvokerThreads, EveryCommandRunsOnceOnTheThreadOfTheWindow) {
    // The second widget is an adapter, which has a hidden window for its commands.
    for (GUI::IWidget* widget : {static_cast<GUI::IWidget*>(&widget_), &host_.GetWidget()}) {
        ran = 0;
        System::IThreadInvoker& invoker = widget->GetThreadInvoker();
        std::atomic<int> ended = 0;
        // Declared after the counter that the threads use, so they are joined before it goes out
        // of scope.
        std::vector<std::jthread> threads;
        for (int i = 0; i < 4; ++i) {
            threads.emplace_back([&] {
                for (int n = 0; n < 10'000; ++n) {
                    if (n % 50 == 0) {
                        EXPECT_TRUE(invoker.InvokeSync(MakeCommand(), Core::kOwned));
                    }
                    EXPECT_TRUE(invoker.InvokeAsync(MakeCommand(), Core::kOwned));
                }
                ++ended;
            });
        }
        HandleMessagesUntil(ended, 4);
        // A thread makes 10,000 asynchronous calls and 10,000 / 50 = 200 synchronous ones. Four
        // threads make 4 * 10,200 = 40,800.
        EXPECT_EQ(ran, 40'800);
        EXPECT_EQ(alive, 0);
        EXPECT_FALSE(ranElsewhere);
    }
}

TEST_F(InvokerThreads, CommandsAreDiscardedWithTheWindow) {
    System::IThreadInvoker& invoker = widget_.GetThreadInvoker();
    std::atomic<int> ended = 0;
    bool result = true;
    std::jthread waiting([&] {
        for (int i = 0; i < 1'000; ++i) invoker.InvokeAsync(MakeCommand(), Core::kOwned);
        ++ended;
        result = invoker.InvokeSync(MakeCommand(), Core::kOwned);
        ++ended;
    });
    while (ended == 0) std::this_thread::yield();
    // The queue holds 1,000 commands that nobody has handled. InvokeSync may already be waiting or
    // may start after this line; in both cases it must return false.
    widget_.Destroy();
    // Joined before result is read, because result is a plain bool that the thread writes.
    waiting.join();
    HandleMessages();
    EXPECT_FALSE(result);
    EXPECT_EQ(ran, 0);
    EXPECT_EQ(alive, 0);

    // Without a window the calls are refused, but the invoker still has to delete the commands it
    // was given.
    EXPECT_FALSE(invoker.InvokeAsync(MakeCommand(), Core::kOwned));
    EXPECT_FALSE(invoker.InvokeSync(MakeCommand(), Core::kOwned));
    EXPECT_EQ(alive, 0);

    // If other code sends the message that the invoker uses, no command runs.
    widget_.CreateInWidget(host_.GetWidget());
    invoker.InvokeAsync(MakeCommand(), Core::kOwned);
    // Sent while a real command is queued. That command must neither run now nor get lost: it runs
    // at the next HandleMessages.
    EXPECT_EQ(SendMessageA(widget_.GetHandle(), 0x8001, 0x1234, 0x5678), 0);
    EXPECT_EQ(ran, 0);
    HandleMessages();
    EXPECT_EQ(ran, 1);
}

TEST_F(InvokerThreads, OtherThreadsMayShowAndEnable) {
    CCountingCommand listener(guiThread_);
    widget_.GetVisibilityChangedEventProvider().AddListener(listener);
    widget_.GetEnableChangedEventProvider().AddListener(listener);
    std::atomic<int> ended = 0;
    std::jthread thread([&] {
        for (const bool on : {false, true, false}) {
            widget_.Show(on);
            widget_.SetEnabled(on);
            EXPECT_EQ(widget_.IsShown(), on);
        }
        ++ended;
    });
    HandleMessagesUntil(ended, 1);
    EXPECT_FALSE(widget_.IsVisible() || IsWindowEnabled(widget_.GetHandle()));
    // A lower limit, because the test does not rely on one notification for each of the six calls.
    EXPECT_GE(ran, 2);
    EXPECT_FALSE(ranElsewhere);
}
