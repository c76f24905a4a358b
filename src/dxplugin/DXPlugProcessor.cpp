/*
 * Runs a DSP filter on the interleaved buffers that the pins pass in, and keeps its parameters in
 * step with the host and the editor. `PrepareToProcess` reserves memory, then `Process` handles
 * one block at a time: it turns automation ramps into parameter variations, converts samples if
 * the format needs it, and runs the filter through the bypass manager. `PublishOutputs` then hands
 * the filter's output values to the adapters and the editor. The flag `isStreaming_`, guarded by
 * its own lock, decides who syncs the filter: the blocks while audio runs, or `SyncWhenIdle`
 * otherwise.
 */
#include "dxplugin/DXPlugProcessor.h"

#include "SkinEngine/SkinModel.h"
#include "core/system/ThreadInvoker.h"
#include "dsp/ProcessInfo.h"
#include "dxplugin/SampleConversion.h"
#include "platform/Threads.h"
#include "platform/WideText.h"
#include "plugin/PluginGUI.h"

#include <algorithm>
#include <array>
#include <new>
#include <string>
#include <utility>

namespace OrvelExt::DXPlugin {

using namespace Orvel::Audio;
using Orvel::Core::CAutoLock;

namespace {

MP_PARAMINFO MakeParamInfo(const CDXParamAdapter& adapter, std::string label) {
    const DataModel::Objects::IConstParamInfo& own = adapter.GetInfo();
    const bool isSwitch = own.GetType() == DataModel::Objects::kBoolean ||
                          own.GetType() == DataModel::Objects::kTwoState;
    // The braces zero the fields that are not set below, so the minimum is 0 and the host sees a
    // range from 0 to 1.
    MP_PARAMINFO info{};
    info.mpType = isSwitch ? MPT_BOOL : MPT_FLOAT;
    info.mopCaps = MP_CURVE_JUMP;
    if (!isSwitch) info.mopCaps |= MP_CURVE_LINEAR | MP_CURVE_SQUARE | MP_CURVE_INVSQUARE;
    info.mpdMaxValue = 1.0f;
    info.mpdNeutralValue = adapter.ToHostValue(own.GetDefault());
    Platform::CopyText(MultiByteToWideChar(label + own.GetName()), info.szLabel,
                       std::size(info.szLabel));
    return info;
}

/// Presents an interleaved buffer as one stream for each channel.
class CChannels : private Orvel::Core::THolder<std::array<DSP::CAudioStream, 2>>,
                  public DSP::CAudioStreams {
public:
    // `THolder` is the first base, so the array exists before its address goes to `CAudioStreams`.
    // It holds two streams, so `count` must not exceed 2. With 2 channels and 4 frames, both
    // streams have length 8 and stride 2, and channel 1 starts at offset 1 and reads samples 1, 3,
    // 5 and 7.
    CChannels(int count, float* samples, int framesCount, std::int64_t position)
        : CAudioStreams(count, GetHeld().data()) {
        for (int channel = 0; channel < count; ++channel) {
            DSP::CAudioStream& stream = GetHeld()[channel];
            stream.data = samples;
            stream.offset = channel;
            stream.length = count * framesCount;
            stream.stride = count;
            stream.position = position;
        }
    }
};

}  // namespace

template <class F>
void CDXPlugProcessor::ForEachAdapter(F f) {
    for (CDXParamAdapter& input : inputs_.GetStorage()) f(input);
    for (CDXParamAdapter& output : outputs_.GetStorage()) f(output);
}

CDXPlugProcessor::CDXPlugProcessor(IUnknown& owner, std::unique_ptr<DSP::IFilter> filter,
                                   std::unique_ptr<Plugin::IPluginGUI> gui, double refreshRate,
                                   const DSP::IConstFilterProductInfo* productInfo,
                                   const Plugin::IPackageInfo* packageInfo)
    : core_(std::move(filter), refreshRate, std::move(gui), productInfo, packageInfo),
      inputs_(core_.GetInputParamsInfo().GetCount()),
      outputs_(core_.GetOutputParamsInfo().GetCount()) {
    Plugin::CMIDIController& midi = core_.GetMIDIController();
    std::vector<MP_PARAMINFO> infos;
    const auto init = [&infos](auto& adapters, const auto& coreInfos, auto& settings,
                               const char* labelPrefix) {
        for (int i = 0; i < adapters.GetCount(); ++i) {
            CDXParamAdapter& adapter = adapters.GetStorage()[i];
            // The number of infos so far is the host's index of the parameter. Inputs come first
            // and outputs follow: with 3 inputs, output 1 gets index 4. `ParamChanged` relies on
            // this order.
            adapter.Init(static_cast<int>(infos.size()), coreInfos.GetAt(i), settings.GetAt(i));
            infos.push_back(MakeParamInfo(adapter, labelPrefix));
        }
    };
    init(inputs_, core_.GetInputParamsInfo(), midi.GetInputCCSettings(), "");
    init(outputs_, core_.GetOutputParamsInfo(), midi.GetOutputCCSettings(), "OUT:");
    mediaParams_ = new CMediaParams(owner, *this, std::move(infos));
    // This has to wait until `mediaParams_` exists, which in turn needs the infos collected while
    // the adapters were initialised.
    ForEachAdapter(
        [this](CDXParamAdapter& adapter) { adapter.Attach(mediaParams_.Get(), &hostThread_); });
    core_.ConnectModelAndGUI(&inputs_, &outputs_, &sync_);
    // `hostThread_` recognises the changes of a model file by their thread. It has missed any
    // earlier ones, which does no harm, since the host cannot be notified yet.
    if (auto* const model = core_.GetGUIConnections().GetModel()->GetModel()) {
        Orvel::System::CallSync(*model->GetThreadInvoker(),
                                [this] { hostThread_.SetModelThread(GetCurrentThreadId()); });
    }
    // The neutral values are taken from the current ones, so the reset to the defaults must come
    // first.
    core_.GetPresets().ResetToDefaultSettings();
    mediaParams_->TakeCurrentAsNeutral();
}

// Cuts the model and the editor off from the adapters before the members are destroyed, then stops
// the adapters from notifying through `mediaParams_`.
CDXPlugProcessor::~CDXPlugProcessor() {
    core_.DisconnectModelAndGUI();
    ForEachAdapter([](CDXParamAdapter& adapter) { adapter.StopNotifying(); });
}

bool CDXPlugProcessor::HasAudioOutputs() {
    return core_.GetFilter().GetProcessInfo().GetOutputsInfo().GetCount() > 0;
}

// A filter without audio outputs, such as an analyser, passes its input on, so the number of its
// inputs counts instead.
int CDXPlugProcessor::GetChannelsCount() {
    const DSP::IProcessInfo& info = core_.GetFilter().GetProcessInfo();
    return HasAudioOutputs() ? info.GetOutputsInfo().GetCount() : info.GetInputsInfo().GetCount();
}

void CDXPlugProcessor::SetInputFormat(const WAVEFORMATEX& format) {
    inputFormat_ = format;
    mediaParams_->SetSampleRate(static_cast<int>(format.nSamplesPerSec));
}

// Reserves the buffers for the longest block, so that the `resize` calls in `Process` need not
// allocate on the streaming thread. `maxFramesCount` must not be negative, since it is converted
// to an unsigned size. Samples with 32 bits are used in place and need no buffer.
HRESULT CDXPlugProcessor::PrepareToProcess(int maxFramesCount) {
    try {
        const std::size_t samplesCount = std::size_t{outputFormat_.nChannels} * maxFramesCount;
        if (inputFormat_.wBitsPerSample < 32) inputSamples_.reserve(samplesCount);
        if (HasAudioOutputs() && outputFormat_.wBitsPerSample < 32) {
            outputSamples_.reserve(samplesCount);
        }
        core_.GetBypassManager().ReserveScratch(core_.GetFilter(), maxFramesCount);
        const CAutoLock lock(&isStreaming_);
        core_.UpdateDSPIO(inputFormat_.nSamplesPerSec, DSP::CFilterSetup());
        isFirstBlock_ = true;
    } catch (const std::bad_alloc&) {
        return E_OUTOFMEMORY;
    }
    for (int i = 0; i < outputs_.GetCount(); ++i) {
        // Begin a gesture, so that the host records the values of the output.
        if (IsAutomated(i)) outputs_.GetStorage()[i].BeginCapture();
    }
    SyncWhenIdle();
    return S_OK;
}

// Ends the gestures that `PrepareToProcess` began. Assigning new vectors gives their memory back,
// which `clear` would not do.
void CDXPlugProcessor::EndProcessing() {
    ForEachAdapter([](CDXParamAdapter& adapter) { adapter.EndCapture(); });
    PauseProcessing();
    inputSamples_ = std::vector<float>();
    outputSamples_ = std::vector<float>();
}

// The flag must be cleared first, since `SyncWhenIdle` returns at once while it is set. That
// method takes the same lock again, so the lock has to be recursive. The next call of `Process`
// sets the flag again.
void CDXPlugProcessor::PauseProcessing() {
    const CAutoLock lock(&isStreaming_);
    isStreaming_.value = false;
    SyncWhenIdle();
}

void CDXPlugProcessor::ResetFilter() {
    const CAutoLock lock(&isStreaming_);
    core_.GetFilter().Reset();
    isFirstBlock_ = true;
}

// Input 0 is the bypass switch. The filter does not know it, so input `i` is the filter's
// parameter `i - 1`.
bool CDXPlugProcessor::IsBypassed() const {
    // Hosts that set exactly 0.5 mean "On", although the parameter then shows "Off".
    return inputs_.GetStorage()[0].GetValue() > 0.5 || mediaParams_->GetValue(0) == 0.5f;
}

// Waits for a running `SyncWhenIdle` to finish. Later ones see the flag and leave the filter
// alone, so `Process` need not hold this lock during the block.
void CDXPlugProcessor::StartStreaming() {
    const CAutoLock lock(&isStreaming_);
    isStreaming_.value = true;
}

// A null `source` means that the input has ended and only the filter's tail is wanted. The result
// then tells `DeliverTail` whether to go on. With a source, it is true even if the input is
// silent.
bool CDXPlugProcessor::Process(std::int64_t position, const BYTE* source, BYTE* target,
                               int framesCount) {
    StartStreaming();
    DSP::IFilter& filter = core_.GetFilter();
    const int channelsCount = outputFormat_.nChannels;
    const int samplesCount = framesCount * channelsCount;
    const bool hasOutputs = HasAudioOutputs();

    CVariations* const variations = PrepareVariations(position, framesCount);
    float* const input = source ? ReadInput(source, samplesCount) : nullptr;
    float* const output = hasOutputs ? GetOutput(target, samplesCount) : nullptr;
    const CChannels inputs(input ? channelsCount : 0, input, framesCount, position);
    CChannels outputs(hasOutputs ? channelsCount : 0, output, framesCount, position);

    DSP::CFilterBypassManager& bypass = core_.GetBypassManager();
    bypass.SetBypass(IsBypassed());
    // Start without a fade: otherwise, a bypassed filter would still get some sound.
    if (std::exchange(isFirstBlock_, false)) bypass.ResetFade();
    DSP::CProcessData data{&inputs, &outputs, framesCount, variations};
    bool hasSound = input != nullptr;
    const bool hasInputs = filter.GetProcessInfo().GetInputsInfo().GetCount() > 0;
    if (hasInputs && (!input || IsSilent(input, samplesCount))) {
        data.inputs = nullptr;
        hasSound |= bypass.ProcessSilence(filter, data);
    } else {
        bypass.Process(filter, data);
    }
    core_.CountOutputSamples(framesCount);
    if (variations) variations->ApplyChanges();

    const int outputBits = outputFormat_.wBitsPerSample;
    if (hasOutputs) {
        if (outputBits < 32) WriteSamples(output, target, outputBits, samplesCount);
    } else if (source && source != target) {
        // A filter without outputs leaves the audio as it is, so it is only copied in the other
        // format. If both pins share one buffer, their formats are equal and the data is already
        // in place.
        ConvertSamples(source, inputFormat_.wBitsPerSample, target, outputBits, samplesCount);
    }
    return hasSound;
}

// Describes how the parameters move during the block, or returns null if nothing changes.
// `framesCount` must be positive, since the coefficients are divided by it.
CDXPlugProcessor::CVariations* CDXPlugProcessor::PrepareVariations(std::int64_t position,
                                                                   int framesCount) {
    bool isChanged = core_.ApplyInputsForBlock(framesCount) != nullptr;
    CVariations& variations = core_.GetVariations();
    int order = variations.GetVariations(DSP::kParams).GetCount();
    // Makes room for both coefficients while the loop writes them. The order that is really needed
    // is set at the end.
    variations.SetParamsOrder(2);
    for (int i = 1; i < inputs_.GetCount(); ++i) {
        const auto ramp = mediaParams_->GetRamp(i, position, framesCount);
        if (!ramp) continue;
        const CDXParamAdapter& input = inputs_.GetStorage()[i];
        const double start = input.FromHostValue(ramp->start);
        const double middle = input.FromHostValue(ramp->middle);
        const double end = input.FromHostValue(ramp->end);
        const int param = i - 1;
        DSP::CFilterProperties& current = *variations.GetCurrentProperties();
        // A flat curve at the value that the filter already has is no change. Without this test,
        // each block under such a curve would count as changed.
        if (start == middle && middle == end &&
            start == current.GetParamsValues().GetValueAt(param)) {
            continue;
        }
        // Filters apply `current` before the block, and `target` after it, but only if a value is
        // flagged.
        DSP::CFilterProperties& target = *variations.GetTargetProperties();
        current.GetParamsValues().SetValueAt(param, start);
        current.SetDirty(DSP::kParams, param);
        target.GetParamsValues().SetValueAt(param, end);
        target.SetDirty(DSP::kParams, param);
        // The coefficients of the parabola through the three values.
        const double n = framesCount;
        // The value after `t` frames is `start + c1 * t + c2 * t * t`. For 0, 0.25 and 1 over 100
        // frames, `c1` is 0 and `c2` is 0.0001, which gives 0.25 at frame 50 and 1 at frame 100.
        // For 0, 0.5 and 1, `c1` is 0.01 and `c2` is 0, a straight line.
        const double c1 = -(3.0 * start + end - 4.0 * middle) / n;
        const double c2 = 2.0 * (start + end - 2.0 * middle) / (n * n);
        variations.SetParamCoefficient(0, param, c1);
        variations.SetParamCoefficient(1, param, c2);
        // Takes the maximum, so that a constant or linear parameter does not lower the order that
        // another one needs.
        order = std::max(order, c2 != 0.0 ? 2 : c1 != 0.0 ? 1 : 0);
        isChanged = true;
    }
    variations.SetParamsOrder(order);
    return isChanged ? &variations : nullptr;
}

float* CDXPlugProcessor::ReadInput(const BYTE* source, int samplesCount) {
    const int bits = inputFormat_.wBitsPerSample;
    // The cast is safe, since filters do not write to their inputs.
    if (bits == 32) return reinterpret_cast<float*>(const_cast<BYTE*>(source));
    inputSamples_.resize(samplesCount);
    ReadSamples(source, bits, inputSamples_.data(), samplesCount);
    return inputSamples_.data();
}

// With 32 bits, the filter writes straight into the host's buffer. Otherwise it writes into
// `outputSamples_`, which `Process` converts afterwards.
float* CDXPlugProcessor::GetOutput(BYTE* target, int samplesCount) {
    if (outputFormat_.wBitsPerSample == 32) return reinterpret_cast<float*>(target);
    outputSamples_.resize(samplesCount);
    return outputSamples_.data();
}

// Returns true if the output values were refreshed, which is when the caller also sends them as
// MIDI. Collecting them for the editor is tracked separately, so a retry in a later block does not
// send them again.
bool CDXPlugProcessor::PublishOutputs() {
    DSP::IFilter& filter = core_.GetFilter();
    DSP::IOutputDataSync& pace = core_.GetOutputDataSync();
    const bool isDue = pace.IsTimeToUpdate();
    if (isDue) {
        pace.ResetCounter();
        filter.UpdateOutputs();
        for (int i = 0; i < outputs_.GetCount(); ++i) {
            CDXParamAdapter& output = outputs_.GetStorage()[i];
            const double value = filter.GetOutputParamsValues().GetValueAt(i);
            if (IsAutomated(i)) {
                output.SetValue(value);
            } else {
                output.SetFromDSP(value);
            }
        }
        isCollecting_ = true;
    }
    // The editor may be reading the outputs. In that case, a later block tries again.
    if (isCollecting_) isCollecting_ = !core_.CollectChangedOutputs(false);
    return isDue;
}

// Holds the lock throughout, so that streaming cannot start halfway. While audio runs it does
// nothing, since the blocks then apply the inputs and publish the outputs themselves.
void CDXPlugProcessor::SyncWhenIdle() {
    const CAutoLock lock(&isStreaming_);
    if (isStreaming_.value) return;
    core_.SyncFilter();
    for (int i = 0; i < outputs_.GetCount(); ++i) {
        outputs_.GetStorage()[i].SetFromDSP(
            core_.GetFilter().GetOutputParamsValues().GetValueAt(i));
    }
    // Wait if the editor is reading the outputs, since there may be no later block to try again.
    core_.CollectChangedOutputs(true);
    isCollecting_ = false;
}

// Reverses the numbering from the constructor: with 3 inputs, index 2 is the last input and index
// 3 is output 0.
void CDXPlugProcessor::ParamChanged(int index, float value) {
    const int inputsCount = inputs_.GetCount();
    (index < inputsCount ? inputs_.GetStorage()[index] : outputs_.GetStorage()[index - inputsCount])
        .SetFromHost(value);
}

}  // namespace OrvelExt::DXPlugin
