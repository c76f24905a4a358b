#pragma once

#include "core/Command.h"
#include "core/Enable.h"
#include "core/system/AliveMark.h"
#include "core/system/TimerProvider.h"

#include <vector>

namespace Orvel::System {

/// Many timers on one timer of another provider, whose period is the greatest that divides all of
/// theirs. Periods are rounded up to 10 ms.
///
/// It has no lock: everything happens on the other provider's thread. Its owner disables it before
/// it destroys it.
class CTimerSerializer : public virtual Core::ICommand,
                         public virtual ITimerProvider,
                         public virtual Core::IEnable {
public:
    explicit CTimerSerializer(ITimerProvider* timers) : timers_(timers) {}

    /// A command that is started twice has two timers. Stopping it ends the first, unless it is
    /// deleted.
    void StartTimer(int periodMs, Core::ICommand* command) override;
    void StopTimer(Core::ICommand*& command, bool deleteAfter) override;

    bool IsEnabled() const override { return enabled_; }
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }
    void SetEnabled(bool enabled) override;

    /// Moves all timers to another provider and enables them.
    void SetTimerProvider(ITimerProvider* timers);
    /// Lets all timers begin their periods anew, together.
    void ResetElapsed();
    /// The tick of the other provider.
    void Execute() override;

private:
    /// A stopped timer loses its command and leaves the list when no tick is walking it.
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
