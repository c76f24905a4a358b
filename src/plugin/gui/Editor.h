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

/// Where the skin of the editor comes from.
struct CSkinChoice {
    bool useGlobal = true;  // the one of the global settings, else one of the preset's own
    Core::CCharString path;
};

/// What the menus, dialogs and commands of the editor need of it. All on its own thread.
class IEditor {
public:
    virtual ~IEditor() = default;

    virtual const IPluginGUIConnections& GetConnections() const = 0;
    /// The owner of menus and dialogs. It has no window while the editor is closed.
    virtual SkinEngine::CGUISkinWindow& GetSkinWindow() = 0;

    /// What came in by MIDI, for the editor's thread. Null without a controller.
    virtual IConstMIDICCMessage* GetLastMessage() = 0;

    /// Both are null without an undo history.
    virtual DataModel::Objects::IConstAction* GetUndoAction() = 0;
    virtual DataModel::Objects::IConstAction* GetRedoAction() = 0;
    /// Whether the program has changed since it was loaded or saved.
    virtual Core::TIValue<bool>& GetPresetModified() = 0;
    /// Comes before a change that is to be an undo step, see `IHistoryThread`.
    virtual void UpdateHistoryState() = 0;
    /// Takes an undo step as soon as the present call is over.
    virtual void PostHistoryState() = 0;

    virtual CSkinChoice GetSkinChoice() const = 0;
    /// Loads the skin when its path is a new one and the editor is open. True when it did.
    virtual bool SetSkinChoice(const CSkinChoice& choice) = 0;
    /// Lets the user choose a skin for the preset.
    virtual void ChoosePresetSkin() = 0;
    /// Gives the preset's own skin up.
    virtual void UseGlobalSkin() = 0;
};

}  // namespace Orvel::Audio::Plugin
