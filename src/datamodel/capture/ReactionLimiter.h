#pragma once

#include <functional>

namespace Orvel::DataModel {

/// Decides when something that depends on other values reacts to their changes: at once, as a rule.
///
/// Values that contradict each other, or that are linked by many paths, could go on changing for
/// ever. So an object that has reacted too often to one event waits until the others are done, then
/// reacts once to the latest values. If that does not end either, it stops.
class CReactionLimiter {
public:
    CReactionLimiter() = default;
    ~CReactionLimiter();
    CReactionLimiter(const CReactionLimiter&) = delete;
    CReactionLimiter& operator=(const CReactionLimiter&) = delete;

    /// Calls `act` now, later or never, as described above. `act` may destroy the limiter. If
    /// several calls wait, only the last one runs.
    void Run(const std::function<void()>& act);

private:
    struct CEvent;

    void Run(CEvent& event, const std::function<void()>& act);
    void Act(const std::function<void()>& act);

    static thread_local CEvent* current_;  // null while nothing on this thread reacts

    unsigned event_ = 0;
    int count_ = 0;  // reactions to the event with the number `event_`
    std::function<void()> waiting_;
};

}  // namespace Orvel::DataModel
