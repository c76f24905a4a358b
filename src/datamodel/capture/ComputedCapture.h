#pragma once

#include "core/Capture.h"
#include "core/Listener.h"
#include "core/system/AliveMark.h"

#include <utility>

namespace Orvel::DataModel {

/// The gesture on a value that is computed from others, its sources. It begins with the first
/// gesture on a source, and ends when no source has one any more.
class CComputedCapture : public virtual Core::TConstCapture<> {
public:
    /// Includes the gestures on one source, as long as this object exists. The source must outlive
    /// it.
    class CShare {
    public:
        CShare(CComputedCapture& owner, Core::IConstCapture& source)
            : owner_(owner),
              source_(source),
              begun_(source.GetBeginCaptureEventProvider(), this, &CShare::OnBegin),
              ended_(source.GetEndCaptureEventProvider(), this, &CShare::OnEnd) {
            OnBegin();
        }
        ~CShare() { OnEnd(); }

    private:
        void OnBegin() {
            if (!source_.IsCaptured()) return;  // an earlier listener may have ended the gesture
            // A source that follows the owner begins a gesture when the owner does, and ends it
            // only after the owner. If that gesture counted, the owner's would never end.
            if (!owner_.beginning_ && !std::exchange(counted_, true)) owner_.Add();
        }
        void OnEnd() {
            if (std::exchange(counted_, false) && --owner_.count_ == 0) owner_.End();
        }

        CComputedCapture& owner_;
        Core::IConstCapture& source_;
        bool counted_ = false;
        Core::TListener<CShare> begun_;
        Core::TListener<CShare> ended_;
    };

private:
    void Add() {
        if (count_++ > 0) return;
        beginning_ = true;
        alive_.WhileAlive([&] { Begin(); }, [&] { beginning_ = false; });
    }

    int count_ = 0;
    bool beginning_ = false;
    System::CAliveMark alive_;  // a listener may destroy this object
};

}  // namespace Orvel::DataModel
