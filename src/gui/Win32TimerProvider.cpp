#include "gui/Win32TimerProvider.h"

#include "core/Command.h"
#include "platform/windowing/Messages.h"

#include <utility>

namespace Orvel::GUI {

namespace {

WPARAM GetId(Core::ICommand* command) { return reinterpret_cast<WPARAM>(command); }

}  // namespace

void CWin32TimerProvider::StartTimer(int periodMs, Core::ICommand* command) {
    periods_[command] = periodMs;
    if (owner_.IsCreated()) SetTimer(owner_.GetHandle(), GetId(command), periodMs);
}

void CWin32TimerProvider::StopTimer(Core::ICommand*& command, bool deleteAfter) {
    periods_.erase(command);
    if (owner_.IsCreated()) KillTimer(owner_.GetHandle(), GetId(command));
    if (deleteAfter) delete std::exchange(command, nullptr);
}

void CWin32TimerProvider::ArmAll() const {
    for (const auto& [command, periodMs] : periods_) {
        SetTimer(owner_.GetHandle(), GetId(command), periodMs);
    }
}

void CWin32TimerProvider::HandleTimerMessage(WPARAM id) const {
    const auto timer = periods_.find(reinterpret_cast<Core::ICommand*>(id));
    if (timer != periods_.end()) timer->first->Execute();
}

}  // namespace Orvel::GUI
