#pragma once

#include "core/EventProvider.h"
#include "serialization/incremental/HistoryManager.h"

#include <limits>
#include <list>
#include <memory>

namespace Orvel::Serialization {

class CIncrementalMemDataObject;
class ISerializable;

/// Keeps the states of one object, each written against the one before it. It has no lock: it is
/// used on the thread that owns the object.
class CIncrementalHistoryManager : public virtual IHistoryManager {
public:
    explicit CIncrementalHistoryManager(ISerializable* target);
    ~CIncrementalHistoryManager() override;

    /// Unlimited at first. It takes effect with the next state, which drops one at most.
    void SetMaximumCount(unsigned count) { maximumCount_ = count; }

    bool CanRedo() const override;
    bool CanUndo() const override;
    void Redo() override;
    void Undo() override;
    /// Does nothing when the object is as it was in the current state.
    void SaveState() override;
    void RestoreState() override;
    void Clear() override;

    Core::IEventProvider& GetCanRedoChangedEventProvider() override { return canRedoChanged_; }
    Core::IEventProvider& GetCanUndoChangedEventProvider() override { return canUndoChanged_; }
    /// Fires with each new state.
    virtual Core::IEventProvider& GetHistoryChangedEventProvider() { return historyChanged_; }

private:
    using CStates = std::list<std::unique_ptr<CIncrementalMemDataObject>>;

    void MoveTo(CStates::iterator state);

    CStates states_;             // oldest first
    CStates::iterator current_;  // the end only while there is none
    ISerializable* target_;
    Core::CEventProvider canUndoChanged_;
    Core::CEventProvider canRedoChanged_;
    Core::CEventProvider historyChanged_;
    unsigned maximumCount_ = std::numeric_limits<unsigned>::max();
};

}  // namespace Orvel::Serialization
