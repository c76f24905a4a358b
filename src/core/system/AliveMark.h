#pragma once

#include <memory>

namespace Orvel::System {

/// A member or base class that shows whether the object still exists. It is used by commands that
/// were posted for the object, and by member functions that call code which may destroy it.
///
/// The object must be destroyed on the thread that runs the commands.
class CAliveMark {
public:
    CAliveMark() = default;
    CAliveMark(const CAliveMark&) = delete;
    CAliveMark& operator=(const CAliveMark&) = delete;

    /// The returned pointer expires when the object is destroyed. Any thread may call this.
    std::weak_ptr<void> Watch() const { return mark_; }

    /// Calls the steps in order, and skips the rest if one of them destroys the object.
    template <class... TStep>
    void WhileAlive(TStep... steps) const {
        const std::weak_ptr<void> alive = Watch();
        (void)((steps(), !alive.expired()) && ...);
    }

private:
    std::shared_ptr<void> mark_ = std::make_shared<char>();
};

}  // namespace Orvel::System
