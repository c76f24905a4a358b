#include "host/Signals.h"

#include <atomic>
#include <chrono>
#include <csignal>

#include <unistd.h>

namespace {

using CClock = std::chrono::steady_clock;

/// Signals within this time count as one: `timeout` and a closing terminal send theirs twice.
constexpr std::chrono::milliseconds kOneRequest{500};
/// The program is killed if it is still running this long after the first signal: it may be blocked
/// by a pipe or a display, with no user left to end it.
constexpr unsigned kLongestEndSeconds = 20;

std::atomic<CClock::time_point> askedAt{};
std::atomic<int> signalToEndBy = 0;

void Handle(int signal) {
    const CClock::time_point now = CClock::now();
    CClock::time_point first{};
    if (askedAt.compare_exchange_strong(first, now)) {
        // The reader of the output has often ended, too. Writing to its pipe must not end this
        // program.
        std::signal(SIGPIPE, SIG_IGN);
        signalToEndBy = signal;
        alarm(kLongestEndSeconds);
    } else if (now - first >= kOneRequest) {
        std::signal(signal, SIG_DFL);
        std::raise(signal);
    }
}

void SetHandler(void (*handler)(int)) {
    for (const int signal : {SIGHUP, SIGINT, SIGTERM, SIGPIPE}) {
        struct sigaction present {};
        sigaction(signal, nullptr, &present);
        if (present.sa_handler != SIG_IGN) std::signal(signal, handler);
    }
}

}  // namespace

void CatchSignals() { SetHandler(Handle); }

bool IsInterrupted() { return signalToEndBy != 0; }

void EndBySignal() {
    SetHandler(SIG_DFL);
    if (!IsInterrupted()) return;
    std::signal(signalToEndBy, SIG_DFL);  // SIGPIPE is ignored since the first signal
    std::raise(signalToEndBy);
}
