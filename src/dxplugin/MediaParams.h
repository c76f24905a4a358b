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

/// Who takes the values.
class IMediaParamsOwner {
public:
    virtual ~IMediaParamsOwner() = default;

    /// The host gave the parameter a value from 0 to 1.
    virtual void ParamChanged(int index, float value) = 0;
    /// Lets the audio side take changed values, unless it streams and does so itself.
    virtual void SyncWhenIdle() = 0;
};

/// The parameters as hosts see them: all from 0 to 1, set by hand, by the plug-in's own window, or
/// by curves over time.
///
/// Hosts may keep it longer than the filter, which detaches itself first. Any thread may call it;
/// nothing here takes the filter's lock.
class CMediaParams final : public CUnknown,
                           public IMediaParams,
                           public IMediaParamInfo,
                           public IMediaParamsSetUICallback,
                           public IMediaParamsUICallback {
public:
    /// Queries go to the filter.
    CMediaParams(IUnknown& filter, IMediaParamsOwner& owner, std::vector<MP_PARAMINFO> infos);

    /// Returns when no call reaches the filter and the owner any more.
    void Detach() { gate_.Close(); }

    CHostCallback& GetHostCallback() { return hostCallback_; }

    void SetSampleRate(int sampleRate) { sampleRate_ = sampleRate; }
    /// Makes the present values the neutral ones. Only before the host has the object.
    void TakeCurrentAsNeutral();
    /// For the owner, who has the value already.
    void ShowValue(int index, float value);

    // For the audio thread. Positions are in samples.

    /// Lists, in order, where curves change their shape in [begin, end).
    void CollectEnvelopeTimes(std::int64_t begin, std::int64_t end,
                              std::vector<std::int64_t>& positions) const;
    /// Gives every parameter the value that its curve has there.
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

    // What the user does in the plug-in's window comes in here and goes on to the host.

    HRESULT ParamsBeginCapture(DWORD* indices, DWORD count) override;
    HRESULT ParamsChanged(DWORD* indices, DWORD count, float* values) override;
    HRESULT ParamsEndCapture(DWORD* indices, DWORD count) override;

private:
    /// Answers a question about a parameter, unless the filter is gone.
    template <class F>
    HRESULT Answer(DWORD index, const void* target, F answer);
    /// The index may be DWORD_ALLPARAMS.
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
