#pragma once

#include "platform/CriticalSection.h"
#include "platform/media/Filter.h"
#include "platform/media/FilterSetup.h"

#include <atomic>

class CBasePin;

/// What all filters share: their state, which their connected pins follow, and their graph.
class CBaseFilter : public CUnknown, public IBaseFilter, public IAMovieSetup {
public:
    /// The lock guards the filter and its pins, and must outlive them.
    CBaseFilter(IUnknown* outer, CCritSec* lock, const CLSID& classId);

    virtual int GetPinCount() = 0;
    /// Null outside 0 to the count - 1.
    virtual CBasePin* GetPin(int index) = 0;
    /// Null for a filter that does not register itself.
    virtual const AMOVIESETUP_FILTER* GetSetupData() { return nullptr; }

    /// May be asked without the lock.
    FILTER_STATE GetState() const { return state_; }
    /// VFW_E_NOT_IN_GRAPH without a graph.
    HRESULT ReconnectPin(IPin* pin);

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    HRESULT GetClassID(CLSID* id) override;
    /// Stops all pins, and answers the first failure.
    HRESULT Stop() override;
    /// Prepares the pins of a stopped filter. When one fails it stays stopped.
    HRESULT Pause() override;
    /// A stopped filter is paused first.
    HRESULT Run(REFERENCE_TIME start) override;
    HRESULT GetState(DWORD timeoutMs, FILTER_STATE* state) override;
    HRESULT EnumPins(IEnumPins** pins) override;
    HRESULT JoinFilterGraph(IFilterGraph* graph) override;
    HRESULT QueryVendorInfo(WCHAR** vendor) override;

    HRESULT Register() override;
    HRESULT Unregister() override;

private:
    HRESULT StopPins(int count);

    CCritSec& lock_;
    const CLSID classId_;
    std::atomic<FILTER_STATE> state_ = State_Stopped;
    IFilterGraph* graph_ = nullptr;
};
