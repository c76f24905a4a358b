#pragma once

#include "platform/CriticalSection.h"
#include "platform/media/Filter.h"

#include <atomic>
#include <string>

class CBaseFilter;

/// The base class of all pins. Manages connections, which can only change while the filter is
/// stopped. A pin has no reference count of its own, but uses that of its filter.
class CBasePin : public CUnknown, public IPin {
public:
    CBasePin(CBaseFilter* filter, CCritSec* lock, const WCHAR* name, PIN_DIRECTION direction);

    /// Returns S_OK if the pin accepts the type.
    virtual HRESULT CheckMediaType(const AM_MEDIA_TYPE& type) = 0;
    virtual HRESULT SetMediaType(const AM_MEDIA_TYPE& type);
    /// Returns one of the types that the pin prefers, best first, or VFW_S_NO_MORE_ITEMS after the
    /// last one.
    virtual HRESULT GetMediaType(int position, CMediaType& type);
    /// Checks whether the other pin is of the right kind, before types are compared.
    virtual HRESULT CheckConnect(IPin* pin);
    /// The last step of a connection, which may still fail.
    virtual HRESULT CompleteConnect(IPin* pin);
    /// Called when a connection ends or fails.
    virtual void BreakConnect() {}

    /// Called on connected pins when the filter starts and stops streaming.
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

/// An input pin. Derived classes implement `Receive`, which must check `IsFlushing`.
class CBaseInputPin : public CBasePin, public IMemInputPin {
public:
    CBaseInputPin(CBaseFilter* filter, CCritSec* lock, const WCHAR* name);

    /// Can be called without the lock.
    bool IsFlushing() const { return isFlushing_; }
    /// Returns null before a connection.
    IMemAllocator* GetCurrentAllocator() const { return allocator_.Get(); }

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    void BreakConnect() override;
    /// Commits the allocator, so that the source gets buffers again even if only this filter was
    /// stopped.
    HRESULT Active() override;
    /// Decommits the allocator, so that a source that is waiting for a buffer returns.
    HRESULT Inactive() override;

    HRESULT EndOfStream() override { return S_OK; }
    // These two functions take no lock, since `Receive` may hold it and wait for a flush.
    HRESULT BeginFlush() override;
    HRESULT EndFlush() override;
    HRESULT NewSegment(REFERENCE_TIME, REFERENCE_TIME, double) override { return S_OK; }

    HRESULT GetAllocator(IMemAllocator** allocator) override;
    HRESULT NotifyAllocator(IMemAllocator* allocator) override;

private:
    std::atomic<bool> isFlushing_ = false;
    TComPtr<IMemAllocator> allocator_;
};

/// An output pin. Agrees with the connected pin on an allocator, and passes media samples and
/// stream events to it. No function that delivers them takes the lock.
class CBaseOutputPin : public CBasePin {
public:
    CBaseOutputPin(CBaseFilter* filter, CCritSec* lock, const WCHAR* name);

    /// Chooses the properties of the buffers and sets them. `request` is zero at first; the
    /// function may change it.
    virtual HRESULT DecideBufferSize(IMemAllocator* allocator, ALLOCATOR_PROPERTIES* request) = 0;

    HRESULT CheckConnect(IPin* pin) override;
    HRESULT CompleteConnect(IPin* pin) override;
    void BreakConnect() override;
    HRESULT Active() override;
    /// Also makes waiting calls of `GetDeliveryBuffer` fail at once.
    HRESULT Inactive() override;

    // These functions return VFW_E_NOT_CONNECTED if the pin is not connected.

    /// Returns an unused media sample. May wait until one is free.
    HRESULT GetDeliveryBuffer(IMediaSample** sample);
    HRESULT Deliver(IMediaSample* sample);
    HRESULT DeliverEndOfStream();
    HRESULT DeliverBeginFlush();
    HRESULT DeliverEndFlush();
    HRESULT DeliverNewSegment(REFERENCE_TIME start, REFERENCE_TIME stop, double rate);

protected:
    /// Sets the properties of the buffers, and notifies the connected pin. If this fails, the
    /// buffers stay as they are.
    HRESULT NegotiateBuffers();

private:
    TComPtr<IMemInputPin> input_;
    TComPtr<IMemAllocator> allocator_;
};
