/*
 * Connects pins in pairs and passes samples and events from output to input. `Connect` offers one
 * media type after another; for each, this pin prepares its side, the receiver accepts through
 * `ReceiveConnection`, and this pin completes the connection. An output pin then settles on an
 * allocator and its buffers with the input pin. A failure at any step clears this pin's side
 * again, so that the next type can be tried. The filter's lock covers connecting and
 * disconnecting, which require a stopped filter.
 */
#include "platform/media/BasePins.h"

#include "platform/TaskMemory.h"
#include "platform/media/BaseFilter.h"
#include "platform/media/MemAllocator.h"

#include <algorithm>
#include <mutex>

namespace {

// Asks the pin for one type after another. The reference to the pin counts for its filter, so both
// outlive the enumeration.
class CEnumMediaTypes : public CUnknown, public IEnumMediaTypes {
public:
    explicit CEnumMediaTypes(CBasePin& pin) : pin_(pin), holder_(&pin) {}

    DECLARE_IUNKNOWN

    HRESULT Next(AM_MEDIA_TYPE* type) override {
        if (!type) return E_POINTER;
        CMediaType found;
        const HRESULT result = pin_.GetMediaType(position_, found);
        // This is a success code, so testing for failure alone would return an empty type. After a
        // failure, the position stays and the next call asks for the same type again.
        if (result == VFW_S_NO_MORE_ITEMS) return S_FALSE;
        if (FAILED(result)) return result;
        ++position_;
        *type = found.Detach();
        return S_OK;
    }

private:
    CBasePin& pin_;
    const TComPtr<IPin> holder_;
    int position_ = 0;
};

}  // namespace

CBasePin::CBasePin(CBaseFilter* filter, CCritSec* lock, const WCHAR* name, PIN_DIRECTION direction)
    : filter_(*filter), lock_(*lock), name_(name), direction_(direction) {}

HRESULT CBasePin::SetMediaType(const AM_MEDIA_TYPE& type) {
    type_ = CMediaType(type);
    return S_OK;
}

// Offers no types. Unless a derived class does, a connection needs a type from the caller or from
// the other pin.
HRESULT CBasePin::GetMediaType(int, CMediaType&) { return VFW_S_NO_MORE_ITEMS; }

HRESULT CBasePin::CheckConnect(IPin* pin) {
    PIN_DIRECTION other;
    const HRESULT result = pin->QueryDirection(&other);
    // `other` is compared only if the query succeeded, since it has no value otherwise.
    return FAILED(result) || other != direction_ ? result : VFW_E_INVALID_DIRECTION;
}

HRESULT CBasePin::CompleteConnect(IPin*) { return S_OK; }

HRESULT CBasePin::NonDelegatingQueryInterface(const IID& id, void** object) {
    if (id == IPin::kId) return GetInterface<IPin>(this, object);
    return CUnknown::NonDelegatingQueryInterface(id, object);
}

// A pin has no reference count of its own. A reference to it keeps the whole filter alive, so the
// filter must own its pins.
ULONG CBasePin::NonDelegatingAddRef() { return filter_.GetOwner()->AddRef(); }

ULONG CBasePin::NonDelegatingRelease() { return filter_.GetOwner()->Release(); }

// A given type is the only one tried. Otherwise, the types that the receiver offers come before
// this pin's own.
HRESULT CBasePin::Connect(IPin* receiver, const AM_MEDIA_TYPE* type) {
    if (!receiver) return E_POINTER;
    std::lock_guard lock(lock_);
    const HRESULT result = CheckUnconnected();
    if (FAILED(result)) return result;
    if (type) return TryType(receiver, *type);
    return SUCCEEDED(TryTypesOf(receiver, receiver)) ? S_OK : TryTypesOf(this, receiver);
}

// The receiver's half of `TryType`. On failure, it clears this side only; the connector sees the
// result and clears its own.
HRESULT CBasePin::ReceiveConnection(IPin* connector, const AM_MEDIA_TYPE* type) {
    if (!connector || !type) return E_POINTER;
    std::lock_guard lock(lock_);
    HRESULT result = CheckUnconnected();
    if (FAILED(result)) return result;
    result = BeginConnection(connector, *type);
    if (SUCCEEDED(result)) result = CompleteConnect(connector);
    if (FAILED(result)) EndConnection();
    return result;
}

// Ends this pin's side only, so the other pin must be disconnected by a call of its own.
HRESULT CBasePin::Disconnect() {
    std::lock_guard lock(lock_);
    if (filter_.GetState() != State_Stopped) return VFW_E_NOT_STOPPED;
    if (!IsConnected()) return S_FALSE;
    EndConnection();
    return S_OK;
}

// The copy adds a reference, which the caller must release. For an unconnected pin, the caller
// gets null together with the error.
HRESULT CBasePin::ConnectedTo(IPin** pin) {
    if (!pin) return E_POINTER;
    std::lock_guard lock(lock_);
    *pin = TComPtr(connected_).Detach();
    return *pin ? S_OK : VFW_E_NOT_CONNECTED;
}

HRESULT CBasePin::ConnectionMediaType(AM_MEDIA_TYPE* type) {
    if (!type) return E_POINTER;
    std::lock_guard lock(lock_);
    if (!IsConnected()) return VFW_E_NOT_CONNECTED;
    *type = CMediaType(type_).Detach();
    return S_OK;
}

HRESULT CBasePin::QueryDirection(PIN_DIRECTION* direction) {
    if (!direction) return E_POINTER;
    *direction = direction_;
    return S_OK;
}

HRESULT CBasePin::QueryId(WCHAR** id) {
    if (!id) return E_POINTER;
    // Includes the terminating null: a name of 2 characters takes 3. The caller frees the copy
    // with CoTaskMemFree.
    const std::size_t size = name_.size() + 1;
    *id = static_cast<WCHAR*>(CoTaskMemAlloc(size * sizeof(WCHAR)));
    if (!*id) return E_OUTOFMEMORY;
    std::copy_n(name_.c_str(), size, *id);
    return S_OK;
}

HRESULT CBasePin::QueryAccept(const AM_MEDIA_TYPE* type) {
    if (!type) return E_POINTER;
    // Every result other than S_OK, even an error, is reported as S_FALSE.
    return CheckMediaType(*type) == S_OK ? S_OK : S_FALSE;
}

HRESULT CBasePin::EnumMediaTypes(IEnumMediaTypes** types) {
    if (!types) return E_POINTER;
    *types = TComPtr<IEnumMediaTypes>(new CEnumMediaTypes(*this)).Detach();
    return S_OK;
}

HRESULT CBasePin::CheckUnconnected() const {
    if (IsConnected()) return VFW_E_ALREADY_CONNECTED;
    return filter_.GetState() == State_Stopped ? S_OK : VFW_E_NOT_STOPPED;
}

HRESULT CBasePin::TryType(IPin* receiver, const AM_MEDIA_TYPE& type) {
    HRESULT result = BeginConnection(receiver, type);
    if (SUCCEEDED(result)) result = receiver->ReceiveConnection(this, &type);
    if (SUCCEEDED(result)) {
        result = CompleteConnect(receiver);
        // The receiver has already completed its side by now and would stay connected to this pin
        // without this call.
        if (FAILED(result)) receiver->Disconnect();
    }
    // Also runs if `BeginConnection` failed halfway, so `BreakConnect` must cope with a connection
    // that was never completed.
    if (FAILED(result)) EndConnection();
    return result;
}

HRESULT CBasePin::TryTypesOf(IPin* offering, IPin* receiver) {
    TComPtr<IEnumMediaTypes> types;
    HRESULT result = offering->EnumMediaTypes(types.Receive());
    while (SUCCEEDED(result)) {
        // Created anew for each round, so that `Next` writes into an empty type and the previous
        // one is freed.
        CMediaType type;
        result = types->Next(&type);
        if (result != S_OK) break;
        if (SUCCEEDED(TryType(receiver, type))) return S_OK;
    }
    // Stands for every failure, including that of the enumeration itself. The errors of the single
    // attempts are lost.
    return VFW_E_NO_ACCEPTABLE_TYPES;
}

// On failure, the pin may be partly connected, as `connected_` is set before `SetMediaType` can
// fail. Callers must then call `EndConnection`.
HRESULT CBasePin::BeginConnection(IPin* pin, const AM_MEDIA_TYPE& type) {
    HRESULT result = CheckConnect(pin);
    if (FAILED(result)) return result;
    result = CheckMediaType(type);
    // S_FALSE is a success code but means refusal here, so it is turned into an error.
    if (result != S_OK) return FAILED(result) ? result : VFW_E_TYPE_NOT_ACCEPTED;
    connected_ = pin;
    return SetMediaType(type);
}

void CBasePin::EndConnection() {
    // Comes first, while the type and the other pin can still be read.
    BreakConnect();
    type_ = {};
    connected_.Reset();
}

CBaseInputPin::CBaseInputPin(CBaseFilter* filter, CCritSec* lock, const WCHAR* name)
    : CBasePin(filter, lock, name, PINDIR_INPUT) {}

HRESULT CBaseInputPin::NonDelegatingQueryInterface(const IID& id, void** object) {
    if (id == IMemInputPin::kId) return GetInterface<IMemInputPin>(this, object);
    return CBasePin::NonDelegatingQueryInterface(id, object);
}

void CBaseInputPin::BreakConnect() {
    isFlushing_ = false;  // the source can no longer end the flush
    allocator_.Reset();
}

// An input pin without an allocator has nothing to commit and succeeds, whereas an output pin
// reports that it is not connected.
HRESULT CBaseInputPin::Active() { return allocator_ ? allocator_->Commit() : S_OK; }

HRESULT CBaseInputPin::Inactive() {
    // A flush that was not ended before the stop must not carry over to the next start.
    isFlushing_ = false;
    return allocator_ ? allocator_->Decommit() : S_OK;
}

// Does not take the lock, so a flush can begin while another thread holds it.
HRESULT CBaseInputPin::BeginFlush() {
    isFlushing_ = true;
    return S_OK;
}

HRESULT CBaseInputPin::EndFlush() {
    isFlushing_ = false;
    return S_OK;
}

HRESULT CBaseInputPin::GetAllocator(IMemAllocator** allocator) {
    if (!allocator) return E_POINTER;
    std::lock_guard lock(GetLock());
    // Created at the first request and then kept, so repeated calls return the same allocator
    // until `NotifyAllocator` or `BreakConnect` changes it.
    if (!allocator_) allocator_ = new CMemAllocator;
    *allocator = TComPtr(allocator_).Detach();
    return S_OK;
}

// The output pin has the final say: its choice replaces an allocator that `GetAllocator` handed
// out before.
HRESULT CBaseInputPin::NotifyAllocator(IMemAllocator* allocator) {
    if (!allocator) return E_POINTER;
    std::lock_guard lock(GetLock());
    allocator_ = allocator;
    return S_OK;
}

CBaseOutputPin::CBaseOutputPin(CBaseFilter* filter, CCritSec* lock, const WCHAR* name)
    : CBasePin(filter, lock, name, PINDIR_OUTPUT) {}

// Besides the direction, the other pin must support IMemInputPin, through which samples are
// delivered. The interface is kept from here on, even if the type is refused later; `BreakConnect`
// releases it.
HRESULT CBaseOutputPin::CheckConnect(IPin* pin) {
    const HRESULT result = CBasePin::CheckConnect(pin);
    if (FAILED(result)) return result;
    input_ = TComPtr(pin).Query<IMemInputPin>();
    return input_ ? S_OK : E_NOINTERFACE;
}

HRESULT CBaseOutputPin::CompleteConnect(IPin*) {
    // The input pin's allocator is preferred. An own one is created only if the input pin has none
    // to give.
    if (FAILED(input_->GetAllocator(allocator_.Receive()))) allocator_ = new CMemAllocator;
    return NegotiateBuffers();
}

HRESULT CBaseOutputPin::NegotiateBuffers() {
    ALLOCATOR_PROPERTIES request{};
    const HRESULT result = DecideBufferSize(allocator_.Get(), &request);
    // The input pin hears of the allocator only after the buffer size has been decided
    // successfully.
    return FAILED(result) ? result : input_->NotifyAllocator(allocator_.Get());
}

// Afterwards, delivering and requesting buffers return VFW_E_NOT_CONNECTED.
void CBaseOutputPin::BreakConnect() {
    allocator_.Reset();
    input_.Reset();
}

HRESULT CBaseOutputPin::Active() { return allocator_ ? allocator_->Commit() : VFW_E_NOT_CONNECTED; }

HRESULT CBaseOutputPin::Inactive() {
    return allocator_ ? allocator_->Decommit() : VFW_E_NOT_CONNECTED;
}

// The buffers come from the allocator that was settled with the input pin, and that `Active` must
// have committed.
HRESULT CBaseOutputPin::GetDeliveryBuffer(IMediaSample** sample) {
    return allocator_ ? allocator_->GetBuffer(sample) : VFW_E_NOT_CONNECTED;
}

// Samples go through IMemInputPin, while the end of the stream, flushes and segments go through
// the IPin of the connected pin.
HRESULT CBaseOutputPin::Deliver(IMediaSample* sample) {
    return input_ ? input_->Receive(sample) : VFW_E_NOT_CONNECTED;
}

HRESULT CBaseOutputPin::DeliverEndOfStream() {
    return IsConnected() ? GetConnected()->EndOfStream() : VFW_E_NOT_CONNECTED;
}

// Must be followed by `DeliverEndFlush`: a `CBaseInputPin` otherwise stays in the flush until it
// is stopped or disconnected.
HRESULT CBaseOutputPin::DeliverBeginFlush() {
    return IsConnected() ? GetConnected()->BeginFlush() : VFW_E_NOT_CONNECTED;
}

HRESULT CBaseOutputPin::DeliverEndFlush() {
    return IsConnected() ? GetConnected()->EndFlush() : VFW_E_NOT_CONNECTED;
}

HRESULT CBaseOutputPin::DeliverNewSegment(REFERENCE_TIME start, REFERENCE_TIME stop, double rate) {
    return IsConnected() ? GetConnected()->NewSegment(start, stop, rate) : VFW_E_NOT_CONNECTED;
}
