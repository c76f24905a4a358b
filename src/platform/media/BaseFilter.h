#pragma once

#include "platform/CriticalSection.h"
#include "platform/media/Filter.h"
#include "platform/media/FilterSetup.h"

#include <atomic>

class CBasePin;

/// The base class of all filters. Stores the filter's graph and state, and starts and stops the
/// connected pins with the filter.
class CBaseFilter : public CUnknown, public IBaseFilter, public IAMovieSetup {
public:
    /// The lock protects the filter and its pins, and must outlive them.
    CBaseFilter(IUnknown* outer, CCritSec* lock, const CLSID& classId);

    virtual int GetPinCount() = 0;
    /// Returns null if the index is out of range.
    virtual CBasePin* GetPin(int index) = 0;
    /// Returns null if the filter does not register itself.
    virtual const AMOVIESETUP_FILTER* GetSetupData() { return nullptr; }

    /// Can be called without the lock.
    FILTER_STATE GetState() const { return state_; }
    /// Returns VFW_E_NOT_IN_GRAPH if the filter is not in a graph.
    HRESULT ReconnectPin(IPin* pin);

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    HRESULT GetClassID(CLSID* id) override;
    /// Stops all pins. Returns the first failure, if any.
    HRESULT Stop() override;
    /// If the filter is stopped, activates its pins. If one of them fails, the filter stays
    /// stopped.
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
