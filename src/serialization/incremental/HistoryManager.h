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
    /// Writes the object's present data over the current state, without adding one. Before a
    /// change, it keeps what others have changed meanwhile out of the next state.
    virtual void RestoreState() = 0;
    virtual void Clear() = 0;
    virtual Core::IEventProvider& GetCanRedoChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetCanUndoChangedEventProvider() = 0;
};

}  // namespace Orvel::Serialization
