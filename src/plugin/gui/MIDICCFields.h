#pragma once

#include "datamodel/capture/CaptureObject.h"
#include "datamodel/objects/ParamInfo.h"

#include <memory>
#include <span>

namespace Orvel::Audio::Plugin {

class CMIDILearner;
class IMIDICCSetting;

// Descriptors for the values of MIDI settings. An output sends on one channel (1 to 16), but an
// input can also receive on any channel, which is 0.

DataModel::Objects::CParamInfo DescribeMIDIFlag();
DataModel::Objects::CParamInfo DescribeMIDIChannel(bool isOutput);
DataModel::Objects::CParamInfo DescribeMIDINumber();
DataModel::Objects::CParamInfo DescribeMIDICurve();

/// Returns the names of the curves, in the order of the numbers that `IMIDICCSetting::GetCurve`
/// returns. For outputs this order is reversed, since a curve that makes an input faster makes an
/// output slower.
std::span<const char* const> GetMIDICurveNames(bool isOutput);

using CMIDICCField =
    std::unique_ptr<DataModel::TICaptureObjectWrapper<double, DataModel::Objects::IConstParamInfo>>;

/// The values of one setting, as parameters for controls. The setting must outlive them.
struct CMIDICCFields {
    CMIDICCFields(IMIDICCSetting& setting, const DataModel::Objects::IConstParamInfo& param,
                  bool isOutput);
    /// For a setting that other threads may change: `changed` must fire on the thread of the
    /// controls. Each write makes the preset stop using the global settings: it sets `useGlobal` to
    /// false, unless that is null.
    CMIDICCFields(IMIDICCSetting& setting, const DataModel::Objects::IConstParamInfo& param,
                  bool isOutput, Core::IEventProvider& changed, Core::TIValue<bool>* useGlobal);

    CMIDICCField automationEnabled;
    CMIDICCField midiEnabled;
    CMIDICCField channel;
    CMIDICCField number;
    CMIDICCField curve;
    CMIDICCField min;
    CMIDICCField max;
};

/// Creates a parameter that enables the learner.
CMIDICCField CreateMIDILearnField(CMIDILearner& learner);

}  // namespace Orvel::Audio::Plugin
