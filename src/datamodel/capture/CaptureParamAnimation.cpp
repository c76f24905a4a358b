/*
 * Holds a number that jumps to each new value and lets a link, whose source is this object, bring
 * the target there gradually. Changes that other code makes to the target come back through
 * `OnTargetChanged`. `updating_` and the link's stepping state keep the link's own writes from
 * being taken for such changes.
 */
#include "datamodel/capture/CaptureParamAnimation.h"

#include "core/Change.h"

#include <algorithm>

namespace Orvel::DataModel::Objects {

CCaptureParamAnimation::CCaptureParamAnimation(System::ITimerProvider* timers) : link_(timers) {
    link_.SetEnabled(true);
}

void CCaptureParamAnimation::Connect(ICaptureParam& target) {
    alive_.WhileAlive([&] { Disconnect(); },
                      [&] {
                          target_ = &target;
                          targetChanged_.emplace(target.GetValueChangedEventProvider(), this,
                                                 &CCaptureParamAnimation::OnTargetChanged);
                          targetInfoChanged_.emplace(target.GetInfo().GetInfoChangedEventProvider(),
                                                     this, &CCaptureParamAnimation::CopyInfo);
                          // The range has to be here before the later step copies the target's
                          // value, because `SetValue` limits to it.
                          CopyInfo();
                      },
                      [&] { link_.SetTarget(&target); }, [&] { SetValue(target.GetValue()); },
                      [&] { link_.SetSource(this); });  // last, or connecting would animate
}

void CCaptureParamAnimation::Disconnect() {
    targetChanged_.reset();
    targetInfoChanged_.reset();
    target_ = nullptr;
    link_.Disconnect();
}

void CCaptureParamAnimation::SetValue(double value) {
    if (!Core::Differs(value, value_)) return;
    // The minimum is applied last and wins if the range is reversed: with minimum 5 and maximum 3,
    // a value of 4 becomes 3, then 5.
    value_ = std::max(std::min(value, GetInfo().GetMax()), GetInfo().GetMin());
    updating_ = true;
    alive_.WhileAlive([&] { NotifyValueChanged(); }, [&] { updating_ = false; });
}

void CCaptureParamAnimation::OnTargetChanged() {
    if (!updating_ && !link_.IsStepping()) SetValue(target_->GetValue());
}

void CCaptureParamAnimation::SetEnabled(bool enabled) {
    if (!Core::Change(enabled_, enabled)) return;
    link_.SetDuration(enabled ? durationMs_ : 0);
    enableChanged_.Notify();
}

void CCaptureParamAnimation::SetDuration(int durationMs) {
    durationMs_ = durationMs;
    if (enabled_) link_.SetDuration(durationMs);
}

}  // namespace Orvel::DataModel::Objects
