/*
 * Tests the objects that a plug-in publishes to the model of its skin. The fixture joins an echo
 * filter, run by `CPluginDriver`, to a model driven by manual timers. `Publish` records the names
 * that a skin uses and creates the matching objects. Values written to them go to the plug-in at
 * once, while changes in the plug-in show up in the model when the timers tick. The four listeners
 * append their names to `notified`, so a test sees which were called and in which order.
 */
#include "plugin/PluginSkin.h"

#include "SkinEngine/SkinModel.h"
#include "core/FunctionCommand.h"
#include "core/NamedAttributes.h"
#include "math/Constants.h"
#include "tests/core/system/ManualTimers.h"
#include "tests/plugin/EchoFilter.h"
#include "tests/plugin/PluginDriver.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace Orvel;
using namespace Orvel::Audio::Plugin;
using namespace Orvel::DataModel;

namespace {

/// A plug-in with one value of each kind, and a model that uses its objects.
struct PluginSkin : testing::Test {
    // The object must exist with this interface, so a test has to publish its name first.
    template <class I>
    I& Find(const std::string& name) {
        I* const found = model.GetObjectsDictionary().FindTypedObject<I>(name.c_str());
        EXPECT_TRUE(found) << name;
        return *found;
    }
    std::string GetNames() {
        std::string text;
        for (const std::string& name : model.GetObjectsDictionary().GetNames()) text += name + " ";
        return text;
    }
    void Publish(std::initializer_list<const char*> used) {
        // Names are recorded before publishing, since the exposure decides which objects are
        // created. "*" stands for all names.
        for (const char* const name : used) model.GetExposure().Record(name);
        PublishPluginModel(connections, model, &model.GetExposure(), listeners);
    }

    CPluginDriver plugin{std::make_unique<CEchoFilter>()};
    const IPluginGUIConnections& connections = plugin.internals.GetGUIConnections();
    std::string notified;
    Core::CFunctionCommand value{[&] { notified += "value "; }};
    Core::CFunctionCommand state{[&] { notified += "state "; }};
    Core::CFunctionCommand input{[&] { notified += "input "; }};
    Core::CFunctionCommand output{[&] { notified += "output "; }};
    // Holds pointers to the four commands above, in the order value, state, input, output.
    const CPluginModelListeners listeners{&value, &state, &input, &output};
    CManualTimers timers;
    // Declared last and so destroyed first, while the plug-in, the listeners and the timers that
    // it uses still exist.
    SkinEngine::CSkinModel model{&timers, nullptr, nullptr};
};

}  // namespace

TEST_F(PluginSkin, GetsOnlyTheObjectsThatItUses) {
    Publish({"dsp.input1", "dsp.output0.paused", "midi.input1.cc"});
    // `midi.last_message` is there as well, although it was not recorded.
    EXPECT_EQ(GetNames(), "dsp.input1 dsp.output0.paused midi.input1.cc midi.last_message ");
}

TEST_F(PluginSkin, GetsAllObjectsWithoutAListOfUsedNames) {
    PublishPluginModel(connections, model, nullptr);
    std::string names;
    for (const std::string& name : model.GetObjectsDictionary().GetNames()) {
        // Leaves out the names that end in "info" or ".default", so the expected list does not
        // need them.
        if (!name.ends_with("info") && !name.ends_with(".default")) names += name + "\n";
    }
    // Built in the alphabetical order in which the model lists its names, because both lists are
    // compared as one text.
    std::string expected;
    for (const char* const name :
         {"dsp.input0", "dsp.input1", "dsp.input_curve0", "dsp.input_string0", "dsp.input_surface0",
          "dsp.output0", "dsp.output_curve0", "dsp.output_string0", "dsp.output_surface0"}) {
        expected += std::string(name) + "\n" + name + ".paused\n";
    }
    for (const char* const name : {"midi.input0", "midi.input1"}) {
        for (const char* const key : {".cc", ".channel", ".enabled", ".max", ".min"}) {
            expected += std::string(name) + key + "\n";
        }
    }
    expected += "midi.last_message\nmidi.last_message.cc\nmidi.last_message.channel\n";
    for (const char* const key : {".cc", ".channel", ".enabled", ".max", ".min"}) {
        expected += std::string("midi.output0") + key + "\n";
    }
    EXPECT_EQ(names, expected);
}

TEST_F(PluginSkin, ChangesThePlugin) {
    // Has to come before `Publish`, so that the objects are made for a two-state parameter and for
    // one called "Gain".
    plugin.inputs.GetStorage()[0].GetInfo().SetType(Objects::kTwoState);
    plugin.inputs.GetStorage()[1].GetInfo().SetName("Gain");
    Publish({"*"});
    const auto write = [&](const char* name, double value) {
        notified.clear();
        Find<ICaptureParam>(name).SetValue(value);
        return notified;
    };
    // A continuous input also changes the state, which is what a preset would store. The two-state
    // input below reports only a value.
    EXPECT_EQ(write("dsp.input1", 4.0), "value state ");
    EXPECT_EQ(plugin.inputs.GetAt(1).GetValue(), 4.0);
    EXPECT_EQ(write("dsp.input0", 1.0), "value ");  // a button

    IMIDICCSetting& setting = connections.GetMIDIController()->GetInputCCSettings().GetAt(1);
    // Channels are whole numbers, so 7.9 is cut to 7 rather than rounded to 8.
    EXPECT_EQ(write("midi.input1.channel", 7.9), "value state input ");
    EXPECT_EQ(setting.GetChannel(), 7);
    write("midi.input1.enabled", 1.0);
    EXPECT_TRUE(setting.IsMIDIEnabled());
    write("midi.input1.min", 2.5);
    EXPECT_EQ(setting.GetMin(), 2.5);
    EXPECT_EQ(write("midi.output0.cc", 9.0), "value state output ");

    // The listener `input` is only notified of changes by the model itself, not of those by a
    // program or the global settings.
    notified.clear();
    setting.SetChannel(3);
    // The setting was changed without the model, so the model learns of it only now.
    timers.Tick();
    EXPECT_NE(notified, "");
    EXPECT_EQ(notified.find("input"), notified.npos) << notified;
    const auto describe = [&](const char* name) {
        const Objects::IConstParamInfo& info = Find<IConstCaptureParam>(name).GetInfo();
        std::ostringstream text;
        text << info.GetName() << " " << info.GetType() << " " << info.GetMin() << ".."
             << info.GetMax() << " " << info.GetDefault();
        return text.str();
    };
    // Names combine the parameter's name with that of the property. A setting's channel may be 0,
    // while that of a received message starts at 1. The maximum takes over the parameter's own
    // range of 0 to 10 and its default of 1.
    EXPECT_EQ(describe("midi.input1.channel"), "Gain Channel 1 0..16 0");
    EXPECT_EQ(describe("midi.input1.cc"), "Gain CC 1 0..127 65");
    EXPECT_EQ(describe("midi.input1.max"), "Gain max 2 0..10 1");
    EXPECT_EQ(describe("midi.last_message.channel"), "Channel 1 1..16 1");
    // Without a parameter that could give it a name, the object shows its own.
    EXPECT_EQ(describe("dsp.output0.paused"), "dsp.output0.paused 0 0..1 0");
}

TEST_F(PluginSkin, UpdatesItsValuesUnlessTheyArePaused) {
    Publish({"dsp.output_curve0", "dsp.output_curve0.paused", "midi.last_message.cc"});
    const auto change = [&](double value) {
        // The new input curve makes the plug-in call `SyncWhenIdle` of the driver, which sends it
        // through the filter and collects the output. The tick then brings it into the model, so
        // no audio block is needed.
        connections.GetInputCurves()->GetAt(0).SetValue(Math::CConstantFunction(value));
        timers.Tick();
        return Find<IConstCaptureCurve>("dsp.output_curve0").GetValue().GetValue(0.0);
    };
    auto& paused = Find<ICaptureParam>("dsp.output_curve0.paused");
    EXPECT_EQ(change(3.0), 3.0);
    // The switch knows only 0 and 1, and 0.5 already turns it on.
    paused.SetValue(0.5);
    EXPECT_EQ(paused.GetValue(), 1.0);
    // The plug-in has moved on to 4, but the paused object still shows 3.
    EXPECT_EQ(change(4.0), 3.0);
    paused.SetValue(0.0);
    EXPECT_EQ(change(5.0), 5.0);

    auto& number = Find<IConstCaptureParam>("midi.last_message.cc");
    number.GetValueChangedEventProvider().AddListener(value);
    dynamic_cast<IMIDICCMessage&>(connections.GetMIDIController()->GetLastCCMessage())
        .SetNumber(74);
    // The message has changed, but its object in the model waits for the timer before it notifies.
    EXPECT_EQ(notified, "");
    timers.Tick();
    EXPECT_EQ(notified, "value ");
    EXPECT_EQ(number.GetValue(), 74.0);
}

TEST_F(PluginSkin, HasVariablesForTheNumbersOfParametersAndChannels) {
    Containers::CNamedAttributes variables;
    DefinePluginSkinVariables(connections, variables);
    std::string text;
    for (const char* const name : {"NAME", "AUDIO_INPUTS_COUNT", "AUDIO_OUTPUTS_COUNT",
                                   "INPUT_PARAMS_COUNT", "OUTPUT_PARAMS_COUNT"}) {
        const char* const found = variables.GetValue((std::string("PLUGIN_") + name).c_str());
        text += std::string(found ? found : "none") + " ";
    }
    // The name comes from the base class of the echo filter. The plug-in has two input parameters
    // although the filter defines one, hence `dsp.input0` and `dsp.input1` in the tests above.
    EXPECT_EQ(text, "Doubling 1 1 2 1 ");
}
