#pragma once

#include "core/Collection.h"
#include "dsp/AudioStream.h"

namespace Orvel::Audio::DSP {

class IFilter;
struct CProcessData;

/// The state of the fades that switch a filter off and on. Switching off crossfades the output to
/// the unprocessed signal, then fades out the filter's input. Switching on does the same in
/// reverse. Each fade takes 10 ms, and can be reversed at any time.
class CFilterBypassManagerBase {
public:
    virtual ~CFilterBypassManagerBase() = default;

    /// Ends a running fade. As long as the rate is 0, filters are switched without a fade.
    void SetSampleRate(double sampleRate);
    void UpdateFadeStep();
    void ResetFade();
    void SetBypass(bool bypassed);

protected:
    enum EState { kFadingInput, kFadingOutput, kSteady };

    void EndInputFade();
    void EndOutputFade();

    EState state_ = kSteady;
    float gain_ = 0.0f;  // of the running fade, in [0, 1]
    float step_ = 0.0f;  // its change per sample, negative while bypassing
    bool active_ = true;

private:
    double sampleRate_ = 0.0;
};

/// Runs a filter, switching it in and out of the signal without clicks.
class CFilterBypassManager : public CFilterBypassManagerBase {
public:
    /// Allocates the buffers for blocks of up to this length. Each block does this, too, even
    /// without a fade, so that a later fade allocates nothing.
    void ReserveScratch(const IFilter& filter, int samplesCount);
    void Process(IFilter& filter, const CProcessData& data);
    /// Call this instead of `Process` if the input is silent or missing. Returns the filter's
    /// result.
    bool ProcessSilence(IFilter& filter, const CProcessData& data);

private:
    void FadeInput(IFilter& filter, const CProcessData& data);
    void FadeOutput(IFilter& filter, const CProcessData& data);
    void ProcessBypassed(IFilter& filter, const CProcessData& data);

    /// Returns silent buffers, to which the filter writes instead of the host's outputs.
    Containers::IVector<IAudioStream>* TakeScratchOutputs(const IFilter& filter);

    CoreUtilities::TDynamicCollection<CDynamicAudioStream, IAudioStream,
                                      Containers::IVector<IAudioStream>>
        scratch_;
};

}  // namespace Orvel::Audio::DSP
