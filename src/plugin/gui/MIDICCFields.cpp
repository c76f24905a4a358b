/*
 * Describes the ranges of a MIDI controller setting and wraps each of its properties as a numeric
 * parameter that a control can show and edit. A field reads through the setting's getter. It
 * writes through the setter and then clears the global flag, if there is one. The event passed to
 * the constructor tells the fields about changes, so a caller can supply one that fires on a
 * thread of its choice.
 */
#include "plugin/gui/MIDICCFields.h"

#include "core/TextUtilities.h"
#include "datamodel/capture/CaptureValueWrapper.h"
#include "plugin/MIDILearner.h"

#include <algorithm>
#include <array>
#include <functional>

namespace Orvel::Audio::Plugin {

using namespace DataModel::Objects;

namespace {

constexpr std::array kCurveNames{"Fast 5", "Fast 4", "Fast 3", "Fast 2", "Fast 1",
                                 "Fast",   "Linear", "Slow",   "Slow 1", "Slow 2",
                                 "Slow 3", "Slow 4", "Slow 5"};
// Reversing the 13 names swaps fast and slow: index 0 becomes "Slow 5" and index 12 "Fast 5",
// while "Linear" stays in the middle at index 6.
constexpr std::array kOutputCurveNames = [] {
    std::array names = kCurveNames;
    std::reverse(names.begin(), names.end());
    return names;
}();

CParamInfo Describe(EParamType type, double min, double max, double defaultValue) {
    return {type, min, max, defaultValue, "", "", "", nullptr};
}

/// Describes the minimum or the maximum of a setting.
CParamInfo DescribeLimit(const IConstParamInfo& param, const char* name, double defaultValue) {
    // Starts as a copy of the parameter's description, so a limit has the same range as the
    // parameter. For a parameter named Cutoff, the field for the minimum is called "Min Cutoff".
    CParamInfo info(param);
    info.SetName(CoreUtilities::Join({name, param.GetName()}).GetString());
    info.SetDefault(defaultValue);
    return info;
}

}  // namespace

CParamInfo DescribeMIDIFlag() { return Describe(kBoolean, 0, 1, 0); }

CParamInfo DescribeMIDIChannel(bool isOutput) {
    // An output has channels 1 to 16 and defaults to 1. An input also accepts 0, which is its
    // default.
    const int first = isOutput ? 1 : 0;
    return Describe(kInteger, first, 16, first);
}

CParamInfo DescribeMIDINumber() { return Describe(kInteger, 0, 127, 65); }

CParamInfo DescribeMIDICurve() { return Describe(kInteger, kLog3Curve, kExp3Curve, kLinearCurve); }

std::span<const char* const> GetMIDICurveNames(bool isOutput) {
    // Both arrays have static storage, so the returned span stays valid.
    return isOutput ? kOutputCurveNames : kCurveNames;
}

CMIDICCFields::CMIDICCFields(IMIDICCSetting& setting, const IConstParamInfo& param, bool isOutput)
    : CMIDICCFields(setting, param, isOutput, setting.GetChangedEventProvider(), nullptr) {}

CMIDICCFields::CMIDICCFields(IMIDICCSetting& setting, const IConstParamInfo& param, bool isOutput,
                             Core::IEventProvider& changed, Core::TIValue<bool>* useGlobal) {
    const auto wrap = [&](const CParamInfo& info, auto getter, auto setter) {
        // Captures by copy, because the wrapper calls this function long after the constructor has
        // returned. The written number converts to whatever type the setter takes, so one function
        // serves flags, integers and limits.
        const auto write = [=](IMIDICCSetting& target, DataModel::CWrittenNumber value) {
            Core::TIValue<bool>* const flag = useGlobal;  // a listener may destroy this function
            std::invoke(setter, target, value);
            // Only writes through these fields clear the flag. A change made directly on the
            // setting leaves it as it is.
            if (flag) flag->SetValue(false);
        };
        return DataModel::CreateCaptureValueWrapper(&setting, info, getter, write, {&changed});
    };
    automationEnabled = wrap(DescribeMIDIFlag(), &IMIDICCSetting::IsAutomationEnabled,
                             &IMIDICCSetting::SetAutomationEnabled);
    midiEnabled =
        wrap(DescribeMIDIFlag(), &IMIDICCSetting::IsMIDIEnabled, &IMIDICCSetting::SetMIDIEnabled);
    channel = wrap(DescribeMIDIChannel(isOutput), &IMIDICCSetting::GetChannel,
                   &IMIDICCSetting::SetChannel);
    number = wrap(DescribeMIDINumber(), &IMIDICCSetting::GetNumber, &IMIDICCSetting::SetNumber);
    curve = wrap(DescribeMIDICurve(), &IMIDICCSetting::GetCurve, &IMIDICCSetting::SetCurve);
    // By default, the limits span the whole range: a parameter from -60 to 12 gets the defaults
    // -60 and 12.
    min = wrap(DescribeLimit(param, "Min ", param.GetMin()), &IMIDICCSetting::GetMin,
               &IMIDICCSetting::SetMin);
    max = wrap(DescribeLimit(param, "Max ", param.GetMax()), &IMIDICCSetting::GetMax,
               &IMIDICCSetting::SetMax);
}

CMIDICCField CreateMIDILearnField(CMIDILearner& learner) {
    // The learner's own event keeps a control up to date when learning is switched elsewhere, for
    // example from a menu.
    return DataModel::CreateCaptureValueWrapper(
        &learner, DescribeMIDIFlag(), &Core::IEnable::IsEnabled, &Core::IEnable::SetEnabled,
        {&learner.GetEnableChangedEventProvider()});
}

}  // namespace Orvel::Audio::Plugin
