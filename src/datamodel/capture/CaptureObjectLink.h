#pragma once

#include "datamodel/capture/CaptureListener.h"
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/capture/ForwardedCapture.h"
#include "datamodel/capture/Link.h"

#include <optional>

namespace Orvel::DataModel {

/// Keeps a target in step with a source and passes on the gestures, so that a host records them.
/// TSource and TTarget are interfaces such as `IConstCaptureParam` and `ICaptureParam`.
///
/// The target sees one end for each begin, whatever happens to the link in between.
template <class TSource, class TTarget>
class TBaseCaptureObjectLink : public CLink {
public:
    ~TBaseCaptureObjectLink() override {
        Pause(true);  // `TransferValue` is gone
        Disconnect();
    }

    TBaseCaptureObjectLink(const TBaseCaptureObjectLink&) = delete;
    TBaseCaptureObjectLink& operator=(const TBaseCaptureObjectLink&) = delete;

    /// Null detaches.
    void SetSource(TSource* source) {
        const bool enabled = IsEnabled();
        WhileAlive([&] { SetEnabled(false); }, [&] { Listen(source); }, [&] { OnSourceChanged(); },
                   [&] { SetEnabled(enabled); });
    }
    /// Null detaches.
    void SetTarget(TTarget* target) {
        target_ = target;
        OnTargetChanged();
        // Listeners of the old one may already set the next.
        WhileAlive([&] { targetCapture_.End(); }, [&] { FollowCapture(); },
                   [&] {
                       if (target_ && !transferOnModifyOnly_) OnSourceValueChanged();
                   });
    }
    void Disconnect() override {
        WhileAlive([&] { SetTarget(nullptr); }, [&] { SetSource(nullptr); });
    }
    /// Writes the target only when the source changes, not when the link or its settings do.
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
    /// Also ends a gesture that began before the link was paused.
    virtual void OnEndCapture() { targetCapture_.End(); }

    /// Before each write: others may have ended the gesture on the target.
    void ContinueTargetCapture() { targetCapture_.Continue(); }
    /// For a link whose settings changed, also while it is disabled or paused.
    void TransferUnlessModifyOnly() {
        if (!transferOnModifyOnly_) TransferValue();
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
        WhileAlive([&] { StoreEnabled(false); }, [&] { StoreEnabled(true); });
    }
    void Listen(TSource* source) {
        listener_.reset();
        source_ = source;
        if (!source_) return;
        listener_.emplace(*source_, this, &TBaseCaptureObjectLink::OnSourceValueChanged,
                          &TBaseCaptureObjectLink::FollowCapture,
                          &TBaseCaptureObjectLink::OnEndCapture);
    }
    /// Listeners before us may have ended the gesture whose begin we hear.
    void FollowCapture() {
        if (source_ && source_->IsCaptured()) OnBeginCapture();
    }

    TSource* source_ = nullptr;
    TTarget* target_ = nullptr;
    bool transferOnModifyOnly_ = false;
    CForwardedCapture targetCapture_;
    std::optional<TCaptureListener<TBaseCaptureObjectLink>> listener_;
};

/// Copies the value as it is.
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
