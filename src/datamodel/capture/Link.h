#pragma once

#include "core/Change.h"
#include "core/Connect.h"
#include "core/Enable.h"
#include "core/system/AliveMark.h"
#include "datamodel/capture/ReactionLimiter.h"

namespace Orvel::DataModel {

/// What everything that keeps captured values in step has in common: it follows them while it is
/// enabled and not paused. A new one is disabled.
///
/// It has no lock: it lives on the thread of its values. It does not own them; who destroys one
/// disconnects the link first. Whoever hears of what it does may destroy it.
class CLink : public virtual Core::IEnable,
              public virtual IDisconnectAndPause,
              protected System::CAliveMark {
public:
    bool IsEnabled() const override { return enabled_; }
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }
    void SetEnabled(bool enabled) override {
        if (enabled == enabled_) return;
        WhileAlive([&] { StoreEnabled(enabled); }, [&] { enableChanged_.Notify(); });
    }
    /// Holds back values and new gestures. An enabled link starts anew when it is resumed.
    void Pause(bool paused) override {
        if (Core::Change(paused_, paused) && !paused && enabled_) Restart();
    }

protected:
    /// Brings the targets up to date; the link already counts as enabled.
    virtual void Start() = 0;
    /// Ends the gestures that the link began; it already counts as disabled.
    virtual void Stop() = 0;
    virtual void Restart() {
        WhileAlive([&] { SetEnabled(false); }, [&] { SetEnabled(true); });
    }

    /// For whatever writes the targets because a source has changed.
    CReactionLimiter& GetLimiter() { return limiter_; }
    bool IsActive() const { return enabled_ && !paused_; }
    /// Notifies nobody.
    void StoreEnabled(bool enabled) {
        enabled_ = enabled;
        enabled ? Start() : Stop();
    }

private:
    bool enabled_ = false;
    bool paused_ = false;
    CReactionLimiter limiter_;
    Core::CEventProvider enableChanged_;
};

}  // namespace Orvel::DataModel
