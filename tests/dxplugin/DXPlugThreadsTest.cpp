#include "core/DestroyAdapter.h"
#include "core/FunctionCommand.h"
#include "platform/media/MemoryStream.h"

#include <chrono>
#include <functional>
#include <future>
#include <thread>

#include "tests/dxplugin/HostFixture.h"

using namespace OrvelExt::DXPlugin;

/// The next filter may block a buffer until a flush.
class BlockedDXPlug : public CHostFixture, public testing::WithParamInterface<int> {
protected:
    /// Sends a buffer, and returns when the sink is blocking it.
    void Block() {
        sink_->pin.blocks = true;
        Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, GetParam()));
        Run();
        sending_ = std::async(std::launch::async, [this] { return source_->pin.Send("1234"); });
        sink_->pin.WaitUntilBlocked();
    }

    std::future<HRESULT> sending_;
};

INSTANTIATE_TEST_SUITE_P(InPlaceAndCopied, BlockedDXPlug, testing::Values(16, 32));

TEST_P(BlockedDXPlug, UnblocksWhenFlushed) {
    Block();
    EXPECT_EQ(plug_->Pause(), S_OK);
    EXPECT_EQ(source_->pin.DeliverBeginFlush(), S_OK);
    EXPECT_EQ(sending_.get(), S_OK);
    EXPECT_EQ(source_->pin.DeliverEndFlush(), S_OK);
    sink_->pin.blocks = false;
    EXPECT_EQ(source_->pin.Send("1234"), S_OK);
}

TEST_P(BlockedDXPlug, UnblocksWhenStopped) {
    Block();
    EXPECT_EQ(plug_->Stop(), S_OK);
    EXPECT_EQ(sending_.get(), S_OK);
    EXPECT_EQ(source_->pin.Send("1234"), VFW_E_NOT_COMMITTED);
}

class BusyDXPlug : public CHostFixture {};

/// The editor changes a parameter that the host automates, and reads a curve, while the host
/// flushes the stream.
TEST_F(BusyDXPlug, WorksWithCallsFromManyThreads) {
    Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, 32));
    const auto params = TComPtr<IBaseFilter>(plug_.Get()).Query<IMediaParams>();
    sink_->Run(0);
    source_->Run(0);
    std::atomic<bool> isOver = false;
    std::atomic<int> sentCount = 0;
    std::thread streaming([&] {
        const std::string sound = ToBytes(std::vector<std::int16_t>(256, 1000));
        while (!isOver) {
            if (source_->pin.Send(sound) != S_OK) continue;
            ++sentCount;
            sentCount.notify_one();
        }
    });
    // One thread for both: a thread that only read the curve would hardly ever release its lock.
    std::thread editing([&] {
        auto& speed = plug_->GetGUIConnections()->GetInputParams()->GetAt(2);
        auto& curve = plug_->GetGUIConnections()->GetOutputCurves()->GetAt(0);
        for (int i = 0; !isOver; ++i) {
            Orvel::DataModel::SetByGesture(speed, i % 100);
            curve.GetValue();
        }
    });
    std::thread automating([&] {
        MP_ENVELOPE_SEGMENT segment{0, 10'000'000, 0.0f, 1.0f, MP_CURVE_LINEAR, 0};
        for (int i = 0; !isOver; ++i) {
            params->AddEnvelope(2, 1, &segment);
            if (i % 64 == 0) params->FlushEnvelope(DWORD_ALLPARAMS, 0, segment.rtEnd);
        }
    });
    for (int i = 0; i < 50; ++i) {
        EXPECT_EQ(plug_->Run(0), S_OK);
        sentCount.wait(sentCount);
        source_->pin.DeliverBeginFlush();
        source_->pin.DeliverEndFlush();
        EXPECT_EQ(plug_->Pause(), S_OK);
        source_->pin.DeliverBeginFlush();
        source_->pin.DeliverEndFlush();
        EXPECT_EQ(plug_->Stop(), S_OK);
    }
    isOver = true;
    streaming.join();
    editing.join();
    automating.join();
}

/// A project on a slow disk is saved and loaded during playback, while the editor is busy. The host
/// waits for its audio thread whenever it is notified of a change.
TEST_F(BusyDXPlug, PlaysOnWhileTheHostIsSlow) {
    Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, 16));
    Run();
    struct CSlowStream final : CUnknown, IStream {
        DECLARE_IUNKNOWN
        HRESULT Read(void* data, ULONG size, ULONG* read) override {
            wait();
            return memory->Read(data, size, read);
        }
        HRESULT Write(const void* data, ULONG size, ULONG* written) override {
            wait();
            return memory->Write(data, size, written);
        }
        std::function<void()> wait;
        TComPtr<CMemoryStream> memory = new CMemoryStream;
    };
    const TComPtr<CSlowStream> stream = new CSlowStream;
    stream->wait = [&] {
        auto sending = std::async(std::launch::async, [&] { return source_->pin.Send("1234"); });
        EXPECT_EQ(sending.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    };
    const TComPtr<CGestureRecorder> recorder = RecordGestures();
    recorder->meanwhile = stream->wait;
    EXPECT_EQ(plug_->Save(stream.Get(), TRUE), S_OK);
    Orvel::DataModel::ICaptureParam& speed = plug_->GetGUIConnections()->GetInputParams()->GetAt(2);
    speed.SetValue(10.0);
    Orvel::Core::CFunctionCommand editor(stream->wait);
    const Orvel::CoreUtilities::CCallbackHelper changed(&speed.GetValueChangedEventProvider(),
                                                        &editor);
    recorder->calls.clear();
    EXPECT_EQ(plug_->Load(stream.Get()), S_OK);
    EXPECT_NE(recorder->calls, "");
}

/// The host saves on another thread while it loads.
TEST_F(BusyDXPlug, IsNeverSavedHalfLoaded) {
    const TComPtr<CMemoryStream> loaded = new CMemoryStream;
    const TComPtr<CMemoryStream> saved = new CMemoryStream;
    ASSERT_EQ(plug_->Save(loaded.Get(), TRUE), S_OK);
    auto& params = *plug_->GetGUIConnections()->GetInputParams();
    for (const int i : {2, 3}) params.GetAt(i).SetValue(10.0);
    std::future<HRESULT> saving;
    Orvel::Core::CFunctionCommand save([&] {
        saving = std::async(std::launch::async, [&] { return plug_->Save(saved.Get(), TRUE); });
        // A save that does not wait until the program is loaded would finish in this time.
        saving.wait_for(std::chrono::milliseconds(50));
    });
    const Orvel::CoreUtilities::CCallbackHelper changed(
        &params.GetAt(2).GetValueChangedEventProvider(), &save);
    ASSERT_EQ(plug_->Load(loaded.Get()), S_OK);
    EXPECT_EQ(saving.get(), S_OK);
    EXPECT_EQ(saved->GetContent(), loaded->GetContent());
}

/// Saving must not wait for the end of a flush: the host may hold the same lock during both.
TEST_F(BusyDXPlug, CanBeSavedWhileTheNextFilterEndsAFlush) {
    Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, 16));
    Run();
    const TComPtr<CMemoryStream> stream = new CMemoryStream;
    std::future<HRESULT> saving;
    sink_->pin.onFlushed = [&] {
        saving = std::async(std::launch::async, [&] { return plug_->Save(stream.Get(), TRUE); });
        EXPECT_EQ(saving.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    };
    source_->pin.DeliverBeginFlush();
    source_->pin.DeliverEndFlush();
    EXPECT_EQ(plug_->Stop(), S_OK);
    EXPECT_EQ(saving.get(), S_OK);
}

/// During each of the first three notifications that the host receives, another thread changes the
/// same parameter.
TEST_F(BusyDXPlug, SendsCompleteGesturesToTheHost) {
    const TComPtr<CGestureRecorder> recorder = RecordGestures();
    Orvel::DataModel::ICaptureParam& speed = plug_->GetGUIConnections()->GetInputParams()->GetAt(2);
    int movesCount = 0;
    recorder->meanwhile = [&] {
        if (movesCount == 3) return;
        ++movesCount;
        std::thread([&] { Orvel::DataModel::SetByGesture(speed, 10.0 * movesCount); }).join();
    };
    Orvel::DataModel::SetByGesture(speed, 50.0);
    EXPECT_EQ(recorder->calls,
              "begin 2 set 2 set 2 end 2 begin 2 set 2 end 2 begin 2 set 2 end 2 ");
    EXPECT_EQ(speed.GetValue(), 50.0);
}
