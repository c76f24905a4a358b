/*
 * Opens small skins in a window the size of the simulated screen and checks what they draw and
 * which objects their model holds. Open() connects the skin to the plugin, and FindPeak() then
 * feeds sound through the plugin and reads the drawn pixels back.
 */
#include "SkinEngine/UI/GUISkinWindow.h"
#include "dsp/analyser/StereoSpectrel.h"
#include "plugin/PluginSkin.h"
#include "tests/gui/TestWidgets.h"
#include "tests/plugin/PluginDriver.h"

#include <numbers>

using namespace Orvel;
using namespace Orvel::Audio;

namespace {

/// Opens skins that show the analyser, like the editor does.
class PluginSkinWindowTest : public CDesktopTest {
protected:
    PluginSkinWindowTest() { Platform::SetScreenSize(401, 200); }

    bool Open(const std::string& skin) {
        const std::string path = plugin_.GetFolder().Write("skin.xml", skin);
        // The names that the skin uses must be known before the model is published, and the model
        // must be filled before the window opens on it.
        const auto* const used = window_.PreParseSkin(path.c_str());
        if (!used) return false;
        Plugin::PublishPluginModel(plugin_.internals.GetGUIConnections(),
                                   window_.GetSkinUI().GetSkinModel(), used);
        return window_.Open(host_.GetWidget(), path.c_str());
    }

    /// Plays a second of sound, and returns the column of the highest lit pixel.
    int FindPeak(double frequency) {
        constexpr double kSampleRate = 44100;
        plugin_.Start(kSampleRate);
        for (int i = 0; i < 100; ++i) {
            plugin_.Process(441, [&](int channel, int frame) {
                // The phase restarts with every block, yet the sine has no jumps: 441 frames hold
                // exactly 10 periods of 1000 Hz or 100 of 10000 Hz.
                const double phase = 2 * std::numbers::pi * frequency * frame / kSampleRate;
                return channel == 0 ? static_cast<float>(std::sin(phase)) : 0.0f;
            });
            Step(10);
        }
        const CCanvas screen(401, 200);
        Platform::DrawScreen(screen.GetDC());
        // Rows are scanned from the top, so the first bright pixel is the peak; -1 means that
        // nothing was drawn.
        for (int y = 0; y < 200; ++y) {
            for (int x = 0; x < 401; ++x) {
                if (GetRValue(GetPixel(screen.GetDC(), x, y)) > 127) return x;
            }
        }
        return -1;
    }

    Plugin::CPluginDriver plugin_{std::make_unique<PluginsFilters::CStereoSpectrel>()};
    const CHostWindow host_{{0, 0, 401, 200}};
    SkinEngine::CGUISkinWindow window_;
};

TEST_F(PluginSkinWindowTest, ShowsTheSpectrum) {
    ASSERT_TRUE(Open(R"(<SKIN width="401" height="200"><CURVE_GRAPH curve_id="dsp.output_curve0"
        x_scale="log" color="#FFFFFF" width="401" height="200"/></SKIN>)"));
    // The columns fit a logarithmic axis from 10 to 22050 Hz over 400 pixels: 400 * 2 / 3.343 =
    // 239, and 400 * 3 / 3.343 = 359.
    EXPECT_NEAR(FindPeak(1000), 239, 3);
    EXPECT_NEAR(FindPeak(10000), 359, 3);
}

TEST_F(PluginSkinWindowTest, ItsModelHasOnlyTheObjectsThatTheSkinUses) {
    ASSERT_TRUE(Open(R"(<SKIN><IMAGE_PARAM_KNOB id="k1" param_id="dsp.input2"/>
        <PARAM_TEXT param_id="k1.mouse_over"/></SKIN>)"));
    // The last two names are present although the skin doesn't mention them.
    EXPECT_EQ(window_.GetSkinUI().GetSkinModel().GetObjectsDictionary().GetNames(),
              (std::vector<std::string>{"dsp.input2", "k1.mouse_over", "midi.last_message",
                                        "model_thread"}));
}

}  // namespace
