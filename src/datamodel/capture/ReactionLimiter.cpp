#include "datamodel/capture/ReactionLimiter.h"

#include "core/Change.h"

#include <list>
#include <utility>

namespace Orvel::DataModel {

/// All reactions on this thread to one change. The outermost `Run` has this object on its stack:
/// the destructor of a `thread_local` object would keep the module loaded until the thread ends.
struct CReactionLimiter::CEvent {
    unsigned number;
    std::list<CReactionLimiter*> waiting;
};

thread_local CReactionLimiter::CEvent* CReactionLimiter::current_ = nullptr;

CReactionLimiter::~CReactionLimiter() {
    if (waiting_) std::erase(current_->waiting, this);
}

void CReactionLimiter::Run(const std::function<void()>& act) {
    if (current_) return Run(*current_, act);
    thread_local unsigned lastNumber = 0;
    CEvent event{++lastNumber, {}};
    current_ = &event;
    Run(event, act);
    while (!event.waiting.empty()) {
        CReactionLimiter* const next = event.waiting.front();
        event.waiting.pop_front();
        next->Act(std::exchange(next->waiting_, nullptr));
    }
    current_ = nullptr;
}

void CReactionLimiter::Run(CEvent& event, const std::function<void()>& act) {
    constexpr int kAtOnce = 100;
    constexpr int kMax = 2 * kAtOnce;
    if (Core::Change(event_, event.number)) count_ = 0;
    if (count_ < kAtOnce) {
        Act(act);
    } else if (count_ < kMax) {
        if (!waiting_) event.waiting.push_back(this);
        waiting_ = act;
    }
}

void CReactionLimiter::Act(const std::function<void()>& act) {
    ++count_;
    act();
}

}  // namespace Orvel::DataModel
