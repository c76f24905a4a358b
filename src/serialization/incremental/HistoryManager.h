#pragma once

namespace Orvel::Core {
class IEventProvider;
}

namespace Orvel::Serialization {

/// The undo and redo history of one object.
class IHistoryManager {
public:
    virtual ~IHistoryManager() = default;

    virtual bool CanRedo() const = 0;
    virtual bool CanUndo() const = 0;
    virtual void Redo() = 0;
    virtual void Undo() = 0;
    virtual void SaveState() = 0;
    /// Replaces the current state with the object's present data, without adding a state unless
    /// there is none. Call this before a change, so that earlier changes, which were not saved, do
    /// not become part of the next undo step.
    virtual void RestoreState() = 0;
    virtual void Clear() = 0;
    virtual Core::IEventProvider& GetCanRedoChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetCanUndoChangedEventProvider() = 0;
};

}  // namespace Orvel::Serialization
