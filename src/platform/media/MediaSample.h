#pragma once

#include "platform/Unknown.h"
#include "platform/media/MediaTypes.h"

// Blocks of data on their way from pin to pin, and who lends them.

struct IMediaSample : IUnknown {
    static constexpr IID kId = "{AF76BF83-FDF4-44D2-B82A-EF2CA9730763}"_guid;

    virtual HRESULT GetPointer(BYTE** data) = 0;
    /// The whole buffer, in bytes.
    virtual LONG GetSize() = 0;
    /// S_OK, VFW_S_NO_STOP_TIME (the stop time is then one unit after the start), or a failure when
    /// the sample has no time.
    virtual HRESULT GetTime(REFERENCE_TIME* start, REFERENCE_TIME* stop) = 0;
    /// Null for both: no time. Null for the second: no stop time.
    virtual HRESULT SetTime(const REFERENCE_TIME* start, const REFERENCE_TIME* stop) = 0;

    // The flags answer S_OK when set and S_FALSE when clear.
    virtual HRESULT IsSyncPoint() = 0;
    virtual HRESULT SetSyncPoint(BOOL isSyncPoint) = 0;
    virtual HRESULT IsPreroll() = 0;
    virtual HRESULT SetPreroll(BOOL isPreroll) = 0;
    /// Whether the stream jumps before this sample.
    virtual HRESULT IsDiscontinuity() = 0;
    virtual HRESULT SetDiscontinuity(BOOL isDiscontinuity) = 0;

    /// How many bytes of the buffer are data.
    virtual LONG GetActualDataLength() = 0;
    virtual HRESULT SetActualDataLength(LONG length) = 0;
};

/// What samples may offer beside: a flag that stands for silence, whatever the buffer holds.
struct IZeroBufferFlag : IUnknown {
    static constexpr IID kId = "{447DA113-4AC8-4833-849A-2BA285E1E52B}"_guid;

    virtual BOOL GetZeroFlag() = 0;
    virtual HRESULT SetZeroFlag(BOOL isZero) = 0;
};

struct ALLOCATOR_PROPERTIES {
    LONG cBuffers;
    /// Bytes in each buffer.
    LONG cbBuffer;
};

/// Lends the same few samples again and again.
struct IMemAllocator : IUnknown {
    static constexpr IID kId = "{AA759C74-F0A2-440E-AEBA-63CE852CBF07}"_guid;

    /// Only while it lends none. `actual` tells what it will do.
    virtual HRESULT SetProperties(const ALLOCATOR_PROPERTIES* request,
                                  ALLOCATOR_PROPERTIES* actual) = 0;
    virtual HRESULT GetProperties(ALLOCATOR_PROPERTIES* properties) = 0;
    /// From now on it lends samples.
    virtual HRESULT Commit() = 0;
    /// From now on it lends none, and whoever waits for one fails at once.
    virtual HRESULT Decommit() = 0;
    /// Waits until a sample is free. The sample goes back with its last reference.
    virtual HRESULT GetBuffer(IMediaSample** sample) = 0;
};
