#pragma once

#include "core/Command.h"
#include "core/system/CriticalSection.h"
#include "dsp/AudioStream.h"
#include "dxplugin/HostThread.h"
#include "dxplugin/MediaParams.h"
#include "dxplugin/ParamAdapter.h"
#include "plugin/AudioPluginInternals.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace OrvelExt::DXPlugin {

/// Owns the plug-in core and connects it with the host: converts the host's buffers to streams for
/// the DSP filter and back, and passes on changes of parameters.
///
/// The streaming functions need the plug-in's lock. `isStreaming_` is true from the first block
/// until the host pauses or stops the plug-in. While it is false, the thread that changes a value
/// also updates the DSP filter. During the update, that thread holds the lock of `isStreaming_`, so
/// that the first block waits for the update. Lock order: the plug-in's lock, then the lock of
/// `isStreaming_`. The host is never called while the second lock is held.
class CDXPlugProcessor : private IMediaParamsOwner {
public:
    /// The editor `gui` may be null.
    CDXPlugProcessor(IUnknown& owner, std::unique_ptr<Orvel::Audio::DSP::IFilter> filter,
                     std::unique_ptr<Orvel::Audio::Plugin::IPluginGUI> gui, double refreshRate,
                     const Orvel::Audio::DSP::IConstFilterProductInfo* productInfo,
                     const Orvel::Audio::Plugin::IPackageInfo* packageInfo);
    ~CDXPlugProcessor() override;

    Orvel::Audio::Plugin::CAudioPluginInternals& GetCore() { return core_; }
    CMediaParams& GetMediaParams() { return *mediaParams_; }
    /// Create this before you take the plug-in's lock. Calls to the host are queued while it
    /// exists, so that the host is called without the lock.
    CHostCallback::CDelay DeferHostCalls() {
        return CHostCallback::CDelay(mediaParams_->GetHostCallback());
    }

    /// Returns the number of audio channels, which is the same at the input and the output.
    int GetChannelsCount();
    /// If the DSP filter has no audio outputs, the audio passes through the plug-in unchanged.
    bool HasAudioOutputs();

    const WAVEFORMATEX& GetInputFormat() const { return inputFormat_; }
    const WAVEFORMATEX& GetOutputFormat() const { return outputFormat_; }
    void SetInputFormat(const WAVEFORMATEX& format);
    void SetOutputFormat(const WAVEFORMATEX& format) { outputFormat_ = format; }

    /// Call this before the first block. Blocks of up to `maxFramesCount` frames then allocate no
    /// memory.
    HRESULT PrepareToProcess(int maxFramesCount);
    /// Call this after the last block.
    void EndProcessing();
    /// Updates the outputs with the end of the sound. Until the next block, changes of parameters
    /// are applied to the DSP filter at once.
    void PauseProcessing();
    /// Call this if the next block does not continue the previous one.
    void ResetFilter();

    /// Converts `framesCount` frames from the input format, processes them, and writes them in the
    /// output format. `source` and `target` may be the same memory. Without a source, the input is
    /// silence, and the function returns whether the DSP filter still produces a tail.
    bool Process(std::int64_t position, const BYTE* source, BYTE* target, int framesCount);
    /// Call this after all blocks of a buffer. If an update of the output parameters is due, sends
    /// their values to the host and the core, and returns true.
    bool PublishOutputs();

    void SyncWhenIdle() override;

private:
    static constexpr WAVEFORMATEX kDefaultFormat{
        WAVE_FORMAT_IEEE_FLOAT, 2, 44100, 352800, 8, 32, 0};
    using CVariations = Orvel::Audio::DSP::CFilterPropertiesVariations;

    void ParamChanged(int index, float value) override;

    /// Calls `f` for the adapter of each input, then of each output.
    template <class F>
    void ForEachAdapter(F f);
    /// Returns whether the host records this output parameter as automation.
    bool IsAutomated(int output) {
        return core_.GetMIDIController().GetOutputCCSettings().GetAt(output).IsAutomationEnabled();
    }
    bool IsBypassed() const;
    void StartStreaming();
    /// Returns the changes of parameters during the block, or null if there are none.
    CVariations* PrepareVariations(std::int64_t position, int framesCount);
    float* ReadInput(const BYTE* source, int samplesCount);
    float* GetOutput(BYTE* target, int samplesCount);

    Orvel::Audio::Plugin::CAudioPluginInternals core_;
    CDXParamsAdapter inputs_;        // "Bypass" comes first
    CConstDXParamsAdapter outputs_;  // their host indices follow those of the inputs
    TComPtr<CMediaParams> mediaParams_;
    Orvel::Core::TCommand<CDXPlugProcessor> sync_{this, &CDXPlugProcessor::SyncWhenIdle};
    Orvel::System::CLockableBool isStreaming_;
    // The formats are kept when the pins are disconnected.
    WAVEFORMATEX inputFormat_ = kDefaultFormat;
    WAVEFORMATEX outputFormat_ = kDefaultFormat;
    std::vector<float> inputSamples_;  // converted from an integer format
    std::vector<float> outputSamples_;
    bool isFirstBlock_ = true;   // after a start or a flush
    bool isCollecting_ = false;  // true while updated outputs still have to be published
    CHostThread hostThread_;     // destroyed first, since its thread uses the adapters
};

}  // namespace OrvelExt::DXPlugin
