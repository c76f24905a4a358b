/*
 * Saves, loads and copies the settings that link a MIDI control to a parameter, and converts
 * between parameter values and control positions. Loading and assigning go through a plain
 * `CValues`, which `Store` then writes to the members without an event, so a caller that must
 * report a change does so itself. The two mapping functions at the end are inverse to each other
 * within the setting's range.
 */
#include "plugin/MIDICCSetting.h"

#include "core/Change.h"
#include "core/TextUtilities.h"
#include "datamodel/objects/ParamInfo.h"
#include "math/Function.h"
#include "math/ResponseCurves.h"
#include "serialization/StreamUtilities.h"

#include <algorithm>
#include <iterator>

namespace Orvel::Audio::Plugin {

using DataModel::Objects::EParamValueCurve;

namespace {

// `DeSerialize` depends on this number: it expects "type" from version 2 on, and separate MIDI and
// automation flags from version 3 on. Raise it when the stored fields change.
constexpr int kVersion = 3;

// The position of a name is the numeric value of the curve, so 6 is written as "Linear". The order
// must match `EParamValueCurve`, and a renamed entry would no longer be found in saved data.
constexpr const char* kCurveNames[] = {"Log3", "Log2",   "Log1", "Log0",   "Square Root",
                                       "Log",  "Linear", "Exp",  "Square", "Exp0",
                                       "Exp1", "Exp2",   "Exp3"};
constexpr const char* kTypeNames[] = {"CC", "NoteOnOff", "Note"};

template <int count>
bool WriteName(Serialization::IWriteDataStream& stream, const char* key, int value,
               const char* const (&names)[count]) {
    // A value without a name is not written and counts as a failure.
    return value >= 0 && value < count && stream.WriteString(key, names[value]);
}

/// Leaves `value` unchanged if the name is missing or unknown.
template <class T, int count>
bool ReadName(const Serialization::IReadDataStream& stream, const char* key, T& value,
              const char* const (&names)[count]) {
    Core::CCharString name;
    if (!ReadText(stream, key, name)) return false;
    const auto* const found = std::ranges::find_if(names, [&](const char* candidate) {
        return CoreUtilities::StringEquals(candidate, name.GetString());
    });
    if (found == std::end(names)) return false;
    // The position in the table is the value: "Square" gives 8.
    value = static_cast<T>(found - names);
    return true;
}

/// The setting's range, converted to positions of the parameter's control. `length` is negative if
/// the range is reversed.
struct CCoveredPositions {
    CCoveredPositions(const IMIDICCSetting& setting,
                      const DataModel::Objects::IParamPositionMapper& mapper)
        : start(mapper.ValueToPosition(setting.GetMin())),
          length(mapper.ValueToPosition(setting.GetMax()) - start) {}

    // Must be declared before `length`, whose initializer uses it. If the minimum lies at 0.8 and
    // the maximum at 0.2, `start` is 0.8 and `length` is -0.6.
    double start;
    double length;
};

}  // namespace

bool CMIDICCSetting::CValues::operator==(const CValues& other) const {
    return channel == other.channel && number == other.number && midiEnabled == other.midiEnabled &&
           automationEnabled == other.automationEnabled && !Core::Differs(min, other.min) &&
           !Core::Differs(max, other.max) && curve == other.curve && type == other.type;
}

void CMIDICCSetting::Store(const CValues& values) {
    channel_ = values.channel;
    number_ = values.number;
    midiEnabled_ = values.midiEnabled;
    automationEnabled_ = values.automationEnabled;
    min_ = values.min;
    max_ = values.max;
    curve_ = values.curve;
    type_ = values.type;
}

CMIDICCSetting& CMIDICCSetting::operator=(const CMIDICCSetting& other) {
    Store(other.GetValues());
    automationDefault_ = other.automationDefault_;
    return *this;
}

// Unlike the assignment operator, this keeps `automationDefault_`.
void CMIDICCSetting::Assign(const IMIDICCSetting& source) {
    Store({.channel = source.GetChannel(),
           .number = source.GetNumber(),
           .midiEnabled = source.IsMIDIEnabled(),
           .automationEnabled = source.IsAutomationEnabled(),
           .min = source.GetMin(),
           .max = source.GetMax(),
           .curve = source.GetCurve(),
           .type = source.GetType()});
}

bool CMIDICCSetting::Serialize(Serialization::IWriteDataStream& stream) const {
    const CValues values = GetValues();
    bool written = stream.WriteInt("channel", values.channel);
    // `&=` does not short-circuit, so the remaining fields are still written after one fails.
    written &= stream.WriteInt("version", kVersion);
    written &= stream.WriteInt("number", values.number);
    written &= stream.WriteBool("midiEnabled", values.midiEnabled);
    written &= stream.WriteBool("automationEnabled", values.automationEnabled);
    written &= WriteName(stream, "curve", values.curve, kCurveNames);
    written &= stream.WriteDouble("min", values.min);
    written &= stream.WriteDouble("max", values.max);
    written &= WriteName(stream, "type", values.type, kTypeNames);
    return written;
}

bool CMIDICCSetting::DeSerialize(const Serialization::IReadDataStream& stream) {
    const CValues old = GetValues();
    // Starts from the old values, so a field that cannot be read keeps its value. The result is
    // then false, but the fields that were read are stored anyway.
    CValues values = old;
    int version = 0;
    bool read = stream.ReadInt("version", version);
    read &= stream.ReadInt("channel", values.channel);
    read &= stream.ReadInt("number", values.number);
    if (version >= 3) {
        read &= stream.ReadBool("midiEnabled", values.midiEnabled);
        read &= stream.ReadBool("automationEnabled", values.automationEnabled);
    } else {
        read &= stream.ReadBool("enabled", values.midiEnabled);
        // Older data has a single flag, which applies to MIDI, so automation gets its default. A
        // missing version reads as 0 and also ends up here.
        values.automationEnabled = automationDefault_;
    }
    // The exception to keeping old values: a missing or unknown curve name gives the linear curve.
    values.curve = DataModel::Objects::kLinearCurve;
    read &= ReadName(stream, "curve", values.curve, kCurveNames);
    read &= stream.ReadDouble("min", values.min);
    read &= stream.ReadDouble("max", values.max);
    if (version >= 2) read &= ReadName(stream, "type", values.type, kTypeNames);

    Store(values);
    // Compared as a whole after storing, so listeners get at most one event and already see the
    // new values.
    if (!(values == old)) changed_.Notify();
    return read;
}

void CopyMIDICCSettings(const Containers::IConstVector<IMIDICCSetting>& source,
                        Containers::IVector<IMIDICCSetting>& target) {
    // If the lists differ in length, the surplus settings of the longer one are ignored or stay
    // unchanged.
    const int count = std::min(source.GetCount(), target.GetCount());
    for (int i = 0; i < count; ++i) {
        const IMIDICCSetting& from = source.GetAt(i);
        IMIDICCSetting& to = target.GetAt(i);
        to.SetType(from.GetType());
        to.SetChannel(from.GetChannel());
        to.SetMIDIEnabled(from.IsMIDIEnabled());
        to.SetAutomationEnabled(from.IsAutomationEnabled());
        to.SetNumber(from.GetNumber());
        to.SetCurve(from.GetCurve());
        to.SetMax(from.GetMax());
        to.SetMin(from.GetMin());
    }
}

double MapValueToCurvePosition(const IMIDICCSetting& setting,
                               const DataModel::Objects::IConstParamInfo& info, double value) {
    const DataModel::Objects::IParamPositionMapper& mapper = *info.GetPositionMapper();
    const CCoveredPositions covered(setting, mapper);
    // With a range from 0.2 to 0.6 on the control, a value at 0.3 gives 0.1 / 0.4 = 0.25. In a
    // reversed range both differences are negative, so the quotient is positive again. An empty
    // range skips the division by zero.
    double position = mapper.ValueToPosition(value) - covered.start;
    if (covered.length != 0.0) position /= covered.length;

    const Math::IFunction* curve;
    const Math::IFunction* inverse;
    Math::GetCurveFunctionPair(setting.GetCurve(), &curve, &inverse);
    // Values outside the range end up at its nearer end: 0.9 in the example gives 1.75, which
    // becomes 1.
    return inverse->GetValue(std::clamp(position, 0.0, 1.0));
}

double MapCurvePositionToValue(const IMIDICCSetting& setting,
                               const DataModel::Objects::IConstParamInfo& info, double position) {
    const DataModel::Objects::IParamPositionMapper& mapper = *info.GetPositionMapper();
    const CCoveredPositions covered(setting, mapper);
    const Math::IFunction* curve;
    const Math::IFunction* inverse;
    Math::GetCurveFunctionPair(setting.GetCurve(), &curve, &inverse);
    // Undoes the steps of `MapValueToCurvePosition` in reverse order. If the curve gives 0.25 and
    // the range runs from 0.2 to 0.6, the control's position is 0.25 * 0.4 + 0.2 = 0.3.
    return mapper.PositionToValue(curve->GetValue(position) * covered.length + covered.start);
}

}  // namespace Orvel::Audio::Plugin
