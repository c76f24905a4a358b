/*
 * Carries parameter values between the host, the plug-in and the automation curves, with one
 * `CParamEnvelope` per parameter holding its current value. Host calls such as `SetParam` pass
 * through `Answer`, which enters the call gate and checks the arguments before it runs the lambda
 * that does the work. A changed value goes from its envelope through `NotifyChange` to the owner,
 * and `SyncWhenIdle` then applies it if the host is not streaming. Changes made in the plug-in go
 * the other way, through `hostCallback_`, after the gate has been left.
 */
#include "dxplugin/MediaParams.h"

#include "platform/TaskMemory.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <string>

namespace OrvelExt::DXPlugin {

// `envelopes_` is sized from the member `infos_`, since the argument has been moved from by then.
// `infos_` must therefore stay declared before `envelopes_`.
CMediaParams::CMediaParams(IUnknown& filter, IMediaParamsOwner& owner,
                           std::vector<MP_PARAMINFO> infos)
    : filter_(filter),
      owner_(owner),
      infos_(std::move(infos)),
      envelopes_(std::make_unique<CParamEnvelope[]>(infos_.size())) {
    for (std::size_t i = 0; i < infos_.size(); ++i) envelopes_[i].SetInfo(infos_[i]);
}

// `GetParamInfo` copies from `infos_` without a lock, so this must not run once the host can call.
void CMediaParams::TakeCurrentAsNeutral() {
    for (std::size_t i = 0; i < infos_.size(); ++i) infos_[i].mpdNeutralValue = GetValue(i);
}

void CMediaParams::NotifyHost(DWORD index, float value) {
    const HRESULT result = Answer(index, &value, [&] {
        owner_.SyncWhenIdle();
        return S_OK;
    });
    if (FAILED(result)) return;
    // The pass taken by `Answer` has ended here. If the host releases the plug-in during this
    // call, `Detach` does not wait for the very call that it runs in.
    hostCallback_.Call<&IMediaParamsUICallback::ParamsChanged>(&index, 1, &value);
}

void CMediaParams::CollectEnvelopeTimes(std::int64_t begin, std::int64_t end,
                                        std::vector<std::int64_t>& positions) const {
    // Clearing keeps the vector's capacity, so a caller that reuses the vector seldom allocates on
    // the audio thread.
    positions.clear();
    for (std::size_t i = 0; i < infos_.size(); ++i) {
        envelopes_[i].CollectBoundaries(begin, end, sampleRate_, positions);
    }
    // All curves add to the same vector, so their positions may be interleaved. Sorting keeps
    // duplicates.
    std::ranges::sort(positions);
}

void CMediaParams::ApplyEnvelopesAt(std::int64_t position) {
    for (std::size_t i = 0; i < infos_.size(); ++i) {
        envelopes_[i].MoveTo(position, sampleRate_);
        NotifyChange(i);
    }
}

std::optional<CHostRamp> CMediaParams::GetRamp(int index, std::int64_t position,
                                               int samplesCount) const {
    return envelopes_[index].GetRamp(position, samplesCount, sampleRate_);
}

HRESULT CMediaParams::QueryInterface(const IID& id, void** object) {
    if (!object) return E_POINTER;
    *object = nullptr;
    // The pass lasts until `filter_` has answered, so `Detach` cannot return while the filter is
    // in use.
    const CCallGate::CPass pass(gate_);
    return pass ? filter_.QueryInterface(id, object) : E_NOINTERFACE;
}

HRESULT CMediaParams::GetParam(DWORD index, float* value) {
    return Answer(index, value, [&] {
        *value = GetValue(index);
        return S_OK;
    });
}

HRESULT CMediaParams::SetParam(DWORD index, float value) {
    return Answer(index, &value, [&] {
        // A NaN is unequal even to itself, so it would defeat the comparisons that detect a
        // changed value.
        if (std::isnan(value)) return E_INVALIDARG;
        envelopes_[index].SetValue(value);
        // The owner must receive the value before `SyncWhenIdle` applies changed values to the
        // filter.
        NotifyChange(index);
        owner_.SyncWhenIdle();
        return S_OK;
    });
}

HRESULT CMediaParams::AddEnvelope(DWORD index, DWORD count, MP_ENVELOPE_SEGMENT* segments) {
    return ChangeEnvelopes(index, [&](CParamEnvelope& envelope) {
        // Tested before the pointer, so adding nothing succeeds even if `segments` is null.
        if (count == 0) return S_OK;
        if (!segments) return E_POINTER;
        return envelope.AddSegments({segments, count}, sampleRate_) ? S_OK : E_INVALIDARG;
    });
}

HRESULT CMediaParams::FlushEnvelope(DWORD index, REFERENCE_TIME start, REFERENCE_TIME end) {
    return ChangeEnvelopes(index, [&](CParamEnvelope& envelope) {
        if (start > end) return E_INVALIDARG;
        envelope.FlushSegments(start, end, sampleRate_);
        return S_OK;
    });
}

HRESULT CMediaParams::SetTimeFormat(GUID format, DWORD) {
    return Answer(0, &format, [&] { return format == GUID_TIME_REFERENCE ? S_OK : E_INVALIDARG; });
}

HRESULT CMediaParams::GetParamCount(DWORD* count) {
    return Answer(0, count, [&] {
        *count = static_cast<DWORD>(infos_.size());
        return S_OK;
    });
}

HRESULT CMediaParams::GetParamInfo(DWORD index, MP_PARAMINFO* info) {
    return Answer(index, info, [&] {
        *info = infos_[index];
        return S_OK;
    });
}

HRESULT CMediaParams::GetParamText(DWORD index, WCHAR** text) {
    return Answer(index, text, [&] {
        // Builds two texts in a row, each with its own zero. Label "Gain" and unit "dB" give 4 + 1
        // + 2 + 1 = 8 characters, or 16 bytes. The caller frees them with `CoTaskMemFree`.
        std::u16string texts = infos_[index].szLabel;
        texts += u'\0';
        texts += infos_[index].szUnitText;
        texts += u'\0';
        *text = static_cast<WCHAR*>(CoTaskMemAlloc(texts.size() * sizeof(WCHAR)));
        if (!*text) return E_OUTOFMEMORY;
        std::ranges::copy(texts, *text);
        return S_OK;
    });
}

HRESULT CMediaParams::GetNumTimeFormats(DWORD* count) {
    return Answer(0, count, [&] {
        *count = 1;
        return S_OK;
    });
}

HRESULT CMediaParams::GetSupportedTimeFormat(DWORD index, GUID* format) {
    return Answer(0, format, [&] {
        if (index != 0) return E_INVALIDARG;
        *format = GUID_TIME_REFERENCE;
        return S_OK;
    });
}

HRESULT CMediaParams::GetCurrentTimeFormat(GUID* format, DWORD* timeData) {
    return Answer(0, format, [&] {
        *format = GUID_TIME_REFERENCE;
        if (timeData) *timeData = 0;
        return S_OK;
    });
}

HRESULT CMediaParams::SetUICallback(IMediaParamsUICallback* callback) {
    // The pointer to check is `this`, so a null `callback` is passed on rather than refused.
    return Answer(0, this, [&] {
        hostCallback_.Set(callback);
        return S_OK;
    });
}

HRESULT CMediaParams::ParamsBeginCapture(DWORD* indices, DWORD count) {
    // Marks the envelopes first, so that curves no longer move the parameters when the host hears
    // of the gesture.
    const HRESULT result = SetCaptured(indices, count, true);
    if (FAILED(result)) return result;
    return hostCallback_.Call<&IMediaParamsUICallback::ParamsBeginCapture>(indices, count);
}

HRESULT CMediaParams::ParamsChanged(DWORD* indices, DWORD count, float* values) {
    if (!indices || !values) return E_POINTER;
    for (DWORD i = 0; i < count; ++i) {
        // Each value is set in a gate pass of its own. If the third one fails, the first two stay
        // set and the host is not notified.
        const HRESULT result = SetParam(indices[i], values[i]);
        if (FAILED(result)) return result;
    }
    return hostCallback_.Call<&IMediaParamsUICallback::ParamsChanged>(indices, count, values);
}

HRESULT CMediaParams::ParamsEndCapture(DWORD* indices, DWORD count) {
    const HRESULT result = SetCaptured(indices, count, false);
    if (FAILED(result)) return result;
    return hostCallback_.Call<&IMediaParamsUICallback::ParamsEndCapture>(indices, count);
}

// The order of the checks matters: the index is known to be in range before `answer` uses it, and
// the pass is held until `answer` returns, so `Detach` waits for it. Calls that concern no single
// parameter pass 0 as `index`.
template <class F>
HRESULT CMediaParams::Answer(DWORD index, const void* target, F answer) {
    const CCallGate::CPass pass(gate_);
    if (!pass) return E_UNEXPECTED;
    if (index >= infos_.size()) return E_INVALIDARG;
    return target ? answer() : E_POINTER;
}

template <class F>
HRESULT CMediaParams::ChangeEnvelopes(DWORD index, F change) {
    const bool isForAll = index == DWORD_ALLPARAMS;
    // DWORD_ALLPARAMS would fail the range check, so 0 stands in for it. With three parameters, it
    // covers indices 0 to 2, while index 1 covers only itself.
    return Answer(isForAll ? 0 : index, this, [&] {
        const DWORD begin = isForAll ? 0 : index;
        const DWORD end = isForAll ? static_cast<DWORD>(infos_.size()) : index + 1;
        HRESULT result = S_OK;
        // Stops at the first failure. Envelopes changed before it keep their change.
        for (DWORD i = begin; SUCCEEDED(result) && i < end; ++i) result = change(envelopes_[i]);
        return result;
    });
}

HRESULT CMediaParams::SetCaptured(const DWORD* indices, DWORD count, bool isCaptured) {
    return Answer(0, indices, [&] {
        HRESULT result = S_OK;
        for (const DWORD index : std::span(indices, count)) {
            if (index < infos_.size()) {
                envelopes_[index].SetCaptured(isCaptured);
            } else {
                // A bad index does not stop the loop, so the valid ones are still updated. The
                // error then keeps the callers from forwarding the gesture to the host.
                result = E_FAIL;
            }
        }
        return result;
    });
}

void CMediaParams::NotifyChange(int index) {
    std::optional<float> sent;
    // For example, if 0.3 reaches the owner after another thread's 0.5, passing 0.3 as `sent`
    // makes `TakeChange` return 0.5 again.
    while (const std::optional<float> value = envelopes_[index].TakeChange(sent)) {
        owner_.ParamChanged(index, *value);
        // Another thread may have sent a newer value before this one. The loop then sends the newer
        // value again.
        sent = value;
    }
}

}  // namespace OrvelExt::DXPlugin
