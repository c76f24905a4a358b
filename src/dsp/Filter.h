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
    /// Null when no input value changes in this block.
    const IConstFilterPropertiesVariations* variations = nullptr;
    void* reserved = nullptr;  // passed on, read by no filter
};

struct CFilterSetup {
    bool applyDefaults = false;  // gives every input its default value
    int blockSize = -1;          // unknown; this and the next are passed on, read by no filter
    int channelsCount = 2;
};

/// An audio filter as its host sees it: described inputs and outputs, and audio block by block.
///
/// One call at a time, but not always from one thread. The published outputs, which are the values
/// and dirty flags below, change in `PublishOutputs` only.
class IFilter {
public:
    virtual ~IFilter() = default;

    /// A filter that works on its own; null when there is no memory for it.
    virtual std::unique_ptr<IFilter> Clone() const = 0;
    virtual const IConstFilterProductInfo& GetProductInfo() const = 0;
    /// Before the first block, and whenever the rate changes. Afterwards send every parameter,
    /// flagged as changed, then call `UpdateOutputs` and `PublishOutputs` once: until then the
    /// filter works, and shows its curves, for the old rate.
    virtual void SetSampleRate(double sampleRate, CFilterSetup& setup) = 0;
    virtual void Reserved() = 0;

    virtual const IParamsInfo& GetParamsInfo() const = 0;
    virtual const IStringsInfo& GetStringsInfo() const = 0;
    virtual const ICurvesInfo& GetCurvesInfo() const = 0;
    virtual const ISurfacesInfo& GetSurfacesInfo() const = 0;
    virtual const ICustomPropertiesInfo& GetCustomPropertiesInfo() const = 0;
    /// Takes the parameters, all of them when one is flagged as changed.
    virtual void SetProperties(const IConstFilterProperties& properties) = 0;

    virtual const IProcessInfo& GetProcessInfo() const = 0;
    /// How many samples of silence the filter still works on after its input stopped.
    virtual int GetTailLength() const = 0;
    /// In samples.
    virtual int GetLatency() const = 0;
    virtual void Process(const CProcessData& data) = 0;
    /// In place of `Process` when the input is silent or missing. Returns whether the filter did
    /// more than to clear the outputs.
    virtual bool ProcessSilence(const CProcessData& data) = 0;
    /// Forgets the audio of the past.
    virtual void Reset() = 0;

    /// Tells when outputs are due; null when the host paces them itself.
    virtual IOutputDataSync* GetOutputDataSync() = 0;
    /// Computes the outputs. Returns whether a curve changed.
    virtual bool UpdateOutputs() = 0;
    /// Puts them where the getters below show them and flags those that changed. The host clears
    /// the flags.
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
