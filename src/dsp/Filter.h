#pragma once

#include "dsp/PropertyKinds.h"

namespace Orvel::Audio::DSP {

class IAudioStream;
class IConstFilterProductInfo;
class IConstFilterProperties;
class IConstFilterPropertiesVariations;
class ILegacyPresets;
class IOutputDataSync;
class IProcessInfo;

/// One block of audio for a filter.
struct CProcessData {
    const Containers::IConstVector<IAudioStream>* inputs = nullptr;
    Containers::IVector<IAudioStream>* outputs = nullptr;
    int samplesCount = 0;
    /// Null if no input value changes in this block.
    const IConstFilterPropertiesVariations* variations = nullptr;
    void* reserved = nullptr;  // passed on, but not used by any filter
};

struct CFilterSetup {
    bool applyDefaults = false;  // set every input to its default value

    // These are passed on, but not used by any filter.
    int blockSize = -1;  // -1 means unknown
    int channelsCount = 2;
};

/// An audio filter, as its callers see it. It describes its inputs and outputs, and processes audio
/// block by block.
///
/// Calls must not overlap, but may come from different threads. There is one exception: the
/// published outputs (the output values and dirty flags below) may be read during any other call
/// except `PublishOutputs`, which is the only one that changes them.
class IFilter {
public:
    virtual ~IFilter() = default;

    /// Returns an independent filter of the same kind, or null if there is not enough memory.
    virtual std::unique_ptr<IFilter> Clone() const = 0;
    virtual const IConstFilterProductInfo& GetProductInfo() const = 0;
    /// Call this before the first block, and whenever the rate changes. Then pass all parameters to
    /// `SetProperties`, flagged as changed, and call `UpdateOutputs` and `PublishOutputs` once:
    /// until then, the filter and its curves still use the old rate.
    virtual void SetSampleRate(double sampleRate, CFilterSetup& setup) = 0;
    virtual void Reserved() = 0;

    virtual const IParamsInfo& GetParamsInfo() const = 0;
    virtual const IStringsInfo& GetStringsInfo() const = 0;
    virtual const ICurvesInfo& GetCurvesInfo() const = 0;
    virtual const ISurfacesInfo& GetSurfacesInfo() const = 0;
    virtual const ICustomPropertiesInfo& GetCustomPropertiesInfo() const = 0;
    /// Applies the values of all parameters if any of them is flagged as changed.
    virtual void SetProperties(const IConstFilterProperties& properties) = 0;

    virtual const IProcessInfo& GetProcessInfo() const = 0;
    /// Returns how many samples the filter still has to process after its input becomes silent.
    virtual int GetTailLength() const = 0;
    /// In samples.
    virtual int GetLatency() const = 0;
    virtual void Process(const CProcessData& data) = 0;
    /// Call this instead of `Process` if the input is silent or missing. Returns false if the tail
    /// has ended, so that the outputs are silent.
    virtual bool ProcessSilence(const CProcessData& data) = 0;
    /// Call this if the next block does not continue the previous one.
    virtual void Reset() = 0;

    /// Returns an object that says when to update the outputs, or null if the caller decides that.
    virtual IOutputDataSync* GetOutputDataSync() = 0;
    /// Computes the outputs. Returns whether a curve changed.
    virtual bool UpdateOutputs() = 0;
    /// Makes the computed outputs available through the getters below, and flags those that have
    /// changed. The caller clears the flags.
    virtual void PublishOutputs() = 0;

    virtual const IParamsInfo& GetOutputParamsInfo() const = 0;
    virtual const IConstParamsValues& GetOutputParamsValues() const = 0;
    virtual const IStringsInfo& GetOutputStringsInfo() const = 0;
    virtual const IConstStringsValues& GetOutputStringsValues() const = 0;
    virtual IDirtyFlags& GetOutputStringsDirty() = 0;
    virtual const ICurvesInfo& GetOutputCurvesInfo() const = 0;
    virtual const IConstCurvesValues& GetOutputCurvesValues() const = 0;
    virtual IDirtyFlags& GetOutputCurvesDirty() = 0;
    virtual const ISurfacesInfo& GetOutputSurfacesInfo() const = 0;
    virtual const IConstSurfacesValues& GetOutputSurfacesValues() const = 0;
    virtual IDirtyFlags& GetOutputSurfacesDirty() = 0;
    virtual const ICustomPropertiesInfo& GetOutputCustomPropertiesInfo() const = 0;
    virtual const IConstCustomPropertiesValues& GetOutputCustomPropertiesValues() const = 0;
    virtual IDirtyFlags& GetOutputCustomPropertiesDirty() = 0;

    virtual const ILegacyPresets& GetLegacyPresets() const = 0;
};

}  // namespace Orvel::Audio::DSP
