#include "dxplugin/ParamAdapter.h"

#include "core/Change.h"
#include "dxplugin/HostThread.h"
#include "dxplugin/MediaParams.h"
#include "plugin/MIDICCSetting.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace OrvelExt::DXPlugin {

using namespace Orvel::Audio::Plugin;

CDXParamAdapter::CDXParamAdapter() {
    std::ranges::fill(sentValues_, std::numeric_limits<float>::quiet_NaN());
}

void CDXParamAdapter::Init(int index, const DataModel::Objects::IConstParamInfo& info,
                           IMIDICCSetting& setting) {
    index_ = index;
    GetInfo().Assign(info);
    setting_ = &setting;
    value_ = info.GetDefault();
}

void CDXParamAdapter::Attach(CMediaParams* mediaParams, CHostThread* hostThread) {
    mediaParams_ = mediaParams;
    hostThread_ = hostThread;
    settingChanged_.emplace(setting_->GetChangedEventProvider(), this,
                            &CDXParamAdapter::OnSettingChanged);
}

void CDXParamAdapter::OnSettingChanged() {
    const double value = value_;
    if (FromHostValue(mediaParams_->GetValue(index_)) != value) ShowValue(value);
}

void CDXParamAdapter::ShowValue(double value) {
    if (!mediaParams_) return;
    const float hostValue = ToHostValue(value);
    std::lock_guard lock(lock_);
    if (value_ == value) mediaParams_->ShowValue(index_, hostValue);
}

float CDXParamAdapter::ToHostValue(double value) const {
    return static_cast<float>(MapValueToCurvePosition(*setting_, GetInfo(), value));
}

double CDXParamAdapter::FromHostValue(float value) const {
    return Limit(MapCurvePositionToValue(*setting_, GetInfo(), value));
}

double CDXParamAdapter::Limit(double value) const {
    return std::min(std::max(GetInfo().GetMin(), value), GetInfo().GetMax());
}

void CDXParamAdapter::SetValue(double value) {
    if (std::isnan(value)) return;
    value = Limit(value);
    const float hostValue = ToHostValue(value);
    // Set all together: otherwise, a value that the host sends back could undo the new one.
    std::unique_lock lock(lock_);
    const double old = value_.exchange(value);
    hasNewValue_ = true;
    if (mediaParams_) mediaParams_->ShowValue(index_, hostValue);
    lock.unlock();
    alive_.WhileAlive([&] { NotifyHost(true); },
                      [&] {
                          if (value != old) NotifyValueChanged();
                      });
}

void CDXParamAdapter::BeginCapture() {
    if (IsCaptured()) return;
    Begin();
    // If the parameter has rounded the host's value, let the host read the rounded one from now on.
    // This also overrides the host's curve.
    ShowValue(value_);
    NotifyHost(true);
}

void CDXParamAdapter::EndCapture() {
    End();
    NotifyHost(false);
}

void CDXParamAdapter::SetFromHost(float value) {
    if (value == ToHostValue(value_)) return;
    const double own = FromHostValue(value);
    std::unique_lock lock(lock_);
    // Ignore the value if the host can already read a newer one, which `CMediaParams` sends next.
    if (mediaParams_->GetValue(index_) != value) return;
    // The host may send back values that it was notified of. Ignore these if there is a newer
    // value.
    if (hasNewValue_ && WasSent(value)) {
        lock.unlock();
        ShowValue(value_);
        return;
    }
    const double old = value_.exchange(own);
    lock.unlock();
    if (old != own) NotifyValueChanged();
}

bool CDXParamAdapter::WasSent(float value) const {
    return std::ranges::any_of(sentValues_, [value](float sent) { return sent == value; });
}

void CDXParamAdapter::SetFromDSP(double value) {
    const double old = value_.exchange(value);
    if (!std::isnan(value)) ShowValue(value);
    if (value != old) NotifyValueChanged();
}

void CDXParamAdapter::NotifyHost(bool hasValue) {
    if (!mediaParams_) return;
    if (hasValue) hasNewValue_ = true;
    if (hostThread_->IsNeeded()) {
        if (hasModelChanges_.exchange(true) ||
            hostThread_->InvokeAsync(MakeCommand(this, &CDXParamAdapter::SendModelChanges))) {
            return;
        }
        hasModelChanges_ = false;
    }
    // If another thread is already notifying the host, it sends this change, too.
    if (changesCount_++ == 0) SendChanges();
}

void CDXParamAdapter::StopNotifying() {
    settingChanged_.reset();
    changesCount_ = 0;
    changesCount_.notify_all();
}

void CDXParamAdapter::SendModelChanges() {
    mediaParams_->GetHostCallback().WaitForDelays();
    hasModelChanges_ = false;
    for (int count = 0; !changesCount_.compare_exchange_strong(count, 1); count = 0) {
        changesCount_.wait(count);
    }
    SendChanges();
}

void CDXParamAdapter::SendChanges() {
    // Keeps the callee alive: the host may release the plug-in, which also destroys this adapter.
    const TComPtr host = mediaParams_;
    DWORD index = index_;
    bool isMore;
    do {
        isMore = false;
        const int handledCount = changesCount_;
        const bool isValueNew = hasNewValue_;
        const bool isHeld = IsCaptured();
        alive_.WhileAlive(
            [&] {
                if ((isHeld || isValueNew) && Orvel::Core::Change(isHeldForHost_, true)) {
                    host->ParamsBeginCapture(&index, 1);
                }
            },
            [&] {
                if (!isValueNew) return;
                hasNewValue_ = false;
                const float value = ToHostValue(value_);
                // Without a callback, the host does not get this value, so it cannot send it back.
                if (host->GetHostCallback().IsSet()) {
                    sentValues_[sentCount_++ % sentValues_.size()] = value;
                }
                host->NotifyHost(index, value);
            },
            [&] {
                if (!isHeld && Orvel::Core::Change(isHeldForHost_, false)) {
                    host->ParamsEndCapture(&index, 1);
                }
            },
            [&] {
                isMore = (changesCount_ -= handledCount) != 0;
                if (!isMore) changesCount_.notify_one();
            });
    } while (isMore);
}

}  // namespace OrvelExt::DXPlugin
