#pragma once

#include "datamodel/capture/CaptureListener.h"
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/capture/ForwardedCapture.h"
#include "datamodel/capture/Link.h"

#include <optional>

namespace Orvel::DataModel {

/// Updates a target when a source changes, and forwards the source's gestures, so that a host
/// records them. TSource and TTarget are interfaces such as `IConstCaptureParam` and
/// `ICaptureParam`.
///
/// The link ends each gesture that it began on a target, even if it is disabled or reconnected
/// meanwhile.
template <class TSource, class TTarget>
class TBaseCaptureObjectLink : public CLink {
public:
    ~TBaseCaptureObjectLink() override {
        Pause(true);  // the derived class with `TransferValue` is already destroyed
        Disconnect();
    }

    TBaseCaptureObjectLink(const TBaseCaptureObjectLink&) = delete;
    TBaseCaptureObjectLink& operator=(const TBaseCaptureObjectLink&) = delete;

    /// Null disconnects.
    void SetSource(TSource* source) {
        const bool enabled = IsEnabled();
        WhileAlive([&] { SetEnabled(false); }, [&] { Listen(source); }, [&] { OnSourceChanged(); },
                   [&] { SetEnabled(enabled); });
    }
    /// Null disconnects.
    void SetTarget(TTarget* target) {
        target_ = target;
        OnTargetChanged();
        // A listener may set another target during `End`.
        WhileAlive([&] { targetCapture_.End(); }, [&] { FollowCapture(); },
                   [&] {
                       if (target_ && !transferOnModifyOnly_) OnSourceValueChanged();
                   });
    }
    void Disconnect() override {
        WhileAlive([&] { SetTarget(nullptr); }, [&] { SetSource(nullptr); });
    }
    /// If true, the target is written only when the source changes, not when the link is enabled or
    /// reconnected, or when a setting changes.
    void SetTransferOnModifyOnly(bool modifyOnly) { transferOnModifyOnly_ = modifyOnly; }

protected:
    explicit TBaseCaptureObjectLink(TSource* source = nullptr) { SetSource(source); }

    /// Writes the target from the source. Either may be null.
    virtual void TransferValue() = 0;
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    virtual void OnSourceChanged() {}
    virtual void OnTargetChanged() {}
    virtual void OnBeginCapture() {
        if (IsActive() && target_) targetCapture_.Begin(*target_);
    }
    void OnSourceValueChanged() {
        if (!IsActive()) return;
        GetLimiter().Run([this] {
            WhileAlive([&] { ContinueTargetCapture(); },
                       [&] {
                           if (IsActive()) TransferValue();
                       });
        });
    }
    /// Ends the gesture even while the link is paused, since the gesture may have begun before the
    /// pause.
    virtual void OnEndCapture() { targetCapture_.End(); }

    /// Call this before each write. If other code has ended the gesture on the target, it begins
    /// again.
    void ContinueTargetCapture() { targetCapture_.Continue(); }
    /// Call this when a setting of the link has changed. It writes the target even while the link
    /// is disabled, but not while the link is paused: a preset may have restored both.
    void TransferUnlessModifyOnly() {
        if (!transferOnModifyOnly_ && !IsPaused()) TransferValue();
    }
    TSource* GetSource() const { return source_; }
    TTarget* GetTarget() const { return target_; }
    bool IsTransferOnModifyOnly() const { return transferOnModifyOnly_; }

private:
    void Start() override {
        if (!source_) return;
        WhileAlive([&] { FollowCapture(); }, [&] { OnEnabled(); },
                   [&] {
                       if (!transferOnModifyOnly_) OnSourceValueChanged();
                   });
    }
    void Stop() override {
        if (!source_) return;
        WhileAlive([&] { OnEndCapture(); }, [&] { OnDisabled(); });
    }
    void Restart() override {
        WhileAlive([&] { OnDisabled(); }, [&] { CLink::Restart(); });
    }
    void Listen(TSource* source) {
        listener_.reset();
        source_ = source;
        if (!source_) return;
        listener_.emplace(*source_, this, &TBaseCaptureObjectLink::OnSourceValueChanged,
                          &TBaseCaptureObjectLink::FollowCapture,
                          &TBaseCaptureObjectLink::OnEndCapture);
    }
    /// Checks the source first: listeners that were notified earlier may already have ended its
    /// gesture.
    void FollowCapture() {
        if (source_ && source_->IsCaptured()) OnBeginCapture();
    }

    TSource* source_ = nullptr;
    TTarget* target_ = nullptr;
    bool transferOnModifyOnly_ = false;
    CForwardedCapture targetCapture_;
    std::optional<TCaptureListener<TBaseCaptureObjectLink>> listener_;
};

/// A link that copies the source's value unchanged.
template <class TSource, class TTarget>
class TCaptureObjectLink : public TBaseCaptureObjectLink<TSource, TTarget> {
public:
    explicit TCaptureObjectLink(TSource* source = nullptr)
        : TBaseCaptureObjectLink<TSource, TTarget>(source) {}

protected:
    void TransferValue() override {
        if (this->GetSource() && this->GetTarget()) {
            this->GetTarget()->SetValue(this->GetSource()->GetValue());
        }
    }
};

}  // namespace Orvel::DataModel
