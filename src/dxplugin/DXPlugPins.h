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

/// Passes the sound on, in the format that the input has or in another one of the same rate.
class CDXPlugOutputPin : public CBaseOutputPin {
public:
    CDXPlugOutputPin(CBaseFilter* filter, CCritSec* lock, CDXPlugProcessor& processor,
                     CDXPlugInputPin& input);

    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    HRESULT CheckMediaType(const AM_MEDIA_TYPE& type) override;
    HRESULT SetMediaType(const AM_MEDIA_TYPE& type) override;
    HRESULT GetMediaType(int position, CMediaType& type) override;
    /// The types of the pin that the input is connected to.
    HRESULT EnumMediaTypes(IEnumMediaTypes** types) override;
    HRESULT DecideBufferSize(IMemAllocator* allocator, ALLOCATOR_PROPERTIES* request) override;

private:
    CDXPlugProcessor& processor_;
    CDXPlugInputPin& input_;
    TComPtr<IUnknown> position_;  // made when somebody asks for it
};

/// Takes the sound, block by block, on the host's streaming thread.
///
/// A sample on its way holds the stream's lock, and the filter's lock only while it is worked on:
/// the filter behind may keep it until it is flushed. The stream's lock comes before the filter's.
class CDXPlugInputPin : public CBaseInputPin {
public:
    CDXPlugInputPin(CBaseFilter* filter, CCritSec* lock, CDXPlugProcessor& processor,
                    CSoftSynth& softSynth, CDXPlugOutputPin& output);

    /// In frames, the size of the buffers that the source sends; 0 if it is unknown.
    int GetMaxFramesCount() const;
    /// The next sample is the first again. Under the filter's lock.
    void ResetPosition() { position_ = 0; }

    HRESULT CheckMediaType(const AM_MEDIA_TYPE& type) override;
    HRESULT SetMediaType(const AM_MEDIA_TYPE& type) override;
    HRESULT CompleteConnect(IPin* pin) override;

    /// Frees a sample on its way, and returns when it has gone.
    HRESULT BeginFlush() override;
    HRESULT EndFlush() override;
    HRESULT NewSegment(REFERENCE_TIME start, REFERENCE_TIME stop, double rate) override;
    HRESULT Receive(IMediaSample* sample) override;
    HRESULT EndOfStream() override;

private:
    /// The pin that the output is connected to, or null. Other threads may disconnect it while it
    /// is in use, so the reference keeps it alive.
    TComPtr<IPin> GetNextPin();
    /// S_OK when samples may pass.
    HRESULT CheckStreaming() const;
    int CountFrames(IMediaSample& sample) const;
    /// Moves what controllers move during the sample. The host hears of it and may wait there, so
    /// this comes before the locks. The sample may pass only after an S_OK: the host may start
    /// right behind another answer.
    HRESULT ApplyEvents(IMediaSample& sample);
    /// Copies what the sample says of itself.
    HRESULT GetOutputSample(IMediaSample& sample, IMediaSample** output);
    HRESULT ProcessSample(IMediaSample& sample, IMediaSample& output);
    void DeliverTail();

    CDXPlugProcessor& processor_;
    CSoftSynth& softSynth_;
    CDXPlugOutputPin& output_;
    std::mutex streamLock_;
    std::atomic<unsigned> flushesCount_ = 0;  // their beginnings and their ends
    std::int64_t position_ = 0;               // in samples since the last pause or jump
    std::vector<std::int64_t> boundaries_;
};

}  // namespace OrvelExt::DXPlugin
