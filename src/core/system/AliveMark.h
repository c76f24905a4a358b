#pragma once

#include <memory>

namespace Orvel::System {

/// A member or base by which others learn that the object is gone: commands that were posted for
/// it, and its own operations when whom they call may destroy it.
///
/// The object must be destroyed on the thread that runs the commands.
class CAliveMark {
public:
    CAliveMark() = default;
    CAliveMark(const CAliveMark&) = delete;
    CAliveMark& operator=(const CAliveMark&) = delete;

    /// Expires with the object. Any thread may call this.
    std::weak_ptr<void> Watch() const { return mark_; }

    /// Takes the steps in turn, until one has destroyed the object.
    template <class... TStep>
    void WhileAlive(TStep... steps) const {
        const std::weak_ptr<void> alive = Watch();
        (void)((steps(), !alive.expired()) && ...);
    }

private:
    std::shared_ptr<void> mark_ = std::make_shared<char>();
};

}  // namespace Orvel::System
