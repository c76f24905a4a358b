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
    std::ranges::fill(toldValues_, std::numeric_limits<float>::quiet_NaN());
}

void CDXParamAdapter::Init(int index, const DataModel::Objects::IConstParamInfo& info,
                           const IMIDICCSetting& setting) {
    index_ = index;
    GetInfo().Assign(info);
    setting_ = &setting;
    value_ = info.GetDefault();
}

float CDXParamAdapter::ToHostValue(double value) const {
    return static_cast<float>(MapValueToCurvePosition(*setting_, GetInfo(), value));
}

double CDXParamAdapter::FromHostValue(float value) const {
    return MapCurvePositionToValue(*setting_, GetInfo(), value);
}

void CDXParamAdapter::SetValue(double value) {
    if (std::isnan(value)) return;
    hasNewValue_ = true;  // before the value, which the host could undo else
    const double old = value_.exchange(value);
    alive_.WhileAlive([&] { NotifyHost(true); },
                      [&] {
                          if (value != old) NotifyValueChanged();
                      });
}

void CDXParamAdapter::BeginCapture() {
    if (IsCaptured()) return;
    Begin();
    NotifyHost(true);
}

void CDXParamAdapter::EndCapture() {
    End();
    NotifyHost(false);
}

void CDXParamAdapter::SetFromHost(float value) {
    if (value == ToHostValue(value_)) return;
    // What the host was told comes back here, perhaps when there is a newer value already.
    const auto isValue = [value](float told) { return told == value; };
    if (hasNewValue_ && std::ranges::any_of(toldValues_, isValue)) return;
    const double own = FromHostValue(value);
    if (value_.exchange(own) != own) NotifyValueChanged();
}

void CDXParamAdapter::SetFromDSP(double value) {
    const double old = value_.exchange(value);
    if (mediaParams_) mediaParams_->SetParam(index_, ToHostValue(value));
    if (value != old) NotifyValueChanged();
}

void CDXParamAdapter::NotifyHost(bool hasValue) {
    if (!mediaParams_) return;
    if (hasValue) hasNewValue_ = true;
    if (hostThread_->IsNeeded()) {
        if (hasValue) {
            // The host may ask for the value before it hears of it. If it has heard of a newer one
            // meanwhile, it does so again.
            mediaParams_->ShowValue(index_, ToHostValue(value_));
            hasNewValue_ = true;
        }
        if (hasModelChanges_.exchange(true) ||
            hostThread_->InvokeAsync(MakeCommand(this, &CDXParamAdapter::SendModelChanges))) {
            return;
        }
        hasModelChanges_ = false;
    }
    // Whoever comes meanwhile leaves it to the first one, who goes on until there is no more news.
    if (changesCount_++ == 0) SendChanges();
}

void CDXParamAdapter::StopNotifying() {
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
    // The host may let go of the filter, and with it of this adapter.
    const TComPtr host = mediaParams_;
    DWORD index = index_;
    bool isMore;
    do {
        isMore = false;
        const int heardCount = changesCount_;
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
                float value = ToHostValue(value_);
                toldValues_[toldCount_++ % toldValues_.size()] = value;
                host->ParamsChanged(&index, 1, &value);
            },
            [&] {
                if (!isHeld && Orvel::Core::Change(isHeldForHost_, false)) {
                    host->ParamsEndCapture(&index, 1);
                }
            },
            [&] {
                isMore = (changesCount_ -= heardCount) != 0;
                if (!isMore) changesCount_.notify_one();
            });
    } while (isMore);
}

}  // namespace OrvelExt::DXPlugin
