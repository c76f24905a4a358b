#pragma once

#include <functional>

namespace Orvel::DataModel {

/// When something that follows other values acts on their changes: at once, as a rule.
///
/// Values that contradict each other, or depend on each other by many ways, would change along each
/// way, and there can be more of them than anybody waits for. So who has acted often in one event
/// waits until the others are done, then acts once on what is there. Where that does not end
/// either, it stays.
class CReactionLimiter {
public:
    CReactionLimiter() = default;
    ~CReactionLimiter();
    CReactionLimiter(const CReactionLimiter&) = delete;
    CReactionLimiter& operator=(const CReactionLimiter&) = delete;

    /// Acts now or later, which may destroy this. The last of several that wait counts.
    void Run(const std::function<void()>& act);

private:
    struct CEvent;

    void Run(CEvent& event, const std::function<void()>& act);
    void Act(const std::function<void()>& act);

    static thread_local CEvent* current_;  // null when nothing acts

    unsigned event_ = 0;
    int count_ = 0;  // in that event
    std::function<void()> waiting_;
};

}  // namespace Orvel::DataModel
