#pragma once

#include "dxplugin/Instrument.h"
#include "platform/CriticalSection.h"
#include "platform/media/Mfx.h"
#include "plugin/MIDICCMessage.h"
#include "plugin/MIDIEvent.h"

#include <cstdint>
#include <vector>

namespace OrvelExt::DXPlugin {

class CDXPlugProcessor;

/// Connects the plug-in to the host's transport and MIDI. The host sees an instrument, but the
/// plug-in only receives and sends controllers.
///
/// The derived class implements `IUnknown`. `lock` is the plug-in's lock.
class CSoftSynth : public IMfxInputPort, public IMfxSoftSynth {
public:
    CSoftSynth(CCritSec& lock, CDXPlugProcessor& processor);

    // For the streaming thread, which must hold the lock.

    bool HasEvents() const { return !events_.empty(); }
    /// Applies the controllers that are due during the next `samplesCount` frames. Call
    /// `CountSamples` after processing these frames: it does not count them if the host has called
    /// `SetStartTime` meanwhile.
    void ApplyEvents(int samplesCount);
    void CountSamples(int count) {
        if (!hasNewStart_) samplesCount_ += count;
    }
    /// Sends the output parameters that have changed and are bound to a controller.
    void SendOutputs();

    /// Call this when the host stops or disconnects the plug-in. Needs the lock.
    void DropEvents() { events_.clear(); }

    HRESULT SetEventSink(IMfxEventSink* sink) override;
    HRESULT GetEventSink(IMfxEventSink** sink) override;

    HRESULT Connect(IUnknown* context) override;
    HRESULT Disconnect() override;
    HRESULT SetStartTime(LONG time) override;
    HRESULT ApplyLoop(LONG start, LONG end) override;
    HRESULT NotifyStop() override { return S_OK; }
    HRESULT QueueEvents(LONG from, LONG to, LONG port, DWORD flags,
                        IMfxEventQueue* events) override;
    HRESULT ReceiveMIDI(LONG time, IMfxDataQueue* queue) override;

    HRESULT GetBanks(LONG** banks, LONG* count) override {
        return instrument_->GetBanks(banks, count);
    }
    HRESULT QueryPatchFlag(LONG bank, LONG patch) override {
        return instrument_->QueryPatchFlag(bank, patch);
    }
    HRESULT ValidatePatch(LONG bank, LONG patch) override {
        return instrument_->ValidatePatch(bank, patch);
    }
    HRESULT GetPatchNames(LONG bank, IMfxNameList** names) override {
        return instrument_->GetPatchNames(bank, names);
    }
    HRESULT GetNoteNames(LONG bank, LONG patch, IMfxNameList** names) override {
        return instrument_->GetNoteNames(bank, patch, names);
    }
    HRESULT GetControllerNames(IMfxNameList** names) override {
        return instrument_->GetControllerNames(names);
    }
    HRESULT GetRPNNames(IMfxNameList** names) override { return instrument_->GetRPNNames(names); }
    HRESULT GetNRPNNames(IMfxNameList** names) override { return instrument_->GetNRPNNames(names); }

protected:
    ~CSoftSynth() = default;

private:
    /// Both return 0 if the host has no time converter.
    std::int64_t ToSamples(LONG time) const;
    LONG ToHostTime(std::int64_t samples) const;
    /// Returns whether `data` is a controller.
    bool Apply(const MFX_DATA& data);
    /// Publishes the last controller, for MIDI Learn.
    void ShowMessage();

    CCritSec& lock_;
    CDXPlugProcessor& processor_;
    const TComPtr<IMfxInstrument> instrument_ = new CInstrument;

    TComPtr<IMfxEventSink> sink_;
    TComPtr<IMfxTimeConverter> converter_;
    TComPtr<IMfxTimeConverter2> converter2_;

    // The position of the host's playback, in frames.
    std::int64_t start_ = 0;
    std::int64_t loopOffset_ = 0;    // total length of the loops played since `SetStartTime`
    std::int64_t loopsCount_ = 0;    // played since `SetStartTime`
    std::int64_t samplesCount_ = 0;  // played since `SetStartTime`
    bool hasNewStart_ = false;       // `SetStartTime` was called after the last `ApplyEvents`

    std::vector<MFX_DATA> events_;  // controllers that are not due yet
    // Reused, so that processing allocates no memory.
    Orvel::Audio::MIDI::CMIDIEvent event_;
    Orvel::Audio::Plugin::CMIDICCMessage message_;
};

}  // namespace OrvelExt::DXPlugin
