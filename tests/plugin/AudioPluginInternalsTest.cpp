/*
 * Runs a plugin's internals as a host would, through a CPluginDriver, with either the spectrum
 * analyser or the small CEchoFilter as the filter. Tests change values through the host's inputs,
 * the GUI connections, MIDI events or a loaded state, and then read back what the rest of the
 * plugin made of them. GetState and SetState carry a program as XML text, which stands for a
 * host's project or an undo step. Order matters within a test, since later expectations build on
 * the values and the preset position that earlier steps left behind.
 */
#include "plugin/AudioPluginInternalsBase.h"

#include "core/FunctionCommand.h"
#include "dsp/analyser/StereoSpectrel.h"
#include "math/Constants.h"
#include "plugin/MIDIEvent.h"
#include "serialization/XmlDataObject.h"
#include "serialization/incremental/HistoryManager.h"
#include "tests/plugin/EchoFilter.h"
#include "tests/plugin/PluginDriver.h"

#include <gtest/gtest.h>

#include <sys/resource.h>

#include <cmath>
#include <csignal>
#include <numbers>
#include <sstream>

using namespace Orvel;
using namespace Orvel::Audio;
using namespace Orvel::Audio::Plugin;

namespace {

// Indices of the analyser's inputs. They are also the numbers in saved states, where kSpeed is the
// attribute p2 and kPeakReset is p5, so the order must match the filter's.
enum { kBypass, kPrecision, kSpeed, kAttack, kRelease, kPeakReset };

std::unique_ptr<DSP::IFilter> MakeAnalyser() {
    return std::make_unique<PluginsFilters::CStereoSpectrel>();
}

std::string GetState(const CAudioPluginInternalsBase& internals) {
    Serialization::CXmlDataObject document("Preset");
    // ASSERT_TRUE returns without a value and compiles only in void functions, so a failure is
    // merely recorded here and the text is returned anyway.
    EXPECT_TRUE(internals.Serialize(document));
    Core::CCharString text;
    EXPECT_TRUE(document.SaveToText(text));
    return text.GetString();
}

void SetState(CAudioPluginInternalsBase& internals, const std::string& state) {
    Serialization::CXmlDataObject document("");
    // On malformed text this leaves only the helper. The calling test goes on with the program it
    // had before.
    ASSERT_TRUE(document.LoadFromText(state.c_str(), state.size())) << state;
    EXPECT_TRUE(internals.DeSerialize(document));
}

}  // namespace

TEST(AudioPluginInternals, OutputCurvesShowTheSpectrum) {
    CPluginDriver plugin(MakeAnalyser());
    plugin.Start(44100.0);
    auto& curves = *plugin.internals.GetGUIConnections().GetOutputCurves();
    int changes = 0;
    Core::CFunctionCommand count([&] { ++changes; });
    curves.GetAt(0).GetValueChangedEventProvider().AddListener(count);
    // 87 blocks of 512 frames are 44544 frames, about one second at 44100 Hz. The 44 updates
    // expected below mean one for every second block, counting the first.
    for (int block = 0; block < 87; ++block) {
        plugin.Process(512, [](int channel, int frame) {
            // The frequency is 46 * 44100 / 2048, so exactly 46 periods fit into 2048 frames. The
            // right channel has half the amplitude of the left, which is 6.02 dB less.
            const double sine = std::sin(2 * std::numbers::pi * 990.52734375 * frame / 44100.0);
            return static_cast<float>(channel == 0 ? sine : sine / 2);
        });
    }
    EXPECT_EQ(plugin.updates, 44);
    EXPECT_GE(changes, 40);
    EXPECT_LE(changes, 42);
    const auto read = [&](int curve, double frequency) {
        // GetValue hands over a copy that the caller must delete.
        const std::unique_ptr<Math::IFunction> copy(curves.GetAt(curve).GetValue());
        return copy->GetValue(frequency);
    };
    // Curve 0 follows the left channel and curve 2 the right one, 6.02 dB lower. Curve 4 lies
    // midway between them in decibels, (-6.02 - 12.05) / 2 = -9.04, and curve 6 equals the louder
    // one.
    EXPECT_NEAR(read(0, 990.53), -6.02, 0.02);
    EXPECT_NEAR(read(2, 990.53), -12.05, 0.02);
    EXPECT_NEAR(read(4, 990.53), -9.04, 0.02);
    EXPECT_NEAR(read(6, 990.53), -6.02, 0.02);
    // These frequencies lie one step of 44100 / 2048 = 21.53 Hz below and above the sine. The
    // level there is half of the peak's, another 6.02 dB down.
    EXPECT_NEAR(read(0, 968.99), -12.04, 0.02);
    EXPECT_NEAR(read(0, 1012.06), -12.04, 0.02);
}

TEST(AudioPluginInternals, SendsInputsToTheFilterAndPublishesItsOutputs) {
    auto owned = std::make_unique<CEchoFilter>();
    // The driver takes over the filter below, so this reference is valid only as long as the
    // driver keeps it.
    CEchoFilter& filter = *owned;
    CPluginDriver plugin(std::move(owned));
    const IPluginGUIConnections& connections = plugin.internals.GetGUIConnections();
    plugin.Start(44100.0);
    const auto getOutputs = [&] {
        std::ostringstream outputs;
        const std::unique_ptr<char[]> text(connections.GetOutputStrings()->GetAt(0).GetValue());
        const std::unique_ptr<Math::IFunction> curve(
            connections.GetOutputCurves()->GetAt(0).GetValue());
        // Joins output parameter 0, output string 0 and output curve 0 at 0.5. The filter echoes
        // its inputs there, so one comparison covers the way in and the way out for all three
        // kinds.
        outputs << filter.GetOutputParamsValues().GetValueAt(0) << " " << text.get() << " "
                << curve->GetValue(0.5);
        return outputs.str();
    };
    EXPECT_EQ(getOutputs(), "1 empty 0");

    // While the host does not stream, the filter gets each change at once.
    plugin.inputs.GetAt(1).SetValue(4.0);
    connections.GetInputStrings()->GetAt(0).SetValue("hello");
    connections.GetInputCurves()->GetAt(0).SetValue(Math::CConstantFunction(3.0));
    EXPECT_EQ(getOutputs(), "4 hello 3");

    plugin.Process(64, [](int, int) { return 0.0f; });
    // The count is taken after a first block, which may still pass something on. The second block
    // brings no new input and must not update the filter again.
    const int updates = filter.updates;
    plugin.Process(64, [](int, int) { return 0.0f; });
    EXPECT_EQ(filter.updates, updates);
}

TEST(AudioPluginInternals, ANewProgramHasAllDefaults) {
    CPluginDriver plugin(MakeAnalyser());
    const int count = plugin.inputs.GetCount();
    std::ostringstream params;
    // The expected parameters are built from the filter's own defaults, so only the format is
    // fixed here: the count first, then p0, p1 and so on in order of index.
    params << "count=\"" << count << '"';
    for (int i = 0; i < count; ++i) {
        params << " p" << i << "=\"" << plugin.inputs.GetAt(i).GetInfo().GetDefault() << '"';
    }
    EXPECT_EQ(GetState(plugin.internals),
              "<?xml version=\"1.0\" encoding=\"utf-8\" ?><Preset version=\"3\" progName=\"Default "
              "Settings\" MIDIInputDefault=\"1\" MIDIOutputDefault=\"1\"><inputParams " +
                  params.str() +
                  " /><inputStrings /><inputCurves /><inputSurfaces /><inputCustomProperties />"
                  "<model /></Preset>");
    plugin.inputs.GetAt(kPeakReset).SetValue(0.1);
    // The digits are those of the double nearest to 0.1. Writing that many lets a saved value be
    // read back without any change.
    EXPECT_NE(GetState(plugin.internals).find("p5=\"0.10000000000000000555\""), std::string::npos);
}

TEST(AudioPluginInternals, MissingPartsOfAStateGetDefaults) {
    CPluginDriver plugin(std::make_unique<CEchoFilter>());
    const IPluginGUIConnections& connections = plugin.internals.GetGUIConnections();
    // Every value that describe prints is moved away from its default first, so the full state
    // below can show that each of them is really restored.
    connections.GetInputStrings()->GetAt(0).SetValue("text");
    connections.GetInputCurves()->GetAt(0).SetValue(Math::CConstantFunction(3.0));
    connections.GetUseDefaultMIDIInput()->SetValue(false);
    plugin.internals.GetMIDIController().GetInputCCSettings().GetAt(1).SetNumber(99);
    plugin.inputs.GetAt(1).SetValue(6.0);
    const std::string full = GetState(plugin.internals);

    const auto describe = [&] {
        const std::unique_ptr<char[]> text(connections.GetInputStrings()->GetAt(0).GetValue());
        const std::unique_ptr<Math::IFunction> curve(
            connections.GetInputCurves()->GetAt(0).GetValue());
        std::ostringstream values;
        values << connections.GetPresetsManager()->GetCurrentPresetName().get() << " "
               << plugin.inputs.GetAt(1).GetValue() << " " << text.get() << " "
               << curve->GetValue(0.5) << " "
               << connections.GetMIDIController()->GetInputCCSettings().GetAt(1).GetNumber();
        return values.str();
    };
    // The cases run in this order on one plugin, and each starts from what the last one left.
    // After the full state, the third case has no strings or curves, so "text" and 3 stay, while
    // the controller number returns to 1 and the empty name is kept. In the fourth, p1 is ignored
    // because the count is missing, and the null curve becomes 0. In the fifth, 'x' is no number,
    // so the parameter gets its default of 1. Strings of a version 2 state are not read, and the
    // last case ends with "empty".
    const std::pair<std::string, const char*> cases[] = {
        {"<P/>", "Default 1 empty 0 1"},
        {full, "Default Settings 6 text 3 99"},
        {"<P version='3' progName=''><inputParams count='9' p1='2'/></P>", " 2 text 3 1"},
        {"<P version='3'><inputParams p1='2'/><inputCurves count='1'><obj0 isNull='1'/>"
         "</inputCurves></P>",
         "Default 1 text 0 1"},
        {"<P version='3'><inputParams count='1' p1='x'/><inputStrings count='1' s0='s'/></P>",
         "Default 1 s 0 1"},
        {"<P version='2'><inputStrings count='1' s0='x'/></P>", "Default 1 empty 0 1"},
    };
    for (const auto& [state, values] : cases) {
        SetState(plugin.internals, state);
        EXPECT_EQ(describe(), values) << state;
    }
}

TEST(AudioPluginInternals, LoadingAProgramKeepsWhatTheHostSetsMeanwhile) {
    CPluginDriver plugin(std::make_unique<CEchoFilter>());
    // Plays the part of host automation that arrives in the middle of loading. The state sets the
    // parameter to 2, and the change of the string then triggers this command, which sets it to 5.
    // Loading must not write its own 2 over that afterwards.
    Core::CFunctionCommand automate([&] { plugin.inputs.GetAt(1).SetValue(5.0); });
    plugin.internals.GetGUIConnections()
        .GetInputStrings()
        ->GetAt(0)
        .GetValueChangedEventProvider()
        .AddListener(automate);
    SetState(plugin.internals,
             "<P version='3'><inputParams count='2' p1='2'/><inputStrings count='1' s0='x'/></P>");
    EXPECT_EQ(plugin.inputs.GetAt(1).GetValue(), 5.0);
}

TEST(AudioPluginInternals, StepsThroughThePresetsOfAllFolders) {
    CPluginDriver plugin(MakeAnalyser());
    const auto write = [&](const char* file, const char* name, int speed) {
        std::filesystem::create_directories(plugin.GetFolder().GetNative(file).parent_path());
        plugin.GetFolder().Write(file, "<Preset version='3' progName='" + std::string(name) +
                                           "'><inputParams count='8' p2='" + std::to_string(speed) +
                                           "'/></Preset>");
    };
    write("user/S/u0.preset", "u0", 30);
    write("user/Default.preset", "Default", 40);
    write("user/Z.PRESET", "Z", 50);
    plugin.GetFolder().Write("user/broken.preset", "<Preset");
    // Both links lead back to the folder that contains them, so a search that followed them would
    // never end. The counts below show that they are not taken for subfolders.
    for (const char* link : {"user/S/all", "user/all"}) {
        std::filesystem::create_directory_symlink(plugin.GetFolder().GetNative("user"),
                                                  plugin.GetFolder().GetNative(link));
    }
    CAudioPluginPresets& presets = plugin.internals.GetPresets();
    presets.RefreshPresets();
    // The three are u0, broken and Default. A file is listed by its extension before it is read,
    // so the broken one counts, while Z.PRESET is left out because of its capital letters.
    EXPECT_EQ(presets.GetUserPresets().GetCount(), 3);
    ASSERT_EQ(presets.GetUserFolder().GetSubFolders().GetCount(), 1);
    EXPECT_STREQ(presets.GetUserFolder().GetSubFolders().GetAt(0).GetName(), "S");

    std::string visited;
    const auto describe = [&] {
        visited += std::string(presets.GetCurrentPresetName().get()) + " " +
                   std::to_string(static_cast<int>(plugin.inputs.GetAt(kSpeed).GetValue())) + ", ";
    };
    const auto visit = [&](bool next) {
        next ? presets.NextPreset() : presets.PreviousPreset();
        plugin.internals.SaveHistoryState();
        describe();
    };
    // Saves the state before the first step, so that the history has something to compare and
    // return to.
    plugin.internals.SaveHistoryState();
    // The order is u0, broken, Default, with subfolders first. Four steps forward reach u0,
    // broken, Default and, after wrapping round, u0 again. The two steps back wrap to Default and
    // then hit the broken file, which shows Default once more.
    for (int i = 0; i < 4; ++i) visit(true);
    visit(false);
    visit(false);
    // A broken preset leaves the program unchanged, and the next step continues after it.
    EXPECT_EQ(visited, "u0 30, u0 30, Default 40, u0 30, Default 40, Default 40, ");

    // The two visits to the broken file changed nothing and so added no history step. The history
    // holds the start, u0, Default, u0, Default, and three undos walk back from the last of these.
    visited.clear();
    for (int i = 0; i < 3; ++i) {
        plugin.internals.GetGUIConnections().GetHistoryManager()->Undo();
        describe();
    }
    EXPECT_EQ(visited, "u0 30, Default 40, u0 30, ");
}

TEST(AudioPluginInternals, TheNextPresetDependsOnTheProgramsName) {
    CPluginDriver plugin(MakeAnalyser());
    const CTemporaryFolder& folder = plugin.GetFolder();
    const auto write = [&](const char* file, const char* name) {
        folder.Write(file, "<Preset version='3' progName='" + std::string(name) + "'/>");
    };
    write("user/b.preset", "b");
    write("user/b copy.preset", "b");
    write("user/c.preset", "c");
    write("user/d.preset", "d");
    std::filesystem::create_directory(folder.GetNative("user/more"));
    write("user/more/d.preset", "d");
    CAudioPluginPresets& presets = plugin.internals.GetPresets();
    presets.RefreshPresets();
    const auto getNext = [&] {
        EXPECT_TRUE(presets.NextPreset());
        return std::string(presets.GetCurrentPresetName().get());
    };
    std::string visited;
    // Six steps go through five files and wrap round to more/d. Two files share the name b, so the
    // position has to be remembered too: a search by name alone could find the same b again and
    // never get to c.
    for (int i = 0; i < 6; ++i) visited += getNext();
    EXPECT_EQ(visited, "dbbcdd");

    // The position was at a preset named d. The loaded name c differs from that, so the position
    // moves to c and the next preset is d.
    SetState(plugin.internals, "<P progName='c'/>");  // the host opens a project
    const std::string before = GetState(plugin.internals);
    EXPECT_EQ(getNext(), "d");
    // Writing a file makes it the current preset. It is sorted in before the b files, so the next
    // step leads to b.
    EXPECT_TRUE(presets.WritePresetFile(folder.GetPath("user/a.preset").c_str()));
    EXPECT_EQ(getNext(), "b");
    SetState(plugin.internals, before);  // undo
    EXPECT_EQ(getNext(), "d");
    // No preset has this name, so the position stays at d and the step back leads to c.
    SetState(plugin.internals, "<P progName='nobody'/>");
    EXPECT_TRUE(presets.PreviousPreset());
    EXPECT_STREQ(presets.GetCurrentPresetName().get(), "c");

    // If the current preset is deleted, the next one is the preset that followed it.
    EXPECT_TRUE(presets.PreviousPreset());
    folder.Remove("user/b copy.preset");
    presets.RefreshPresets();
    EXPECT_EQ(getNext(), "c");
}

TEST(AudioPluginInternals, BuiltInPresetsReplaceFactoryFiles) {
    CPluginDriver plugin(std::make_unique<CEchoFilter>());
    CAudioPluginPresets& presets = plugin.internals.GetPresets();
    // A built-in preset has to set bypass back to 0, which would go unnoticed if it were 0
    // already.
    plugin.inputs.GetAt(kBypass).SetValue(1.0);
    presets.NextPreset();
    EXPECT_STREQ(presets.GetCurrentPresetName().get(), "Seven");
    EXPECT_EQ(plugin.inputs.GetAt(1).GetValue(), 7.0);
    EXPECT_EQ(plugin.inputs.GetAt(kBypass).GetValue(), 0.0);
    presets.NextPreset();
    EXPECT_STREQ(presets.GetCurrentPresetName().get(), "Anything");
    EXPECT_NE(plugin.inputs.GetAt(1).GetValue(), 7.0);

    EXPECT_TRUE(presets.SaveDefaultPreset());
    EXPECT_STREQ(presets.GetCurrentPresetName().get(), "Default");
    // Moves the program away from the default just saved, so that the reset has something to undo.
    // Once the saved default is removed, the same reset gives the filter's own default of 1.
    plugin.inputs.GetAt(1).SetValue(2.0);
    presets.ResetToDefaultSettings();
    EXPECT_NE(plugin.inputs.GetAt(1).GetValue(), 2.0);
    presets.ResetDefaultPreset();
    presets.ResetToDefaultSettings();
    EXPECT_EQ(plugin.inputs.GetAt(1).GetValue(), 1.0);
}

TEST(AudioPluginInternals, FailedReadsAndWritesChangeNothing) {
    CPluginDriver plugin(MakeAnalyser());
    const CTemporaryFolder& folder = plugin.GetFolder();
    CAudioPluginPresets& presets = plugin.internals.GetPresets();
    plugin.inputs.GetAt(kSpeed).SetValue(150.0);
    const std::string state = GetState(plugin.internals);
    std::string nested;
    // A reader that calls itself for each level could run out of stack at this depth. The file has
    // to be refused with a plain false.
    for (int i = 0; i < 100000; ++i) nested += "<a>";
    for (int i = 0; i < 100000; ++i) nested += "</a>";
    EXPECT_FALSE(presets.ReadPresetFile(folder.Write("deep.preset", nested).c_str()));
    EXPECT_FALSE(presets.ReadPresetFile(folder.GetPath("missing.preset").c_str()));
    EXPECT_EQ(GetState(plugin.internals), state);

    const std::string preset = folder.Write("user/old.preset", "old");
    // A write beyond the file size limit raises SIGXFSZ, which ends the process by default. When
    // it is ignored, the write fails with an error instead, as on a full disk.
    const auto ignored = std::signal(SIGXFSZ, SIG_IGN);
    rlimit normal;
    getrlimit(RLIMIT_FSIZE, &normal);
    // A saved program is longer than 200 bytes, so writing fails partway. The hard limit is kept,
    // because an unprivileged process could not raise it again.
    const rlimit full{200, normal.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    const bool written = presets.WritePresetFile(preset.c_str());
    const bool saved = presets.SaveDefaultPreset();
    // The limit holds for the whole process, so it is lifted before any expectation can write to a
    // log file.
    setrlimit(RLIMIT_FSIZE, &normal);
    std::signal(SIGXFSZ, ignored);
    EXPECT_FALSE(written);
    EXPECT_FALSE(saved);
    EXPECT_EQ(GetState(plugin.internals), state);
    // Only old.preset is listed, so the failed writes left no new preset behind. Its content must
    // also survive, which rules out emptying the file before the new text is complete.
    EXPECT_EQ(presets.GetUserPresets().GetCount(), 1);
    std::string content;
    std::ifstream(folder.GetNative("user/old.preset")) >> content;
    EXPECT_EQ(content, "old");
}

TEST(AudioPluginInternals, ControllersSetTheParametersThatAreBoundToThem) {
    CPluginDriver plugin(MakeAnalyser());
    IMIDICCSetting& release =
        plugin.internals.GetMIDIController().GetInputCCSettings().GetAt(kRelease);
    release.SetMIDIEnabled(true);
    release.SetChannel(10);
    release.SetNumber(74);
    release.SetMin(100.0);
    release.SetMax(4100.0);
    release.SetCurve(DataModel::Objects::kSquareCurve);
    IMIDICCSetting& precision =
        plugin.internals.GetMIDIController().GetInputCCSettings().GetAt(kPrecision);
    precision.SetMIDIEnabled(true);  // on any channel

    const auto receive = [&](int status, int number, int value, int param) {
        MIDI::CMIDIEvent event;
        // The low four bits of the status byte hold the channel counted from 0, so 0xB9 is a
        // controller change on channel 10. Any such message counts as received, even if no
        // parameter is bound to it. Otherwise the message keeps channel 0.
        const unsigned char bytes[] = {static_cast<unsigned char>(status),
                                       static_cast<unsigned char>(number),
                                       static_cast<unsigned char>(value)};
        event.Assign(bytes, 3);
        CMIDICCMessage message;
        const bool received = plugin.internals.ReceiveMIDIInput(event, message);
        EXPECT_EQ(received, (status & 0xF0) == 0xB0);
        EXPECT_EQ(message.GetChannel(), received ? (status & 15) + 1 : 0);
        return plugin.inputs.GetAt(param).GetValue();
    };
    // The square curve is applied before the range: (32 / 127)² * 4000 + 100 = 353.95, and 127
    // gives the maximum of 4100.
    EXPECT_NEAR(receive(0xB9, 74, 0x20, kRelease), 353.9525, 1e-4);
    EXPECT_NEAR(receive(0xB9, 74, 0x40, kRelease), 1115.8100, 1e-4);
    EXPECT_NEAR(receive(0xB9, 74, 0x7F, kRelease), 4100.0, 1e-9);
    // Channel 1 does not match the setting, and 0x99 is a note, so the value stays at 4100 both
    // times.
    EXPECT_NEAR(receive(0xB0, 74, 0x40, kRelease), 4100.0, 1e-9);
    EXPECT_NEAR(receive(0x99, 74, 0x40, kRelease), 4100.0, 1e-9);
    // The parameter takes whole steps. The controller values 7 and 8 lie on either side of the
    // point where 1 becomes 2.
    EXPECT_EQ(receive(0xB5, 1, 7, kPrecision), 1.0);
    EXPECT_EQ(receive(0xB5, 1, 8, kPrecision), 2.0);
    EXPECT_EQ(receive(0xB5, 1, 64, kPrecision), 6.0);
}

TEST(AudioPluginInternals, SendsAnOutputOnlyWhenItsControllerValueChanges) {
    CPluginDriver plugin(std::make_unique<CEchoFilter>());
    IMIDICCSetting& output = plugin.internals.GetMIDIController().GetOutputCCSettings().GetAt(0);
    MIDI::CMIDIEvent event;
    // Makes room for the status byte, the controller number and the value before the event is
    // filled.
    event.SetSize(3);
    EXPECT_FALSE(plugin.internals.SendMIDIOutput(0, event));
    output.SetMIDIEnabled(true);
    output.SetChannel(16);
    plugin.inputs.GetAt(1).SetValue(5.0);
    plugin.Start(44100.0);
    EXPECT_TRUE(plugin.internals.SendMIDIOutput(0, event));
    // Channel 16 is stored as 15, which gives 0xB0 + 15 = 0xBF.
    EXPECT_EQ(event.GetData()[0], 0xBF);
    EXPECT_EQ(GetEventData2(event), 64);
    EXPECT_FALSE(plugin.internals.SendMIDIOutput(0, event));
    // A new start forgets the value sent last, so the same value goes out once more.
    plugin.Start(44100.0);
    EXPECT_TRUE(plugin.internals.SendMIDIOutput(0, event));
}
