/*
 * Carries changes and gestures between two numbers in both directions. A change event goes through
 * `Update` and `Follow` to `Write`, which converts the value with `Map` and sets the other side.
 * `updating_` stops the resulting events from travelling back, and `captureForwarded` does this
 * for gestures. Listeners may destroy the connection or remove a side, so sequences of notifying
 * calls run as steps of `WhileAlive`, and steps that need both sides check `IsComplete` again.
 */
#include "datamodel/capture/CaptureParamConnection.h"

#include "math/ResponseCurves.h"

#include <utility>

namespace Orvel::DataModel::Objects {

CCaptureParamConnection::CCaptureParamConnection()
    : response_(Math::FunctionsLibrary::GetIdentityFunction()), inverse_(response_) {}

void CCaptureParamConnection::Disconnect() {
    WhileAlive([&] { SetFirst(nullptr); }, [&] { SetSecond(nullptr); });
}

void CCaptureParamConnection::SetParam(CSide& side, ICaptureParam* param) {
    // `StoreEnabled` fires no event: a link that follows this event might enable the connection
    // again.
    const bool enabled = IsEnabled();
    WhileAlive(
        [&] {
            // The old `param` must still be in place here, because `Stop` ends a forwarded gesture
            // through it.
            if (enabled) StoreEnabled(false);
        },
        [&] {
            side.param = param;
            if (enabled) StoreEnabled(true);
        });
}

void CCaptureParamConnection::SetResponseCurve(int index) {
    Math::GetCurveFunctionPair(index, &response_, &inverse_);
    OnMappingChanged();
}

void CCaptureParamConnection::SetDiffMode(bool diffMode) {
    // Leaving diff mode sets the second number from the first again, since the two may have
    // drifted apart; entering it changes neither.
    if (Core::Change(diffMode_, diffMode) && !diffMode) OnMappingChanged();
}

void CCaptureParamConnection::Start() {
    if (!IsComplete()) return;
    for (CSide* side : {&first_, &second_}) {
        side->listener.emplace(*side->param, side, &CSide::OnValueChanged, &CSide::OnBeginCapture,
                               &CSide::OnEndCapture);
        side->steps.Restart();
    }
    WhileAlive(
        [&] {
            if (first_.param->IsCaptured()) {
                BeginOther(first_);
            } else if (second_.param->IsCaptured()) {
                BeginOther(second_);
            }
        },
        [&] {
            if (!IsComplete()) return;
            // Both numbers are recorded before the first update, so in diff mode its difference is
            // 0 and the second number is not pulled to the first.
            StoreLastValues();
            Update(first_);
        });
}

void CCaptureParamConnection::Stop() {
    // The listeners go first, so that the gestures ended below are not reported back to the
    // connection.
    first_.listener.reset();
    second_.listener.reset();
    WhileAlive([&] { EndForwardedCapture(first_); }, [&] { EndForwardedCapture(second_); });
}

void CCaptureParamConnection::BeginOther(const CSide& side) {
    CSide& other = GetOther(side);
    // If the connection itself began the gesture on `side`, this gesture comes from the other side,
    // where it may be ending right now. So it must not be forwarded back.
    if (side.captureForwarded || other.param->IsCaptured()) return;
    // Set before the call, because the event of `BeginCapture` comes back to `BeginOther`, which
    // then returns early.
    other.captureForwarded = true;
    other.param->BeginCapture();
}

void CCaptureParamConnection::EndOther(CSide& side) {
    side.captureForwarded = false;  // the next gesture does not come from the other side
    EndForwardedCapture(GetOther(side));
}

void CCaptureParamConnection::EndForwardedCapture(CSide& side) {
    if (std::exchange(side.captureForwarded, false)) side.param->EndCapture();
}

void CCaptureParamConnection::Update(const CSide& side) {
    if (!updating_) GetLimiter().Run([&] { Follow(side); });
}

void CCaptureParamConnection::Follow(const CSide& side) {
    if (!IsActive() || !IsComplete()) return;
    updating_ = true;
    WhileAlive(
        [&] {
            // Other code may have ended the gesture on the other side: begin it again.
            if (!side.param->IsCaptured()) return;
            CForwardedCapture::Resume([&] { BeginOther(side); });
        },
        [&] {
            if (IsComplete()) Write(side, GetOther(side));
        },
        [&] {
            updating_ = false;
            if (IsComplete()) StoreLastValues();
        });
}

void CCaptureParamConnection::Write(const CSide& from, CSide& to) {
    const double value = from.param->GetValue();
    if (diffMode_) {
        // If the old value maps to 40 and the new one to 55, the other number is moved by 15 from
        // where it stands.
        to.steps.Move(*to.param, Map(from, value) - Map(from, from.lastValue));
        return;
    }
    const double sent = Map(from, value);
    double returned = value;
    WhileAlive([&] { to.param->SetValue(sent); },
               [&] {
                   if (!IsComplete() || !constraint_) return;
                   const double taken = to.param->GetValue();
                   if (taken == sent) return;
                   // For example, with a factor of 10 between the sides, 8 sends 80. If the other
                   // side stops at 54, this side gets 5.4; if it keeps only 5, the last step sends
                   // 50.
                   returned = Map(to, taken);
                   from.param->SetValue(returned);
               },
               [&] {
                   // The first side may have limited the value further.
                   if (!IsComplete() || returned == value) return;
                   const double taken = from.param->GetValue();
                   if (taken != returned) to.param->SetValue(Map(from, taken));
               });
}

void CCaptureParamConnection::StoreLastValues() {
    first_.lastValue = first_.param->GetValue();
    second_.lastValue = second_.param->GetValue();
}

double CCaptureParamConnection::Map(const CSide& from, double value) const {
    const IConstParamInfo& first = first_.param->GetInfo();
    const IConstParamInfo& second = second_.param->GetInfo();
    if (&from == &first_) {
        return ToParam(Mirror(response_->GetValue(FromParam(value, first)), second), second);
    }
    // The way back undoes the steps in reverse order; mirroring belongs to the second side in both
    // directions.
    return ToParam(inverse_->GetValue(Mirror(FromParam(value, second), second)), first);
}

}  // namespace Orvel::DataModel::Objects
