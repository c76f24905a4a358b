#include "dxplugin/DXPlugProcessor.h"
#include "dxplugin/SoftSynth.h"
#include "plugin/PluginGUI.h"

#include <chrono>
#include <future>
#include <memory>
#include <utility>
#include <vector>

#include <gtest/gtest.h>

#include "platform/media/MemoryStream.h"
#include "tests/AllocationCount.h"
#include "tests/dxplugin/HostFixture.h"
#include "tests/plugin/EchoFilter.h"

using namespace OrvelExt::DXPlugin;

namespace {

/// Adds the implementation of `IUnknown`.
class CInstrumentFilter final : public CUnknown, public CSoftSynth {
public:
    using CSoftSynth::CSoftSynth;
    DECLARE_IUNKNOWN
};

/// A host with a time unit of ten frames.
class CHost final : public CUnknown, public IMfxTimeConverter2, public IMfxEventSink {
public:
    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override {
        if (id == IMfxTimeConverter2::kId) return GetInterface<IMfxTimeConverter2>(this, object);
        if (id == IMfxEventSink::kId) return GetInterface<IMfxEventSink>(this, object);
        return CUnknown::NonDelegatingQueryInterface(id, object);
    }
    HRESULT ConvertTime(const MFX_TIME* from, MFX_TIME_KIND kind, MFX_TIME* to) override {
        *to = {kind, kind == MFX_TIME_SAMPLES ? from->value * 10 : from->value / 10};
        return S_OK;
    }
    HRESULT OnEvent(IMfxInputPort*, const MFX_EVENT* event) override {
        events.push_back(*event);
        return S_OK;
    }

    std::vector<MFX_EVENT> events;
};

/// A host with the same time unit, which converts its times only to milliseconds.
class CCoarseHost final : public CUnknown, public IMfxTimeConverter {
public:
    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override {
        if (id == IMfxTimeConverter::kId) return GetInterface<IMfxTimeConverter>(this, object);
        return CUnknown::NonDelegatingQueryInterface(id, object);
    }
    HRESULT TimeToMilliseconds(LONG time, LONG* milliseconds) override {
        *milliseconds = time * 10 * 1000 / 44100;
        return S_OK;
    }
    HRESULT MillisecondsToTime(LONG, LONG*) override { return E_NOTIMPL; }
};

class CEventQueue final : public CUnknown, public IMfxEventQueue {
public:
    DECLARE_IUNKNOWN
    HRESULT GetCount(LONG* count) override {
        *count = static_cast<LONG>(events.size());
        return S_OK;
    }
    HRESULT GetAt(LONG index, MFX_EVENT* event) override {
        *event = events[index];
        return S_OK;
    }

    std::vector<MFX_EVENT> events;
};

/// Returns a queue with `count` events of one controller, all at the same time.
TComPtr<CEventQueue> MakeQueue(LONG time, BYTE value, int count = 1) {
    const TComPtr<CEventQueue> queue = new CEventQueue;
    queue->events.assign(count, {time, 0, 3, MFX_CONTROLLER, 20, value, {}});
    return queue;
}

/// Binds the controller of `MakeQueue` to a parameter.
void BindController(Orvel::Audio::Plugin::IMIDICCSetting& setting) {
    setting.SetMIDIEnabled(true);
    setting.SetChannel(4);
    setting.SetNumber(20);
}

}  // namespace

class SoftSynth : public testing::Test {
protected:
    SoftSynth() { synth_.Connect(host_->GetInner()); }

    /// Queues controller values, given with their times.
    void Queue(const std::vector<std::pair<LONG, BYTE>>& values) {
        const TComPtr<CEventQueue> queue = new CEventQueue;
        for (const auto& [time, value] : values) {
            queue->events.push_back({time, 0, 3, MFX_CONTROLLER, 20, value, {}});
            queue->events.push_back({time, 0, 3, 1, 20, 99, {}});  // a note, which is ignored
        }
        EXPECT_EQ(synth_.QueueEvents(0, 0, 0, 0, queue.Get()), S_OK);
    }
    /// Plays 100 frames and returns the last controller value that has been applied.
    int Play() {
        synth_.ApplyEvents(100);
        synth_.CountSamples(100);
        return processor_.GetCore().GetMIDIController().GetLastCCMessage().GetValue();
    }

    CCritSec lock_;
    CUnknown filter_;
    CDXPlugProcessor processor_{*filter_.GetInner(),
                                std::make_unique<Orvel::Audio::DSP::CDoublingFilter>(),
                                nullptr,
                                50.0,
                                nullptr,
                                nullptr};
    CInstrumentFilter synth_{lock_, processor_};
    const TComPtr<CHost> host_ = new CHost;
};

TEST_F(SoftSynth, AppliesControllersInTheirBlock) {
    Queue({{5, 1}, {12, 2}, {100000, 9}, {25, 3}});
    EXPECT_EQ(Play(), 1);
    EXPECT_EQ(Play(), 2);
    EXPECT_EQ(Play(), 3);

    // The host starts again at an earlier time. Controllers that wait for a later time do not delay
    // the new ones.
    synth_.SetStartTime(3);
    Queue({{2, 4}, {14, 5}});
    EXPECT_EQ(Play(), 3);
    EXPECT_EQ(Play(), 5);

    // The host may also restart while a block is being processed.
    synth_.ApplyEvents(100);
    synth_.SetStartTime(3);
    synth_.CountSamples(100);
    Queue({{4, 4}});
    EXPECT_EQ(Play(), 4);
    Queue({{14, 5}});
    EXPECT_EQ(Play(), 5);

    // The host plays from 3 to 23 in a loop.
    synth_.ApplyLoop(3, 23);
    Queue({{4, 6}});
    EXPECT_EQ(Play(), 6);

    Queue({{14, 7}});
    synth_.Disconnect();
    synth_.Connect(host_->GetInner());
    EXPECT_EQ(Play(), 6);
}

TEST_F(SoftSynth, AppliesControllersOfHostsWithCoarseTimesOrNone) {
    const TComPtr<CCoarseHost> coarse = new CCoarseHost;
    const TComPtr<IUnknown> timeless = (new CUnknown)->GetInner();
    for (IUnknown* const host : {coarse->GetInner(), timeless.Get()}) {
        synth_.Connect(host);
        synth_.SetStartTime(0);
        for (BYTE i = 0; i < 50; ++i) {
            Queue({{i % 10 * 10, i}});  // at the start of the block
            EXPECT_EQ(Play(), i);
            if (i % 10 == 9) synth_.ApplyLoop(0, 100);
        }
    }
}

TEST_F(SoftSynth, KeepsTheNewestOfTooManyControllers) {
    Queue({{5, 1}});
    for (int i = 0; i < 4096; ++i) Queue({{15, static_cast<BYTE>(i % 128)}});
    EXPECT_EQ(Play(), 0);
    EXPECT_EQ(Play(), 127);
}

/// An echo filter that also applies the parameter changes that come with a block.
class CStreamingFilter : public Orvel::Audio::Plugin::CEchoFilter {
protected:
    void AfterProcess(const Orvel::Audio::DSP::CProcessData& data) override {
        if (data.variations) SetProperties(*data.variations->GetTargetProperties());
    }
};

class EchoingDXPlug : public CHostFixture {
protected:
    EchoingDXPlug() : CHostFixture(std::make_unique<CStreamingFilter>()) {
        auto& midi = *plug_->GetGUIConnections()->GetMIDIController();
        for (auto* const setting : {&midi.GetInputCCSettings().GetAt(1), output_}) {
            BindController(*setting);
            setting->SetMin(0.0);
            setting->SetMax(12.7);
        }
        plug_->CSoftSynth::Connect(host_->GetInner());
    }

    /// Sends a block of 100 frames.
    void Play() { source_->pin.Send(ToBytes(std::vector<float>(100, 0.5f))); }

    Orvel::Audio::Plugin::IMIDICCSetting* const output_ =
        &plug_->GetGUIConnections()->GetMIDIController()->GetOutputCCSettings().GetAt(0);
    const TComPtr<CHost> host_ = new CHost;
};

/// A controller changes an input parameter of the DSP filter, which copies it to an output
/// parameter.
TEST_F(EchoingDXPlug, SendsTheControllersOfItsOutputs) {
    const WAVEFORMATEX format = MakeWaveFormat(1, 32);
    source_->pin.buffers.cbBuffer = 400;
    Connect(format, format);
    Run();
    plug_->QueueEvents(0, 0, 0, 0, MakeQueue(15, 50).Get());
    for (int i = 0; i < 20; ++i) Play();
    ASSERT_EQ(host_->events.size(), 2u);
    EXPECT_EQ(host_->events[0].value, 10);
    const MFX_EVENT& last = host_->events[1];
    EXPECT_EQ(last.value, 50);
    EXPECT_EQ(last.channel, 3);
    EXPECT_EQ(last.number, 20);
    // The outputs are updated after the first block, then at a random time within 20 ms.
    EXPECT_TRUE(last.time > 10 && last.time <= 100) << last.time;
}

/// During the notification, the host waits for another thread, which saves the project and stops
/// the plug-in.
TEST_F(EchoingDXPlug, HoldsNoLockWhenControllersNotifyTheHost) {
    const WAVEFORMATEX format = MakeWaveFormat(1, 32);
    Connect(format, format);
    std::future<void> saving;
    const TComPtr<CGestureRecorder> recorder = RecordGestures();
    recorder->meanwhile = [&] {
        if (saving.valid()) return;
        saving = std::async(std::launch::async, [&] {
            const TComPtr<CMemoryStream> project = new CMemoryStream;
            EXPECT_EQ(plug_->Save(project.Get(), TRUE), S_OK);
            EXPECT_EQ(plug_->Stop(), S_OK);
        });
        EXPECT_EQ(saving.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    };
    for (const bool isAtEnd : {false, true}) {
        Run();
        recorder->calls.clear();
        saving = {};
        plug_->QueueEvents(0, 0, 0, 0, MakeQueue(0, isAtEnd ? 70 : 50).Get());
        isAtEnd ? static_cast<void>(source_->pin.DeliverEndOfStream()) : Play();
        EXPECT_EQ(recorder->calls, "begin 1 set 1 set 1 end 1 ");
    }
}

/// The host stops and restarts the plug-in after sending the first buffer, but before this buffer
/// is processed.
TEST_F(EchoingDXPlug, DropsABufferIfTheHostRestartsMeanwhile) {
    const WAVEFORMATEX format = MakeWaveFormat(1, 32);
    Connect(format, format);
    Run();
    const TComPtr<CGestureRecorder> recorder = RecordGestures();
    bool hasJumped = false;
    recorder->meanwhile = [&] {
        if (std::exchange(hasJumped, true)) return;
        std::async(std::launch::async, [this] {
            plug_->Stop();
            plug_->SetStartTime(0);
            plug_->Run(0);
        }).get();
    };
    for (const BYTE value : {50, 70}) {
        plug_->QueueEvents(0, 0, 0, 0, MakeQueue(0, value).Get());
        Play();
    }
    EXPECT_EQ(sink_->pin.received.size(), 1u);
    EXPECT_DOUBLE_EQ(plug_->GetGUIConnections()->GetInputParams()->GetAt(1).GetValue(), 7.0);
}

/// If the buffer were accepted, the MIDI controllers that the plug-in sends for it would be
/// missing, and those for the next buffers late.
TEST_F(EchoingDXPlug, RejectsABufferIfTheHostStartsMeanwhile) {
    const WAVEFORMATEX format = MakeWaveFormat(1, 32);
    Connect(format, format);
    sink_->Run(0);
    source_->Run(0);
    std::future<HRESULT> sending;
    sink_->pin.onSegment = [&] {
        sending = std::async(std::launch::async, [&] { return source_->pin.Send("1234"); });
        sending.wait_for(std::chrono::seconds(10));
        plug_->Run(0);
    };
    source_->pin.DeliverNewSegment(0, 0, 1.0);
    EXPECT_EQ(sending.get(), E_UNEXPECTED);
}

TEST_F(EchoingDXPlug, OffersThePresetsOfItsFilter) {
    LONG count = 0;
    WCHAR name[4];
    EXPECT_EQ(plug_->GetPresetCount(&count), S_OK);
    EXPECT_EQ(count, 2);
    EXPECT_EQ(plug_->GetPresetName(0, name, 4), S_OK);
    EXPECT_EQ(name, std::u16string(u"Sev"));
    EXPECT_EQ(plug_->SelectPreset(0), S_OK);
    EXPECT_EQ(plug_->GetGUIConnections()->GetInputParams()->GetAt(1).GetValue(), 7.0);
}

TEST_F(EchoingDXPlug, LetsTheHostRecordAnAutomatedOutput) {
    const TComPtr<CGestureRecorder> recorder = RecordGestures();
    output_->SetAutomationEnabled(true);
    const WAVEFORMATEX format = MakeWaveFormat(1, 32);
    Connect(format, format);
    Run();
    Play();
    plug_->Stop();
    EXPECT_EQ(recorder->calls, "begin 2 set 2 set 2 end 2 ");
}

class AnalysingDXPlug : public CHostFixture {};

TEST_F(AnalysingDXPlug, AllocatesNoMemoryForControllers) {
    auto& midi = *plug_->GetGUIConnections()->GetMIDIController();
    BindController(midi.GetInputCCSettings().GetAt(2));
    Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, 16));
    Run();
    sink_->pin.records = false;
    source_->pin.Send("1234");
    plug_->SetStartTime(0);
    plug_->QueueEvents(0, 0, 0, 0, MakeQueue(0, 50, 4096).Get());
    EXPECT_EQ(CountAllocations([&] { source_->pin.Send("1234"); }), 0);
    EXPECT_EQ(midi.GetLastCCMessage().GetValue(), 50);
}
