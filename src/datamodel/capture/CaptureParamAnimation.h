#pragma once

#include "datamodel/capture/CaptureParamTimeLink.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"

#include <optional>

namespace Orvel::DataModel::Objects {

/// A number that stands in front of another one, its target, and lets it glide to each value that
/// is written here. What others make of the target it takes over at once.
class CCaptureParamAnimation : public TDescribedValue<IConstCaptureParam, CParamInfo>,
                               public Core::CCapture,
                               public virtual TICaptureObjectWrapper<double, IConstParamInfo>,
                               public virtual Core::TIConnect<ICaptureParam>,
                               public virtual Core::IEnable,
                               public virtual IDisconnectAndPause,
                               public virtual Core::IRefreshTime {
public:
    explicit CCaptureParamAnimation(System::ITimerProvider* timers);
    ~CCaptureParamAnimation() override { CCaptureParamAnimation::Disconnect(); }

    /// The target outlives the connection.
    void Connect(ICaptureParam& target) override;
    /// Keeps value and descriptor.
    void Disconnect() override;

    double GetValue() const override { return value_; }
    void SetValue(double value) override;

    /// A disabled animation lets the target jump.
    void SetEnabled(bool enabled) override;
    bool IsEnabled() const override { return enabled_; }
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }

    /// In milliseconds.
    void SetDuration(int durationMs);
    void Pause(bool paused) override { link_.Pause(paused); }
    void SetRefreshTime(int periodMs) override { link_.SetRefreshTime(periodMs); }
    int GetRefreshTime() const override { return link_.GetRefreshTime(); }

private:
    void OnTargetChanged();
    void CopyInfo() { GetInfo().Assign(target_->GetInfo()); }

    double value_ = 0.0;
    bool enabled_ = true;
    int durationMs_ = 250;
    bool updating_ = false;
    Core::CEventProvider enableChanged_;
    System::CAliveMark alive_;  // a listener may destroy us
    ICaptureParam* target_ = nullptr;
    CCaptureParamTimeLink link_;
    std::optional<Core::TListener<CCaptureParamAnimation>> targetChanged_;
    std::optional<Core::TListener<CCaptureParamAnimation>> targetInfoChanged_;
};

}  // namespace Orvel::DataModel::Objects
