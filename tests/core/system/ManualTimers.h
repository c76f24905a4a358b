/*
 * A timer provider without a clock: it holds a list of commands and runs them once per tick,
 * whatever their periods, while a text log records the order of starts and stops.
 */
#pragma once

#include "core/Command.h"
#include "core/system/TimerProvider.h"

#include <string>
#include <utility>
#include <vector>

/// Ticks only when the test calls `Tick`, and logs when timers are started and stopped.
class CManualTimers : public Orvel::System::ITimerProvider {
public:
    void StartTimer(int periodMs, Orvel::Core::ICommand* command) override {
        log += "start " + std::to_string(periodMs) + ", ";
        // Starting a command again moves it to the end of the list instead of adding it twice.
        std::erase(commands_, command);
        commands_.push_back(command);
    }
    void StopTimer(Orvel::Core::ICommand*& command, bool deleteAfter) override {
        log += "stop, ";
        std::erase(commands_, command);
        if (deleteAfter) delete std::exchange(command, nullptr);
    }
    void Tick() {
        // Walks over a copy, because a command may start or stop timers and so change the list.
        for (Orvel::Core::ICommand* command : std::vector(commands_)) command->Execute();
    }

    std::string log;

private:
    std::vector<Orvel::Core::ICommand*> commands_;
};
