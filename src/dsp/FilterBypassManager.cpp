/*
 * Switches a filter in and out of the signal with two fades that run one after the other: one
 * between the dry and the filtered output, one on the filter's input. `SetBypass` only picks the
 * fade and its direction. The audio calls then advance `gain_` by `step_`, and the two methods
 * that end a fade choose what follows. The filter keeps running while it is bypassed, but writes
 * to `scratch_`, so that its sound is dropped.
 */
#include "dsp/FilterBypassManager.h"

#include "dsp/Filter.h"
#include "dsp/ProcessInfo.h"

#include <algorithm>

namespace Orvel::Audio::DSP {

namespace {

int GetInputsCount(const IFilter& filter) {
    return filter.GetProcessInfo().GetInputsInfo().GetCount();
}

int GetOutputsCount(const IFilter& filter) {
    return filter.GetProcessInfo().GetOutputsInfo().GetCount();
}

}  // namespace

void CFilterBypassManagerBase::SetSampleRate(double sampleRate) {
    sampleRate_ = sampleRate;
    ResetFade();
    UpdateFadeStep();
}

void CFilterBypassManagerBase::UpdateFadeStep() {
    if (sampleRate_ > 0.0) {
        // At 48000 Hz this is about 1 / 480, so a full fade takes 480 samples. In blocks of 256,
        // it ends during the second block, and the next fade starts with the third.
        step_ = static_cast<float>(1.0 / (sampleRate_ * 0.01f));
    } else {
        step_ = 0.0f;
        state_ = kSteady;
    }
    // The division above gives a positive step, so the direction must be restored while the filter
    // is off.
    if (!active_) step_ = -step_;
}

void CFilterBypassManagerBase::ResetFade() {
    state_ = kSteady;
    gain_ = active_ ? 1.0f : 0.0f;
}

void CFilterBypassManagerBase::SetBypass(bool bypassed) {
    if (active_ != bypassed) return;
    active_ = !bypassed;
    step_ = -step_;
    // A running fade keeps its state and gain: reversed at 0.4, it goes back from 0.4 without a
    // jump. If the step is 0, no fade starts, and the next block already uses the new setting.
    if (step_ == 0.0f || state_ != kSteady) return;
    state_ = active_ ? kFadingInput : kFadingOutput;
    gain_ = active_ ? 0.0f : 1.0f;
}

void CFilterBypassManagerBase::EndInputFade() {
    // When switching on, the filter has now received its full input without being heard, so its
    // output can fade in from 0. When switching off, this was the last fade.
    state_ = active_ ? kFadingOutput : kSteady;
    if (active_) gain_ = 0.0f;
}

void CFilterBypassManagerBase::EndOutputFade() {
    // When switching off, the filter is no longer heard, so its input can now fade from 1 down to
    // silence.
    state_ = active_ ? kSteady : kFadingInput;
    if (!active_) gain_ = 1.0f;
}

void CFilterBypassManager::Process(IFilter& filter, const CProcessData& data) {
    ReserveScratch(filter, data.samplesCount);
    // Skip the fades for an empty block, which would end a fade that has just begun.
    if (data.samplesCount == 0 || (state_ == kSteady && active_)) return filter.Process(data);

    const CEmptyStreams noInputs(scratch_.GetCount(), data.samplesCount);
    CAudioStreams noOutputs(0, nullptr);
    CProcessData block = data;
    if (!block.inputs) block.inputs = &noInputs;
    if (!block.outputs) block.outputs = &noOutputs;
    switch (state_) {
        case kFadingInput:
            return FadeInput(filter, block);
        case kFadingOutput:
            return FadeOutput(filter, block);
        case kSteady:
            return ProcessBypassed(filter, block);
    }
}

void CFilterBypassManager::FadeInput(IFilter& filter, const CProcessData& data) {
    const CEmptyStreams silence(GetInputsCount(filter), data.samplesCount);
    ClearStreams(scratch_);
    const bool fading =
        CrossfadeStreams(silence, *data.inputs, scratch_, data.samplesCount, gain_, step_);
    CProcessData inPlace = data;
    // The filter works in place, and what it leaves in the scratch buffers is not heard: the
    // outputs get the dry input below.
    inPlace.inputs = &scratch_;
    inPlace.outputs = &scratch_;
    filter.Process(inPlace);
    if (!fading) EndInputFade();
    CopyStreams(*data.inputs, *data.outputs, data.samplesCount);
}

void CFilterBypassManager::FadeOutput(IFilter& filter, const CProcessData& data) {
    CProcessData wet = data;
    // The crossfade still needs the dry input, which the filter would overwrite if the caller's
    // inputs and outputs share buffers.
    wet.outputs = TakeScratchOutputs(filter);
    filter.Process(wet);
    const bool fading = CrossfadeStreams(*data.inputs, *wet.outputs, *data.outputs,
                                         data.samplesCount, gain_, step_);
    if (!fading) EndOutputFade();
}

void CFilterBypassManager::ProcessBypassed(IFilter& filter, const CProcessData& data) {
    CProcessData silent = data;
    // Silence lets the tail run out unheard, so that it does not sound when the filter is switched
    // on again.
    silent.inputs = nullptr;
    silent.outputs = TakeScratchOutputs(filter);
    filter.ProcessSilence(silent);
    CopyStreams(*data.inputs, *data.outputs, data.samplesCount);
}

bool CFilterBypassManager::ProcessSilence(IFilter& filter, const CProcessData& data) {
    ReserveScratch(filter, data.samplesCount);
    if (data.samplesCount == 0 || (active_ && state_ != kFadingOutput)) {
        return filter.ProcessSilence(data);
    }

    CProcessData wet = data;
    wet.outputs = TakeScratchOutputs(filter);
    const bool produced = filter.ProcessSilence(wet);
    const CEmptyStreams silence(wet.outputs->GetCount(), data.samplesCount);
    CAudioStreams noOutputs(0, nullptr);
    Containers::IVector<IAudioStream>& outputs = data.outputs ? *data.outputs : noOutputs;
    if (state_ != kFadingOutput) {
        CopyStreams(silence, outputs, data.samplesCount);
    } else if (!CrossfadeStreams(silence, *wet.outputs, outputs, data.samplesCount, gain_, step_)) {
        // When switching off, the input fade would come next, but the input is silent already, so
        // it is left out.
        state_ = kSteady;
    }
    return produced;
}

void CFilterBypassManager::ReserveScratch(const IFilter& filter, int samplesCount) {
    // The same buffers serve as inputs and as outputs, so the larger count is needed: 2 streams
    // for 1 input and 2 outputs.
    scratch_.SetSize(std::max(GetInputsCount(filter), GetOutputsCount(filter)), false);
    for (CDynamicAudioStream& stream : scratch_.GetStorage()) stream.SetSamplesCount(samplesCount);
}

Containers::IVector<IAudioStream>* CFilterBypassManager::TakeScratchOutputs(const IFilter& filter) {
    // `ReserveScratch` may have made more streams than the filter has outputs.
    scratch_.SetSize(GetOutputsCount(filter), false);
    ClearStreams(scratch_);
    return &scratch_;
}

}  // namespace Orvel::Audio::DSP
