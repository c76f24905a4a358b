/*
 * Provides both ends of a filter graph for sound, so that a test can put a filter between them.
 * The source offers its formats, asks for its buffers and sends bytes that the test passes to
 * Send. The sink stores the bytes of each sample it receives and can hold the sending thread in
 * Receive until a flush. A mutex and a condition variable coordinate that thread with the test.
 * Tests set the public fields of the pins to choose their behaviour.
 */
#pragma once

#include "platform/media/BaseFilter.h"
#include "platform/media/BasePins.h"

#include <condition_variable>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

// A source and a sink of sound, for tests of filters.

/// Samples of up to 16 bits are integers, larger ones floats.
inline WAVEFORMATEX MakeWaveFormat(int channels, int bits, int rate = 44100) {
    WAVEFORMATEX format{};
    format.wFormatTag = bits > 16 ? WAVE_FORMAT_IEEE_FLOAT : WAVE_FORMAT_PCM;
    format.nChannels = static_cast<WORD>(channels);
    format.nSamplesPerSec = static_cast<DWORD>(rate);
    format.wBitsPerSample = static_cast<WORD>(bits);
    // Bytes per sample of all channels: 2 channels of 16 bits give 4, and at 44100 Hz 176400 bytes
    // per second.
    format.nBlockAlign = static_cast<WORD>(channels * bits / 8);
    format.nAvgBytesPerSec = format.nSamplesPerSec * format.nBlockAlign;
    return format;
}

inline CMediaType MakeAudioType(const WAVEFORMATEX& format) {
    CMediaType type;
    type.majortype = MEDIATYPE_Audio;
    type.SetFormat(format);
    return type;
}

/// A filter with one pin.
template <class Pin>
class TTestFilter : public CBaseFilter {
public:
    TTestFilter() : CBaseFilter(nullptr, &lock_, GUID_NULL), pin(this, &lock_) {}

    int GetPinCount() override { return 1; }
    CBasePin* GetPin(int index) override { return index == 0 ? &pin : nullptr; }

private:
    // Declared before the pin, which keeps its address: the lock is created first and destroyed
    // last.
    CCritSec lock_;

public:
    Pin pin;
};

class CSourcePin : public CBaseOutputPin {
public:
    CSourcePin(CBaseFilter* filter, CCritSec* lock) : CBaseOutputPin(filter, lock, u"Source") {}

    HRESULT CheckMediaType(const AM_MEDIA_TYPE&) override { return S_OK; }
    HRESULT GetMediaType(int position, CMediaType& type) override {
        // Tells the caller that the list has ended, which is a success code and not an error.
        if (position >= std::ssize(formats)) return VFW_S_NO_MORE_ITEMS;
        type = MakeAudioType(formats[position]);
        return S_OK;
    }
    HRESULT DecideBufferSize(IMemAllocator* allocator, ALLOCATOR_PROPERTIES* request) override {
        *request = buffers;
        // The structure passes in the request and also receives what the allocator grants.
        return allocator->SetProperties(request, request);
    }

    /// Sends the bytes in one media sample, with a start time if there is one.
    HRESULT Send(std::string_view bytes, std::optional<REFERENCE_TIME> start = std::nullopt) {
        TComPtr<IMediaSample> sample;
        HRESULT result = GetDeliveryBuffer(sample.Receive());
        if (FAILED(result)) return result;
        // Set before the copy, so that a refused length ends the call before a byte is written.
        result = sample->SetActualDataLength(static_cast<LONG>(bytes.size()));
        if (FAILED(result)) return result;
        if (start) sample->SetTime(&*start, nullptr);
        BYTE* data = nullptr;
        sample->GetPointer(&data);
        bytes.copy(reinterpret_cast<char*>(data), bytes.size());
        return Deliver(sample.Get());
    }

    /// The formats that the pin offers, best first.
    std::vector<WAVEFORMATEX> formats{MakeWaveFormat(2, 16)};
    // Two buffers of 4096 bytes.
    ALLOCATOR_PROPERTIES buffers{2, 4096};
};

class CSinkPin : public CBaseInputPin {
public:
    CSinkPin(CBaseFilter* filter, CCritSec* lock) : CBaseInputPin(filter, lock, u"Sink") {}

    // Types without a wave format are refused, even if `bits` is 0.
    HRESULT CheckMediaType(const AM_MEDIA_TYPE& type) override {
        const WAVEFORMATEX* const format = GetWaveFormat(type);
        return format && (bits == 0 || format->wBitsPerSample == bits) ? S_OK : S_FALSE;
    }

    HRESULT Receive(IMediaSample* sample) override {
        std::unique_lock lock(mutex_);
        BYTE* data = nullptr;
        sample->GetPointer(&data);
        if (records)
            received.emplace_back(reinterpret_cast<char*>(data), sample->GetActualDataLength());
        // Set under the mutex, after the sample was stored. When `WaitUntilBlocked` returns, the
        // test can therefore rely on the sample being in `received`, and waiting below releases
        // the mutex.
        isWaiting_ = blocks;
        changed_.notify_all();
        if (blocks) changed_.wait(lock, [this] { return IsFlushing(); });
        isWaiting_ = false;
        // A flush takes precedence over the result that the test has chosen.
        return IsFlushing() ? S_FALSE : result;
    }
    HRESULT EndOfStream() override {
        ++endCount;
        return S_OK;
    }
    HRESULT BeginFlush() override {
        // The state changes under the mutex that `Receive` holds while it checks it. Otherwise the
        // notification could fall between the check and the wait, and `Receive` would sleep on.
        std::lock_guard lock(mutex_);
        CBaseInputPin::BeginFlush();
        changed_.notify_all();
        return S_OK;
    }
    HRESULT EndFlush() override {
        // Runs before the base class ends the flush, so the test can look at the state in between.
        onFlushed();
        return CBaseInputPin::EndFlush();
    }
    HRESULT NewSegment(REFERENCE_TIME, REFERENCE_TIME, double) override {
        onSegment();
        return S_OK;
    }

    /// Waits until a call of `Receive` is blocked.
    void WaitUntilBlocked() {
        std::unique_lock lock(mutex_);
        changed_.wait(lock, [this] { return isWaiting_; });
    }

    /// The only sample size that the pin accepts, in bits; 0 accepts any.
    int bits = 0;
    /// If true, `Receive` returns only when the pin is flushed.
    bool blocks = false;
    // If false, samples are accepted but not stored.
    bool records = true;
    HRESULT result = S_OK;  // returned by `Receive`
    std::vector<std::string> received;
    int endCount = 0;
    // Does nothing by default, because calling an empty function would throw.
    std::function<void()> onFlushed = [] {};
    std::function<void()> onSegment = [] {};

private:
    std::mutex mutex_;
    std::condition_variable changed_;
    bool isWaiting_ = false;
};

using CTestSource = TTestFilter<CSourcePin>;
using CTestSink = TTestFilter<CSinkPin>;
