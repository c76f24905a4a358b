#include "core/system/TimerWithThreadSynchronization.h"

#include "core/system/AsyncCommand.h"

#include <atomic>
#include <utility>

namespace Orvel::System {

/// Runs at each tick on the provider's thread, and posts a call of the client's command to the
/// invoker's thread. While the last call is still waiting, up to `kMaxSkippedTicks` ticks are
/// skipped.
class CTimerWithThreadSynchronization::CThreadSyncCommandAdapter : public virtual Core::ICommand {
public:
    CThreadSyncCommandAdapter(IThreadInvoker* invoker, Core::ICommand* client)
        : client_(client), callback_(invoker, this, &CThreadSyncCommandAdapter::RunCallback) {}

    void Execute() override {
        if (pending_.exchange(true) && skippedTicks_ < kMaxSkippedTicks) {
            ++skippedTicks_;
            return;
        }
        skippedTicks_ = 0;
        callback_.Execute();
    }

private:
    static constexpr int kMaxSkippedTicks = 16;

    void RunCallback() {
        pending_ = false;
        client_->Execute();
    }

    Core::ICommand* client_;
    TAsyncCommand<CThreadSyncCommandAdapter> callback_;
    std::atomic<bool> pending_{false};
    int skippedTicks_ = 0;
};

CTimerWithThreadSynchronization::~CTimerWithThreadSynchronization() {
    for (auto [command, adapter] : adapters_) timers_->StopTimer(adapter, true);
}

void CTimerWithThreadSynchronization::StartTimer(int periodMs, Core::ICommand* command) {
    if (!command) return;
    Core::ICommand*& adapter = adapters_[command];
    if (!adapter) adapter = new CThreadSyncCommandAdapter(invoker_, command);
    timers_->StartTimer(periodMs, adapter);
}

void CTimerWithThreadSynchronization::StopTimer(Core::ICommand*& command, bool deleteAfter) {
    const auto entry = adapters_.extract(command);
    if (entry) timers_->StopTimer(entry.mapped(), true);
    if (deleteAfter) delete std::exchange(command, nullptr);
}

}  // namespace Orvel::System
