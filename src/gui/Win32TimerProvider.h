#pragma once

#include "core/system/TimerProvider.h"
#include "gui/interfaces/Object.h"

#include <unordered_map>

namespace Orvel::GUI {

/// The timers of a window or native widget, which passes on what its window hears. They run while
/// the window exists, and again in the next one. The address of a command is its timer's id.
class CWin32TimerProvider : public virtual System::ITimerProvider {
public:
    explicit CWin32TimerProvider(const ISystemObject& owner) : owner_(owner) {}

    /// A started command gets a new period.
    void StartTimer(int periodMs, Core::ICommand* command) override;
    void StopTimer(Core::ICommand*& command, bool deleteAfter) override;

    /// For a new window.
    void ArmAll() const;
    /// Runs the command if it is still started. It may destroy the provider and its owner.
    void HandleTimerMessage(WPARAM id) const;

private:
    const ISystemObject& owner_;
    std::unordered_map<Core::ICommand*, int> periods_;
};

}  // namespace Orvel::GUI
