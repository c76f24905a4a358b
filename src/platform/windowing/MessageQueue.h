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
/// The platform's counter.
LONGLONG GetTicks();

enum class EInput { kMove, kPress, kRelease, kWheel, kKeyDown, kKeyUp, kAction };

/// No character has these bytes: the key decides what it types.
constexpr DWORD kOwnText = 0xFFFFFFFF;

/// What the user did, before it is known which window hears of it.
struct CInputEvent {
    EInput kind;
    /// The button's bit, how far the wheel turned, or the virtual key.
    int value = 0;
    /// The bytes that a key types, the first in the lowest bits, or `kOwnText`.
    DWORD text = 0;
    /// Where the pointer was on the screen, and when, in ticks.
    POINT point{};
    LONGLONG time = 0;
    /// What the user has done to a window as a whole; may call procedures.
    std::function<void()> action = nullptr;
};

/// A message whose sender waits on another thread.
struct CSentMessage {
    const MSG message;
    std::condition_variable& sender;
    LRESULT result = 0;
    bool answered = false;

    void Answer(LRESULT answer);
};

/// Which messages are asked for.
struct CMessageFilter {
    /// Null for any.
    HWND window;
    /// Two zeros for any.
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

/// What waits for one thread. Guarded by the lock of WindowSystem.h.
class CMessageQueue {
public:
    std::deque<std::shared_ptr<CSentMessage>> sent;
    std::deque<MSG> posted;
    /// What the user's input has become. It comes first, so that his keys and clicks keep their
    /// order.
    std::deque<MSG> fromUser;
    std::optional<int> exitCode;
    std::deque<CInputEvent> input;
    std::vector<CTimer> timers;
    std::condition_variable wake;
    /// In ticks. Since when the thread has had work without the screen showing what came of it.
    std::optional<LONGLONG> behindSince;
    /// Every window is painted once before one has its next turn.
    int paintTurn = 0;
    /// When a message was taken last, whatever clock a test has set.
    std::chrono::steady_clock::time_point lastTaken = std::chrono::steady_clock::now();

    /// Moves that nobody has seen yet become one.
    void AddInput(const CInputEvent& event);
    void AddAction(std::function<void()> action);
    /// What the user's input has become, or else a posted message, or else the quit message. When
    /// the thread is late, posted messages may have no end, and wait.
    std::optional<MSG> TakePosted(const CMessageFilter& filter, bool isLate);
    std::optional<MSG> TakeTimer(const CMessageFilter& filter, LONGLONG now);

    /// Drops all that waits for a window; who has sent it something gets 0.
    void Forget(HWND window);
};

}  // namespace Platform
