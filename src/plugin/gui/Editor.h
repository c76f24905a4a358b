#pragma once

#include "core/CharString.h"
#include "core/Value.h"

namespace Orvel::DataModel::Objects {
class IConstAction;
}

namespace Orvel::SkinEngine {
class CGUISkinWindow;
}

namespace Orvel::Audio::Plugin {

class IConstMIDICCMessage;
class IPluginGUIConnections;

/// Which skin the editor uses.
struct CSkinChoice {
    bool useGlobal = true;  // false: the preset has its own skin
    Core::CCharString path;
};

/// The functions of the editor that its menus, dialogs and commands need. Call them on the editor's
/// thread.
class IEditor {
public:
    virtual ~IEditor() = default;

    virtual const IPluginGUIConnections& GetConnections() const = 0;
    /// The parent of menus and dialogs. It has no native window while the editor is closed.
    virtual SkinEngine::CGUISkinWindow& GetSkinWindow() = 0;

    /// The last MIDI message, for use on the editor's thread. Null without a MIDI controller.
    virtual IConstMIDICCMessage* GetLastMessage() = 0;
    /// Ends "MIDI Learn", so that no controller changes the preset's MIDI settings any more.
    virtual void StopMIDILearning() = 0;

    /// Both are null without an undo history.
    virtual DataModel::Objects::IConstAction* GetUndoAction() = 0;
    virtual DataModel::Objects::IConstAction* GetRedoAction() = 0;
    /// Whether the preset has changed since it was loaded or saved.
    virtual Core::TIValue<bool>& GetPresetModified() = 0;
    /// Call this before a change that will become an undo step: see `IHistoryThread`.
    virtual void UpdateHistoryState() = 0;
    /// Saves an undo step when the current call is over.
    virtual void PostHistoryState() = 0;

    virtual CSkinChoice GetSkinChoice() const = 0;
    /// Stores the choice. If the path is new and the editor is open, loads the skin first, and
    /// returns true if that succeeded. If it fails and the user selects no other file, the editor
    /// keeps its previous skin and choice.
    virtual bool SetSkinChoice(const CSkinChoice& choice) = 0;
    /// Lets the user choose a skin for the preset.
    virtual void ChoosePresetSkin() = 0;
    /// Replaces the preset's own skin by the global one.
    virtual void UseGlobalSkin() = 0;
};

}  // namespace Orvel::Audio::Plugin
