#include "platform/windowing/Messages.h"

#include "platform/windowing/InputEvents.h"
#include "platform/windowing/WindowSystem.h"

#include <algorithm>
#include <functional>

using namespace Platform;

namespace {

/// The shortest period of a timer, so that it leaves time for other messages.
constexpr UINT kMinPeriodMs = 10;

/// Handles one message from another thread, without holding the lock. Returns false if there is
/// none.
bool AnswerSent(CLockedSystem& system) {
    CMessageQueue& queue = system->GetQueue();
    if (queue.sent.empty()) return false;
    const std::shared_ptr<CSentMessage> sent = queue.sent.front();
    queue.sent.pop_front();
    const auto [window, message, wParam, lParam] = sent->message;
    const WNDPROC procedure = system->Find(window)->procedure;

    system.GetLock().unlock();
    const LRESULT result = procedure(window, message, wParam, lParam);
    system.GetLock().lock();
    sent->Answer(result);
    return true;
}

/// How long posted messages may delay the user's input and the display.
constexpr LONGLONG kMaxDelay = 100 * kTicksPerMs;

bool Post(const MSG& message, std::deque<MSG> CMessageQueue::*messages) {
    const CLockedWindow target(message.hwnd);
    if (!target) return false;
    (target->queue->*messages).push_back(message);
    target->queue->wake.notify_all();
    return true;
}

/// Turns the user's input into messages one by one, since each message may change which window gets
/// the next one.
std::optional<MSG> TakeInput(CLockedSystem& system, const CMessageFilter& filter, bool isLate) {
    CMessageQueue& queue = system->GetQueue();
    while (filter.TakesInput() && !queue.input.empty()) {
        const CInputEvent event = queue.input.front();
        queue.input.pop_front();
        system.GetLock().unlock();
        PostInput(event);
        system.GetLock().lock();
        if (const auto message = queue.TakePosted(filter, isLate)) return message;
    }
    return std::nullopt;
}

std::optional<MSG> TakeMessage(CLockedSystem& system, const CMessageFilter& filter) {
    while (AnswerSent(system)) {
    }
    CMessageQueue& queue = system->GetQueue();
    const LONGLONG now = GetTicks();
    if (!queue.behindSince) queue.behindSince = now;
    // Posted messages come first. But if there are more than the thread can handle, input and
    // painting must still have their turn.
    const bool isLate = now - *queue.behindSince >= kMaxDelay;
    if (const auto message = queue.TakePosted(filter, isLate)) return message;
    if (const auto message = TakeInput(system, filter, isLate)) return message;
    // Update the screen only when all painting is done. If the thread is late, each window is
    // painted at most once before that.
    if (!isLate) ++queue.paintTurn;
    if (const auto message = system->FindPaint(system->screen, filter)) return message;
    if (system->display) system->display->Update();
    queue.behindSince = now;
    ++queue.paintTurn;
    if (const auto message = system->TakeHover(filter, now)) return message;
    if (const auto message = queue.TakeTimer(filter, now)) return message;
    if (const auto message = queue.TakePosted(filter, false)) return message;
    // Windows that are invalid again after they were painted have the lowest priority.
    if (const auto message = system->FindPaint(system->screen, filter)) return message;
    queue.behindSince.reset();
    return std::nullopt;
}

}  // namespace

LRESULT SendMessageA(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    CLockedWindow target(window);
    if (!target) return 0;
    std::unique_lock<std::mutex>& lock = target.system.GetLock();
    CMessageQueue& queue = target.system->GetQueue();
    if (target->queue == &queue) {
        const WNDPROC procedure = target->procedure;
        lock.unlock();
        return procedure(window, message, wParam, lParam);
    }
    const auto sent =
        std::make_shared<CSentMessage>(MSG{window, message, wParam, lParam}, queue.wake);
    target->queue->sent.push_back(sent);
    target->queue->wake.notify_all();
    while (!sent->answered) {
        // The other thread may send a message back before it answers.
        if (!AnswerSent(target.system)) queue.wake.wait(lock);
    }
    return sent->result;
}

BOOL PostMessageA(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    return Post({window, message, wParam, lParam}, &CMessageQueue::posted);
}

void Platform::PostFromUser(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    Post({window, message, wParam, lParam}, &CMessageQueue::fromUser);
}

void PostQuitMessage(int exitCode) { CLockedSystem()->GetQueue().exitCode = exitCode; }

BOOL PeekMessageA(MSG* message, HWND window, UINT first, UINT last, UINT remove) {
    CLockedSystem system;
    const auto taken = TakeMessage(system, {window, first, last, (remove & PM_REMOVE) != 0});
    if (!taken) return FALSE;
    system->GetQueue().lastTaken = std::chrono::steady_clock::now();
    *message = *taken;
    return TRUE;
}

void WaitMessage() {
    CLockedSystem system;
    CMessageQueue& queue = system->GetQueue();
    if (system->HasMessage()) return;
    LONGLONG ticks = system->GetNextTick() - GetTicks();
    if (const std::function<void()> handler = system->modalIdleHandler) {
        system.GetLock().unlock();
        handler();
        system.GetLock().lock();
        if (system->HasMessage()) return;
        // The handler may be waiting for another thread, so call it again soon.
        ticks = kTicksPerMs;
    }
    using Ticks = std::chrono::duration<LONGLONG, std::ratio<1, 1000 * kTicksPerMs>>;
    queue.wake.wait_for(system.GetLock(), Ticks(ticks));
}

BOOL TranslateMessage(const MSG* message) {
    if (message->message != WM_KEYDOWN) return FALSE;
    DWORD text = GetKeyText(*message);
    for (; text; text >>= 8) {
        PostFromUser(message->hwnd, WM_CHAR, text & 0xFF, LOWORD(message->lParam));
    }
    return TRUE;
}

LRESULT DispatchMessageA(const MSG* message) {
    return SendMessageA(message->hwnd, message->message, message->wParam, message->lParam);
}

BOOL SetTimer(HWND window, WPARAM id, UINT periodMs) {
    const CLockedWindow owner(window);
    if (!owner) return FALSE;
    const LONGLONG period = std::max(periodMs, kMinPeriodMs) * kTicksPerMs;
    std::vector<CTimer>& timers = owner->queue->timers;
    std::erase_if(timers,
                  [=](const CTimer& timer) { return timer.window == window && timer.id == id; });
    timers.push_back({window, id, period, GetTicks() + period});
    owner->queue->wake.notify_all();
    return TRUE;
}

BOOL KillTimer(HWND window, WPARAM id) {
    const CLockedWindow owner(window);
    return owner && std::erase_if(owner->queue->timers, [=](const CTimer& timer) {
               return timer.window == window && timer.id == id;
           });
}
