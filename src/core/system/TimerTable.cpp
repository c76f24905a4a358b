#include "core/system/TimerTable.h"

#include "core/Command.h"
#include "core/system/PreciseCPUWatch.h"
#include "platform/Threads.h"

#include <algorithm>
#include <atomic>

namespace Orvel::System {

using Core::CAutoLock;

struct CTimerTable::CTimer {
    explicit CTimer(Core::ICommand* command) : command(command) {}

    Core::ICommand* const command;
    CPreciseCPUWatch watch;  // stays at 0 while the timer is queued
    LONGLONG period = 0;
    std::atomic<bool> isRunning{false};
    bool isStopped = false;  // by another thread, which waits for the command to return
};

CTimerTable::CTimerTable() : frequency_(CPreciseCPUWatch().GetFrequency()) {}
CTimerTable::~CTimerTable() = default;

void CTimerTable::Start(int periodMs, Core::ICommand* command) {
    const CAutoLock lock(&lock_);
    // Do not restart a running command that another thread has stopped: that thread may delete the
    // command as soon as the command returns.
    if (lastRun_ && lastRun_->command == command && lastRun_->isStopped && lastRun_->isRunning) {
        return;
    }
    std::shared_ptr<CTimer>& timer = timers_[command];
    if (!timer) timer = std::make_shared<CTimer>(command);
    std::erase(due_, timer);
    timer->period = frequency_ * periodMs / 1000;
    timer->watch.Start();
}

void CTimerTable::Stop(Core::ICommand* command) {
    std::shared_ptr<CTimer> run;
    {
        const CAutoLock lock(&lock_);
        if (const auto timer = timers_.extract(command)) std::erase(due_, timer.mapped());
        // A command that has stopped itself has no timer any more, but may still be running.
        if (lastRun_ && lastRun_->command == command) run = StopRunOnOtherThread();
    }
    if (run) run->isRunning.wait(true);
}

void CTimerTable::Clear() {
    std::shared_ptr<CTimer> run;
    {
        const CAutoLock lock(&lock_);
        timers_.clear();
        due_.clear();
        if (lastRun_) run = StopRunOnOtherThread();
    }
    if (run) run->isRunning.wait(true);
}

std::shared_ptr<CTimerTable::CTimer> CTimerTable::StopRunOnOtherThread() {
    if (runningThread_ == GetCurrentThreadId()) return nullptr;
    lastRun_->isStopped = true;
    return lastRun_;
}

int CTimerTable::CollectDue() {
    const CAutoLock lock(&lock_);
    LONGLONG next = -1;
    for (const auto& [command, timer] : timers_) {
        const LONGLONG ticks = timer->period - timer->watch.GetElapsedTicks();
        if (ticks <= 0) {
            timer->watch = CPreciseCPUWatch();
            due_.push_back(timer);
        }
        next = next < 0 ? ticks : std::min(next, ticks);
    }
    if (!due_.empty()) return 0;
    return next < 0 ? -1 : static_cast<int>(next * 1000.0 / frequency_ + 0.5);
}

bool CTimerTable::RunNextDue() {
    std::shared_ptr<CTimer> timer;
    {
        const CAutoLock lock(&lock_);
        if (due_.empty()) return false;
        timer = due_.front();
        due_.pop_front();
        timer->watch.Start();
        timer->isRunning = true;
        lastRun_ = timer;
        runningThread_ = GetCurrentThreadId();
    }
    timer->command->Execute();
    timer->isRunning = false;
    timer->isRunning.notify_all();
    return true;
}

}  // namespace Orvel::System
