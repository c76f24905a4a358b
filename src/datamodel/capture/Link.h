#pragma once

#include "core/Change.h"
#include "core/Connect.h"
#include "core/Enable.h"
#include "core/system/AliveMark.h"
#include "datamodel/capture/ForwardedCapture.h"
#include "datamodel/capture/ReactionLimiter.h"

namespace Orvel::DataModel {

/// Base class of all links, which keep values in step while they are enabled and not paused. A new
/// link is disabled.
///
/// A link has no lock: use it only on the thread of its values. It does not own these values:
/// disconnect the link before you destroy one of them. Listeners may destroy the link.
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
    /// A paused link ignores changes of its sources, and most links also ignore new gestures.
    /// Resuming an enabled link updates the targets. Gestures that the link has forwarded go on.
    void Pause(bool paused) override {
        if (Core::Change(paused_, paused) && !paused && enabled_) Restart();
    }

protected:
    /// Updates the targets. `IsEnabled` already returns true.
    virtual void Start() = 0;
    /// Ends the gestures that the link began. `IsEnabled` already returns false.
    virtual void Stop() = 0;
    /// Called after a pause.
    virtual void Restart() {
        CForwardedCapture::Resume([this] { Start(); });
    }

    /// A write to a target must run through this limiter if a change of a source causes it.
    CReactionLimiter& GetLimiter() { return limiter_; }
    bool IsActive() const { return enabled_ && !paused_; }
    bool IsPaused() const { return paused_; }
    /// Starts or stops the link without an event.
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
