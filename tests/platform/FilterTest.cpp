/*
 * Tests how filters agree on a media type, start, stream, stop and share their lifetime, using a
 * source and a sink whose pins are open to the tests. Connecting settles the type and the buffers,
 * starting a filter lets samples through, and stopping it blocks them again. Reference-counted
 * holders own the filters, while raw pointers reach the concrete pins. A filter has to stop before
 * its pins can be disconnected.
 */
#include "platform/media/MediaPosition.h"
#include "tests/platform/TestFilters.h"

#include <gtest/gtest.h>

class Filter : public testing::Test {
protected:
    ~Filter() override {
        // Stopping comes first because a pin refuses to disconnect while its filter is active. The
        // holders are destroyed after this body, so both filters still exist here.
        for (CBaseFilter* filter :
             {static_cast<CBaseFilter*>(source), static_cast<CBaseFilter*>(sink)}) {
            filter->Stop();
            filter->GetPin(0)->Disconnect();
        }
    }

    // The raw pointers are declared before the holders, which are initialized from them and
    // release the filters.
    CTestSource* const source = new CTestSource;
    CTestSink* const sink = new CTestSink;
    const TComPtr<IBaseFilter> sourceHolder{source};
    const TComPtr<IBaseFilter> sinkHolder{sink};
};

TEST_F(Filter, PinsAgreeOnTheFirstTypeThatBothAccept) {
    // The sink takes 16 bits only, so the first format is refused and the second is chosen,
    // although the third would fit too.
    source->pin.formats = {MakeWaveFormat(2, 8), MakeWaveFormat(2, 16), MakeWaveFormat(1, 16)};
    sink->pin.bits = 16;
    CMediaType type;
    EXPECT_EQ(sink->pin.ConnectionMediaType(&type), VFW_E_NOT_CONNECTED);
    EXPECT_EQ(source->pin.Connect(&source->pin, nullptr), VFW_E_NO_ACCEPTABLE_TYPES);
    ASSERT_EQ(source->pin.Connect(&sink->pin, nullptr), S_OK);
    ASSERT_EQ(sink->pin.ConnectionMediaType(&type), S_OK);
    EXPECT_EQ(*GetWaveFormat(type), MakeWaveFormat(2, 16));
    EXPECT_EQ(source->pin.Connect(&sink->pin, nullptr), VFW_E_ALREADY_CONNECTED);

    ASSERT_EQ(source->Pause(), S_OK);
    EXPECT_EQ(source->pin.Disconnect(), VFW_E_NOT_STOPPED);
    source->Stop();
    // Each end is disconnected by its own call.
    EXPECT_EQ(source->pin.Disconnect(), S_OK);
    EXPECT_EQ(sink->pin.Disconnect(), S_OK);

    // A type given by the caller is the only one tried. The source still offers a format that the
    // sink accepts, but there is no fallback to it.
    const CMediaType refused = MakeAudioType(MakeWaveFormat(2, 8));
    EXPECT_EQ(source->pin.Connect(&sink->pin, &refused), VFW_E_TYPE_NOT_ACCEPTED);
    EXPECT_FALSE(source->pin.IsConnected() || sink->pin.IsConnected());
}

TEST_F(Filter, AnInvalidBufferSizeDisconnectsBothPins) {
    // The type suits both pins, so the connection fails only when the buffers are settled. By then
    // both ends have to be undone.
    source->pin.buffers = {0, 0};
    const CMediaType type = MakeAudioType(MakeWaveFormat(2, 16));
    EXPECT_EQ(source->pin.Connect(&sink->pin, &type), E_INVALIDARG);
    EXPECT_FALSE(source->pin.IsConnected() || sink->pin.IsConnected());
}

TEST_F(Filter, StreamsOnlyFromPauseToStop) {
    const CMediaType type = MakeAudioType(MakeWaveFormat(2, 16));
    ASSERT_EQ(source->pin.Connect(&sink->pin, &type), S_OK);
    EXPECT_EQ(source->pin.Send("early"), VFW_E_NOT_COMMITTED);
    FILTER_STATE state;
    // The sink starts first, so that it is ready before the source can deliver.
    for (IBaseFilter* filter : {sinkHolder.Get(), sourceHolder.Get()}) {
        EXPECT_EQ(filter->Run(0), S_OK);
        EXPECT_EQ(filter->GetState(0, &state), S_OK);
        EXPECT_EQ(state, State_Running);
    }
    EXPECT_EQ(source->pin.Send("sound"), S_OK);
    EXPECT_EQ(source->pin.DeliverEndOfStream(), S_OK);
    source->pin.DeliverBeginFlush();
    EXPECT_EQ(source->pin.Send("flushed"), S_FALSE);
    source->pin.DeliverEndFlush();
    source->Stop();
    EXPECT_EQ(source->pin.Send("late"), VFW_E_NOT_COMMITTED);
    // "early" and "late" never arrive because no buffers are committed outside the running time.
    // The sample sent during the flush does reach the sink's record, although its sender gets
    // S_FALSE.
    EXPECT_EQ(sink->pin.received, (std::vector<std::string>{"sound", "flushed"}));
    EXPECT_EQ(sink->pin.endCount, 1);
}

TEST_F(Filter, StaysStoppedWhenAPinCannotStart) {
    struct CFailingPin : CSinkPin {
        using CSinkPin::CSinkPin;
        // The type and the buffers are agreed as usual, so the failure appears only when the
        // filter starts. The filter must then be stopped again and not left halfway.
        HRESULT Active() override { return E_OUTOFMEMORY; }
    };
    const TComPtr<IBaseFilter> holder = new TTestFilter<CFailingPin>;
    auto& filter = static_cast<TTestFilter<CFailingPin>&>(*holder);
    const CMediaType type = MakeAudioType(MakeWaveFormat(2, 16));
    ASSERT_EQ(source->pin.Connect(&filter.pin, &type), S_OK);
    EXPECT_EQ(filter.Run(0), E_OUTOFMEMORY);
    EXPECT_EQ(filter.GetState(), State_Stopped);
    // The fixture's destructor does not know this filter, so its pin is disconnected here.
    filter.pin.Disconnect();
}

TEST_F(Filter, PinsShareTheReferenceCountOfTheirFilter) {
    TComPtr<IEnumPins> pins;
    ASSERT_EQ(source->EnumPins(pins.Receive()), S_OK);
    TComPtr<IPin> pin;
    ASSERT_EQ(pins->Next(pin.Receive()), S_OK);
    EXPECT_EQ(pin.Get(), &source->pin);
    TComPtr<IPin> none;
    EXPECT_EQ(pins->Next(none.Receive()), S_FALSE);
    // Once the enumerator is gone, `sourceHolder` and `pin` hold one reference each, both counted
    // by the filter. AddRef therefore gives 3 and Release returns to 2.
    pins.Reset();
    EXPECT_EQ(pin->AddRef(), 3u);
    EXPECT_EQ(pin->Release(), 2u);
    EXPECT_FALSE(pin.Query<IMemInputPin>());
}

TEST_F(Filter, QueriesForSeekingReachTheSource) {
    struct CSeekablePin : CSourcePin, IMediaSeeking {
        using CSourcePin::CSourcePin;
        DECLARE_IUNKNOWN
        HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override {
            // Other identifiers go to the base pin, which keeps its usual interfaces.
            if (id == IMediaSeeking::kId) return GetInterface<IMediaSeeking>(this, object);
            return CSourcePin::NonDelegatingQueryInterface(id, object);
        }
    };
    const TComPtr<IBaseFilter> holder = new TTestFilter<CSeekablePin>;
    auto& filter = static_cast<TTestFilter<CSeekablePin>&>(*holder);
    TComPtr<IUnknown> passThru;
    ASSERT_EQ(CreatePosPassThru(nullptr, &sink->pin, passThru.Receive()), S_OK);
    // An unconnected sink has nothing upstream to ask, so the query fails.
    EXPECT_FALSE(passThru.Query<IMediaSeeking>());
    const CMediaType type = MakeAudioType(MakeWaveFormat(2, 16));
    ASSERT_EQ(filter.pin.Connect(&sink->pin, &type), S_OK);
    // The answer is the source's own pin, reached through the connection of the sink's pin. The
    // next query fails because that pin does not offer the interface.
    EXPECT_EQ(passThru.Query<IMediaSeeking>().Get(), &filter.pin);
    EXPECT_FALSE(passThru.Query<IMediaPosition>());
    filter.pin.Disconnect();
}
