/*
 * Tests MIDI controller settings together with the events and messages that carry controllers.
 * Settings are read from XML records of several versions, written back, and used to map between
 * parameter values and curve positions. The event test sets and reads bytes of events that may be
 * too short for them. In the learner test a message passes through a timer proxy, so it reaches
 * the learner when the manual timer ticks. `Print` puts a whole setting into one text, so a
 * comparison also covers the fields that should have stayed the same.
 */
#include "core/FunctionCommand.h"
#include "datamodel/objects/ParamInfo.h"
#include "plugin/MIDICCMessage.h"
#include "plugin/MIDICCSetting.h"
#include "plugin/MIDIEvent.h"
#include "plugin/MIDILearner.h"
#include "serialization/XmlDataObject.h"
#include "tests/core/system/ManualTimers.h"

#include <gtest/gtest.h>

#include <limits>
#include <string>

using namespace Orvel;
using namespace Orvel::Audio::Plugin;
using namespace Orvel::DataModel::Objects;

namespace {

/// All values of a setting, as one text.
std::string Print(const IMIDICCSetting& setting) {
    // A flag that is off leaves no word behind, so "3 7 midi curve 4" means that automation is
    // off. The limits are cut to whole numbers.
    return std::to_string(setting.GetChannel()) + " " + std::to_string(setting.GetNumber()) +
           (setting.IsMIDIEnabled() ? " midi" : "") +
           (setting.IsAutomationEnabled() ? " automation" : "") + " curve " +
           std::to_string(setting.GetCurve()) + " type " + std::to_string(setting.GetType()) + " " +
           std::to_string(static_cast<int>(setting.GetMin())) + ".." +
           std::to_string(static_cast<int>(setting.GetMax()));
}

}  // namespace

TEST(MIDICCSetting, ReadsRecordsOfEveryVersion) {
    struct CCase {
        const char* record;
        // The expected result of `DeSerialize`. It is false if the record lacks values, but those
        // that it has are applied all the same.
        bool complete;
        const char* values;
    };
    // The version decides what a record means. Version 3 has separate switches for MIDI and
    // automation, while the older `enabled` switches MIDI and leaves automation on. The type
    // 'Note' is read as 2 in version 3, but as 0 in version 1.
    const CCase cases[] = {
        {"<S channel='3' version='3' number='7' midiEnabled='1' automationEnabled='0' "
         "curve='Square Root' min='-5' max='5' type='Note'/>",
         true, "3 7 midi curve 4 type 2 -5..5"},
        {"<S channel='3' version='2' number='7' enabled='1' curve='Exp3' min='1' max='2' "
         "type='NoteOnOff'/>",
         true, "3 7 midi automation curve 12 type 1 1..2"},
        {"<S channel='3' version='1' number='7' enabled='1' curve='Log3' min='1' max='2' "
         "type='Note'/>",
         true, "3 7 midi automation curve 0 type 0 1..2"},
        {"<S number='7' enabled='1' curve='linear' max='9'/>", false,
         "1 7 midi automation curve 6 type 0 0..9"},
        {"<S version='3' type='cc'/>", false, "1 0 automation curve 6 type 0 0..0"},
    };
    for (const CCase& test : cases) {
        CInputMIDICCSetting setting;
        // Values set before reading show what a missing attribute does: the channel stays 1, but
        // the curve does not stay and becomes 6.
        setting.SetChannel(1);
        setting.SetCurve(kExpCurve);
        Serialization::CXmlDataObject document("");
        ASSERT_TRUE(document.LoadFromText(test.record, std::string(test.record).size()));
        EXPECT_EQ(setting.DeSerialize(document), test.complete) << test.record;
        EXPECT_EQ(Print(setting), test.values) << test.record;
    }
}

TEST(MIDICCSetting, CanBeSavedAndLoadedAndNotifiesOnlyOfChanges) {
    CMIDICCSetting setting;
    int changes = 0;
    Core::CFunctionCommand count([&] { ++changes; });
    setting.GetChangedEventProvider().AddListener(count);
    setting.SetChannel(16);
    setting.SetChannel(16);
    setting.SetMin(-3.0);
    setting.SetMin(std::numeric_limits<double>::quiet_NaN());
    setting.SetCurve(kExp1Curve);
    // The three changes are the first channel, the minimum of -3 and the curve. The repeated
    // channel and the NaN do not notify.
    EXPECT_EQ(changes, 3);

    Serialization::CXmlDataObject document("Setting");
    EXPECT_TRUE(setting.Serialize(document));
    // Reading back its own record changes nothing, so the count stays at 3.
    EXPECT_TRUE(setting.DeSerialize(document));
    EXPECT_EQ(changes, 3);
    CMIDICCSetting copy(true);
    EXPECT_TRUE(copy.DeSerialize(document));
    EXPECT_TRUE(copy == setting);

    // Curve 13 has no name that could be written, so saving fails instead of storing a record that
    // cannot be read.
    setting.SetCurve(static_cast<EParamValueCurve>(13));
    EXPECT_FALSE(setting.Serialize(document));
}

TEST(MIDICCSetting, ConvertsValuesToPositionsAndBack) {
    CParamInfo info;
    info.SetType(2);
    info.SetMin(0.0);
    info.SetMax(5000.0);
    CMIDICCSetting setting;
    setting.SetMin(100.0);
    setting.SetMax(4100.0);
    setting.SetCurve(kSquareCurve);
    // The square curve gives 100 + (4100 - 100) * 0.5² = 1100. The way back is the root of 1000 /
    // 4000, which is 0.5 again.
    EXPECT_NEAR(MapCurvePositionToValue(setting, info, 0.5), 1100.0, 1e-9);
    EXPECT_NEAR(MapValueToCurvePosition(setting, info, 1100.0), 0.5, 1e-9);
    // 5000 is valid for the parameter but above the setting's maximum of 4100, so the position is
    // limited to 1.
    EXPECT_EQ(MapValueToCurvePosition(setting, info, 5000.0), 1.0);

    setting.SetMin(4100.0);  // a reversed range
    setting.SetMax(100.0);
    EXPECT_EQ(MapCurvePositionToValue(setting, info, 0.0), 4100.0);
    // In the reversed range position 0 belongs to 4100, so a value beyond that end is limited to 0
    // rather than 1.
    EXPECT_EQ(MapValueToCurvePosition(setting, info, 5000.0), 0.0);

    setting.SetMax(4100.0);  // an empty range
    EXPECT_EQ(MapCurvePositionToValue(setting, info, 0.7), 4100.0);
}

TEST(MIDIEvent, IgnoresMissingBytes) {
    Audio::MIDI::CMIDIEvent event;
    // An event has a status byte and two data bytes. Setters must not write beyond the current
    // size, and getters return -1 for a byte that does not exist.
    for (int size = 0; size <= 3; ++size) {
        event.SetSize(size);
        if (size > 0) event.GetData()[0] = 0x12;
        SetControlChangeStatus(event);
        // Values are cut to the bits they have in a MIDI message: 25 keeps four bits and becomes
        // 9, 0xFF keeps seven and becomes 127, and 0x85 becomes 5.
        SetEventChannel(event, 25);
        SetEventData1(event, 0xFF);
        SetEventData2(event, 0x85);
        EXPECT_EQ(GetEventType(event),
                  size > 0 ? Audio::MIDI::kControlChange : Audio::MIDI::kOtherEvent);
        EXPECT_EQ(GetEventChannel(event), size > 0 ? 9 : -1);
        EXPECT_EQ(GetEventData1(event), size > 1 ? 127 : -1);
        EXPECT_EQ(GetEventData2(event), size > 2 ? 5 : -1);
    }
}

TEST(MIDILearner, LearnsEachControllerThatMovesWhileEnabled) {
    CMIDICCMessage received;
    CManualTimers timers;
    CConstMIDICCMessageTimerProxy shown(received, timers);
    CInputMIDICCSetting setting;
    auto learner = std::make_unique<CMIDILearner>(shown, setting);
    const auto receive = [&](int channel, int number) {
        CMIDICCMessage message;
        message.Store(channel, number, 64);
        received.Assign(message, true);
        timers.Tick();
        return Print(setting);
    };
    EXPECT_EQ(receive(3, 74), "0 0 automation curve 6 type 0 0..0");
    learner->SetEnabled(true);
    EXPECT_EQ(receive(3, 74), "3 74 automation curve 6 type 0 0..0");
    // The same controller is learned again although its message is identical to the one before, so
    // each arrival counts and not just a difference.
    setting.SetNumber(1);
    EXPECT_EQ(receive(3, 74), "3 74 automation curve 6 type 0 0..0");
    // MIDI reserves the controller numbers from 120 on for channel mode messages. They do not come
    // from a knob and must not be learned.
    constexpr int kAllNotesOff = 123;
    EXPECT_EQ(receive(1, kAllNotesOff), "3 74 automation curve 6 type 0 0..0");
    // Destroying the learner ends learning, even though it was still enabled, and leaves the
    // setting as it is.
    learner.reset();
    EXPECT_EQ(receive(4, 7), "3 74 automation curve 6 type 0 0..0");
}
