#pragma once

#include "platform/media/MediaSample.h"

// The interfaces of filters, of their pins, and of the graph that connects them.

enum PIN_DIRECTION { PINDIR_INPUT = 0, PINDIR_OUTPUT = 1 };

struct IEnumMediaTypes : IUnknown {
    static constexpr IID kId = "{FD8C0CB5-24BE-4AE7-A552-ACFF9B98A424}"_guid;

    /// Returns S_FALSE after the last type. The caller owns the format block.
    virtual HRESULT Next(AM_MEDIA_TYPE* type) = 0;
};

struct IPin : IUnknown {
    static constexpr IID kId = "{DB8F41C9-BF86-4302-B825-B6C99D530B6F}"_guid;

    /// Call this on an output pin. If `type` is null, the pins agree on one.
    virtual HRESULT Connect(IPin* receiver, const AM_MEDIA_TYPE* type) = 0;
    virtual HRESULT ReceiveConnection(IPin* connector, const AM_MEDIA_TYPE* type) = 0;
    /// Ends this side of a connection. The caller must disconnect the other pin, too.
    virtual HRESULT Disconnect() = 0;
    virtual HRESULT ConnectedTo(IPin** pin) = 0;
    /// The caller owns the format block.
    virtual HRESULT ConnectionMediaType(AM_MEDIA_TYPE* type) = 0;
    virtual HRESULT QueryDirection(PIN_DIRECTION* direction) = 0;
    /// Returns the pin's name in task memory.
    virtual HRESULT QueryId(WCHAR** id) = 0;
    /// Returns S_OK if the pin accepts the type, else S_FALSE.
    virtual HRESULT QueryAccept(const AM_MEDIA_TYPE* type) = 0;
    virtual HRESULT EnumMediaTypes(IEnumMediaTypes** types) = 0;

    // Events of the stream. Only input pins get them.

    /// Called after the last media sample.
    virtual HRESULT EndOfStream() = 0;
    /// Until `EndFlush`, the pin rejects all media samples and drops those that it has not
    /// finished.
    virtual HRESULT BeginFlush() = 0;
    virtual HRESULT EndFlush() = 0;
    virtual HRESULT NewSegment(REFERENCE_TIME start, REFERENCE_TIME stop, double rate) = 0;
};

/// Input pins that receive media samples in memory.
struct IMemInputPin : IUnknown {
    static constexpr IID kId = "{959FCA03-C96D-41B6-B803-6010F19E765C}"_guid;

    /// Returns the allocator that the output pin should use.
    virtual HRESULT GetAllocator(IMemAllocator** allocator) = 0;
    /// Called with the allocator that the output pin will use.
    virtual HRESULT NotifyAllocator(IMemAllocator* allocator) = 0;
    /// May block. Returns S_FALSE while the pin is being flushed.
    virtual HRESULT Receive(IMediaSample* sample) = 0;
};

struct IEnumPins : IUnknown {
    static constexpr IID kId = "{3D29A107-BEF6-437B-ABB3-097E7A7FD4D4}"_guid;

    /// Returns S_FALSE after the last pin.
    virtual HRESULT Next(IPin** pin) = 0;
};

struct IFilterGraph : IUnknown {
    static constexpr IID kId = "{6E3FE4D3-1E59-4E4E-9832-5C6AC27071D3}"_guid;

    /// Disconnects the pin and connects it again, so that both sides can agree on a new type.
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
    /// From now on, the filter accepts media samples.
    virtual HRESULT Pause() = 0;
    /// `start` is the time of the reference clock at which the stream is at 0.
    virtual HRESULT Run(REFERENCE_TIME start) = 0;
    virtual HRESULT GetState(DWORD timeoutMs, FILTER_STATE* state) = 0;
};

struct IBaseFilter : IMediaFilter {
    static constexpr IID kId = "{10DEDF00-09A4-4D66-83D2-A39D3A3FD1B8}"_guid;

    virtual HRESULT EnumPins(IEnumPins** pins) = 0;
    /// `graph` is null if the filter is removed from its graph. The filter holds no reference to
    /// the graph.
    virtual HRESULT JoinFilterGraph(IFilterGraph* graph) = 0;
    virtual HRESULT QueryVendorInfo(WCHAR** vendor) = 0;
};

/// Lets a filter register itself.
struct IAMovieSetup : IUnknown {
    static constexpr IID kId = "{2BAB7BA3-A670-4558-8E7A-27709DB346C6}"_guid;

    virtual HRESULT Register() = 0;
    virtual HRESULT Unregister() = 0;
};
