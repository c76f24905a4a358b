#pragma once

#include "core/Command.h"
#include "core/Ownership.h"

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

    /// Expires with the object.
    std::weak_ptr<void> Watch() const { return mark_; }

    /// Takes the steps in turn, until one has destroyed the object.
    template <class... TStep>
    void WhileAlive(TStep... steps) const {
        const std::weak_ptr<void> alive = Watch();
        (void)((steps(), !alive.expired()) && ...);
    }

    /// A new command, to be posted, that runs the given one while the mark
    /// lives. An owned command is deleted with it in any case. Any thread may call this.
    std::unique_ptr<Core::ICommand> Guard(Core::ICommand* command,
                                          Core::EOwnership ownership) const {
        return std::make_unique<CGuardedCommand>(mark_, command, ownership);
    }

private:
    class CGuardedCommand : public virtual Core::ICommand {
    public:
        CGuardedCommand(std::weak_ptr<void> mark, Core::ICommand* command,
                        Core::EOwnership ownership)
            : mark_(std::move(mark)), command_(command, ownership) {}

        void Execute() override {
            if (!mark_.expired()) command_->Execute();
        }

    private:
        std::weak_ptr<void> mark_;
        Core::TOwnership<Core::ICommand> command_;
    };

    std::shared_ptr<void> mark_ = std::make_shared<char>();
};

}  // namespace Orvel::System
