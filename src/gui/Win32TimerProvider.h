#pragma once

#include "core/system/TimerProvider.h"
#include "gui/interfaces/Object.h"

#include <unordered_map>

namespace Orvel::GUI {

/// The timers of a window or native widget, which must call `ArmAll` for each new window and
/// `HandleTimerMessage` for each WM_TIMER. The timers run while a window exists. The id of a timer
/// is the address of its command.
class CWin32TimerProvider : public virtual System::ITimerProvider {
public:
    explicit CWin32TimerProvider(const ISystemObject& owner) : owner_(owner) {}

    /// If the command already has a timer, changes its period.
    void StartTimer(int periodMs, Core::ICommand* command) override;
    void StopTimer(Core::ICommand*& command, bool deleteAfter) override;

    /// Starts all timers in a new window.
    void ArmAll() const;
    /// Runs the command, unless its timer has been stopped. The command may destroy the provider
    /// and its owner.
    void HandleTimerMessage(WPARAM id) const;

private:
    const ISystemObject& owner_;
    std::unordered_map<Core::ICommand*, int> periods_;
};

}  // namespace Orvel::GUI
