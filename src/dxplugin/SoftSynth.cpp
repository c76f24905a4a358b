/*
 * Keeps the plug-in in step with the host's playback and passes MIDI controllers both ways. Queued
 * controllers wait in a list until the block in which they are due, while live ones are applied at
 * once. Host times become frames through a converter obtained on connection, and are then
 * corrected for the start time, the loops and the frames already played. The playback state, the
 * queue and the reused MIDI event are all guarded by the plug-in's lock.
 */
#include "dxplugin/SoftSynth.h"

#include "core/Numbers.h"
#include "dxplugin/DXPlugProcessor.h"

#include <algorithm>
#include <mutex>

namespace OrvelExt::DXPlugin {

using namespace Orvel::Audio;

namespace {

/// Limits the queue if the host never plays: only the newest events are kept.
constexpr std::size_t kMaxEvents = 4096;

}  // namespace

CSoftSynth::CSoftSynth(CCritSec& lock, CDXPlugProcessor& processor)
    : lock_(lock), processor_(processor) {
    // One more than the limit, because `QueueEvents` adds an event before it removes the oldest,
    // so the list never has to grow.
    events_.reserve(kMaxEvents + 1);
    event_.SetSize(3);
}

void CSoftSynth::ApplyEvents(int samplesCount) {
    hasNewStart_ = false;
    // Times in milliseconds are rounded down, so an event of this block may seem to be due before
    // the block. Each loop that was played adds another rounding error.
    const int unit = processor_.GetInputFormat().nSamplesPerSec / 1000 + 1;
    // At 44100 Hz, `unit` is 45 frames, so an event may seem 45 frames late before any loop and 90
    // after one. `converter2_` gives frames directly and needs no tolerance.
    const std::int64_t rounding = converter2_ ? 0 : (loopsCount_ + 1) * unit;
    const bool hasTimes = converter_ || converter2_;
    bool hasController = false;
    std::erase_if(events_, [&](const MFX_DATA& event) {
        // The distance from the start of this block. At 48000 Hz, an event at 480 frames, with 256
        // played since a start at 0, has position 224 and is due in a block of 256.
        const std::int64_t position = ToSamples(event.time) + loopOffset_ - start_ - samplesCount_;
        if (hasTimes && position >= samplesCount) return false;
        // Without a converter, every event is applied at once. With one, an event that is later
        // than the tolerance is removed without being applied.
        if (!hasTimes || position >= -rounding) hasController |= Apply(event);
        return true;
    });
    if (hasController) ShowMessage();
}

void CSoftSynth::SendOutputs() {
    if (!sink_) return;
    Plugin::CAudioPluginInternals& core = processor_.GetCore();
    const int outputsCount = core.GetOutputParamsInfo().GetCount();
    for (int i = 0; i < outputsCount; ++i) {
        if (!core.SendMIDIOutput(i, event_)) continue;
        MFX_EVENT event{};
        // The inverse of the calculation in `ApplyEvents`: with a start at 0 and one loop of 1000
        // frames played, frame 1200 of playback is frame 200 of the host's timeline.
        event.time = ToHostTime(samplesCount_ - loopOffset_ + start_);
        event.channel = static_cast<BYTE>(MIDI::GetEventChannel(event_));
        event.type = MFX_CONTROLLER;
        event.number = static_cast<BYTE>(MIDI::GetEventData1(event_));
        event.value = static_cast<BYTE>(MIDI::GetEventData2(event_));
        sink_->OnEvent(this, &event);
    }
}

HRESULT CSoftSynth::SetEventSink(IMfxEventSink* sink) {
    std::lock_guard lock(lock_);
    sink_ = sink;
    return S_OK;
}

// The caller receives its own reference and must release it. If there is no sink, it gets null and
// `S_FALSE`.
HRESULT CSoftSynth::GetEventSink(IMfxEventSink** sink) {
    if (!sink) return E_POINTER;
    std::lock_guard lock(lock_);
    *sink = TComPtr(sink_).Detach();
    return *sink ? S_OK : S_FALSE;
}

HRESULT CSoftSynth::Connect(IUnknown* context) {
    if (!context) return E_POINTER;
    std::lock_guard lock(lock_);
    const TComPtr host = context;
    // This also replaces a sink that was set by `SetEventSink`.
    sink_ = host.Query<IMfxEventSink>();
    converter_ = host.Query<IMfxTimeConverter>();
    converter2_ = host.Query<IMfxTimeConverter2>();
    return S_OK;
}

HRESULT CSoftSynth::Disconnect() {
    std::lock_guard lock(lock_);
    sink_.Reset();
    converter_.Reset();
    converter2_.Reset();
    // Without converters, `ApplyEvents` would treat all waiting events as due immediately.
    DropEvents();
    return S_OK;
}

HRESULT CSoftSynth::SetStartTime(LONG time) {
    std::lock_guard lock(lock_);
    // Uses the current converter, so without a prior `Connect` the start is 0. Queued events are
    // kept.
    start_ = ToSamples(time);
    loopOffset_ = 0;
    loopsCount_ = 0;
    samplesCount_ = 0;
    hasNewStart_ = true;
    return S_OK;
}

HRESULT CSoftSynth::ApplyLoop(LONG start, LONG end) {
    std::lock_guard lock(lock_);
    // Host times jump back at a loop while the frame count runs on. After a loop from 1000 to
    // 5000, an event at 1000 is due at frame 5000 if playback started at 0.
    loopOffset_ += ToSamples(end) - ToSamples(start);
    ++loopsCount_;
    return S_OK;
}

HRESULT CSoftSynth::QueueEvents(LONG, LONG, LONG, DWORD, IMfxEventQueue* events) {
    if (!events) return E_POINTER;
    std::lock_guard lock(lock_);
    LONG count = 0;
    HRESULT result = events->GetCount(&count);
    for (LONG i = 0; SUCCEEDED(result) && i < count; ++i) {
        MFX_EVENT event{};
        result = events->GetAt(i, &event);
        // After a failure, the loop's condition ends the loop. Events queued before it stay
        // queued, and the caller gets the error.
        if (FAILED(result) || event.type != MFX_CONTROLLER) continue;
        const auto status = static_cast<BYTE>(0xB0 | (event.channel & 0x0F));
        events_.push_back({event.time, status, event.number, event.value, 0});
        if (events_.size() > kMaxEvents) events_.erase(events_.begin());
    }
    return result;
}

HRESULT CSoftSynth::ReceiveMIDI(LONG, IMfxDataQueue* queue) {
    if (!queue) return E_POINTER;
    // Must come before the lock: locals are destroyed in reverse order, so the deferral ends only
    // after this guard has released the lock.
    const auto delay = processor_.DeferHostCalls();
    std::lock_guard lock(lock_);
    LONG count = 0;
    HRESULT result = queue->GetCount(&count);
    bool hasController = false;
    for (LONG i = 0; SUCCEEDED(result) && i < count; ++i) {
        MFX_DATA data{};
        result = queue->GetAt(i, &data);
        if (SUCCEEDED(result)) hasController |= Apply(data);
    }
    if (hasController) ShowMessage();
    return result;
}

std::int64_t CSoftSynth::ToSamples(LONG time) const {
    if (converter2_) {
        const MFX_TIME from{MFX_TIME_HOST, time};
        MFX_TIME to{};
        return SUCCEEDED(converter2_->ConvertTime(&from, MFX_TIME_SAMPLES, &to)) ? to.value : 0;
    }
    LONG milliseconds = 0;
    if (!converter_ || FAILED(converter_->TimeToMilliseconds(time, &milliseconds))) return 0;
    // The product needs 64 bits: at 44100 Hz, it would exceed 32 bits in less than two minutes.
    return std::int64_t{milliseconds} * processor_.GetInputFormat().nSamplesPerSec / 1000;
}

LONG CSoftSynth::ToHostTime(std::int64_t samples) const {
    if (converter2_) {
        const MFX_TIME from{MFX_TIME_SAMPLES, samples};
        MFX_TIME to{};
        const bool isConverted = SUCCEEDED(converter2_->ConvertTime(&from, MFX_TIME_HOST, &to));
        return isConverted ? Orvel::Core::LimitToInt(to.value) : 0;
    }
    LONG time = 0;
    if (!converter_) return 0;
    const double milliseconds = samples * 1000.0 / processor_.GetInputFormat().nSamplesPerSec;
    const HRESULT result =
        converter_->MillisecondsToTime(Orvel::Core::LimitToInt(milliseconds), &time);
    return SUCCEEDED(result) ? time : 0;
}

// Overwrites `event_` and may update `message_`, so callers must hold the lock, and call
// `ShowMessage` only if a call has returned true.
bool CSoftSynth::Apply(const MFX_DATA& data) {
    BYTE* const bytes = static_cast<BYTE*>(event_.GetData());
    bytes[0] = data.status;
    bytes[1] = data.number;
    bytes[2] = data.value;
    return processor_.GetCore().ReceiveMIDIInput(event_, message_);
}

void CSoftSynth::ShowMessage() {
    processor_.GetCore().GetMIDIController().GetLastCCMessage().Assign(message_, true);
}

}  // namespace OrvelExt::DXPlugin
