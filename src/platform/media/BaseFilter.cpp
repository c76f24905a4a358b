/*
 * Moves a filter between stopped, paused and running, and keeps its connected pins active in the
 * latter two states. Changes of state happen under the filter's lock, while reading the state
 * needs no lock. Derived classes supply the pins and, if they want to be registered, the setup
 * data.
 */
#include "platform/media/BaseFilter.h"

#include "platform/media/BasePins.h"

#include <mutex>

namespace {

// Hands out the pins by index. `holder_` keeps the filter's owner alive, which may be an outer
// object, so that `filter_` stays valid.
class CEnumPins : public CUnknown, public IEnumPins {
public:
    explicit CEnumPins(CBaseFilter& filter) : filter_(filter), holder_(filter.GetOwner()) {}

    DECLARE_IUNKNOWN

    HRESULT Next(IPin** pin) override {
        if (!pin) return E_POINTER;
        *pin = nullptr;
        // The count is asked for on each call. With 2 pins, the third call returns S_FALSE and a
        // null pin.
        if (next_ == filter_.GetPinCount()) return S_FALSE;
        *pin = TComPtr<IPin>(filter_.GetPin(next_++)).Detach();
        return S_OK;
    }

private:
    CBaseFilter& filter_;
    const TComPtr<IUnknown> holder_;
    int next_ = 0;
};

}  // namespace

CBaseFilter::CBaseFilter(IUnknown* outer, CCritSec* lock, const CLSID& classId)
    : CUnknown(outer), lock_(*lock), classId_(classId) {}

HRESULT CBaseFilter::ReconnectPin(IPin* pin) {
    return graph_ ? graph_->Reconnect(pin) : VFW_E_NOT_IN_GRAPH;
}

HRESULT CBaseFilter::NonDelegatingQueryInterface(const IID& id, void** object) {
    if (id == IBaseFilter::kId) return GetInterface<IBaseFilter>(this, object);
    if (id == IMediaFilter::kId) return GetInterface<IMediaFilter>(this, object);
    if (id == IPersist::kId) return GetInterface<IPersist>(static_cast<IBaseFilter*>(this), object);
    if (id == IAMovieSetup::kId) return GetInterface<IAMovieSetup>(this, object);
    return CUnknown::NonDelegatingQueryInterface(id, object);
}

HRESULT CBaseFilter::GetClassID(CLSID* id) {
    if (!id) return E_POINTER;
    *id = classId_;
    return S_OK;
}

// The filter counts as stopped even if a pin fails to stop. A filter that is already stopped does
// not call its pins.
HRESULT CBaseFilter::Stop() {
    std::lock_guard lock(lock_);
    const HRESULT result = state_ == State_Stopped ? S_OK : StopPins(GetPinCount());
    state_ = State_Stopped;
    return result;
}

// A running filter has active pins already, so only its state changes.
HRESULT CBaseFilter::Pause() {
    std::lock_guard lock(lock_);
    if (state_ == State_Stopped) {
        for (int i = 0; i < GetPinCount(); ++i) {
            CBasePin& pin = *GetPin(i);
            // `GetState` still returns State_Stopped while the pins are being activated.
            const HRESULT result = pin.IsConnected() ? pin.Active() : S_OK;
            if (FAILED(result)) {
                // Undoes the pins before this one: if pin 2 fails, pins 0 and 1 are stopped. The
                // failed pin must clean up after itself.
                StopPins(i);
                return result;
            }
        }
    }
    state_ = State_Paused;
    return S_OK;
}

HRESULT CBaseFilter::Run(REFERENCE_TIME) {
    std::lock_guard lock(lock_);
    // `Pause` takes the lock again, so the lock must allow the same thread to enter twice.
    const HRESULT result = state_ == State_Stopped ? Pause() : S_OK;
    if (SUCCEEDED(result)) state_ = State_Running;
    return result;
}

// The timeout is unused: `Pause`, `Run` and `Stop` set the new state before they return, so there
// is no transition to wait for.
HRESULT CBaseFilter::GetState(DWORD, FILTER_STATE* state) {
    if (!state) return E_POINTER;
    *state = state_;
    return S_OK;
}

HRESULT CBaseFilter::EnumPins(IEnumPins** pins) {
    if (!pins) return E_POINTER;
    *pins = TComPtr<IEnumPins>(new CEnumPins(*this)).Detach();
    return S_OK;
}

// Null takes the filter out of its graph. The pointer holds no reference, so the graph must do
// this before it is destroyed.
HRESULT CBaseFilter::JoinFilterGraph(IFilterGraph* graph) {
    std::lock_guard lock(lock_);
    graph_ = graph;
    return S_OK;
}

HRESULT CBaseFilter::QueryVendorInfo(WCHAR**) { return E_NOTIMPL; }

// S_FALSE is a success code: a filter without setup data is no error.
HRESULT CBaseFilter::Register() {
    const AMOVIESETUP_FILTER* const setup = GetSetupData();
    return setup ? RegisterFilter(*setup) : S_FALSE;
}

HRESULT CBaseFilter::Unregister() {
    const AMOVIESETUP_FILTER* const setup = GetSetupData();
    return setup ? UnregisterFilter(*setup) : S_FALSE;
}

// Stops the first `count` pins. A failure does not end the loop, so the remaining pins are stopped
// as well; later failures do not replace the first.
HRESULT CBaseFilter::StopPins(int count) {
    HRESULT result = S_OK;
    for (int i = 0; i < count; ++i) {
        CBasePin& pin = *GetPin(i);
        const HRESULT stopped = pin.IsConnected() ? pin.Inactive() : S_OK;
        if (SUCCEEDED(result)) result = stopped;
    }
    return result;
}
