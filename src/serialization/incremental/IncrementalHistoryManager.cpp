/*
 * Keeps a list of saved states and an iterator to the one that matches the target. Saving
 * serializes the target into a new state behind the current one, and undo and redo load a
 * neighbouring state back into the target. Each operation notes beforehand whether undo and redo
 * were possible, and notifies listeners of a change only after the list and the iterator are up to
 * date.
 */
#include "serialization/incremental/IncrementalHistoryManager.h"

#include "serialization/Serializable.h"
#include "serialization/incremental/IncrementalMemDataObject.h"

#include <iterator>

namespace Orvel::Serialization {

// The target may be null; saving, undo and redo then do nothing.
CIncrementalHistoryManager::CIncrementalHistoryManager(ISerializable* target)
    : current_(states_.end()), target_(target) {}

// `Clear` can still notify listeners here, while the object is being destroyed.
CIncrementalHistoryManager::~CIncrementalHistoryManager() { CIncrementalHistoryManager::Clear(); }

bool CIncrementalHistoryManager::CanRedo() const {
    return current_ != states_.end() && std::next(current_) != states_.end();
}

// With no states, `current_` is the end, which equals the beginning, so this returns false.
bool CIncrementalHistoryManager::CanUndo() const { return current_ != states_.begin(); }

void CIncrementalHistoryManager::Redo() {
    if (!CanRedo() || !target_) return;
    const bool couldUndo = CanUndo();
    MoveTo(std::next(current_));
    if (!CanRedo()) canRedoChanged_.Notify();
    if (!couldUndo) canUndoChanged_.Notify();
}

void CIncrementalHistoryManager::Undo() {
    if (!CanUndo() || !target_) return;
    const bool couldRedo = CanRedo();
    MoveTo(std::prev(current_));
    if (!CanUndo()) canUndoChanged_.Notify();
    if (!couldRedo) canRedoChanged_.Notify();
}

void CIncrementalHistoryManager::MoveTo(CStates::iterator state) {
    RestoreState();  // so that moving back restores the object as it is now
    // Set before loading, so that anything the target calls meanwhile sees the new position.
    current_ = state;
    // A copy, which shares the values: the target's listeners may delete the state meanwhile.
    const CIncrementalMemDataObject values(**state);
    target_->DeSerialize(values);
}

void CIncrementalHistoryManager::SaveState() {
    if (!target_) return;
    // Compares with the current state, which after an undo is not the last one.
    auto state = std::make_unique<CIncrementalMemDataObject>(
        current_ == states_.end() ? nullptr : current_->get());
    target_->Serialize(*state);
    // Returning here also keeps the redo states, so saving an unchanged object after an undo loses
    // nothing. A first state is never identical.
    if (state->IsIdentical()) return;

    const bool couldUndo = CanUndo();
    const bool couldRedo = CanRedo();
    // With the states A, B and C and the current state A, saving D leaves A and D.
    if (couldRedo) states_.erase(std::next(current_), states_.end());
    current_ = states_.insert(states_.end(), std::move(state));
    if (states_.size() > maximumCount_) {
        // Happens only if the maximum is 0: the new state is deleted at once, and `current_`
        // becomes the end again.
        if (current_ == states_.begin()) ++current_;
        states_.pop_front();
        // The new first state still points to the one just deleted, and a later `RestoreState`
        // would compare with it.
        if (!states_.empty()) states_.front()->DetachPrevious();
    }
    historyChanged_.Notify();
    if (!couldUndo && CanUndo()) canUndoChanged_.Notify();
    if (couldRedo) canRedoChanged_.Notify();
}

void CIncrementalHistoryManager::RestoreState() {
    if (!target_) return;
    if (current_ == states_.end()) return SaveState();
    (*current_)->Clear();
    (*current_)->ResetIdentical();
    // Compares with the state before this one, so equal values are shared again. Later states hold
    // their own references and do not change.
    target_->Serialize(**current_);
}

void CIncrementalHistoryManager::Clear() {
    const bool couldUndo = CanUndo();
    const bool couldRedo = CanRedo();
    states_.clear();
    current_ = states_.end();
    if (couldRedo) canRedoChanged_.Notify();
    if (couldUndo) canUndoChanged_.Notify();
}

}  // namespace Orvel::Serialization
