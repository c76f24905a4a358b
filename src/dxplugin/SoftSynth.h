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

/// Connects the plug-in to the host's transport and MIDI. To the host it is an instrument; in truth
/// it only listens to controllers, and sends some.
///
/// The filter that derives from it lends it its identity and its lock, which every call takes.
class CSoftSynth : public IMfxInputPort, public IMfxSoftSynth {
public:
    CSoftSynth(CCritSec& lock, CDXPlugProcessor& processor);

    // For the streaming thread, which holds the lock.

    bool HasEvents() const { return !events_.empty(); }
    /// Applies the controllers that fall into the next samples. `CountSamples` follows; when the
    /// host jumps in between, those samples do not count.
    void ApplyEvents(int samplesCount);
    void CountSamples(int count) {
        if (!hasJumped_) samplesCount_ += count;
    }
    /// Sends the filter's outputs as far as they have controllers and changed.
    void SendOutputs();

    /// For a stream that has ended.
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
    /// 0 without a converter.
    std::int64_t ToSamples(LONG time) const;
    LONG ToHostTime(std::int64_t samples) const;
    /// Returns whether it was a controller.
    bool Apply(const MFX_DATA& data);
    /// Makes the last controller known to those who learn from it.
    void ShowMessage();

    CCritSec& lock_;
    CDXPlugProcessor& processor_;
    const TComPtr<IMfxInstrument> instrument_ = new CInstrument;

    TComPtr<IMfxEventSink> sink_;
    TComPtr<IMfxTimeConverter> converter_;
    TComPtr<IMfxTimeConverter2> converter2_;

    // Where the host plays, in samples.
    std::int64_t start_ = 0;
    std::int64_t loopOffset_ = 0;    // the length of all loops since the start
    std::int64_t samplesCount_ = 0;  // since the start
    bool hasJumped_ = false;         // since the last controllers were applied

    std::vector<MFX_DATA> events_;  // controllers whose time has not come
    // These are reused, so that blocks allocate nothing.
    Orvel::Audio::MIDI::CMIDIEvent event_;
    Orvel::Audio::Plugin::CMIDICCMessage message_;
};

}  // namespace OrvelExt::DXPlugin
