#pragma once

#include "platform/media/MediaSample.h"

// Filters, their pins, and the graph that connects them, as they see each other.

enum PIN_DIRECTION { PINDIR_INPUT = 0, PINDIR_OUTPUT = 1 };

struct IEnumMediaTypes : IUnknown {
    static constexpr IID kId = "{FD8C0CB5-24BE-4AE7-A552-ACFF9B98A424}"_guid;

    /// S_FALSE after the last one. The caller owns the format block.
    virtual HRESULT Next(AM_MEDIA_TYPE* type) = 0;
};

struct IPin : IUnknown {
    static constexpr IID kId = "{DB8F41C9-BF86-4302-B825-B6C99D530B6F}"_guid;

    /// Called on output pins. Without a type the pins find one.
    virtual HRESULT Connect(IPin* receiver, const AM_MEDIA_TYPE* type) = 0;
    virtual HRESULT ReceiveConnection(IPin* connector, const AM_MEDIA_TYPE* type) = 0;
    /// Ends this side of a connection; the other pin is told by the same caller.
    virtual HRESULT Disconnect() = 0;
    virtual HRESULT ConnectedTo(IPin** pin) = 0;
    /// The caller owns the format block.
    virtual HRESULT ConnectionMediaType(AM_MEDIA_TYPE* type) = 0;
    virtual HRESULT QueryDirection(PIN_DIRECTION* direction) = 0;
    /// The pin's name, in task memory.
    virtual HRESULT QueryId(WCHAR** id) = 0;
    /// S_OK when the pin takes the type, else S_FALSE.
    virtual HRESULT QueryAccept(const AM_MEDIA_TYPE* type) = 0;
    virtual HRESULT EnumMediaTypes(IEnumMediaTypes** types) = 0;

    // What the stream says, to input pins only.

    /// Comes after the last sample.
    virtual HRESULT EndOfStream() = 0;
    /// From here to EndFlush all samples are refused, and those on their way are dropped.
    virtual HRESULT BeginFlush() = 0;
    virtual HRESULT EndFlush() = 0;
    virtual HRESULT NewSegment(REFERENCE_TIME start, REFERENCE_TIME stop, double rate) = 0;
};

/// Input pins that take samples from memory.
struct IMemInputPin : IUnknown {
    static constexpr IID kId = "{959FCA03-C96D-41B6-B803-6010F19E765C}"_guid;

    /// The allocator that the output pin should use.
    virtual HRESULT GetAllocator(IMemAllocator** allocator) = 0;
    /// The one that it will use.
    virtual HRESULT NotifyAllocator(IMemAllocator* allocator) = 0;
    /// May wait. S_FALSE while the pin is flushed.
    virtual HRESULT Receive(IMediaSample* sample) = 0;
};

struct IEnumPins : IUnknown {
    static constexpr IID kId = "{3D29A107-BEF6-437B-ABB3-097E7A7FD4D4}"_guid;

    /// S_FALSE after the last one.
    virtual HRESULT Next(IPin** pin) = 0;
};

struct IFilterGraph : IUnknown {
    static constexpr IID kId = "{6E3FE4D3-1E59-4E4E-9832-5C6AC27071D3}"_guid;

    /// Breaks the pin's connection and makes it again, so that both sides find a new type.
    virtual HRESULT Reconnect(IPin* pin) = 0;
};

struct IPersist : IUnknown {
    static constexpr IID kId = "{1D5F9775-F0F0-4AED-9E66-5CFCB33FEB00}"_guid;

    virtual HRESULT GetClassID(CLSID* id) = 0;
};

enum FILTER_STATE { State_Stopped, State_Paused, State_Running };

struct IMediaFilter : IPersist {
    static constexpr IID kId = "{32AB608A-49E3-449A-B334-AC7350724D38}"_guid;

    virtual HRESULT Stop() = 0;
    /// From here on the filter takes samples.
    virtual HRESULT Pause() = 0;
    /// The start time is what the reference clock shows when the stream is at 0.
    virtual HRESULT Run(REFERENCE_TIME start) = 0;
    virtual HRESULT GetState(DWORD timeoutMs, FILTER_STATE* state) = 0;
};

struct IBaseFilter : IMediaFilter {
    static constexpr IID kId = "{10DEDF00-09A4-4D66-83D2-A39D3A3FD1B8}"_guid;

    virtual HRESULT EnumPins(IEnumPins** pins) = 0;
    /// Null when the filter leaves its graph, which it does not keep alive.
    virtual HRESULT JoinFilterGraph(IFilterGraph* graph) = 0;
    virtual HRESULT QueryVendorInfo(WCHAR** vendor) = 0;
};

/// Lets a filter write itself into the registry.
struct IAMovieSetup : IUnknown {
    static constexpr IID kId = "{2BAB7BA3-A670-4558-8E7A-27709DB346C6}"_guid;

    virtual HRESULT Register() = 0;
    virtual HRESULT Unregister() = 0;
};
