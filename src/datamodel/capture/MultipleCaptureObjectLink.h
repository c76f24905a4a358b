#pragma once

#include "datamodel/capture/CaptureListener.h"
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/capture/Link.h"

#include <algorithm>
#include <deque>
#include <memory>
#include <utility>
#include <vector>

namespace Orvel::DataModel {

/// Combines the values of several sources into one, and writes it to the targets. Gestures on the
/// sources are forwarded to the targets. An object may be both source and target. The template
/// arguments are interfaces such as `IConstCaptureParam` and `ICaptureParam`.
template <class TSource, class TTarget>
class TMultipleCaptureObjectLink : public CLink {
public:
    ~TMultipleCaptureObjectLink() override {
        transferring_ = true;  // the derived class with `TransferValue` is already destroyed
        SetEnabled(false);
        RemoveAllSources();
    }

    /// Null is ignored. A source that is added twice counts twice.
    void AddSource(TSource* source) {
        if (!source) return;
        sources_.push_back(std::make_unique<CItem>(*this, *source));
        if (!transferOnModifyOnly_) TransferIfActive(source);
    }
    /// Does not write the targets.
    void RemoveSource(TSource* source) {
        std::erase_if(sources_, [=](const auto& item) { return &item->source == source; });
        EndCaptureOfTargets();
    }
    void RemoveAllSources() {
        sources_.clear();
        EndCaptureOfTargets();
    }
    /// Null is ignored.
    void AddTarget(TTarget* target) {
        if (!target) return;
        targets_.push_back(target);
        if (!transferOnModifyOnly_) TransferIfActive(nullptr);
    }
    void RemoveTarget(TTarget* target) {
        std::erase(targets_, target);
        OnTargetsRemoved();
        EndCaptureOfTargets();
    }
    void Disconnect() override {
        targets_.clear();
        OnTargetsRemoved();
        RemoveAllSources();
    }
    /// If true, the targets are written only when a source changes, not when the link is enabled or
    /// reconnected, or when a setting changes.
    void SetTransferOnModifyOnly(bool modifyOnly) { transferOnModifyOnly_ = modifyOnly; }

protected:
    /// Writes the targets. `trigger` is the source that changed or was added, or null if any source
    /// may have changed.
    virtual void TransferValue(TSource* trigger) = 0;
    virtual void OnTargetsRemoved() {}

    /// Call this when a setting of the link has changed.
    void Recompute() {
        if (IsActive() && !transferOnModifyOnly_) Transfer(nullptr);
    }
    template <class TRead>
    auto ReadSources(TRead read) const {
        std::vector<decltype(read(std::declval<const TSource&>()))> values;
        for (const std::unique_ptr<CItem>& item : sources_) values.push_back(read(item->source));
        return values;
    }
    /// Calls `visit` for each target. Listeners to a target may change the list, or destroy the
    /// link, which ends the loop.
    template <class TVisit>
    void ForEachTarget(TVisit visit) {
        const std::weak_ptr<void> alive = Watch();
        for (std::size_t i = 0; !alive.expired() && i < targets_.size(); ++i) visit(*targets_[i]);
    }

private:
    struct CItem {
        CItem(TMultipleCaptureObjectLink& link, TSource& source)
            : link(link),
              source(source),
              listener(source, this, &CItem::OnValueChanged, &CItem::OnBeginCapture,
                       &CItem::OnEndCapture) {}

        void OnValueChanged() { link.TransferIfActive(&source); }
        void OnBeginCapture() {
            // Listeners that were notified earlier may already have ended the gesture.
            if (source.IsCaptured()) link.BeginCaptureOfTargets(&source);
        }
        void OnEndCapture() { link.EndCaptureOfTargets(); }

        TMultipleCaptureObjectLink& link;
        TSource& source;
        TCaptureListener<CItem> listener;
    };

    void Start() override {
        const auto isCaptured = [](const auto& item) { return item->source.IsCaptured(); };
        WhileAlive(
            [&] {
                if (std::any_of(sources_.begin(), sources_.end(), isCaptured)) {
                    BeginCaptureOfTargets(nullptr);
                }
            },
            [&] {
                if (!transferOnModifyOnly_) TransferIfActive(nullptr);
            });
    }
    void Stop() override { EndCaptureOfTargets(); }

    void TransferIfActive(TSource* trigger) {
        if (!IsActive() || transferring_) return;
        GetLimiter().Run([=, this] {
            const auto isTrigger = [=](const auto& item) { return &item->source == trigger; };
            // The source may have been removed while the link waited.
            const bool isThere = std::any_of(sources_.begin(), sources_.end(), isTrigger);
            if (!IsActive()) return;
            WhileAlive(
                [&] {
                    // Other code may have ended the gesture on the targets: begin it again.
                    if (!isThere || !trigger->IsCaptured()) return;
                    CForwardedCapture::Resume([&] { BeginCaptureOfTargets(trigger); });
                },
                [&] { Transfer(isThere ? trigger : nullptr); });
        });
    }
    void Transfer(TSource* trigger) {
        const bool wasTransferring = std::exchange(transferring_, true);
        WhileAlive([&] { TransferValue(trigger); }, [&] { transferring_ = wasTransferring; });
    }

    void BeginCaptureOfTargets(const TSource* source) {
        if (!IsActive()) return;
        capturing_ = true;
        ForEachTarget([this, source](TTarget& target) {
            // Listeners to the first targets may have ended the gesture.
            if (!capturing_ || &target == source || target.IsCaptured()) return;
            captured_.push_back(&target);
            target.BeginCapture();
        });
    }
    /// Ends the gestures that the link began, even if another source still has one.
    void EndCaptureOfTargets() {
        capturing_ = false;
        const std::weak_ptr<void> alive = Watch();
        // Ends only as many gestures as there were at first: a listener may make the link begin new
        // ones.
        for (std::size_t i = captured_.size(); i > 0 && !alive.expired() && !captured_.empty();
             --i) {
            TTarget* const target = captured_.front();
            captured_.pop_front();
            if (target->IsCaptured()) target->EndCapture();
        }
    }

    std::vector<std::unique_ptr<CItem>> sources_;
    std::vector<TTarget*> targets_;
    std::deque<TTarget*> captured_;  // targets on which the link began a gesture
    bool transferOnModifyOnly_ = false;
    bool transferring_ = false;  // true during a write: changes of the sources are ignored
    bool capturing_ = false;
};

}  // namespace Orvel::DataModel
