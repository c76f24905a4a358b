#pragma once

#include "core/Capture.h"
#include "core/Listener.h"
#include "core/system/AliveMark.h"

#include <utility>

namespace Orvel::DataModel {

/// The gesture on a value that is computed from others: it lasts from the first that begins on one
/// of them to the last that ends.
class CComputedCapture : public virtual Core::TConstCapture<> {
public:
    /// A member that counts one source in while it lives. The source outlives it.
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
            if (!source_.IsCaptured()) return;  // listeners before us may have ended it
            // What begins because of us, such as a value that we are computed from in turn, would
            // only end after us.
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
    System::CAliveMark alive_;  // a listener may destroy us
};

}  // namespace Orvel::DataModel
