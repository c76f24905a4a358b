#pragma once

#include "core/Command.h"
#include "core/system/TimerProvider.h"
#include "platform/Messages.h"

#include <unordered_map>

namespace Orvel::GUI {

/// The timers of a window or native widget, which passes on what its window hears. They run while
/// the window exists, and again in the next one. The address of a command is its timer's id.
template <class T>
class TGUIWin32TimerProvider : public virtual System::ITimerProvider {
public:
    explicit TGUIWin32TimerProvider(const T* owner) : owner_(owner) {}

    /// A started command gets a new period.
    void StartTimer(int periodMs, Core::ICommand* command) override {
        timers_[command] = periodMs;
        if (const HWND window = owner_->GetHandle()) Arm(window, command, periodMs);
    }

    void StopTimer(Core::ICommand*& command, bool deleteAfter) override {
        if (const HWND window = owner_->GetHandle()) KillTimer(window, GetId(command));
        timers_.erase(command);
        if (deleteAfter) delete std::exchange(command, nullptr);
    }

    /// For a new window.
    void ArmAll(HWND window) const {
        for (const auto& [command, periodMs] : timers_) Arm(window, command, periodMs);
    }

    /// The command, which may destroy the provider and its owner, runs if it is still started.
    void HandleTimerMessage(WPARAM id) const {
        const auto timer = timers_.find(reinterpret_cast<Core::ICommand*>(id));
        if (timer != timers_.end()) timer->first->Execute();
    }

private:
    static WPARAM GetId(Core::ICommand* command) { return reinterpret_cast<WPARAM>(command); }
    static void Arm(HWND window, Core::ICommand* command, int periodMs) {
        SetTimer(window, GetId(command), static_cast<UINT>(periodMs));
    }

    const T* owner_;
    std::unordered_map<Core::ICommand*, int> timers_;
};

}  // namespace Orvel::GUI
