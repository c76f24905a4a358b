#pragma once

#include "core/EventProvider.h"
#include "serialization/incremental/HistoryManager.h"

#include <limits>
#include <list>
#include <memory>

namespace Orvel::Serialization {

class CIncrementalMemDataObject;
class ISerializable;

/// Stores the states of one object. Each state shares its unchanged values with the state before
/// it. It has no lock: use it only on the thread that owns the object.
class CIncrementalHistoryManager : public virtual IHistoryManager {
public:
    explicit CIncrementalHistoryManager(ISerializable* target);
    ~CIncrementalHistoryManager() override;

    /// Sets the maximum number of states, which is unlimited by default. It takes effect when a
    /// state is saved, which deletes at most one old state.
    void SetMaximumCount(unsigned count) { maximumCount_ = count; }

    bool CanRedo() const override;
    bool CanUndo() const override;
    void Redo() override;
    void Undo() override;
    /// Does nothing if the object has not changed since the current state.
    void SaveState() override;
    void RestoreState() override;
    void Clear() override;

    Core::IEventProvider& GetCanRedoChangedEventProvider() override { return canRedoChanged_; }
    Core::IEventProvider& GetCanUndoChangedEventProvider() override { return canUndoChanged_; }
    /// Fires after each new state.
    virtual Core::IEventProvider& GetHistoryChangedEventProvider() { return historyChanged_; }

private:
    using CStates = std::list<std::unique_ptr<CIncrementalMemDataObject>>;

    void MoveTo(CStates::iterator state);

    CStates states_;             // oldest first
    CStates::iterator current_;  // the end only if there are no states
    ISerializable* target_;
    Core::CEventProvider canUndoChanged_;
    Core::CEventProvider canRedoChanged_;
    Core::CEventProvider historyChanged_;
    unsigned maximumCount_ = std::numeric_limits<unsigned>::max();
};

}  // namespace Orvel::Serialization
