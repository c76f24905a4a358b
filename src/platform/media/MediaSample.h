#pragma once

#include "platform/Unknown.h"
#include "platform/media/MediaTypes.h"

// Media samples, which carry data from pin to pin, and the allocators that provide them.

struct IMediaSample : IUnknown {
    static constexpr IID kId = "{AF76BF83-FDF4-44D2-B82A-EF2CA9730763}"_guid;

    virtual HRESULT GetPointer(BYTE** data) = 0;
    /// The size of the whole buffer in bytes.
    virtual LONG GetSize() = 0;
    /// Returns S_OK, VFW_S_NO_STOP_TIME (then `stop` is one unit after `start`), or a failure if
    /// the media sample has no time.
    virtual HRESULT GetTime(REFERENCE_TIME* start, REFERENCE_TIME* stop) = 0;
    /// If `start` is null, the media sample has no time. If only `stop` is null, it has no stop
    /// time.
    virtual HRESULT SetTime(const REFERENCE_TIME* start, const REFERENCE_TIME* stop) = 0;

    // The functions `Is...` return S_OK if the flag is set, else S_FALSE.
    virtual HRESULT IsSyncPoint() = 0;
    virtual HRESULT SetSyncPoint(BOOL isSyncPoint) = 0;
    virtual HRESULT IsPreroll() = 0;
    virtual HRESULT SetPreroll(BOOL isPreroll) = 0;
    /// Whether the stream is interrupted before this media sample.
    virtual HRESULT IsDiscontinuity() = 0;
    virtual HRESULT SetDiscontinuity(BOOL isDiscontinuity) = 0;

    /// The number of bytes in the buffer that contain data.
    virtual LONG GetActualDataLength() = 0;
    virtual HRESULT SetActualDataLength(LONG length) = 0;
};

/// An optional interface of media samples. If the flag is set, the media sample is silent, whatever
/// its buffer contains.
struct IZeroBufferFlag : IUnknown {
    static constexpr IID kId = "{447DA113-4AC8-4833-849A-2BA285E1E52B}"_guid;

    virtual BOOL GetZeroFlag() = 0;
    virtual HRESULT SetZeroFlag(BOOL isZero) = 0;
};

struct ALLOCATOR_PROPERTIES {
    LONG cBuffers;
    /// The size of each buffer in bytes.
    LONG cbBuffer;
};

/// Provides media samples, and reuses them after they are released.
struct IMemAllocator : IUnknown {
    static constexpr IID kId = "{AA759C74-F0A2-440E-AEBA-63CE852CBF07}"_guid;

    /// Fails while the allocator is committed or its media samples are in use. `actual` returns the
    /// properties that it will use.
    virtual HRESULT SetProperties(const ALLOCATOR_PROPERTIES* request,
                                  ALLOCATOR_PROPERTIES* actual) = 0;
    virtual HRESULT GetProperties(ALLOCATOR_PROPERTIES* properties) = 0;
    /// From now on, `GetBuffer` provides media samples.
    virtual HRESULT Commit() = 0;
    /// From now on, `GetBuffer` fails. Waiting calls fail at once.
    virtual HRESULT Decommit() = 0;
    /// Waits until a media sample is free. It returns to the allocator when its last reference is
    /// released.
    virtual HRESULT GetBuffer(IMediaSample** sample) = 0;
};
