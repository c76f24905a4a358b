#pragma once

#include "platform/CriticalSection.h"
#include "platform/media/Filter.h"

#include <atomic>
#include <string>

class CBaseFilter;

/// What all pins share: connecting. A pin is a part of its filter and counts as such. Connections
/// change only while the filter is stopped.
class CBasePin : public CUnknown, public IPin {
public:
    CBasePin(CBaseFilter* filter, CCritSec* lock, const WCHAR* name, PIN_DIRECTION direction);

    /// S_OK when the pin takes the type.
    virtual HRESULT CheckMediaType(const AM_MEDIA_TYPE& type) = 0;
    virtual HRESULT SetMediaType(const AM_MEDIA_TYPE& type);
    /// What the pin prefers, best first; VFW_S_NO_MORE_ITEMS after the last one.
    virtual HRESULT GetMediaType(int position, CMediaType& type);
    /// Before the types are compared: whether the other pin is of the right kind.
    virtual HRESULT CheckConnect(IPin* pin);
    /// The last step of a connection, which it may still refuse.
    virtual HRESULT CompleteConnect(IPin* pin);
    /// After a connection has ended or come to nothing.
    virtual void BreakConnect() {}

    /// The filter begins and ends to stream; called for connected pins.
    virtual HRESULT Active() { return S_OK; }
    virtual HRESULT Inactive() { return S_OK; }

    bool IsConnected() const { return static_cast<bool>(connected_); }
    IPin* GetConnected() const { return connected_.Get(); }
    const CMediaType& GetCurrentMediaType() const { return type_; }

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;
    ULONG NonDelegatingAddRef() override;
    ULONG NonDelegatingRelease() override;

    HRESULT Connect(IPin* receiver, const AM_MEDIA_TYPE* type) override;
    HRESULT ReceiveConnection(IPin* connector, const AM_MEDIA_TYPE* type) override;
    HRESULT Disconnect() override;
    HRESULT ConnectedTo(IPin** pin) override;
    HRESULT ConnectionMediaType(AM_MEDIA_TYPE* type) override;
    HRESULT QueryDirection(PIN_DIRECTION* direction) override;
    HRESULT QueryId(WCHAR** id) override;
    HRESULT QueryAccept(const AM_MEDIA_TYPE* type) override;
    HRESULT EnumMediaTypes(IEnumMediaTypes** types) override;

    HRESULT EndOfStream() override { return E_UNEXPECTED; }
    HRESULT BeginFlush() override { return E_UNEXPECTED; }
    HRESULT EndFlush() override { return E_UNEXPECTED; }
    HRESULT NewSegment(REFERENCE_TIME, REFERENCE_TIME, double) override { return E_UNEXPECTED; }

protected:
    CBaseFilter& GetFilter() const { return filter_; }
    CCritSec& GetLock() const { return lock_; }

private:
    HRESULT CheckUnconnected() const;
    HRESULT TryType(IPin* receiver, const AM_MEDIA_TYPE& type);
    HRESULT TryTypesOf(IPin* offering, IPin* receiver);
    HRESULT BeginConnection(IPin* pin, const AM_MEDIA_TYPE& type);
    void EndConnection();

    CBaseFilter& filter_;
    CCritSec& lock_;
    const std::u16string name_;
    const PIN_DIRECTION direction_;
    TComPtr<IPin> connected_;
    CMediaType type_;
};

/// An input pin. The filter says what it does in `Receive`, and looks there at `IsFlushing`.
class CBaseInputPin : public CBasePin, public IMemInputPin {
public:
    CBaseInputPin(CBaseFilter* filter, CCritSec* lock, const WCHAR* name);

    /// May be asked without the lock.
    bool IsFlushing() const { return isFlushing_; }
    /// Null before a connection.
    IMemAllocator* GetCurrentAllocator() const { return allocator_.Get(); }

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    void BreakConnect() override;
    /// Lets the source have buffers, also when only this filter was stopped.
    HRESULT Active() override;
    /// Frees a source that waits for a buffer.
    HRESULT Inactive() override;

    HRESULT EndOfStream() override { return S_OK; }
    // These two take no lock, since `Receive` may hold it and wait until it is flushed.
    HRESULT BeginFlush() override;
    HRESULT EndFlush() override;
    HRESULT NewSegment(REFERENCE_TIME, REFERENCE_TIME, double) override { return S_OK; }

    HRESULT GetAllocator(IMemAllocator** allocator) override;
    HRESULT NotifyAllocator(IMemAllocator* allocator) override;

private:
    std::atomic<bool> isFlushing_ = false;
    TComPtr<IMemAllocator> allocator_;
};

/// An output pin: it agrees on an allocator, and passes samples and what the stream says to the
/// connected pin. Nothing here takes the lock while it delivers.
class CBaseOutputPin : public CBasePin {
public:
    CBaseOutputPin(CBaseFilter* filter, CCritSec* lock, const WCHAR* name);

    /// Sets the allocator's properties; `request` holds zeros, and afterwards what it will do.
    virtual HRESULT DecideBufferSize(IMemAllocator* allocator, ALLOCATOR_PROPERTIES* request) = 0;

    HRESULT CheckConnect(IPin* pin) override;
    HRESULT CompleteConnect(IPin* pin) override;
    void BreakConnect() override;
    HRESULT Active() override;
    /// Whoever waits for a delivery buffer fails at once.
    HRESULT Inactive() override;

    // All fail with VFW_E_NOT_CONNECTED without a connection.

    /// An empty sample, for which it may wait.
    HRESULT GetDeliveryBuffer(IMediaSample** sample);
    HRESULT Deliver(IMediaSample* sample);
    HRESULT DeliverEndOfStream();
    HRESULT DeliverBeginFlush();
    HRESULT DeliverEndFlush();
    HRESULT DeliverNewSegment(REFERENCE_TIME start, REFERENCE_TIME stop, double rate);

private:
    TComPtr<IMemInputPin> input_;
    TComPtr<IMemAllocator> allocator_;
};
