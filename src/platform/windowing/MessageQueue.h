#pragma once

#include "platform/windowing/Messages.h"

#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace Platform {

constexpr LONGLONG kTicksPerMs = 10'000;
/// Returns the time from `QueryPerformanceCounter`.
LONGLONG GetTicks();

enum class EInput { kMove, kPress, kRelease, kWheel, kKeyDown, kKeyUp, kAction };

/// The value of `CInputEvent::text` if the virtual key decides what is typed. No character has
/// these bytes.
constexpr DWORD kOwnText = 0xFFFFFFFF;

/// An action of the user, before the system knows which window it is for.
struct CInputEvent {
    EInput kind;
    /// The button's bit, the wheel's delta, or the virtual key.
    int value = 0;
    /// The bytes that a key types, the first in the lowest bits, or `kOwnText`.
    DWORD text = 0;
    /// The pointer's position on the screen, and the time in ticks.
    POINT point{};
    LONGLONG time = 0;
    /// For `kAction`: a function that runs on the thread of the queue. It may call window
    /// procedures.
    std::function<void()> action = nullptr;
};

/// A message from another thread, which waits for the result.
struct CSentMessage {
    const MSG message;
    std::condition_variable& sender;
    LRESULT result = 0;
    bool answered = false;

    void Answer(LRESULT answer);
};

/// Selects messages, like the arguments of `PeekMessageA`.
struct CMessageFilter {
    /// Null for any window.
    HWND window;
    /// The range of message numbers; two zeros for any.
    UINT first;
    UINT last;
    bool removes;

    bool Takes(UINT message) const {
        return (!first && !last) || (first <= message && message <= last);
    }
    bool Takes(HWND target, UINT message) const {
        return (!window || window == target) && Takes(message);
    }
    bool TakesInput() const { return !last || (first <= WM_MOUSEWHEEL && last >= WM_KEYDOWN); }
};

struct CTimer {
    HWND window;
    WPARAM id;
    /// In ticks.
    LONGLONG period;
    LONGLONG due;
};

/// The messages, the input and the timers of one thread. Guarded by the lock of WindowSystem.h.
class CMessageQueue {
public:
    std::deque<std::shared_ptr<CSentMessage>> sent;
    std::deque<MSG> posted;
    /// Messages from the user's input. They are not in `posted`, where they might have to wait
    /// while newer input is handled.
    std::deque<MSG> fromUser;
    std::optional<int> exitCode;
    std::deque<CInputEvent> input;
    std::vector<CTimer> timers;
    std::condition_variable wake;
    /// The tick since which the thread has been busy without updating the display. Empty while the
    /// thread is idle.
    std::optional<LONGLONG> behindSince;
    /// The current round of painting. In each round, a window is painted at most once.
    int paintTurn = 0;
    /// When the thread last took a message, in real time, even if a test has replaced the clock.
    std::chrono::steady_clock::time_point lastTaken = std::chrono::steady_clock::now();

    /// Merges successive moves of the mouse into one.
    void AddInput(const CInputEvent& event);
    void AddAction(std::function<void()> action);
    /// Returns the next message from the user's input, or else a posted one, or else WM_QUIT. If
    /// the thread is late with painting, posted messages have to wait: new ones may arrive faster
    /// than it can handle them.
    std::optional<MSG> TakePosted(const CMessageFilter& filter, bool isLate);
    std::optional<MSG> TakeTimer(const CMessageFilter& filter, LONGLONG now);

    /// Removes all messages and timers of a window. Threads that wait for the window to answer a
    /// message get 0.
    void Forget(HWND window);
};

}  // namespace Platform
