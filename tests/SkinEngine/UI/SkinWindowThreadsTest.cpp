/*
 * Lets a second thread save the window's state and execute its flag and deferred commands, while
 * the test's own thread keeps changing a persistent string, opens and closes captures and handles
 * messages. A listener counts the state changes. The count is checked after both loops have ended
 * and the remaining messages are handled.
 */
#include "SkinEngine/UI/GUISkinWindow.h"
#include "serialization/MemDataObject.h"
#include "tests/TemporaryFolder.h"
#include "tests/gui/TestWidgets.h"

#include <atomic>
#include <thread>

using namespace Orvel;
using namespace Orvel::SkinEngine;

// The model's timers have their own thread, and hosts may save on any thread.
TEST(SkinWindowThreads, SavesWhileTheModelChanges) {
    const CTemporaryFolder folder;
    const CHostWindow host;
    CGUISkinWindow window;
    ASSERT_TRUE(window.Open(
        host.GetWidget(),
        folder
            .Write("skin.xml", R"(<SKIN refresh_priority="high"><STRING id="s" persistent="true"/>
                <PARAM id="p" persistent="true" max="100"/></SKIN>)")
            .c_str()));
    CSkinModel& model = window.GetSkinUI().GetSkinModel();
    auto& string = *model.GetObjectsDictionary().FindTypedObject<DataModel::ICaptureString>("s");

    int changes = 0;
    struct CCounter {
        void Count() { ++changes; }
        int& changes;
    } counter{changes};
    const Core::TListener<CCounter> changed(window.GetStateChangedEventProvider(), &counter,
                                            &CCounter::Count);
    std::atomic<bool> isDone = false;
    std::thread other([&] {
        for (int i = 0; i < 50; ++i) {
            Serialization::CMemDataObject state;
            EXPECT_TRUE(window.Serialize(state));
            window.GetFlagCommand().Execute();
            window.GetDeferredCommand().Execute();
        }
        isDone = true;
    });
    // Goes on until the other thread is done, so that the saves meet a changing model, and for at
    // least 50 rounds, so that a fast second thread can't cut the number of changes short.
    for (int i = 0; !isDone || i < 50; ++i) {
        string.SetValue(std::to_string(i).c_str());
        window.GetSkinUI().BeginCapture();
        window.GetSkinUI().EndCapture();
        HandleMessages();
    }
    other.join();
    // The other thread's last pass may have left messages behind, so they are handled before the
    // count is read.
    HandleMessages();
    EXPECT_GE(changes, 100);
    window.Destroy();
}
