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

/// The audio half of the filter: it owns the plug-in core, turns the host's buffers into streams
/// for the DSP filter and back, and carries parameters between the host and the core.
///
/// The streaming functions are called under the filter's lock. While the host does not stream,
/// whoever changes a value runs the DSP filter: `isStreaming_` says which of the two it is, and its
/// lock, which comes after the filter's, covers what both touch. The host is never called under it.
class CDXPlugProcessor : private IMediaParamsOwner {
public:
    /// The core takes the DSP filter and the editor, which may be null.
    CDXPlugProcessor(IUnknown& owner, std::unique_ptr<Orvel::Audio::DSP::IFilter> filter,
                     std::unique_ptr<Orvel::Audio::Plugin::IPluginGUI> gui, double refreshRate,
                     const Orvel::Audio::DSP::IConstFilterProductInfo* productInfo,
                     const Orvel::Audio::Plugin::IPackageInfo* packageInfo);
    ~CDXPlugProcessor() override;

    Orvel::Audio::Plugin::CAudioPluginInternals& GetCore() { return core_; }
    CMediaParams& GetMediaParams() { return *mediaParams_; }
    /// For who takes the filter's lock: the host hears of the parameters when both are gone.
    CHostCallback::CDelay DeferHostCalls() {
        return CHostCallback::CDelay(mediaParams_->GetHostCallback());
    }

    /// How many the sound has. A filter without outputs passes it on as it is.
    int GetChannelsCount();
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
    /// From here to the next block, changes reach the filter at once.
    void PauseProcessing();

    /// Works on frames in the input format and writes as many in the output format; both may be the
    /// same memory. Without a source the filter goes on in silence. Returns whether there is any
    /// sound in the target.
    bool Process(std::int64_t position, const BYTE* source, BYTE* target, int framesCount);
    /// After the blocks of one sample: when they are due, shows the filter's outputs to the host
    /// and the core. Returns whether they were.
    bool PublishOutputs();

    void SyncWhenIdle() override;

private:
    static constexpr WAVEFORMATEX kDefaultFormat{
        WAVE_FORMAT_IEEE_FLOAT, 2, 44100, 352800, 8, 32, 0};
    using CVariations = Orvel::Audio::DSP::CFilterPropertiesVariations;

    void ParamChanged(int index, float value) override;

    /// Whether the host records what the output shows.
    bool IsAutomated(int output) {
        return core_.GetMIDIController().GetOutputCCSettings().GetAt(output).IsAutomationEnabled();
    }
    void StartStreaming();
    /// Null when nothing changes in the block.
    CVariations* PrepareVariations(std::int64_t position, int framesCount);
    float* ReadInput(const BYTE* source, int samplesCount);
    float* GetOutput(BYTE* target, int samplesCount);

    Orvel::Audio::Plugin::CAudioPluginInternals core_;
    CDXParamsAdapter inputs_;        // "Bypass" comes first
    CConstDXParamsAdapter outputs_;  // the host counts on from the inputs
    TComPtr<CMediaParams> mediaParams_;
    Orvel::Core::TCommand<CDXPlugProcessor> sync_{this, &CDXPlugProcessor::SyncWhenIdle};
    Orvel::System::CLockableBool isStreaming_;
    // They stay from one connection to the next.
    WAVEFORMATEX inputFormat_ = kDefaultFormat;
    WAVEFORMATEX outputFormat_ = kDefaultFormat;
    std::vector<float> inputSamples_;  // of integer formats
    std::vector<float> outputSamples_;
    bool isCollecting_ = false;  // somebody was reading the outputs when they were due
    CHostThread hostThread_;     // goes first, since it uses the adapters
};

}  // namespace OrvelExt::DXPlugin
