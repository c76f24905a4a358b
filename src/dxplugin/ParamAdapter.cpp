#include "dxplugin/ParamAdapter.h"

#include "dxplugin/MediaParams.h"
#include "plugin/MIDICCSetting.h"

#include <cmath>

namespace OrvelExt::DXPlugin {

using namespace Orvel::Audio::Plugin;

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
    const double old = value_.exchange(value);
    NotifyHost();
    if (value != old) NotifyValueChanged();
}

void CDXParamAdapter::BeginCapture() {
    if (IsCaptured()) return;
    if (mediaParams_) {
        mediaParams_->ParamsBeginCapture(&index_, 1);
        NotifyHost();
    }
    Begin();
}

void CDXParamAdapter::EndCapture() {
    if (!IsCaptured()) return;
    if (mediaParams_) mediaParams_->ParamsEndCapture(&index_, 1);
    End();
}

void CDXParamAdapter::SetFromHost(float value) {
    if (value == ToHostValue(value_)) return;
    const double own = FromHostValue(value);
    if (value_.exchange(own) != own) NotifyValueChanged();
}

void CDXParamAdapter::SetFromDSP(double value) {
    const double old = value_.exchange(value);
    if (mediaParams_) mediaParams_->SetParam(index_, ToHostValue(value));
    if (value != old) NotifyValueChanged();
}

void CDXParamAdapter::NotifyHost() {
    float value = ToHostValue(value_);
    if (mediaParams_) mediaParams_->ParamsChanged(&index_, 1, &value);
}

}  // namespace OrvelExt::DXPlugin
