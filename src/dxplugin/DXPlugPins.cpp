#include "dxplugin/DXPlugPins.h"

#include "core/Numbers.h"
#include "dxplugin/AudioFormat.h"
#include "dxplugin/DXPlugProcessor.h"
#include "dxplugin/SoftSynth.h"
#include "dxplugin/StreamTime.h"
#include "platform/media/BaseFilter.h"
#include "platform/media/MediaPosition.h"

#include <algorithm>
#include <cstring>
#include <optional>
#include <utility>

namespace OrvelExt::DXPlugin {

namespace {

/// Only the sample format may differ between the pins, not the sample rate or the channels.
HRESULT CheckTransform(const AM_MEDIA_TYPE& input, const AM_MEDIA_TYPE& output) {
    const WAVEFORMATEX* const from = GetWaveFormat(input);
    const WAVEFORMATEX* const to = GetWaveFormat(output);
    const bool isPossible = from && to && from->nSamplesPerSec == to->nSamplesPerSec &&
                            from->nChannels == to->nChannels;
    return isPossible ? S_OK : VFW_E_TYPE_NOT_ACCEPTED;
}

/// Returns the buffer's data. If the buffer is only flagged as silent, writes the silence into it
/// and clears the flag, since the caller may change the data.
BYTE* GetDataWithSilence(IMediaSample& sample, const WAVEFORMATEX& format) {
    BYTE* data = nullptr;
    if (FAILED(sample.GetPointer(&data))) return nullptr;
    const auto zeroFlag = TComPtr(&sample).Query<IZeroBufferFlag>();
    if (zeroFlag && zeroFlag->GetZeroFlag()) {
        std::memset(data, format.wBitsPerSample == 8 ? 128 : 0, sample.GetSize());
        zeroFlag->SetZeroFlag(FALSE);
    }
    return data;
}

}  // namespace

CDXPlugOutputPin::CDXPlugOutputPin(CBaseFilter* filter, CCritSec* lock, CDXPlugProcessor& processor,
                                   CDXPlugInputPin& input)
    : CBaseOutputPin(filter, lock, u"Output"), processor_(processor), input_(input) {}

HRESULT CDXPlugOutputPin::NonDelegatingQueryInterface(const IID& id, void** object) {
    if (!object) return E_POINTER;
    if (id != IMediaPosition::kId && id != IMediaSeeking::kId) {
        return CBaseOutputPin::NonDelegatingQueryInterface(id, object);
    }
    {
        std::lock_guard lock(GetLock());
        if (!position_) CreatePosPassThru(GetOwner(), &input_, position_.Receive());
    }
    return position_->QueryInterface(id, object);
}

HRESULT CDXPlugOutputPin::Connect(IPin* receiver, const AM_MEDIA_TYPE* type) {
    std::lock_guard lock(GetLock());
    if (!type) {
        // The type that the next filter prefers may degrade the sound, such as one with 8 bits.
        CMediaType own;
        if (GetMediaType(0, own) == S_OK && SUCCEEDED(CBaseOutputPin::Connect(receiver, &own))) {
            return S_OK;
        }
    }
    return CBaseOutputPin::Connect(receiver, type);
}

HRESULT CDXPlugOutputPin::CheckMediaType(const AM_MEDIA_TYPE& type) {
    std::lock_guard lock(GetLock());
    const HRESULT result = CheckAudioType(type, processor_.GetChannelsCount());
    if (FAILED(result)) return result;
    if (!input_.IsConnected()) return VFW_E_NOT_CONNECTED;
    return CheckTransform(input_.GetCurrentMediaType(), type);
}

HRESULT CDXPlugOutputPin::SetMediaType(const AM_MEDIA_TYPE& type) {
    std::lock_guard lock(GetLock());
    const HRESULT result = CheckMediaType(type);
    if (FAILED(result)) return result;
    processor_.SetOutputFormat(*GetWaveFormat(type));
    return CBaseOutputPin::SetMediaType(type);
}

HRESULT CDXPlugOutputPin::GetMediaType(int position, CMediaType& type) {
    if (position < 0) return E_INVALIDARG;
    if (position > 0 || !input_.IsConnected()) return VFW_S_NO_MORE_ITEMS;
    type = input_.GetCurrentMediaType();
    WAVEFORMATEX format = *GetWaveFormat(type);
    // The copy has no format extension, so its tag must not be WAVE_FORMAT_EXTENSIBLE.
    if (format.wFormatTag == WAVE_FORMAT_EXTENSIBLE) format.wFormatTag = WAVE_FORMAT_PCM;
    format.cbSize = 0;
    type.SetFormat(format);
    return type.pbFormat ? S_OK : E_OUTOFMEMORY;
}

HRESULT CDXPlugOutputPin::EnumMediaTypes(IEnumMediaTypes** types) {
    TComPtr<IPin> source;
    const HRESULT result = input_.ConnectedTo(source.Receive());
    return FAILED(result) ? result : source->EnumMediaTypes(types);
}

HRESULT CDXPlugOutputPin::DecideBufferSize(IMemAllocator* allocator,
                                           ALLOCATOR_PROPERTIES* request) {
    std::lock_guard lock(GetLock());
    if (input_.GetCurrentAllocator()) {
        const HRESULT result = input_.GetCurrentAllocator()->GetProperties(request);
        if (FAILED(result)) return result;
        const LONGLONG framesCount = request->cbBuffer / processor_.GetInputFormat().nBlockAlign;
        request->cbBuffer =
            Orvel::Core::LimitToInt(framesCount * processor_.GetOutputFormat().nBlockAlign);
    }
    return allocator->SetProperties(request, request);
}

CDXPlugInputPin::CDXPlugInputPin(CBaseFilter* filter, CCritSec* lock, CDXPlugProcessor& processor,
                                 CSoftSynth& softSynth, CDXPlugOutputPin& output)
    : CBaseInputPin(filter, lock, u"Input"),
      processor_(processor),
      softSynth_(softSynth),
      output_(output) {
    // The ends of the blocks that a buffer is split into. More of them would allocate memory.
    constexpr int kMaxBoundaries = 256;
    boundaries_.reserve(kMaxBoundaries);
}

int CDXPlugInputPin::GetMaxFramesCount() const {
    ALLOCATOR_PROPERTIES buffers{};
    if (GetCurrentAllocator()) GetCurrentAllocator()->GetProperties(&buffers);
    return std::max<int>(buffers.cbBuffer, 0) / processor_.GetInputFormat().nBlockAlign;
}

HRESULT CDXPlugInputPin::CheckMediaType(const AM_MEDIA_TYPE& type) {
    std::lock_guard lock(GetLock());
    const HRESULT result = CheckAudioType(type, processor_.GetChannelsCount());
    if (FAILED(result) || !output_.IsConnected()) return result;
    return CheckTransform(type, output_.GetCurrentMediaType());
}

HRESULT CDXPlugInputPin::SetMediaType(const AM_MEDIA_TYPE& type) {
    std::lock_guard lock(GetLock());
    const HRESULT result = CheckMediaType(type);
    if (FAILED(result)) return result;
    processor_.SetInputFormat(*GetWaveFormat(type));
    return CBaseInputPin::SetMediaType(type);
}

HRESULT CDXPlugInputPin::CompleteConnect(IPin*) {
    if (!output_.IsConnected()) return S_OK;
    if (SUCCEEDED(CheckTransform(GetCurrentMediaType(), output_.GetCurrentMediaType())))
        return S_OK;
    return GetFilter().ReconnectPin(&output_);
}

HRESULT CDXPlugInputPin::NotifyAllocator(IMemAllocator* allocator) {
    std::lock_guard lock(GetLock());
    const HRESULT result = CBaseInputPin::NotifyAllocator(allocator);
    // Resize the buffers of the output now: they must be as long as those of the input, and their
    // size cannot change while they are in use.
    if (SUCCEEDED(result) && output_.IsConnected()) output_.NegotiateBuffers();
    return result;
}

HRESULT CDXPlugInputPin::BeginFlush() {
    ++flushesCount_;
    CBaseInputPin::BeginFlush();
    HRESULT result = S_OK;
    if (const TComPtr<IPin> next = GetNextPin()) {
        result = next->BeginFlush();
        std::lock_guard lock(GetLock());
        output_.Inactive();
    }
    std::lock_guard stream(streamLock_);
    return result;
}

HRESULT CDXPlugInputPin::EndFlush() {
    std::lock_guard stream(streamLock_);
    std::unique_lock lock(GetLock());
    const bool isStopped = GetFilter().GetState() == State_Stopped;
    if (!isStopped) processor_.ResetFilter();
    ExpectJump();
    HRESULT result = S_OK;
    if (output_.IsConnected()) {
        if (!isStopped) output_.Active();
        // The next filter may wait for a thread that needs this lock, for example to disconnect the
        // pins.
        const TComPtr<IPin> next = output_.GetConnected();
        lock.unlock();
        result = next->EndFlush();
        lock.lock();
    }
    CBaseInputPin::EndFlush();
    ++flushesCount_;
    return result;
}

HRESULT CDXPlugInputPin::NewSegment(REFERENCE_TIME start, REFERENCE_TIME stop, double rate) {
    std::lock_guard stream(streamLock_);
    const TComPtr<IPin> next = GetNextPin();
    return next ? next->NewSegment(start, stop, rate) : S_OK;
}

HRESULT CDXPlugInputPin::Receive(IMediaSample* sample) {
    if (!sample) return E_POINTER;
    const unsigned flushesCount = flushesCount_;
    HRESULT result = ApplyEvents(*sample);
    if (result != S_OK) return result;
    std::lock_guard stream(streamLock_);
    // While `ApplyEvents` notified the host, the host may have flushed the stream and started it
    // again. This buffer is then out of date.
    result = flushesCount == flushesCount_ ? CheckStreaming() : S_FALSE;
    if (result != S_OK) return result;
    TComPtr<IMediaSample> output = sample;
    if (processor_.GetInputFormat() != processor_.GetOutputFormat()) {
        result = GetOutputSample(*sample, output.Receive());
        if (FAILED(result)) return result;
    }
    {
        std::lock_guard lock(GetLock());
        // The host may have stopped the stream while this thread waited for a buffer or the lock.
        result = CheckStreaming();
        if (result == S_OK) result = ProcessSample(*sample, *output);
        if (result != S_OK) return result;
    }
    result = output_.Deliver(output.Get());
    // The analyser also works without a next filter.
    return FAILED(result) && result != VFW_E_NOT_CONNECTED ? result : S_OK;
}

HRESULT CDXPlugInputPin::EndOfStream() {
    const auto delay = processor_.DeferHostCalls();
    std::lock_guard stream(streamLock_);
    if (processor_.HasAudioOutputs()) DeliverTail();
    const TComPtr<IPin> next = GetNextPin();
    return next ? next->EndOfStream() : S_OK;
}

TComPtr<IPin> CDXPlugInputPin::GetNextPin() {
    TComPtr<IPin> next;
    output_.ConnectedTo(next.Receive());
    return next;
}

HRESULT CDXPlugInputPin::CheckStreaming() const {
    if (IsFlushing()) return S_FALSE;
    return GetFilter().GetState() == State_Stopped ? E_UNEXPECTED : S_OK;
}

int CDXPlugInputPin::CountFrames(IMediaSample& sample) const {
    return std::clamp<int>(sample.GetActualDataLength(), 0, sample.GetSize()) /
           processor_.GetInputFormat().nBlockAlign;
}

HRESULT CDXPlugInputPin::ApplyEvents(IMediaSample& sample) {
    std::optional<CHostCallback::CDelay> delay;
    std::lock_guard lock(GetLock());
    const HRESULT result = CheckStreaming();
    if (result != S_OK) return result;
    // Only delay the calls to the host if necessary: when a delay ends, this thread may also have
    // to send the calls that other threads have queued.
    if (softSynth_.HasEvents()) delay.emplace(processor_.GetMediaParams().GetHostCallback());
    softSynth_.ApplyEvents(CountFrames(sample));
    return S_OK;
}

HRESULT CDXPlugInputPin::GetOutputSample(IMediaSample& sample, IMediaSample** output) {
    const HRESULT result = output_.GetDeliveryBuffer(output);
    if (FAILED(result)) return result;
    REFERENCE_TIME start = 0;
    REFERENCE_TIME stop = 0;
    if (SUCCEEDED(sample.GetTime(&start, &stop))) (*output)->SetTime(&start, nullptr);
    (*output)->SetSyncPoint(sample.IsSyncPoint() == S_OK);
    (*output)->SetDiscontinuity(sample.IsDiscontinuity() == S_OK);
    (*output)->SetPreroll(sample.IsPreroll() == S_OK);
    return S_OK;
}

HRESULT CDXPlugInputPin::ProcessSample(IMediaSample& sample, IMediaSample& output) {
    const WAVEFORMATEX& format = processor_.GetInputFormat();
    const int inputAlign = format.nBlockAlign;
    const int outputAlign = processor_.GetOutputFormat().nBlockAlign;
    const int framesCount = CountFrames(sample);
    if (framesCount > output.GetSize() / outputAlign) return E_FAIL;

    REFERENCE_TIME start = 0;
    REFERENCE_TIME stop = 0;
    // Not all hosts flag the first buffer after a start or a jump as a discontinuity.
    const bool isJump = std::exchange(isJumpExpected_, false) || sample.IsDiscontinuity() == S_OK;
    if (isJump && SUCCEEDED(sample.GetTime(&start, &stop))) {
        position_ = TimeToSamples(start, format.nSamplesPerSec);
    }
    BYTE* source = GetDataWithSilence(sample, format);
    BYTE* target = GetDataWithSilence(output, processor_.GetOutputFormat());
    if (!source || !target) return E_FAIL;

    // Split the buffer into blocks where segments of automation curves begin or end.
    CMediaParams& params = processor_.GetMediaParams();
    const std::int64_t end = position_ + framesCount;
    params.CollectEnvelopeTimes(position_, end, boundaries_);
    boundaries_.push_back(end);
    for (const std::int64_t boundary : boundaries_) {
        const int count = static_cast<int>(boundary - position_);
        if (count == 0) continue;
        params.ApplyEnvelopesAt(position_);
        processor_.Process(position_, source, target, count);
        source += count * inputAlign;
        target += count * outputAlign;
        position_ = boundary;
    }
    if (&output != &sample) output.SetActualDataLength(framesCount * outputAlign);
    softSynth_.CountSamples(framesCount);
    if (processor_.PublishOutputs()) softSynth_.SendOutputs();
    // A source may send some more buffers during a pause.
    if (GetFilter().GetState() == State_Paused) processor_.PauseProcessing();
    return S_OK;
}

void CDXPlugInputPin::DeliverTail() {
    const int align = processor_.GetOutputFormat().nBlockAlign;
    for (bool hasSound = true; hasSound;) {
        TComPtr<IMediaSample> output;
        if (FAILED(output_.GetDeliveryBuffer(output.Receive()))) return;
        {
            std::lock_guard lock(GetLock());
            if (CheckStreaming() != S_OK) return;
            const int framesCount = output->GetSize() / align;
            BYTE* const target = GetDataWithSilence(*output, processor_.GetOutputFormat());
            softSynth_.ApplyEvents(framesCount);
            hasSound = target && processor_.Process(position_, nullptr, target, framesCount);
            softSynth_.CountSamples(framesCount);
            position_ += framesCount;
            output->SetActualDataLength(framesCount * align);
        }
        if (hasSound) output_.Deliver(output.Get());
    }
}

}  // namespace OrvelExt::DXPlugin
