/*
 * Runs two loops against one plugin at once: a second thread saves, loads and records its state
 * while the main thread opens, shows and closes the editor, whose skin shows values of the same
 * plugin. The skin must be set before the first opening. The second thread is joined before the
 * last messages are handled and the editor is closed.
 */
#include "dsp/analyser/StereoSpectrel.h"
#include "plugin/gui/AudioPluginSkinGUI.h"
#include "serialization/MemDataObject.h"
#include "tests/gui/TestWidgets.h"
#include "tests/plugin/PluginDriver.h"

#include <atomic>
#include <thread>

using namespace Orvel;
using namespace Orvel::Audio;

// Hosts save and load on any thread, even while the user opens or closes the editor.
TEST(EditorThreads, HostSavesAndLoadsWhileItIsOpen) {
    Plugin::CPluginDriver plugin(std::make_unique<PluginsFilters::CStereoSpectrel>(),
                                 std::make_unique<Plugin::CAudioPluginSkinGUI>());
    Plugin::IPluginGUI& editor = *plugin.internals.GetGUI();
    const std::string skin = plugin.GetFolder().Write("skin.xml", R"(<SKIN width="10" height="10">
        <MODEL><PARAM id="p" persistent="true"/></MODEL>
        <PARAM_TEXT param_id="p"/><PARAM_TEXT param_id="current_preset.modified"/>
        <PARAM_TEXT param_id="dsp.input2"/></SKIN>)");
    plugin.internals.GetGUIConnections().GetDefaultSettings()->SetSkinFile(skin.c_str());
    const CHostWindow host;

    std::atomic<bool> isDone = false;
    std::thread other([&] {
        for (int i = 0; i < 50; ++i) {
            Serialization::CMemDataObject state;
            EXPECT_TRUE(plugin.internals.Serialize(state));
            plugin.internals.DeSerialize(state);
            plugin.internals.SaveHistoryState();
        }
        isDone = true;
    });
    // Runs at least 20 times, even if the other thread finishes first.
    for (int i = 0; !isDone || i < 20; ++i) {
        EXPECT_TRUE(editor.Open(host.GetHandle(), nullptr));
        editor.Show(true);
        HandleMessages();
        // Closing only on even passes makes every second later Open() meet an editor that is
        // already open.
        if (i % 2 == 0) editor.Close();
    }
    other.join();
    HandleMessages();
    editor.Close();
}
