#include "host/Player.h"

#include "host/OnePinFilter.h"
#include "host/Options.h"
#include "host/Plugin.h"
#include "host/Signals.h"
#include "host/Sound.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <cstdio>
#include <initializer_list>
#include <memory>
#include <mutex>
#include <optional>
#include <utility>
#include <vector>

#include <unistd.h>

namespace {

class CSoundPin : public CBaseOutputPin {
public:
    CSoundPin(CBaseFilter* filter, CCritSec* lock) : CBaseOutputPin(filter, lock, u"Sound") {}

    void SetSound(ISound& sound, int blockLength) {
        sound_ = &sound;
        blockLength_ = blockLength;
    }

    HRESULT CheckMediaType(const AM_MEDIA_TYPE& type) override {
        const WAVEFORMATEX* const format = GetWaveFormat(type);
        return format && *format == sound_->GetFormat() ? S_OK : VFW_E_TYPE_NOT_ACCEPTED;
    }
    HRESULT GetMediaType(int position, CMediaType& type) override {
        if (position > 0) return VFW_S_NO_MORE_ITEMS;
        type.majortype = MEDIATYPE_Audio;
        type.SetFormat(sound_->GetFormat());
        return S_OK;
    }
    HRESULT DecideBufferSize(IMemAllocator* allocator, ALLOCATOR_PROPERTIES* request) override {
        *request = {2, blockLength_ * sound_->GetFormat().nBlockAlign};
        return allocator->SetProperties(request, request);
    }

    /// Returns the number of frames sent, which is 0 at the end of the sound or after an error.
    int SendBlock() {
        TComPtr<IMediaSample> sample;
        if (FAILED(GetDeliveryBuffer(sample.Receive()))) return 0;
        BYTE* data = nullptr;
        sample->GetPointer(&data);
        const int count = sound_->Read(data, blockLength_);
        sample->SetActualDataLength(count * sound_->GetFormat().nBlockAlign);
        return count > 0 && SUCCEEDED(Deliver(sample.Get())) ? count : 0;
    }

private:
    ISound* sound_ = nullptr;
    int blockLength_ = 0;
};

/// Accepts every format, and passes the sound to the writer, if there is one.
class CListenerPin : public CBaseInputPin {
public:
    CListenerPin(CBaseFilter* filter, CCritSec* lock) : CBaseInputPin(filter, lock, u"Listener") {}

    void SetWriter(CSoundWriter* writer) { writer_ = writer; }

    HRESULT CheckMediaType(const AM_MEDIA_TYPE&) override { return S_OK; }
    HRESULT Receive(IMediaSample* sample) override {
        if (IsFlushing()) return S_FALSE;
        BYTE* data = nullptr;
        const HRESULT result = sample->GetPointer(&data);
        if (SUCCEEDED(result) && writer_) writer_->Write(data, sample->GetActualDataLength());
        return result;
    }

private:
    CSoundWriter* writer_ = nullptr;
};

/// Keeps two pins connected during its lifetime.
class CConnection {
public:
    CConnection(IPin& output, IPin& input) : pins_{&output, &input} {
        if (FAILED(output.Connect(&input, nullptr))) {
            throw CInputError("The plug-in does not accept this sound");
        }
    }
    ~CConnection() {
        for (const TComPtr<IPin>& pin : pins_) pin->Disconnect();
    }

    CConnection(const CConnection&) = delete;
    CConnection& operator=(const CConnection&) = delete;

private:
    const TComPtr<IPin> pins_[2];
};

/// Runs the filters during its lifetime. List them from the last to the first in the chain, so that
/// each one is ready when it gets its first sound.
class CRun {
public:
    explicit CRun(std::initializer_list<IBaseFilter*> filters) : filters_(filters) {
        for (IBaseFilter* filter : filters_) {
            if (FAILED(filter->Run(0))) throw CInputError("Cannot start the plug-in");
        }
    }
    ~CRun() {
        for (IBaseFilter* filter : filters_) filter->Stop();
    }

    CRun(const CRun&) = delete;
    CRun& operator=(const CRun&) = delete;

private:
    const std::vector<IBaseFilter*> filters_;
};

/// Connects the plug-in to the filters before and behind it, and runs all three. A sound in another
/// format needs a new chain.
class CChain {
public:
    CChain(const CPlugin& plugin, TOnePinFilter<CSoundPin>& source,
           TOnePinFilter<CListenerPin>& listener)
        : before_(source.pin, *plugin.FindPin(PINDIR_INPUT)),
          behind_(*plugin.FindPin(PINDIR_OUTPUT), listener.pin),
          run_{&listener, &plugin.GetFilter(), &source} {}

private:
    const CConnection before_;
    const CConnection behind_;
    const CRun run_;
};

/// Makes the sound play at its normal speed.
class CClock {
public:
    /// Waits until this time has passed since the end of the last wait. Delays of more than
    /// `kMaxMadeUp` are not made up for: after a pause, a live sound plays at its normal speed.
    void Wait(double seconds, const std::stop_token& stop) {
        const std::chrono::duration<double> time(seconds);
        next_ += std::chrono::duration_cast<std::chrono::nanoseconds>(time);
        next_ = std::max(next_, std::chrono::steady_clock::now() - kMaxMadeUp);
        std::mutex mutex;
        std::unique_lock lock(mutex);
        std::condition_variable_any().wait_until(lock, stop, next_, [] { return false; });
    }

private:
    /// Each wait takes a little too long, which adds up if the blocks are short.
    static constexpr std::chrono::milliseconds kMaxMadeUp{10};

    std::chrono::steady_clock::time_point next_ = std::chrono::steady_clock::now();
};

void ShowProgress(long long done, long long all) {
    static const bool isTerminal = isatty(STDERR_FILENO);
    static int shown = -1;
    const int percent = done < all ? static_cast<int>(100 * done / all) : 100;
    if (!isTerminal || percent == shown) return;
    shown = percent;
    std::fprintf(stderr, "\rPlaying %3d %%%s", percent, percent == 100 ? "\n" : "");
}

}  // namespace

void Play(CPlugin& plugin, ISound& sound, const CPlayback& playback, const std::stop_token& stop) {
    if (IsInterrupted()) return;  // before the output file is overwritten
    const TComPtr<TOnePinFilter<CSoundPin>> source = new TOnePinFilter<CSoundPin>;
    const TComPtr<TOnePinFilter<CListenerPin>> listener = new TOnePinFilter<CListenerPin>;
    source->pin.SetSound(sound, playback.blockLength);
    std::unique_ptr<CSoundWriter> writer;
    WAVEFORMATEX format = sound.GetFormat();
    std::optional<CChain> chain(std::in_place, plugin, *source.Get(), *listener.Get());
    if (!playback.output.empty()) {
        writer = std::make_unique<CSoundWriter>(playback.output, format,
                                                sound.IsLengthKnown() ? sound.GetLength() : 0);
    }
    listener->pin.SetWriter(writer.get());

    CClock clock;
    long long done = 0;
    const long long expected = sound.GetLength();
    ShowProgress(done, expected);
    long long length = 0;  // the number of frames that the last `playOnce` sent
    // Returns false if no block could be sent.
    const auto playOnce = [&] {
        const long long start = done;
        while (!stop.stop_requested() && !IsInterrupted()) {
            // A sound that is only measured or saved must not change halfway.
            if (playback.isEndless && !sound.Update()) break;
            if (!sound.WaitFor(playback.blockLength)) continue;
            const int count = source->pin.SendBlock();
            if (count == 0) break;
            done += count;
            ShowProgress(done, expected);
            if (!playback.isRealTime) continue;
            const double seconds = static_cast<double>(count) / format.nSamplesPerSec;
            // A live sound has waited in its pipe while the program started: catch up, but play
            // every frame.
            clock.Wait(sound.IsLate() ? seconds / 2 : seconds, stop);
        }
        length = done - start;
        return length > 0;
    };
    const auto repeat = [&] {
        // Jump back as a host does, so that the curves do not show a click between the end and the
        // start. A sound that is too short to be measured on its own is joined to its repeat
        // instead. The length that the plug-in needs may change at any time, since it depends on a
        // parameter.
        if (!sound.IsSeamless() && length >= plugin.GetMeasuringLength()) {
            source->pin.DeliverBeginFlush();
            source->pin.DeliverEndFlush();
        }
        sound.Rewind();
        if (sound.GetFormat() != format) {
            format = sound.GetFormat();
            plugin.GetFilter().Stop();  // it may be running without a chain
            try {
                chain.emplace(plugin, *source.Get(), *listener.Get());
            } catch (const CInputError&) {  // nothing plays until the file changes again
            }
        }
        return playOnce();
    };

    playOnce();
    listener->pin.SetWriter(nullptr);  // the repeats are not saved
    while (done < plugin.GetMeasuringLength() && repeat()) {
    }
    // End an unfinished progress line, so that the levels start on a new one.
    if (done < expected && isatty(STDERR_FILENO)) std::fputc('\n', stderr);
    plugin.GetFilter().Pause();  // updates the curves with the end of the sound
    playback.onEnd();
    plugin.GetFilter().Run(0);
    while (playback.isEndless && !stop.stop_requested()) {
        // If there is nothing to play, another program may just be writing the file.
        if (!repeat()) clock.Wait(0.1, stop);
    }
    source->pin.DeliverEndOfStream();
}
