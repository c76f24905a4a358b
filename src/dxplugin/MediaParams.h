#pragma once

#include "dxplugin/CallGate.h"
#include "dxplugin/HostCallback.h"
#include "dxplugin/ModuleObject.h"
#include "dxplugin/ParamEnvelope.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <vector>

namespace OrvelExt::DXPlugin {

/// Receives the new values of parameters.
class IMediaParamsOwner {
public:
    virtual ~IMediaParamsOwner() = default;

    /// Called when a parameter has a new value, in [0, 1].
    virtual void ParamChanged(int index, float value) = 0;
    /// Applies changed values to the DSP filter. Does nothing while the host streams: the next
    /// block then applies them.
    virtual void SyncWhenIdle() = 0;
};

/// The parameters as hosts see them, with values in [0, 1]. They can be changed by the host, by the
/// plug-in, and by automation curves.
///
/// Hosts may keep this object longer than the plug-in, which calls `Detach` when it is destroyed.
/// Any thread may call this object. It never takes the plug-in's lock.
class CMediaParams final : public CUnknown,
                           public IMediaParams,
                           public IMediaParamInfo,
                           public IMediaParamsSetUICallback,
                           public IMediaParamsUICallback {
public:
    /// `QueryInterface` is forwarded to `filter`.
    CMediaParams(IUnknown& filter, IMediaParamsOwner& owner, std::vector<MP_PARAMINFO> infos);

    /// Waits for running calls. Later calls no longer reach `filter` and `owner`.
    void Detach() { gate_.Close(); }

    CHostCallback& GetHostCallback() { return hostCallback_; }

    void SetSampleRate(int sampleRate) { sampleRate_ = sampleRate; }
    /// Makes the current values the neutral ones. Call this before the host gets this object.
    void TakeCurrentAsNeutral();
    /// Sets the value without notifying the owner. For changes that come from the owner.
    void ShowValue(int index, float value) { envelopes_[index].ShowValue(value); }
    /// Applies changed values to the DSP filter, then notifies the host of a value that the plug-in
    /// has set. Does not set the parameter, unlike `ParamsChanged`: the host may have set a newer
    /// value meanwhile.
    void NotifyHost(DWORD index, float value);

    // For the audio thread. Positions and lengths are in frames.

    /// Fills `positions` with the sorted positions in [begin, end) where a segment of a curve
    /// starts or ends.
    void CollectEnvelopeTimes(std::int64_t begin, std::int64_t end,
                              std::vector<std::int64_t>& positions) const;
    /// Sets each parameter that has a curve to the curve's value at `position`, unless the user is
    /// holding its control.
    void ApplyEnvelopesAt(std::int64_t position);
    std::optional<CHostRamp> GetRamp(int index, std::int64_t position, int samplesCount) const;
    float GetValue(int index) const { return envelopes_[index].GetValue(); }

    HRESULT QueryInterface(const IID& id, void** object) override;
    ULONG AddRef() override { return NonDelegatingAddRef(); }
    ULONG Release() override { return NonDelegatingRelease(); }

    HRESULT GetParam(DWORD index, float* value) override;
    HRESULT SetParam(DWORD index, float value) override;
    HRESULT AddEnvelope(DWORD index, DWORD count, MP_ENVELOPE_SEGMENT* segments) override;
    HRESULT FlushEnvelope(DWORD index, REFERENCE_TIME start, REFERENCE_TIME end) override;
    HRESULT SetTimeFormat(GUID format, DWORD timeData) override;

    HRESULT GetParamCount(DWORD* count) override;
    HRESULT GetParamInfo(DWORD index, MP_PARAMINFO* info) override;
    HRESULT GetParamText(DWORD index, WCHAR** text) override;
    HRESULT GetNumTimeFormats(DWORD* count) override;
    HRESULT GetSupportedTimeFormat(DWORD index, GUID* format) override;
    HRESULT GetCurrentTimeFormat(GUID* format, DWORD* timeData) override;

    HRESULT SetUICallback(IMediaParamsUICallback* callback) override;

    // Gestures and changes made in the plug-in. These functions forward them to the host.

    HRESULT ParamsBeginCapture(DWORD* indices, DWORD count) override;
    HRESULT ParamsChanged(DWORD* indices, DWORD count, float* values) override;
    HRESULT ParamsEndCapture(DWORD* indices, DWORD count) override;

private:
    /// Returns the result of `answer`, or an error if `Detach` was called, `index` is out of range
    /// or `target` is null.
    template <class F>
    HRESULT Answer(DWORD index, const void* target, F answer);
    /// `index` may be DWORD_ALLPARAMS.
    template <class F>
    HRESULT ChangeEnvelopes(DWORD index, F change);
    HRESULT SetCaptured(const DWORD* indices, DWORD count, bool isCaptured);
    void NotifyChange(int index);

    const CModuleObject module_;
    IUnknown& filter_;
    IMediaParamsOwner& owner_;
    CCallGate gate_;
    std::atomic<int> sampleRate_ = 44100;
    std::vector<MP_PARAMINFO> infos_;
    const std::unique_ptr<CParamEnvelope[]> envelopes_;
    CHostCallback hostCallback_;
};

}  // namespace OrvelExt::DXPlugin
