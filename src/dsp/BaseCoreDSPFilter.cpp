/*
 * Gives filters their default behaviour and leaves the audio work to the protected functions of
 * derived classes. Sound goes to `ProcessStreams`. Silent input goes there too while the tail
 * lasts, and after that to `SkipSamples`, with cleared outputs. `silentSamples_` decides between
 * the two, and both `Process` and `SetSampleRate` set it back to 0.
 */
#include "dsp/BaseCoreDSPFilter.h"

#include "dsp/AudioStream.h"
#include "dsp/FilterPropertiesVariations.h"
#include "dsp/LegacyPresets.h"
#include "dsp/ProcessInfo.h"

#include <limits>

namespace Orvel::Audio::DSP {

namespace {

/// Returns an empty list, which is shared by all filters that have no list of type T.
template <class T>
T& GetEmpty() {
    // Created on the first call for this T and kept until the program ends, so the returned
    // references stay valid.
    static T empty;
    return empty;
}

}  // namespace

// The order matters: `SampleRateChanged` can already read the new rate, and `OnReset` comes last,
// after any defaults have been applied.
void CBaseCoreDSPFilter::SetSampleRate(double sampleRate, CFilterSetup& setup) {
    sampleRate_ = sampleRate;
    SampleRateChanged(setup);
    if (setup.applyDefaults) {
        CFilterProperties defaults;
        defaults.ResetToDefaults(*this);
        SetProperties(defaults);
    }
    silentSamples_ = 0;
    OnReset();
}

// One dirty flag is enough to pass on all values, once. Only the flags of parameters are checked
// here, so a filter that takes strings or curves must override this.
void CBaseCoreDSPFilter::SetProperties(const IConstFilterProperties& properties) {
    const IConstDirtyFlags& dirty = properties.GetDirty(kParams);
    for (int i = 0; i < dirty.GetCount(); ++i) {
        if (dirty.GetAt(i).IsDirty()) return UpdateParams(properties.GetParamsValues());
    }
}

void CBaseCoreDSPFilter::Process(const CProcessData& data) {
    silentSamples_ = 0;
    if (data.inputs && data.outputs) {
        ProcessStreams(*data.inputs, *data.outputs, data.samplesCount, data.variations);
    }
    // Runs even if inputs or outputs are null, so overrides must check them.
    AfterProcess(data);
}

bool CBaseCoreDSPFilter::ProcessSilence(const CProcessData& data) {
    if (!data.outputs) return false;
    // With a tail of 1000 samples and blocks of 512, the count is 0, 512 and then 1024: two blocks
    // are processed in full, and the third is skipped.
    const bool inTail = silentSamples_ < GetTailLength();
    if (inTail) {
        ProcessTail(data);
    } else {
        Skip(data);
    }
    // Compares before adding, so that the sum cannot overflow.
    if (silentSamples_ <= std::numeric_limits<std::int64_t>::max() - data.samplesCount) {
        silentSamples_ += data.samplesCount;
    }
    return inTail;
}

void CBaseCoreDSPFilter::ProcessTail(const CProcessData& data) {
    const CEmptyStreams silence(GetProcessInfo().GetInputsInfo().GetCount(), data.samplesCount);
    CProcessData silent = data;
    // `AfterProcess` thus sees the same silence as `ProcessStreams`. It is a local object, so
    // neither may keep a pointer to it.
    silent.inputs = &silence;
    ProcessStreams(silence, *data.outputs, data.samplesCount, data.variations);
    AfterProcess(silent);
}

void CBaseCoreDSPFilter::Skip(const CProcessData& data) {
    // Keeps the order that `ProcessStreams` must follow: current properties before the first
    // sample, target properties after the last.
    if (data.variations) SetProperties(*data.variations->GetCurrentProperties());
    SkipSamples(data.samplesCount);
    ClearStreams(*data.outputs);
    if (data.variations) SetProperties(*data.variations->GetTargetProperties());
}

// A change of output parameters alone is not reported.
bool CBaseCoreDSPFilter::UpdateOutputs() {
    UpdateOutputParams();
    return UpdateOutputCurves();
}

const IConstParamsValues& CBaseCoreDSPFilter::GetOutputParamsValues() const {
    return GetEmpty<const CParamsValues>();
}

const IConstStringsValues& CBaseCoreDSPFilter::GetOutputStringsValues() const {
    return GetEmpty<const CDynamicStringsValues>();
}

const IConstCurvesValues& CBaseCoreDSPFilter::GetOutputCurvesValues() const {
    return GetEmpty<const Containers::TPointersValueVector<Math::IFunction>>();
}

const IConstSurfacesValues& CBaseCoreDSPFilter::GetOutputSurfacesValues() const {
    return GetEmpty<const Containers::TPointersValueVector<Math::IBinaryFunction>>();
}

const IConstCustomPropertiesValues& CBaseCoreDSPFilter::GetOutputCustomPropertiesValues() const {
    return GetEmpty<
        const Containers::TPointersValueVector<DataModel::Objects::IDynamicPropertyValue>>();
}

// These four getters share one modifiable object, because T is the same in each.
IDirtyFlags& CBaseCoreDSPFilter::GetOutputStringsDirty() { return GetEmpty<CDirtyFlags>(); }
IDirtyFlags& CBaseCoreDSPFilter::GetOutputCurvesDirty() { return GetEmpty<CDirtyFlags>(); }
IDirtyFlags& CBaseCoreDSPFilter::GetOutputSurfacesDirty() { return GetEmpty<CDirtyFlags>(); }
IDirtyFlags& CBaseCoreDSPFilter::GetOutputCustomPropertiesDirty() {
    return GetEmpty<CDirtyFlags>();
}

const ILegacyPresets& CBaseCoreDSPFilter::GetLegacyPresets() const {
    return GetEmpty<const CLegacyPresets>();
}

}  // namespace Orvel::Audio::DSP
