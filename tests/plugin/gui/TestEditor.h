/*
 * Gives tests an `IEditor` that needs no real plugin and writes a word to `log` for calls that
 * would act on the editor. A test runs the code it checks against this editor and then compares
 * the text from `TakeLog`, so both the calls and their order count. The members are public so that
 * a test can change the state behind the getters.
 */
#pragma once

#include "SkinEngine/UI/GUISkinWindow.h"
#include "core/FunctionCommand.h"
#include "datamodel/objects/Action.h"
#include "plugin/GUIConnections.h"
#include "plugin/MIDICCMessage.h"
#include "plugin/gui/Editor.h"

#include <string>
#include <utility>

namespace Orvel::Audio::Plugin {

/// An editor that logs the calls of its functions. The test opens its skin.
class CTestEditor : public virtual IEditor {
public:
    explicit CTestEditor(const IPluginGUIConnections& source) {
        connections.Assign(&source);
        undoAction.GetInfo().SetName("Undo");
        redo.GetInfo().SetName("Redo");
        redo.SetEnabled(false);
    }

    const IPluginGUIConnections& GetConnections() const override { return connections; }
    SkinEngine::CGUISkinWindow& GetSkinWindow() override { return window; }
    IConstMIDICCMessage* GetLastMessage() override { return &lastMessage; }
    void StopMIDILearning() override {}
    DataModel::Objects::IConstAction* GetUndoAction() override { return undo; }
    DataModel::Objects::IConstAction* GetRedoAction() override { return &redo; }
    Core::TIValue<bool>& GetPresetModified() override { return modified; }
    void UpdateHistoryState() override { log += "before "; }
    void PostHistoryState() override { log += "history "; }
    CSkinChoice GetSkinChoice() const override { return choice; }
    bool SetSkinChoice(const CSkinChoice& newChoice) override {
        // The new choice is stored before the comparison, so it is kept even if the result is
        // false. Only `path` decides: setting the same path twice in a row logs "skin " at most
        // once.
        if (std::exchange(choice, newChoice).path == newChoice.path) return false;
        log += "skin ";
        return true;
    }
    void ChoosePresetSkin() override {
        window.Destroy();
        log += "choose ";
    }
    void UseGlobalSkin() override { log += "global "; }

    // Empties the log as well, so the next check sees only later calls.
    std::string TakeLog() { return std::exchange(log, {}); }

    CGUIConnections connections;
    SkinEngine::CGUISkinWindow window;
    CMIDICCMessage lastMessage;
    Core::CFunctionCommand logUndo{[this] { log += "undo "; }};
    // Borrows `logUndo`, which is declared earlier and so is built before this action and
    // destroyed after it.
    DataModel::Objects::CAction undoAction{&logUndo, Core::kBorrowed};
    DataModel::Objects::CAction* undo = &undoAction;
    DataModel::Objects::CAction redo{nullptr, Core::kOwned};
    Core::TValue<bool> modified;
    CSkinChoice choice;
    std::string log;
};

}  // namespace Orvel::Audio::Plugin
