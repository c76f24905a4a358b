#pragma once

#include "datamodel/capture/CaptureObject.h"
#include "datamodel/objects/ParamInfo.h"

#include <memory>
#include <span>

namespace Orvel::Audio::Plugin {

class CMIDILearner;
class IMIDICCSetting;

// What an editor shows of MIDI settings. They differ a little for the parameters that come out of
// the plug-in: these send on one channel, while the others may listen to any, which is 0.

DataModel::Objects::CParamInfo DescribeMIDIFlag();
DataModel::Objects::CParamInfo DescribeMIDIChannel(bool isOutput);
DataModel::Objects::CParamInfo DescribeMIDINumber();
DataModel::Objects::CParamInfo DescribeMIDICurve();

/// By the value of the curve. What speeds an input up slows an output down.
std::span<const char* const> GetMIDICurveNames(bool isOutput);

using CMIDICCField =
    std::unique_ptr<DataModel::TICaptureObjectWrapper<double, DataModel::Objects::IConstParamInfo>>;

/// The values of one setting, which outlives them.
struct CMIDICCFields {
    CMIDICCFields(IMIDICCSetting& setting, const DataModel::Objects::IConstParamInfo& param,
                  bool isOutput);
    /// For a setting that changes on several threads: `changed` tells of it on that of the fields.
    CMIDICCFields(IMIDICCSetting& setting, const DataModel::Objects::IConstParamInfo& param,
                  bool isOutput, Core::IEventProvider& changed);

    CMIDICCField automationEnabled;
    CMIDICCField midiEnabled;
    CMIDICCField channel;
    CMIDICCField number;
    CMIDICCField curve;
    CMIDICCField min;
    CMIDICCField max;
};

/// Whether the learner is at work.
CMIDICCField CreateMIDILearnField(CMIDILearner& learner);

}  // namespace Orvel::Audio::Plugin
