/*
 * Limits how many actions one object runs within one outermost change on a thread, so that objects
 * that keep triggering each other come to rest. `Take` runs the first 100 at once. Of the next 100
 * it keeps just the latest, until the outermost call drains the queue, and it drops the rest.
 */
#include "datamodel/capture/Turns.h"

#include "core/Change.h"

#include <deque>

namespace Orvel::DataModel {

/// What one change leads to on this thread.
struct CTurns::CEvent {
    unsigned number = 0;
    int depth = 0;
    std::deque<CTurns*> waiting;
};

CTurns::CEvent& CTurns::GetEvent() {
    thread_local CEvent event;
    return event;
}

CTurns::~CTurns() {
    if (waiting_) std::erase(GetEvent().waiting, this);
}

void CTurns::Take(std::function<void()> act) {
    constexpr int kAtOnce = 100;
    constexpr int kMost = 2 * kAtOnce;
    CEvent& event = GetEvent();
    if (event.depth == 0) ++event.number;
    if (Core::Change(event_, event.number)) count_ = 0;
    if (count_ < kAtOnce) {
        Act(act);
    } else if (count_ < kMost) {
        if (!waiting_) event.waiting.push_back(this);
        waiting_ = std::move(act);
    }
    while (event.depth == 0 && !event.waiting.empty()) {
        CTurns* const next = event.waiting.front();
        event.waiting.pop_front();
        next->Act(std::exchange(next->waiting_, nullptr));
    }
}

void CTurns::Act(const std::function<void()>& act) {
    CEvent& event = GetEvent();
    ++count_;
    ++event.depth;
    // `act` may destroy this object, so nothing after it touches a member.
    act();
    --event.depth;
}

}  // namespace Orvel::DataModel
