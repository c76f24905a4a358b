#pragma once

#include "platform/media/BasePins.h"

#include <atomic>
#include <cstdint>
#include <mutex>
#include <vector>

namespace OrvelExt::DXPlugin {

class CDXPlugInputPin;
class CDXPlugProcessor;
class CSoftSynth;

/// Sends the audio to the next filter. Its sample format may differ from that of the input, but not
/// the sample rate or the number of channels.
class CDXPlugOutputPin : public CBaseOutputPin {
public:
    CDXPlugOutputPin(CBaseFilter* filter, CCritSec* lock, CDXPlugProcessor& processor,
                     CDXPlugInputPin& input);

    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    /// If `type` is null, tries the type of the input first.
    HRESULT Connect(IPin* receiver, const AM_MEDIA_TYPE* type) override;
    HRESULT CheckMediaType(const AM_MEDIA_TYPE& type) override;
    HRESULT SetMediaType(const AM_MEDIA_TYPE& type) override;
    HRESULT GetMediaType(int position, CMediaType& type) override;
    /// Lists the types of the pin that the input is connected to.
    HRESULT EnumMediaTypes(IEnumMediaTypes** types) override;
    HRESULT DecideBufferSize(IMemAllocator* allocator, ALLOCATOR_PROPERTIES* request) override;
    using CBaseOutputPin::NegotiateBuffers;

private:
    CDXPlugProcessor& processor_;
    CDXPlugInputPin& input_;
    TComPtr<IUnknown> position_;  // created on the first query
};

/// Receives the host's buffers on its streaming thread, and sends them on through the output pin.
///
/// `Receive` holds the stream's lock until the next filter has taken the buffer, but the plug-in's
/// lock only while processing, since the next filter may block until a flush. Lock order: stream,
/// then plug-in.
class CDXPlugInputPin : public CBaseInputPin {
public:
    CDXPlugInputPin(CBaseFilter* filter, CCritSec* lock, CDXPlugProcessor& processor,
                    CSoftSynth& softSynth, CDXPlugOutputPin& output);

    /// Returns the size of the source's buffers in frames, or 0 if it is unknown.
    int GetMaxFramesCount() const;
    /// Makes the next buffer start at position 0. Needs the plug-in's lock.
    void ResetPosition() { position_ = 0; }
    /// Makes the next buffer start at its own time, if it has one, like after a discontinuity.
    /// Needs the plug-in's lock.
    void ExpectJump() { isJumpExpected_ = true; }

    HRESULT CheckMediaType(const AM_MEDIA_TYPE& type) override;
    HRESULT SetMediaType(const AM_MEDIA_TYPE& type) override;
    HRESULT CompleteConnect(IPin* pin) override;
    HRESULT NotifyAllocator(IMemAllocator* allocator) override;

    /// Unblocks a running `Receive`. After this call, no earlier buffer is processed or sent.
    HRESULT BeginFlush() override;
    HRESULT EndFlush() override;
    HRESULT NewSegment(REFERENCE_TIME start, REFERENCE_TIME stop, double rate) override;
    HRESULT Receive(IMediaSample* sample) override;
    HRESULT EndOfStream() override;

private:
    /// Returns the pin that the output is connected to, or null. The reference keeps the pin alive
    /// if another thread disconnects it meanwhile.
    TComPtr<IPin> GetNextPin();
    /// Returns S_OK if buffers may be processed now.
    HRESULT CheckStreaming() const;
    int CountFrames(IMediaSample& sample) const;
    /// Applies the MIDI controllers that are due during the buffer. Call this without locks: it
    /// notifies the host, which may wait for other threads. Process the buffer only if this returns
    /// S_OK: otherwise its controllers were not applied, even if the host has started the stream
    /// meanwhile.
    HRESULT ApplyEvents(IMediaSample& sample);
    /// Gets a buffer for the output, with the start time and the flags of `sample`.
    HRESULT GetOutputSample(IMediaSample& sample, IMediaSample** output);
    HRESULT ProcessSample(IMediaSample& sample, IMediaSample& output);
    void DeliverTail();

    CDXPlugProcessor& processor_;
    CSoftSynth& softSynth_;
    CDXPlugOutputPin& output_;
    std::mutex streamLock_;
    std::atomic<unsigned> flushesCount_ = 0;  // incremented when a flush begins and when it ends
    std::int64_t position_ = 0;               // of the next frame
    bool isJumpExpected_ = false;
    std::vector<std::int64_t> boundaries_;
};

}  // namespace OrvelExt::DXPlugin
