/*
 * Tests actions that forward to another object's methods, either directly or through a queue. The
 * editor keeps its enabled state in a CEnable, and the wrappers receive pointers to its methods
 * for running, reading, listening and setting. The postbox only stores commands, so a test decides
 * with RunNext when a posted call runs. Reading a CListenerCount also resets it, so an expectation
 * covers just the changes since the previous read.
 */
#include "datamodel/objects/ActionWrapper.h"

#include "core/system/InvocationQueue.h"
#include "tests/datamodel/objects/ListenerCount.h"

#include <gtest/gtest.h>

#include <optional>

using namespace Orvel;
using namespace Orvel::DataModel::Objects;

namespace {

class CEditor {
public:
    void Undo() { ++undone; }
    bool CanUndo() const { return enable.IsEnabled(); }
    void AllowUndo(bool allow) { enable.SetEnabled(allow); }
    Core::IEventProvider& GetCanUndoChangedEventProvider() {
        return enable.GetEnableChangedEventProvider();
    }

    int undone = 0;
    Core::CEnable enable;
};

class CPostbox : public System::IThreadInvoker {
public:
    bool InvokeSync(Core::ICommand*, Core::EOwnership) override { return false; }
    bool InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) override {
        queue.Add(command, ownership);
        return true;
    }

    System::CInvocationQueue queue;
};

}  // namespace

TEST(ActionWrapper, NotifiesOncePerChange) {
    CEditor editor;
    TActionWrapper<CEditor> alone(&editor, &CEditor::Undo);
    // Without a provider from the editor, the wrapper must still notify its own listeners when
    // SetEnabled changes the state.
    TActionWrapper<CEditor> deaf(&editor, &CEditor::Undo, &CEditor::CanUndo, nullptr,
                                 &CEditor::AllowUndo);
    TActionWrapper<CEditor> whole(&editor, &CEditor::Undo, &CEditor::CanUndo,
                                  &CEditor::GetCanUndoChangedEventProvider, &CEditor::AllowUndo);
    for (IAction* action : {static_cast<IAction*>(&alone), static_cast<IAction*>(&deaf),
                            static_cast<IAction*>(&whole)}) {
        editor.AllowUndo(true);
        EXPECT_TRUE(action->IsEnabled());
        CListenerCount changes(action->GetEnableChangedEventProvider());
        action->SetEnabled(false);
        action->SetEnabled(false);
        EXPECT_FALSE(action->IsEnabled());
        EXPECT_EQ(changes(), 1);
        // The first wrapper got no setter, so disabling it leaves CanUndo true; the other two pass
        // the change on to the editor.
        EXPECT_EQ(editor.CanUndo(), action == &alone);
        action->Execute();
    }
    EXPECT_EQ(editor.undone, 3) << "it runs while it is disabled";

    editor.AllowUndo(true);
    CListenerCount changes(whole.GetEnableChangedEventProvider());
    EXPECT_TRUE(whole.IsEnabled());
    whole.SetEnabled(true);
    EXPECT_EQ(changes(), 0);
}

TEST(ActionWrapper, PostsItsCallToAnotherThread) {
    CEditor editor;
    CPostbox postbox;
    std::optional<TConstAsyncActionWrapper<CEditor>> undo(std::in_place, &postbox, &editor,
                                                          &CEditor::Undo, &CEditor::CanUndo,
                                                          &CEditor::GetCanUndoChangedEventProvider);
    {
        // The counter's destructor unregisters it, so this block must end before undo is reset
        // below.
        CListenerCount changes(undo->GetEnableChangedEventProvider());
        editor.AllowUndo(false);
        EXPECT_FALSE(undo->IsEnabled());
        EXPECT_EQ(changes(), 1);
    }
    undo->Execute();
    EXPECT_EQ(editor.undone, 0);
    EXPECT_TRUE(postbox.queue.RunNext());
    EXPECT_EQ(editor.undone, 1);

    undo->Execute();
    undo.reset();
    // Enabling the editor after the reset would reach the destroyed wrapper if that were still
    // registered as a listener.
    editor.AllowUndo(true);
    // The command is still in the queue, so RunNext returns true, but it no longer calls Undo.
    EXPECT_TRUE(postbox.queue.RunNext());
    EXPECT_EQ(editor.undone, 1) << "a call that is under way dies with its action";
    EXPECT_TRUE((TConstAsyncActionWrapper<CEditor>(&postbox, &editor, &CEditor::Undo).IsEnabled()));
}
