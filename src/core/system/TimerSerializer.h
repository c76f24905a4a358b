#pragma once

#include "core/Command.h"
#include "core/Enable.h"
#include "core/system/AliveMark.h"
#include "core/system/TimerProvider.h"

#include <vector>

namespace Orvel::System {

/// Runs many timers, but uses only one timer of another provider. The period of that timer is the
/// greatest common divisor of all their periods. Periods are rounded up to multiples of 10 ms.
///
/// It has no lock: use it only on the other provider's thread. Disable it before destroying it.
class CTimerSerializer : public virtual Core::ICommand,
                         public virtual ITimerProvider,
                         public virtual Core::IEnable {
public:
    explicit CTimerSerializer(ITimerProvider* timers) : timers_(timers) {}

    /// A command that is started twice has two timers. `StopTimer` stops the first one, or both if
    /// it deletes the command.
    void StartTimer(int periodMs, Core::ICommand* command) override;
    void StopTimer(Core::ICommand*& command, bool deleteAfter) override;

    bool IsEnabled() const override { return enabled_; }
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }
    void SetEnabled(bool enabled) override;

    /// Moves all timers to another provider and enables them.
    void SetTimerProvider(ITimerProvider* timers);
    /// Restarts the periods of all timers at the same moment.
    void ResetElapsed();
    /// Runs the commands that are due. The other provider's timer calls this at each tick.
    void Execute() override;

private:
    /// A stopped timer has no command. It is erased when no tick is running.
    struct CEntry {
        Core::ICommand* command;
        int elapsed;
        int period;
    };

    void UpdateBasePeriod();
    void DropStopped();

    std::vector<CEntry> entries_;
    int runningTicks_ = 0;
    int basePeriod_ = 0;  // 0 without timers
    ITimerProvider* timers_;
    bool enabled_ = true;
    Core::CEventProvider enableChanged_;
    CAliveMark alive_;
};

}  // namespace Orvel::System
