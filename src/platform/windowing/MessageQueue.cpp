/*
 * Stores what one thread has yet to handle and hands it out one message at a time. New input wakes
 * the thread, and the Take methods look for a message that passes the filter, which also decides
 * whether it is removed. The queue's methods take no lock, so the caller must hold it.
 */
#include "platform/windowing/MessageQueue.h"

#include "platform/Counter.h"

#include <algorithm>
#include <utility>

namespace Platform {

namespace {

std::optional<MSG> Take(std::deque<MSG>& messages, const CMessageFilter& filter) {
    const auto found = std::ranges::find_if(messages, [&filter](const MSG& message) {
        return filter.Takes(message.hwnd, message.message);
    });
    if (found == messages.end()) return std::nullopt;
    const MSG message = *found;
    if (filter.removes) messages.erase(found);
    return message;
}

}  // namespace

LONGLONG GetTicks() {
    LONGLONG ticks;
    QueryPerformanceCounter(&ticks);
    return ticks;
}

void CSentMessage::Answer(LRESULT answer) {
    result = answer;
    answered = true;
    // The sender waits in a loop that tests `answered`, so it also copes with being woken for
    // other reasons.
    sender.notify_all();
}

void CMessageQueue::AddInput(const CInputEvent& event) {
    const auto isMove = [](const CInputEvent& other) { return other.kind == EInput::kMove; };
    // Only neighbours merge: move, move, press, move becomes move, press, move, so the press keeps
    // its place.
    if (isMove(event) && !input.empty() && isMove(input.back())) input.pop_back();
    input.push_back(event);
    wake.notify_all();
}

void CMessageQueue::AddAction(std::function<void()> action) {
    AddInput({.kind = EInput::kAction, .action = std::move(action)});
}

std::optional<MSG> CMessageQueue::TakePosted(const CMessageFilter& filter, bool isLate) {
    if (const auto message = Take(fromUser, filter)) return message;
    if (!isLate) {
        if (const auto message = Take(posted, filter)) return message;
    }
    // WM_QUIT belongs to no window, so a filter for one window leaves the exit code in place.
    if (!exitCode || !filter.Takes(nullptr, WM_QUIT)) return std::nullopt;
    const MSG message{nullptr, WM_QUIT, static_cast<WPARAM>(*exitCode), 0};
    if (filter.removes) exitCode.reset();
    return message;
}

std::optional<MSG> CMessageQueue::TakeTimer(const CMessageFilter& filter, LONGLONG now) {
    CTimer* next = nullptr;
    for (CTimer& timer : timers) {
        const bool isDue = timer.due <= now && filter.Takes(timer.window, WM_TIMER);
        if (isDue && (!next || timer.due < next->due)) next = &timer;
    }
    if (!next) return std::nullopt;
    if (filter.removes) {
        // Skip the ticks that were missed.
        next->due += next->period;
        // With a period of 100, a timer due at 1000 and taken at 1050 is next due at 1100, but
        // taken at 1350 it is due at 1450.
        if (next->due <= now) next->due = now + next->period;
    }
    return MSG{next->window, WM_TIMER, next->id, 0};
}

void CMessageQueue::Forget(HWND window) {
    std::erase_if(sent, [window](const std::shared_ptr<CSentMessage>& message) {
        if (message->message.hwnd != window) return false;
        // Without an answer, the sending thread would go on waiting for this window.
        message->Answer(0);
        return true;
    });
    for (std::deque<MSG>* const messages : {&posted, &fromUser}) {
        std::erase_if(*messages, [window](const MSG& message) { return message.hwnd == window; });
    }
    std::erase_if(timers, [window](const CTimer& timer) { return timer.window == window; });
}

}  // namespace Platform
