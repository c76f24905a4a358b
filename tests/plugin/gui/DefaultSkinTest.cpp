/*
 * Opens the plug-in's skins, about box and presets from the data folder and checks them through
 * simulated mouse input, pixels on the screen and saved states. Most tests call OpenEditor first,
 * which fills the window's model before the skin is opened. Play then sends tones through the
 * plug-in while the clock advances, and the tests compare what the screen or the model shows. No
 * complete editor takes part, so the context menu is replaced by a command that counts its calls.
 */
#include "SkinEngine/UI/GUISkinWindow.h"
#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureParam.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/objects/Action.h"
#include "dsp/analyser/StereoSpectrel.h"
#include "plugin/PluginSkin.h"
#include "serialization/XmlDataObject.h"
#include "tests/SpectrumPicture.h"
#include "tests/gui/TestWidgets.h"
#include "tests/plugin/PluginDriver.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <numbers>

using namespace Orvel;
using namespace Orvel::Audio;
using namespace Orvel::DataModel::Objects;

namespace {

// Makes a Windows path from DATA_FOLDER. If that were "/data", the name "Skins/default.xml" would
// give "C:\data\Skins\default.xml". The directory loops below use DATA_FOLDER directly, since
// std::filesystem needs the native path.
std::string GetDataFile(const std::string& name) {
    std::string path = std::string("C:") + DATA_FOLDER + "/" + name;
    std::ranges::replace(path, '/', '\\');
    return path;
}

/// Opens the skins that come with the plug-in, and adds the actions and the preset's name, which
/// the editor usually adds.
class DefaultSkinTest : public CDesktopTest {
protected:
    DefaultSkinTest() {
        // The host window starts at the origin and has the same size as the screen, so positions
        // in a skin also serve for the mouse and for reading pixels.
        Platform::SetScreenSize(kSkinWidth, kSkinHeight);
        window_.SetContextCommand(&openMenu_);
    }

    // The action is created with a null pointer, since the tests need the skin to find the name
    // rather than a command to run.
    void AddAction(const std::string& name) {
        GetModel().AddAction(name.c_str(), new CAction(nullptr, Core::kOwned), Core::kOwned);
    }
    SkinEngine::ISkinModel& GetModel() { return window_.GetSkinUI().GetSkinModel(); }
    bool Open(const std::string& path) { return window_.Open(host_.GetWidget(), path.c_str()); }
    // Destroys the previous skin first, so a loop can call this once per skin. Returns false if
    // the skin cannot be parsed or opened.
    bool OpenEditor(const std::string& skin = "default.xml") {
        window_.Destroy();
        const std::string path = GetDataFile("Skins/" + skin);
        const auto* const used = window_.PreParseSkin(path.c_str());
        if (!used) return false;
        // The model has to be filled between parsing and opening: `used` comes from the first pass
        // over the skin, and the names must exist when Open looks for them.
        Plugin::PublishPluginModel(plugin_.internals.GetGUIConnections(), GetModel(), used);
        for (const char* const name : {"PreviousPreset", "NextPreset", "OpenPresetsMenu", "Undo",
                                       "Redo", "DisplayAbout", "OpenMenu"}) {
            AddAction(name);
        }
        // Starts at 1, so input 0 gets no action. The names run from
        // "Show_dsp.input1_ControlSetup" up to the last input.
        for (int i = 1; i < plugin_.inputs.GetCount(); ++i) {
            AddAction("Show_dsp.input" + std::to_string(i) + "_ControlSetup");
        }
        constexpr unsigned kAll = 7;
        GetModel().AddString("current_preset.name", &presetName_, kAll, Core::kBorrowed);
        // The model takes over this new parameter, unlike the name above, which stays a member of
        // the test.
        GetModel().AddParam("current_preset.modified", new CCaptureParam, kAll, Core::kOwned);
        return Open(path);
    }

    /// Plays a tone in each channel for a second.
    void Play(double left = 1000) {
        constexpr double kSampleRate = 44100;
        plugin_.Start(kSampleRate);
        // 100 blocks of 441 frames make 44100 frames, and 441 frames last 10 ms, so the clock
        // keeps pace with the sound. The tones used here, 200, 1000, 3000 and 10000 Hz, complete
        // whole cycles in a block (1000 Hz makes 10), so they have no jumps even if `frame`
        // restarts with each block.
        for (int i = 0; i < 100; ++i) {
            plugin_.Process(441, [&](int channel, int frame) {
                const double frequency = channel == 0 ? left : 3000;
                return static_cast<float>(
                    std::sin(2 * std::numbers::pi * frequency * frame / kSampleRate));
            });
            Step(10);
        }
    }

    // Draws the screen into a canvas of its own and returns the pixels row by row, without the
    // right and bottom edges. A result is a snapshot, and two of them can be compared if they come
    // from the same area.
    static std::vector<COLORREF> ReadScreen(const RECT& area) {
        const CCanvas screen(kSkinWidth, kSkinHeight);
        Platform::DrawScreen(screen.GetDC());
        std::vector<COLORREF> pixels;
        for (int y = area.top; y < area.bottom; ++y) {
            for (int x = area.left; x < area.right; ++x) {
                pixels.push_back(GetPixel(screen.GetDC(), x, y));
            }
        }
        return pixels;
    }

    CCaptureString presetName_;
    int menus_ = 0;  // how often a skin opened the menu
    Core::CFunctionCommand openMenu_{[this] { ++menus_; }};
    Plugin::CPluginDriver plugin_{std::make_unique<PluginsFilters::CStereoSpectrel>()};
    const CHostWindow host_{{0, 0, kSkinWidth, kSkinHeight}};
    // Declared last, so it is destroyed first, while the name, the menu command and the plug-in
    // that it uses still exist.
    SkinEngine::CGUISkinWindow window_;
};

TEST_F(DefaultSkinTest, ShowsEachCurveInItsColour) {
    ASSERT_TRUE(OpenEditor());
    Play();
    const CCanvas screen(kSkinWidth, kSkinHeight);
    // Redraws the canvas at each call, so a search after a click sees the new picture. The result
    // is a column, or -1 if the colour is not found.
    const auto findPeak = [&screen](COLORREF color) {
        Platform::DrawScreen(screen.GetDC());
        return FindPeak(color, [&screen](int x, int y) { return GetPixel(screen.GetDC(), x, y); });
    };
    EXPECT_NEAR(findPeak(kLeftColor), GetColumn(1000), 3);
    EXPECT_NEAR(findPeak(kRightColor), GetColumn(3000), 3);

    Click(80, 69);  // "Left"
    // Gives the skin time to redraw before the curve is searched again.
    Step(100);
    EXPECT_EQ(findPeak(kLeftColor), -1);
}

TEST_F(DefaultSkinTest, ShowsTheLevelUnderTheMouseWithAllCurvesHidden) {
    ASSERT_TRUE(OpenEditor());
    // Each click hides one curve, so the level must come from the analysis and not from a visible
    // curve.
    for (const int x : {80, 150, 230, 330}) Click(x, 69);
    plugin_.inputs.GetAt(1).SetValue(10);  // makes the tone's peak narrower than a pixel
    // The right channel keeps its 3000 Hz tone, so a high level at this column can only come from
    // the left one.
    constexpr double kTone = 10000;
    Play(kTone);
    const auto* const level =
        GetModel().GetObjectsDictionary().FindTypedObject<DataModel::IConstCaptureParam>("level");
    ASSERT_TRUE(level);
    const int column = static_cast<int>(GetColumn(kTone));
    // GetColumn may give a fraction, which the cast cuts off. A peak at 412.6 would lie between
    // columns 412 and 413, so both must show the level.
    for (const int shown : {column, column + 1}) {
        MoveTo(shown, 200);
        EXPECT_GT(level->GetValue(), -20) << "only the left channel has this tone";
    }
}

TEST_F(DefaultSkinTest, TheNumberUnderAKnobTurnsLikeTheKnob) {
    ASSERT_TRUE(OpenEditor());
    // Moves the pointer to a height in the knob's column, turns the wheel and returns the
    // parameter after 100 ms. The value stays changed for the next call.
    const auto turn = [this](int y, int steps) {
        MoveTo(214, y);
        Platform::TurnWheel(steps * WHEEL_DELTA);
        Step(100);
        return plugin_.inputs.GetAt(2).GetValue();
    };
    // The number lies below the knob, at 486 instead of 455. Five notches up on the number and
    // five down on the knob must cancel out, which brings the value back to 100 except for
    // rounding.
    EXPECT_GT(turn(486, 5), 100);
    EXPECT_NEAR(turn(455, -5), 100, 1e-9);
}

TEST_F(DefaultSkinTest, ALongPresetNameStaysInsideItsButton) {
    ASSERT_TRUE(OpenEditor());
    Step(100);
    // The three areas touch at x = 368 and x = 562, so a name that leaves its button changes a
    // pixel in one of the outer two.
    constexpr RECT kBefore{310, 0, 368, 48};
    constexpr RECT kAfter{562, 0, 630, 48};
    constexpr RECT kName{368, 0, 562, 48};
    const auto read = [&] { return std::pair(ReadScreen(kBefore), ReadScreen(kAfter)); };
    const auto before = read();
    const std::vector<COLORREF> noName = ReadScreen(kName);
    presetName_.SetValue(std::string(40, 'M').c_str());
    Step(100);
    // Proves that the name was drawn. Without this, the next check would also pass if nothing had
    // appeared.
    EXPECT_TRUE(ReadScreen(kName) != noName);
    EXPECT_TRUE(read() == before);
}

TEST_F(DefaultSkinTest, ExamplesShowTheSoundAndOpenTheMenu) {
    constexpr RECT kArea{0, 0, 500, 200};
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator(DATA_FOLDER "/Skins/examples")) {
        const std::string name = file.path().filename();
        ASSERT_TRUE(OpenEditor("examples/" + name)) << name;
        // Two tones at different places in the spectrum: the picture has to change if the skin
        // shows the sound.
        Play(1000);
        const std::vector<COLORREF> before = ReadScreen(kArea);
        Play(200);
        EXPECT_TRUE(ReadScreen(kArea) != before) << name;
        // The corner has to be free in each example, since a right click there must reach the
        // window's context command.
        MoveTo(5, 5);
        Platform::PressButton(MK_RBUTTON);
        Platform::ReleaseButton(MK_RBUTTON);
        HandleMessages();
        // `menus_` keeps counting over the whole loop, so a click that opens the menu twice fails
        // as well as one that does not open it.
        EXPECT_EQ(menus_, ++count) << name << " has no free area for the menu";
    }
    // An empty folder would skip the loop and pass without checking a skin.
    EXPECT_GT(count, 0);
}

TEST_F(DefaultSkinTest, TheAnalyserExampleHidesItsPeaksAndShowsThemAgain) {
    ASSERT_TRUE(OpenEditor("examples/analyser.xml"));
    const auto* const peaks =
        GetModel().GetObjectsDictionary().FindTypedObject<DataModel::ICaptureParam>("peaks");
    ASSERT_TRUE(peaks);
    // The expected values after the first and the second click on the same button.
    for (const int shown : {0, 1}) {
        Click(420, 275);
        EXPECT_EQ(peaks->GetValue(), shown);
    }
}

TEST_F(DefaultSkinTest, HasAnAboutBox) {
    // Each variable gets its own name as its value. The variables and the action are set before
    // the skin is opened.
    for (const char* const name : {"SOFTWARE_NAME", "SOFTWARE_VERSION", "SOFTWARE_COPYRIGHT",
                                   "SOFTWARE_COMMENT", "SKIN_NAME", "SKIN_AUTHOR"}) {
        window_.GetSkinVariables().SetValue(name, name);
    }
    AddAction("CloseWindow");
    EXPECT_TRUE(Open(GetDataFile("About/about.xml")));
    EXPECT_EQ(window_.GetSize(), Core::C2DSize(400, 230));
}

TEST_F(DefaultSkinTest, AllPresetsLoadAndOneRestoresTheDefaults) {
    // Returns the complete state as XML text, so two states can be compared as strings.
    const auto save = [this] {
        Serialization::CXmlDataObject document("Preset");
        Core::CCharString text;
        EXPECT_TRUE(plugin_.internals.Serialize(document) && document.SaveToText(text));
        return std::string(text.GetString());
    };
    const auto load = [this](const std::string& name) {
        return plugin_.internals.GetPresets().ReadPresetFile(
            GetDataFile("Presets/" + name).c_str());
    };
    // Taken before a preset is loaded, so it holds the values that the plug-in starts with.
    const std::string atStart = save();
    for (const auto& file : std::filesystem::directory_iterator(DATA_FOLDER "/Presets")) {
        const std::string name = file.path().filename();
        EXPECT_NE(name, "Default.preset")
            << "the plug-in loads a preset of this name at each start";
        EXPECT_TRUE(load(name));
        std::ifstream stream(file.path());
        const std::string content(std::istreambuf_iterator<char>(stream), {});
        // Finds Windows paths with a drive, such as "C:\Skins", which would not exist on another
        // computer.
        EXPECT_EQ(content.find(":\\"), content.npos) << name << " contains a path";
    }
    // Moves the parameters away from what the last preset left, so the next file has to set them
    // itself.
    for (int i = 0; i < plugin_.inputs.GetCount(); ++i) plugin_.inputs.GetAt(i).SetValue(1);
    EXPECT_TRUE(load("Default Settings.preset"));
    EXPECT_EQ(save(), atStart);
}

}  // namespace
