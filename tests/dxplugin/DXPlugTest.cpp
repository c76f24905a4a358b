/*
 * Drives the DirectX plug-in as a host would, between a test source and a test sink. A usual test
 * connects the input, then the output, runs the filters, sends buffers and compares what reaches
 * the sink. `DXPlug` adds access to the parameters that the host sees, and `DXPlugCurves` sends
 * tones and reads the analyser's curves. `MovingDXPlug` puts in a filter that records how its
 * parameter moves. The parameters of the host go from 0 to 1 and are mapped to the range of each
 * control.
 */
#include "dsp/FilterPropertiesVariations.h"
#include "dsp/analyser/Spectrel.h"
#include "platform/TaskMemory.h"
#include "platform/media/MemAllocator.h"

#include <cmath>
#include <cstdlib>
#include <memory>
#include <numbers>
#include <numeric>

#include "tests/AllocationCount.h"
#include "tests/dsp/DoublingFilter.h"
#include "tests/dxplugin/HostFixture.h"

using namespace OrvelExt::DXPlugin;
namespace DSP = Orvel::Audio::DSP;

namespace {

// Changes its own copy of the format. Only lambdas without captures can be passed, since `change`
// is a plain function pointer.
WAVEFORMATEX With(WAVEFORMATEX format, void (*change)(WAVEFORMATEX&)) {
    change(format);
    return format;
}

}  // namespace

class DXPlug : public CHostFixture {
protected:
    TComPtr<IMediaParams> GetParams() {
        return TComPtr<IBaseFilter>(plug_.Get()).Query<IMediaParams>();
    }
};

TEST_F(DXPlug, AcceptsThreeSampleFormatsInStereo) {
    const auto isExtensible = [](WAVEFORMATEX& format) {
        format.wFormatTag = WAVE_FORMAT_EXTENSIBLE;
    };
    // The extensible tag is accepted with 16 bits, but refused with 32 bits in the list below.
    for (const WAVEFORMATEX& format :
         {MakeWaveFormat(2, 16), MakeWaveFormat(2, 8), MakeWaveFormat(2, 32),
          With(MakeWaveFormat(2, 16), isExtensible)}) {
        const CMediaType type = MakeAudioType(format);
        EXPECT_EQ(plug_->GetPin(0)->QueryAccept(&type), S_OK) << format.wBitsPerSample;
    }
    const WAVEFORMATEX refused[] = {
        MakeWaveFormat(1, 16),
        MakeWaveFormat(3, 16),
        MakeWaveFormat(2, 24),
        With(MakeWaveFormat(2, 32), isExtensible),
        MakeWaveFormat(2, 16, 0),
        MakeWaveFormat(2, 16, -1),
        With(MakeWaveFormat(2, 16), [](WAVEFORMATEX& format) { format.nBlockAlign = 0; }),
    };
    for (const WAVEFORMATEX& format : refused) {
        EXPECT_EQ(ConnectInput(MakeAudioType(format)), VFW_E_TYPE_NOT_ACCEPTED);
    }
    CMediaType shortFormat = MakeAudioType(MakeWaveFormat(2, 16));
    // A `WAVEFORMATEX` has 18 bytes, so a block of 16 bytes is too short to be read as one.
    shortFormat.cbFormat = 16;
    EXPECT_EQ(ConnectInput(shortFormat), VFW_E_TYPE_NOT_ACCEPTED);

    const CMediaType type = MakeAudioType(MakeWaveFormat(2, 16));
    // The output has to match the input format, so it cannot be connected first.
    EXPECT_EQ(ConnectOutput(type), VFW_E_NOT_CONNECTED);
    ASSERT_EQ(ConnectInput(type), S_OK);
    // The size of the samples may differ between input and output, but not the sample rate.
    EXPECT_EQ(ConnectOutput(MakeAudioType(MakeWaveFormat(2, 16, 48000))), VFW_E_TYPE_NOT_ACCEPTED);
    // Without a given type the two pins have to agree on one themselves.
    EXPECT_EQ(plug_->GetPin(1)->Connect(&sink_->pin, nullptr), S_OK);
}

TEST_F(DXPlug, KeepsTheInputFormatIfTheNextFilterAcceptsIt) {
    struct CCoarsePin : CSinkPin {
        using CSinkPin::CSinkPin;
        // The pin proposes 8 bits in both rounds. The plug-in must take that only if its own input
        // format is refused.
        HRESULT GetMediaType(int position, CMediaType& type) override {
            type = MakeAudioType(MakeWaveFormat(2, 8));
            return position == 0 ? S_OK : VFW_S_NO_MORE_ITEMS;
        }
    };
    ASSERT_EQ(ConnectInput(MakeAudioType(MakeWaveFormat(2, 32))), S_OK);
    for (const int accepted : {0, 8}) {
        const TComPtr<TTestFilter<CCoarsePin>> next = new TTestFilter<CCoarsePin>;
        next->pin.bits = accepted;
        ASSERT_EQ(plug_->GetPin(1)->Connect(&next->pin, nullptr), S_OK);
        const int bits = GetWaveFormat(next->pin.GetCurrentMediaType())->wBitsPerSample;
        // With `bits` at 0 the pin also takes the 32-bit format of the input. With 8 it refuses
        // it, and the plug-in falls back to the proposed format.
        EXPECT_EQ(bits, accepted == 0 ? 32 : 8);
        // Both ends must be disconnected before the next round can connect the output again.
        next->pin.Disconnect();
        plug_->GetPin(1)->Disconnect();
    }
}

/// The plug-in processes in place if both formats are the same. Otherwise it uses a second buffer:
/// here the formats differ only in the stated byte rate.
TEST_F(DXPlug, DoesNotChangeTheAudio) {
    // All 65536 values of a 16-bit sample, and below all 256 values of an 8-bit sample, so that no
    // rounding error can hide.
    std::vector<std::int16_t> shorts(65536);
    std::iota(shorts.begin(), shorts.end(), std::int16_t{-32768});
    std::vector<BYTE> bytes(256);
    std::iota(bytes.begin(), bytes.end(), BYTE{0});
    // A tiny value, a negative zero and values beyond full scale. The bytes are compared, so even
    // the sign of the zero has to survive.
    const std::vector<float> floats{1e-11f, -0.0f, 2.5f, -3.0f};
    // Two buffers of 131072 bytes, just enough for all the 16-bit samples in one buffer.
    source_->pin.buffers = {2, 2 * 65536};
    const std::pair<int, std::string> cases[] = {
        {16, ToBytes(shorts)}, {8, ToBytes(bytes)}, {32, ToBytes(floats)}};
    for (const auto& [bits, sound] : cases) {
        for (const bool isInPlace : {true, false}) {
            const WAVEFORMATEX format = MakeWaveFormat(2, bits);
            WAVEFORMATEX output = format;
            if (!isInPlace) ++output.nAvgBytesPerSec;
            Connect(format, output);
            Run();
            for (const float bypass : {0.0f, 1.0f}) {
                GetParams()->SetParam(0, bypass);
                // The list still holds the buffer of the round before, and `front` below would
                // return that one.
                sink_->pin.received.clear();
                ASSERT_EQ(source_->pin.Send(sound), S_OK);
                EXPECT_TRUE(sink_->pin.received.front() == sound) << bits << isInPlace << bypass;
            }
            Disconnect();
        }
    }
}

/// A host may flag a buffer as silent, but leave other data in it.
TEST_F(DXPlug, WritesSilenceIntoFlaggedBuffers) {
    for (const int bits : {8, 16, 32}) {
        Connect(MakeWaveFormat(2, bits), MakeWaveFormat(2, bits));
        Run();
        // This allocator hands out samples that support `IZeroBufferFlag`, through which the
        // buffer is marked as silent.
        const TComPtr<CMemAllocator> allocator =
            new CMemAllocator(CMemAllocator::EZeroFlag::kOffered);
        // One buffer of 8 bytes, which is one stereo frame of 32 bits, two of 16 bits or four of 8
        // bits.
        ALLOCATOR_PROPERTIES properties{1, 8};
        allocator->SetProperties(&properties, &properties);
        allocator->Commit();
        TComPtr<IMediaSample> sample;
        ASSERT_EQ(allocator->GetBuffer(sample.Receive()), S_OK);
        sample->SetActualDataLength(8);
        sample.Query<IZeroBufferFlag>()->SetZeroFlag(TRUE);
        // Passes the sample straight to the input pin, because the flag has to be set on the
        // sample itself.
        EXPECT_EQ(static_cast<CBaseInputPin*>(plug_->GetPin(0))->Receive(sample.Get()), S_OK);
        // Samples of 8 bits are unsigned, so their silence is 0x80 and not 0.
        EXPECT_EQ(sink_->pin.received.back(), std::string(8, bits == 8 ? '\x80' : '\0')) << bits;
        Disconnect();
    }
}

TEST_F(DXPlug, ConvertsBetweenFormats) {
    Connect(MakeWaveFormat(2, 32), MakeWaveFormat(2, 16));
    Run();
    ASSERT_EQ(source_->pin.Send(ToBytes(std::vector{0.5f, -0.25f, 1.5f, -1.0f})), S_OK);
    // The factor is 32767 and the fraction is cut off: 0.5 gives 16383.5 and then 16383, and -0.25
    // gives -8191.75 and then -8191. The value 1.5 is limited to 32767.
    EXPECT_EQ(sink_->pin.received.back(),
              ToBytes(std::vector<std::int16_t>{16383, -8191, 32767, -32767}));

    // The input is connected again, with larger buffers.
    source_->Stop();
    // The filters are stopped before their pins are disconnected. The output stays connected, so
    // its buffers have to follow the new size of the input.
    plug_->Stop();
    source_->pin.Disconnect();
    plug_->GetPin(0)->Disconnect();
    source_->pin.buffers.cbBuffer *= 2;
    ASSERT_EQ(ConnectInput(MakeAudioType(MakeWaveFormat(2, 32))), S_OK);
    Run();
    EXPECT_EQ(source_->pin.Send(std::string(source_->pin.buffers.cbBuffer, '\0')), S_OK);
    // Four bytes become two for each sample, so the output has half the size of the input.
    EXPECT_EQ(std::ssize(sink_->pin.received.back()), source_->pin.buffers.cbBuffer / 2);
    // The host may also set the allocator while streaming, when the buffer size cannot change.
    auto& input = static_cast<CBaseInputPin&>(*plug_->GetPin(0));
    EXPECT_EQ(input.NotifyAllocator(input.GetCurrentAllocator()), S_OK);
}

TEST_F(DXPlug, SendsNoBufferAtTheEndOfTheStream) {
    Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, 16));
    // An end of stream must also be accepted before the filters run.
    EXPECT_EQ(source_->pin.DeliverEndOfStream(), S_OK);
    Run();
    ASSERT_EQ(source_->pin.Send(ToBytes(std::vector<std::int16_t>(512, 10000))), S_OK);
    // Drops what was counted before, so that only the next end of stream is checked.
    sink_->pin.endCount = 0;
    EXPECT_EQ(source_->pin.DeliverEndOfStream(), S_OK);
    EXPECT_EQ(sink_->pin.endCount, 1);
    // The one buffer that was sent is all that arrives. The end of the stream adds no tail.
    EXPECT_EQ(sink_->pin.received.size(), 1u);
}

TEST_F(DXPlug, AcceptsBuffersOnlyWhileStreaming) {
    Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, 16));
    sink_->Pause();
    source_->Pause();
    // The source and the sink are ready, but the plug-in is still stopped.
    EXPECT_EQ(source_->pin.Send("1234"), E_UNEXPECTED);
    plug_->Pause();
    EXPECT_EQ(source_->pin.Send("1234"), S_OK);
    EXPECT_EQ(source_->pin.DeliverBeginFlush(), S_OK);
    // During a flush a buffer is refused with `S_FALSE`, which is a success code and not an error.
    EXPECT_EQ(source_->pin.Send("1234"), S_FALSE);
    EXPECT_EQ(source_->pin.DeliverEndFlush(), S_OK);
    EXPECT_EQ(source_->pin.Send("1234"), S_OK);
    // The buffers sent before and after the flush. The two that were refused never reach the sink.
    EXPECT_EQ(sink_->pin.received.size(), 2u);
}

TEST_F(DXPlug, ReportsFailuresOfTheNextFilter) {
    Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, 16));
    Run();
    // Errors are passed back to the source. An `S_FALSE` from the next filter is not, and the
    // source sees `S_OK`.
    const std::pair<HRESULT, HRESULT> cases[] = {{E_FAIL, E_FAIL}, {S_FALSE, S_OK}, {S_OK, S_OK}};
    for (const auto& [result, expected] : cases) {
        sink_->pin.result = result;
        EXPECT_EQ(source_->pin.Send("1234"), expected);
    }
    plug_->Stop();
    plug_->GetPin(1)->Disconnect();
    plug_->Run(0);
    // The plug-in also runs with nothing connected to its output, and accepts the buffer.
    EXPECT_EQ(source_->pin.Send("1234"), S_OK);
}

/// The host never flags a discontinuity. The parameter rises from 0 to 1 in 10 seconds.
TEST_F(DXPlug, FollowsAutomationAfterStartsJumpsAndPauses) {
    // Reference times count units of 100 nanoseconds.
    constexpr REFERENCE_TIME kSecond = 10'000'000;
    MP_ENVELOPE_SEGMENT segment{0, 10 * kSecond, 0.0f, 1.0f, MP_CURVE_LINEAR, 0};
    GetParams()->AddEnvelope(4, 1, &segment);
    Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, 16));
    // Sends one stereo frame of 16 bits, which is four bytes. It moves the parameter by about
    // 0.000002, far less than the tolerance. The value is then read as the host would read it.
    const auto play = [&](std::optional<REFERENCE_TIME> start) {
        EXPECT_EQ(source_->pin.Send("1234", start), S_OK);
        float value = -1.0f;
        GetParams()->GetParam(4, &value);
        return value;
    };
    Run();
    EXPECT_NEAR(play(2 * kSecond), 0.2, 1e-4);
    EXPECT_NEAR(play(7 * kSecond), 0.2, 1e-4);  // without an interruption, start times are ignored
    const auto pause = [&] {
        plug_->Pause();
        plug_->Run(0);
    };
    const auto flush = [&] {
        source_->pin.DeliverBeginFlush();
        source_->pin.DeliverEndFlush();
    };
    const std::vector<std::function<void()>> interruptions{pause, flush};
    for (const auto& interrupt : interruptions) {
        interrupt();
        // Without a start time the plug-in goes on from its last position, here 2 seconds.
        EXPECT_NEAR(play(std::nullopt), 0.2, 1e-4);
        interrupt();
        EXPECT_NEAR(play(5 * kSecond), 0.5, 1e-4);
        interrupt();
        // A jump back to 2 seconds also prepares the next kind of interruption, whose first check
        // expects 0.2 again.
        EXPECT_NEAR(play(2 * kSecond), 0.2, 1e-4);
    }
    plug_->Stop();
    plug_->Run(0);
    // `Stop` sets the position back to 0, unlike a pause or a flush.
    EXPECT_NEAR(play(std::nullopt), 0.0, 1e-4);
}

/// Sends tones in the middle of bin 32 of 2048 samples, and reads the curves of the left channel.
class DXPlugCurves : public DXPlug {
protected:
    // A bin is 44100 / 2048 Hz wide, so bin 32 lies at 44100 / 64 = 689.06 Hz. One period of the
    // tone has exactly 64 frames.
    static constexpr double kTone = 44100.0 / 64;
    enum ECurve { kInstant, kMax };

    DXPlugCurves() {
        // Space for 131072 stereo frames of 8 bytes, so that a long tone fits into one buffer. It
        // must be set before the pins are connected.
        source_->pin.buffers.cbBuffer = 1 << 20;
        Connect(MakeWaveFormat(2, 32), MakeWaveFormat(2, 32));
    }
    void Send(int framesCount) {
        std::vector<float> samples(2 * framesCount);
        for (int i = 0; i < 2 * framesCount; ++i) {
            // The integer division i / 2 gives both channels of a frame the same value. The tone
            // starts at phase 0 in each call, so two calls join smoothly only after a multiple of
            // 64 frames.
            samples[i] = static_cast<float>(std::sin(2 * std::numbers::pi * (i / 2) / 64));
        }
        ASSERT_EQ(source_->pin.Send(ToBytes(samples)), S_OK);
    }
    double GetLevel(ECurve curve, double frequency = kTone) {
        auto& output = plug_->GetGUIConnections()->GetOutputCurves()->GetAt(curve);
        return output.GetValue()->GetValue(frequency);
    }
};

TEST_F(DXPlugCurves, ShowNothingIfBypassedFromTheStart) {
    GetParams()->SetParam(0, 1.0f);
    Run();
    Send(20000);
    // The floor of the curves, which means that nothing has been analysed.
    EXPECT_EQ(GetLevel(kMax), -200);

    // Automation switches "Bypass" on with the first block.
    plug_->Stop();
    // Switches the fixed value off again, so that only the envelope can cause the bypass.
    GetParams()->SetParam(0, 0.0f);
    MP_ENVELOPE_SEGMENT segment{0, 10'000'000, 1.0f, 1.0f, MP_CURVE_JUMP, 0};
    GetParams()->AddEnvelope(0, 1, &segment);
    Run();
    Send(20000);
    EXPECT_EQ(GetLevel(kMax), -200);
}

TEST_F(DXPlugCurves, FollowBypassInBothDirectionsOfItsRange) {
    struct CCase {
        // The host value h is mapped to min + h (max - min). With min 1 and max 0, the host value
        // 0 gives 1, which is bypassed, and the host value 1 gives 0. The middle, 0.5, counts as
        // bypassed in both directions.
        double min, max;  // the range that the host can set
        float hostValue;
        bool isBypassed;
    };
    const CCase cases[] = {{0, 1, 0.0f, false}, {0, 1, 0.5f, true}, {0, 1, 1.0f, true},
                           {1, 0, 0.0f, true},  {1, 0, 0.5f, true}, {1, 0, 1.0f, false}};
    auto& range = plug_->GetGUIConnections()->GetMIDIController()->GetInputCCSettings().GetAt(0);
    for (const auto& [min, max, hostValue, isBypassed] : cases) {
        // The range is set before the value, since the mapping of the value depends on it.
        range.SetMin(min);
        range.SetMax(max);
        GetParams()->SetParam(0, hostValue);
        Run();
        Send(20000);
        EXPECT_EQ(GetLevel(kInstant) == -200, isBypassed) << min << hostValue;
        plug_->Stop();
    }
}

TEST_F(DXPlugCurves, ShowNoClickAfterAFlush) {
    Run();
    for (int i = 0; i < 5; ++i) {
        // 10020 frames are 156 periods and 36 frames, so the tone breaks off within a period and
        // the next one starts at phase 0. An analysis frame across the flush would contain this
        // jump.
        Send(10020);
        EXPECT_NEAR(GetLevel(kInstant), -6.0, 0.1);
        source_->pin.DeliverBeginFlush();
        source_->pin.DeliverEndFlush();
        Send(500);
        EXPECT_NEAR(GetLevel(kInstant), -6.0, 0.1);  // the curves do not blink
        source_->pin.DeliverBeginFlush();
        source_->pin.DeliverEndFlush();
    }
    // A click spreads over the whole spectrum, so it would show at 5000 Hz, far away from the tone
    // at 689 Hz.
    EXPECT_LT(GetLevel(kMax, 5000), -150);
}

TEST_F(DXPlugCurves, IncludeTheEndOfTheSound) {
    GetParams()->SetParam(1, 0.0f);  // the shortest FFT frames
    // `Stop` and `Pause` both have to bring out the sound that is still waiting to be analysed.
    for (const auto end : {&CDXPlug::Stop, &CDXPlug::Pause}) {
        Run();
        // Three seconds of silence, at 8 bytes for each of the 44100 frames per second. They bring
        // the curve down to the floor again, also after the first round.
        for (int i = 0; i < 3; ++i)
            ASSERT_EQ(source_->pin.Send(std::string(8 * 44100, '\0')), S_OK);
        Send(200);
        EXPECT_EQ(GetLevel(kInstant), -200);  // the next update is not due yet
        (plug_.Get()->*end)();
        EXPECT_GT(GetLevel(kInstant), -20);
    }
}

TEST_F(DXPlugCurves, FollowTheHostWhileStopped) {
    Run();
    Send(10000);
    plug_->Stop();
    EXPECT_GT(GetLevel(kInstant), -20);
    // The tone has a level of about -6 dB. It lies below the threshold and disappears without
    // another buffer being sent.
    GetParams()->SetParam(6, 1.0f);  // "Abs Threshold" at 0 dB
    EXPECT_EQ(GetLevel(kInstant), -200);
}

/// A source may send some more buffers during a pause.
TEST_F(DXPlugCurves, FollowTheSettingsDuringAPause) {
    Run();
    plug_->Pause();
    Send(10000);
    Send(100);
    EXPECT_NEAR(GetLevel(kInstant), -6.0, 0.1);
    // Changes the control as a user would, instead of through the host. A threshold of -3 dB still
    // hides the tone at -6 dB.
    Orvel::DataModel::SetByGesture(plug_->GetGUIConnections()->GetInputParams()->GetAt(6), -3.0);
    EXPECT_EQ(GetLevel(kInstant), -200);
}

/// A disconnected source can no longer end its flush.
TEST_F(DXPlug, StreamsAgainAfterItWasDisconnectedDuringAFlush) {
    const WAVEFORMATEX format = MakeWaveFormat(2, 16);
    Connect(format, format);
    // The flush is never ended. If the plug-in remembered it after the new connection, `Send`
    // would return `S_FALSE`.
    source_->pin.DeliverBeginFlush();
    Disconnect();
    Connect(format, format);
    Run();
    EXPECT_EQ(source_->pin.Send("1234"), S_OK);
    EXPECT_EQ(sink_->pin.received.size(), 1u);
}

TEST_F(DXPlug, KeepsTheNextFilterAliveDuringBeginFlush) {
    struct CLeavingPin : CSinkPin {
        using CSinkPin::CSinkPin;
        HRESULT BeginFlush() override {
            // Runs while the plug-in is still inside its call to this pin. The base class is
            // called afterwards, so the pin has to exist until this method returns.
            leave();
            return CSinkPin::BeginFlush();
        }
        std::function<void()> leave;
    };
    const CMediaType type = MakeAudioType(MakeWaveFormat(2, 16));
    TComPtr<TTestFilter<CLeavingPin>> next = new TTestFilter<CLeavingPin>;
    ASSERT_EQ(ConnectInput(type), S_OK);
    ASSERT_EQ(plug_->GetPin(1)->Connect(&next->pin, &type), S_OK);
    next->pin.leave = [&] {
        // Another thread may disconnect and release the next filter at any time.
        next->pin.Disconnect();
        plug_->GetPin(1)->Disconnect();
        // Gives up the reference of the test. From here on only a reference held by the plug-in
        // for the length of its call keeps the filter alive.
        next.Reset();
    };
    EXPECT_EQ(source_->pin.DeliverBeginFlush(), S_OK);
}

TEST_F(DXPlug, AllocatesNoMemoryWhileStreaming) {
    Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, 32));
    // The curve lasts 10 seconds. The buffers below add up to 66048 frames, about 1.5 seconds, so
    // the automation is active in all of them.
    MP_ENVELOPE_SEGMENT segment{0, 100'000'000, 0.0f, 1.0f, MP_CURVE_SQUARE, 0};
    GetParams()->AddEnvelope(4, 1, &segment);
    Run();
    // Storing the received buffers would allocate memory in the sink and spoil the count.
    sink_->pin.records = false;
    const std::string sound = ToBytes(std::vector<std::int16_t>(2048, 1000));
    // Makes sure that the longest buffer sent below is a full one: 2048 samples of 2 bytes.
    ASSERT_EQ(std::ssize(sound), source_->pin.buffers.cbBuffer);
    const auto play = [&] {
        // 128 different lengths from 32 to 4096 bytes, in case a change of the length leads to an
        // allocation.
        for (std::size_t size = 32; size <= sound.size(); size += 32) {
            source_->pin.Send(std::string_view(sound).substr(0, size));
        }
    };
    EXPECT_EQ(CountAllocations(play), 0);
}

TEST_F(DXPlug, DescribesItsPagesAndParameters) {
    const TComPtr<IBaseFilter> filter = plug_.Get();
    CLSID id{};
    EXPECT_EQ(filter->GetClassID(&id), S_OK);
    EXPECT_EQ(StringFromCLSID(id), "{1AAD9718-F920-440E-B7D5-583624E7326C}");
    CAUUID pages{};
    ASSERT_EQ(filter.Query<ISpecifyPropertyPages>()->GetPages(&pages), S_OK);
    ASSERT_EQ(pages.cElems, 1u);
    EXPECT_EQ(StringFromCLSID(*pages.pElems), "{0FEEC2C7-717E-495F-BCEF-FE65B9AC8514}");
    // The caller owns the array that `GetPages` returns.
    CoTaskMemFree(pages.pElems);
    EXPECT_NE(filter.Query<IDXCustomData>()->GetPluginGUI(), nullptr);
    // Pin 0 is the input and pin 1 the output. There are no others.
    EXPECT_EQ(plug_->GetPin(2), nullptr);

    const auto infos = filter.Query<IMediaParamInfo>();
    DWORD count = 0;
    EXPECT_EQ(infos->GetParamCount(&count), S_OK);
    // "Bypass" comes first as parameter 0, so parameter i of the filter is parameter i + 1 for the
    // host.
    ASSERT_EQ(count, 1u + PluginsFilters::CSpectrel::kParamsCount);
    MP_PARAMINFO info{};
    infos->GetParamInfo(0, &info);
    EXPECT_EQ(info.szLabel, std::u16string(u"Bypass"));
    EXPECT_EQ(info.mpType, MPT_BOOL);
    EXPECT_EQ(info.mopCaps, MP_CURVE_JUMP);
    infos->GetParamInfo(2, &info);
    EXPECT_EQ(info.szLabel, std::u16string(u"Speed"));
    // The sum of the flags for jump, linear, square and inverse square curves, 1 + 2 + 4 + 8. The
    // sine curve is not offered.
    EXPECT_EQ(info.mopCaps, 15u);
    EXPECT_FLOAT_EQ(info.mpdNeutralValue, 0.5f);
    // The interfaces belong to one COM object, so asking for `IBaseFilter` again must return the
    // same pointer.
    EXPECT_EQ(infos.Query<IBaseFilter>().Get(), filter.Get());
}

/// Skins and presets may contain any values, also as the range of a MIDI controller.
TEST_F(DXPlug, KeepsParametersInTheirRange) {
    auto& connections = *plug_->GetGUIConnections();
    auto& precision = connections.GetInputParams()->GetAt(1);
    precision.SetValue(57.0);
    EXPECT_EQ(precision.GetValue(), 10.0);
    precision.SetValue(-1.0);
    EXPECT_EQ(precision.GetValue(), 1.0);
    // The host value 1 now stands for 99, which the parameter limits to its own maximum of 10.
    connections.GetMIDIController()->GetInputCCSettings().GetAt(1).SetMax(99.0);
    GetParams()->SetParam(1, 1.0f);
    EXPECT_EQ(precision.GetValue(), 10.0);
}

/// The user presses a control and releases it, without changing its value.
TEST_F(DXPlug, TouchingAControlReplacesTheValueOfTheHost) {
    const auto get = [this](DWORD index) {
        float value = -1.0f;
        GetParams()->GetParam(index, &value);
        return value;
    };
    auto& params = *plug_->GetGUIConnections()->GetInputParams();
    const TComPtr<CGestureRecorder> recorder = RecordGestures();
    // The range is 1 to 10, so 0.125 stands for 1 + 0.125 * 9 = 2.125. The control holds the whole
    // number 2, which is (2 - 1) / 9 = 1/9 for the host.
    GetParams()->SetParam(1, 0.125f);  // between two whole numbers
    params.GetAt(1).BeginCapture();
    EXPECT_EQ(get(1), recorder->value);
    EXPECT_FLOAT_EQ(get(1), 1.0f / 9.0f);

    // The curve would set the parameter to 1 at its end, which the host skips.
    MP_ENVELOPE_SEGMENT segment{0, 10'000'000, 0.5f, 1.0f, MP_CURVE_JUMP, 0};
    GetParams()->AddEnvelope(4, 1, &segment);
    Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, 16));
    Run();
    source_->pin.Send("1234", 0);
    // Touching the control ends the automation at 0.5, the value that it has at this moment.
    params.GetAt(4).BeginCapture();
    params.GetAt(4).EndCapture();
    // The flush makes the plug-in follow the next start time, which would otherwise be ignored. At
    // 2 seconds it lies beyond the end of the curve at 1 second.
    source_->pin.DeliverBeginFlush();
    source_->pin.DeliverEndFlush();
    source_->pin.Send("1234", 20'000'000);
    EXPECT_EQ(get(4), 0.5f);
}

/// Hosts save the values that `GetParam` returns with the project, and set them after loading it.
TEST_F(DXPlug, ConvertsItsValuesForTheHostAgainWhenTheirRangeChanges) {
    auto& connections = *plug_->GetGUIConnections();
    connections.GetInputParams()->GetAt(2).SetValue(50.0);
    connections.GetMIDIController()->GetInputCCSettings().GetAt(2).SetMax(100.0);
    float value = 0.0f;
    GetParams()->GetParam(2, &value);
    // The value 50 is now the middle of the range from 0 to 100. The host sees another number,
    // while the parameter itself does not move.
    EXPECT_FLOAT_EQ(value, 0.5f);
    EXPECT_EQ(connections.GetInputParams()->GetAt(2).GetValue(), 50.0);
}

TEST_F(DXPlug, ParametersMayOutliveTheFilter) {
    const TComPtr<IMediaParams> params = GetParams();
    // Replaces the plug-in and so releases the old one. Only its parameters object lives on, and
    // it must no longer reach the filter.
    plug_ = new CDXPlug(nullptr, std::make_unique<DSP::CDoublingFilter>(), nullptr, 50.0, nullptr,
                        nullptr);
    EXPECT_EQ(params->SetParam(1, 0.5f), E_UNEXPECTED);
    EXPECT_FALSE(params.Query<IBaseFilter>());
}

namespace {

/// Records how its first parameter moves in each block.
class CMovingFilter : public DSP::CDoublingFilter {
public:
    // The value of the parameter at the first frame, in the middle and at the end of one processed
    // block.
    struct CBlock {
        int length;
        double start, middle, end;
    };

    // Keeps only a reference. The list belongs to the fixture, which reads it after the filter has
    // run.
    explicit CMovingFilter(std::vector<CBlock>& blocks) : CDoublingFilter(2, 2), blocks_(blocks) {
        for (auto& param : inputs_.params.GetStorage()) param.SetMax(1.0);
    }

protected:
    void ProcessStreams(const Orvel::Containers::IConstVector<DSP::IAudioStream>& inputs,
                        Orvel::Containers::IVector<DSP::IAudioStream>& outputs, int length,
                        const DSP::IConstFilterPropertiesVariations* moves) override {
        CDoublingFilter::ProcessStreams(inputs, outputs, length, moves);
        // Sets the parameter to its value at the start of the block, which `block.start` is read
        // from below.
        if (moves) SetProperties(*moves->GetCurrentProperties());
        CBlock block{length, params[0], params[0], params[0]};
        // Evaluates start + c0 t + c1 t^2 and so on. With a start of 0.25, c0 = 0.001 and c1 =
        // 0.000001, the value at t = 500 is 0.25 + 0.5 + 0.25 = 1. It may be called only if there
        // are moves.
        const auto at = [&](double sample) {
            double value = block.start;
            const auto& coefficients = moves->GetVariations(DSP::kParams);
            for (int i = 0; i < coefficients.GetCount(); ++i) {
                value += coefficients.GetAt(i).GetValueAt(0) * std::pow(sample, i + 1);
            }
            return value;
        };
        if (moves) {
            block.middle = at(length / 2.0);
            block.end = at(length);
            SetProperties(*moves->GetTargetProperties());
            // The curve has to end exactly at the target, or the parameter would jump at the start
            // of the next block.
            EXPECT_NEAR(block.end, params[0], 1e-9);
        }
        blocks_.push_back(block);
    }

private:
    std::vector<CBlock>& blocks_;
};

}  // namespace

class MovingDXPlug : public CHostFixture {
protected:
    // The base class is constructed before `blocks_`, so the filter may keep the reference here
    // but must not use the list yet.
    MovingDXPlug() : CHostFixture(std::make_unique<CMovingFilter>(blocks_)) {
        // The global settings have the parameter ranges of the first plug-in in this process, which
        // may have used another filter.
        auto& midi = *plug_->GetGUIConnections()->GetMIDIController();
        // With a range from 0 to 1 the host values and the recorded values are the same numbers.
        midi.GetInputCCSettings().GetAt(1).SetMin(0.0);
        midi.GetInputCCSettings().GetAt(1).SetMax(1.0);
    }

    std::vector<CMovingFilter::CBlock> blocks_;
};

TEST_F(MovingDXPlug, FollowsCurvesWithinEachBlock) {
    source_->pin.buffers.cbBuffer = 600 * 8;
    Connect(MakeWaveFormat(2, 32), MakeWaveFormat(2, 32));
    const auto params = TComPtr<IBaseFilter>(plug_.Get()).Query<IMediaParams>();
    // The division cuts off the fraction, so 1 is added to get a time just after the start of the
    // frame: frame 100 begins at 22675.7 units and gives 22676.
    const auto time = [](int samples) { return REFERENCE_TIME{samples} * 10'000'000 / 44100 + 1; };
    MP_ENVELOPE_SEGMENT segments[] = {
        {time(100), time(1100), 0.0f, 1.0f, MP_CURVE_SQUARE, 0},
        {time(1100), time(1200), 0.25f, 0.25f, MP_CURVE_JUMP, 0},
    };
    ASSERT_EQ(params->AddEnvelope(1, 2, segments), S_OK);
    Run();
    // A buffer has 600 frames, so the curve from frame 100 to 1100 starts and ends inside buffers.
    const std::string block = ToBytes(std::vector<float>(2 * 600, 0.25f));
    source_->pin.Send(block);
    source_->pin.Send(block);
    source_->pin.Send(block);
    // The plug-in splits buffers where a segment begins or ends, so three buffers give five
    // blocks. The square curve is ((t - 100) / 1000)^2: frame 350 gives 0.0625, frame 600 gives
    // 0.25 and frame 850 gives 0.5625.
    const CMovingFilter::CBlock expected[] = {
        {100, 0, 0, 0},          {500, 0, 0.0625, 0.25},  {500, 0.25, 0.5625, 1},
        {100, 0.25, 0.25, 0.25}, {600, 0.25, 0.25, 0.25},
    };
    ASSERT_EQ(blocks_.size(), std::size(expected));
    for (std::size_t i = 0; i < blocks_.size(); ++i) {
        EXPECT_EQ(blocks_[i].length, expected[i].length) << i;
        EXPECT_NEAR(blocks_[i].start, expected[i].start, 1e-5) << i;
        EXPECT_NEAR(blocks_[i].middle, expected[i].middle, 1e-5) << i;
        EXPECT_NEAR(blocks_[i].end, expected[i].end, 1e-5) << i;
    }
    // The filter doubles the samples, so 0.25 becomes 0.5. This shows that the audio still passes
    // through while the parameter moves.
    EXPECT_EQ(sink_->pin.received.back(), ToBytes(std::vector<float>(2 * 600, 0.5f)));
}

/// Some hosts exit while their audio thread is still playing. Here an exit handler plays, after the
/// static objects of the plug-in have been destroyed.
TEST(ExitingHost, MayContinueToPlay) {
    // Uses the fixture as a plain object, so that it can outlive a normal test. `TestBody` must be
    // defined, because it is pure virtual in the base class.
    struct CPlayer : DXPlug {
        CPlayer() {
            Connect(MakeWaveFormat(2, 16), MakeWaveFormat(2, 16));
            MP_ENVELOPE_SEGMENT segment{0, 100'000'000, 0.0f, 1.0f, MP_CURVE_LINEAR, 0};
            GetParams()->AddEnvelope(DWORD_ALLPARAMS, 1, &segment);
            Run();
        }
        void TestBody() override {
            const std::string sound = ToBytes(std::vector<std::int16_t>(1024, 1000));
            for (int i = 0; i < 100; ++i) source_->pin.Send(sound);
        }
    };
    // The exit handler is a lambda without captures, so it can reach the player only through a
    // static variable.
    static CPlayer* player = nullptr;
    const auto playAndExit = [] {
        // Exit handlers and the destructors of static objects run in reverse order. The handler is
        // registered before the plug-in is first used, so it runs after the static objects created
        // by that use are gone.
        std::atexit([] { player->TestBody(); });
        // Never deleted, so that the player still exists when the handler runs.
        player = new CPlayer;
        std::exit(0);
    };
    // Runs in a new process, in which the plug-in has not been used yet.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // A crash in the handler would end the process with something other than code 0.
    EXPECT_EXIT(playAndExit(), testing::ExitedWithCode(0), "");
}
