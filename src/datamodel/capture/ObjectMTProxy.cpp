/*
 * Carries a value, its descriptor and its gesture state from the source's thread to the proxy's.
 * On the source's thread, listeners store the new value in the place that is not shown, the
 * descriptor in `nextInfo_` and the gesture state in an atomic flag, then post a command. On the
 * proxy's thread, the command swaps the places, takes the descriptor or begins and ends gestures,
 * and listeners are told. `lock_` guards the handover of values and descriptors and is released
 * before any listener runs. Writes take the opposite way: the proxy shows the value first, then
 * waits while the source's thread stores it.
 */
#include "datamodel/capture/ObjectMTProxy.h"

#include "core/Change.h"
#include "core/TextUtilities.h"
#include "math/FunctionPart.h"

#include <utility>

namespace Orvel::DataModel {

namespace {

// Curves and surfaces are passed by reference, numbers and texts are not. Functions are not
// compared with the shown value.
template <class T>
constexpr bool kIsFunction = std::is_reference_v<T>;

// Compares the characters of two texts, not their pointers.
bool Differs(const char* a, const char* b) { return !CoreUtilities::StringEquals(a, b); }
using Core::Differs;

double Clean(double value) { return value; }
// Replaces null, so that `GetValue` of the proxy never returns a null text.
const char* Clean(const char* text) { return text ? text : ""; }
template <class TFunction>
const TFunction& Clean(const TFunction& function) {
    return function;
}

}  // namespace

template <class T, class Info>
TConstObjectMTProxy<T, Info>::TConstObjectMTProxy(TIConstCaptureObject<T, Info>& source,
                                                  System::IThreadInvoker& invoker,
                                                  System::IThreadInvoker& sourceInvoker)
    : source_(&source),
      sourceInvoker_(sourceInvoker),
      updateValue_(&invoker, this, &TConstObjectMTProxy::UpdateValue),
      updateCaptured_(&invoker, this, &TConstObjectMTProxy::UpdateCaptured),
      updateInfo_(&invoker, this, &TConstObjectMTProxy::UpdateInfo) {
    // Connecting and reading happen in one call on the source's thread, so no change there can
    // fall between the two and be missed.
    InvokeAtSource([this] { ConnectToSource(); });
}

template <class T, class Info>
TConstObjectMTProxy<T, Info>::~TConstObjectMTProxy() {
    // Waits for the source's thread, so that no source listener can still use the members when
    // they are destroyed.
    InvokeAtSource([this] { DisconnectFromSource(); });
}

template <class T, class Info>
template <class F>
void TConstObjectMTProxy<T, Info>::InvokeAtSource(F function) {
    if (!System::CallSync(sourceInvoker_, function)) function();
}

template <class T, class Info>
void TConstObjectMTProxy<T, Info>::ConnectToSource() {
    sourceBegun_.emplace(source_->GetBeginCaptureEventProvider(), this,
                         &TConstObjectMTProxy::OnSourceCaptureChanged);
    sourceEnded_.emplace(source_->GetEndCaptureEventProvider(), this,
                         &TConstObjectMTProxy::OnSourceCaptureChanged);
    sourceChanged_.emplace(source_->GetValueChangedEventProvider(), this,
                           &TConstObjectMTProxy::OnSourceValueChanged);
    sourceInfoChanged_.emplace(source_->GetInfo().GetInfoChangedEventProvider(), this,
                               &TConstObjectMTProxy::OnSourceInfoChanged);
    info_.Assign(source_->GetInfo());
    if constexpr (kIsFunction<T>) {
        // The default stays if there is no memory to copy the source's function.
        places_[0].Set(Math::GetDefaultFunction<std::remove_cvref_t<T>>(), Core::kBorrowed);
    }
    places_[0].Set(Clean(source_->GetValue()));
    sourceCaptured_ = source_->IsCaptured();
    this->StoreCaptured(sourceCaptured_);
}

template <class T, class Info>
void TConstObjectMTProxy<T, Info>::DisconnectFromSource() {
    sourceBegun_.reset();
    sourceEnded_.reset();
    sourceChanged_.reset();
    sourceInfoChanged_.reset();
    // From here on, writes and gestures skip the source, and `SetValue` changes only the proxy's
    // own copy.
    source_ = nullptr;
    // The source can no longer report the end of an open gesture, so the proxy must be told to end
    // it.
    if (sourceCaptured_.exchange(false)) updateCaptured_.Execute();
}

template <class T, class Info>
void TConstObjectMTProxy<T, Info>::OnSourceValueChanged() {
    const T value = Clean(source_->GetValue());  // may take long, so not under the lock
    bool isFirst;
    {
        const Core::CAutoLock guard(&lock_);
        const bool hadPending = hasPending_;
        hasPending_ = StorePending(value);
        // Only the first waiting change posts a command. If the source goes from 1 to 2 and then
        // 3, the 2 posts, the 3 overwrites it, and the update shows 3. If it goes back to 1
        // instead, `hasPending_` becomes false and the posted update does nothing.
        isFirst = hasPending_ && !hadPending;
    }
    if (isFirst) updateValue_.Execute();
}

template <class T, class Info>
bool TConstObjectMTProxy<T, Info>::StorePending(T value) {
    Core::TValueSlot<T>& next = places_[1 - shown_];
    if constexpr (kIsFunction<T>) {
        // If `Set` returns false, an earlier change that still waits must not be forgotten.
        return next.Set(value) || hasPending_;
    } else {
        if (!Differs(value, GetValue())) return false;
        next.Set(value);
        return true;
    }
}

template <class T, class Info>
void TConstObjectMTProxy<T, Info>::UpdateValue() {
    {
        const Core::CAutoLock guard(&lock_);
        if (!std::exchange(hasPending_, false)) return;
        shown_ = 1 - shown_;
    }
    // Restores the former state rather than false, since a listener may cause an update inside
    // this one.
    const bool wasAnnouncing = std::exchange(isAnnouncing_, true);
    WhileAlive([&] { NotifyValueChanged(); }, [&] { isAnnouncing_ = wasAnnouncing; });
}

template <class T, class Info>
bool TConstObjectMTProxy<T, Info>::Store(T value) {
    // Needed even on the proxy's own thread: the source's thread reads the shown value in
    // `StorePending`.
    const Core::CAutoLock guard(&lock_);
    return places_[shown_].Set(Clean(value));
}

template <class T, class Info>
void TConstObjectMTProxy<T, Info>::OnSourceCaptureChanged() {
    sourceCaptured_ = source_->IsCaptured();
    // A gesture that begins and ends before the update runs leaves both states equal, so the
    // proxy's listeners see none of it.
    if (sourceCaptured_ != this->IsCaptured()) updateCaptured_.Execute();
}

template <class T, class Info>
void TConstObjectMTProxy<T, Info>::OnSourceInfoChanged() {
    auto info = std::make_unique<CInfo>();
    info->Assign(source_->GetInfo());
    bool isFirst;
    {
        const Core::CAutoLock guard(&lock_);
        isFirst = !nextInfo_;
        // A descriptor that was still waiting moves to `info` and is destroyed after the lock is
        // released.
        nextInfo_.swap(info);
    }
    if (isFirst) updateInfo_.Execute();
}

template <class T, class Info>
void TConstObjectMTProxy<T, Info>::UpdateInfo() {
    std::unique_ptr<CInfo> info;
    {
        const Core::CAutoLock guard(&lock_);
        info.swap(nextInfo_);
    }
    if (info) info_.Assign(*info);
}

template <class T, class Info>
void TConstObjectMTProxy<T, Info>::UpdateCaptured() {
    // If the source changes right now, its thread compares with the old state of the proxy, and may
    // not post another update. So compare again after each step.
    const std::weak_ptr<void> alive = Watch();
    while (!alive.expired() && sourceCaptured_ != this->IsCaptured()) {
        if (this->IsCaptured()) {
            this->End();
        } else {
            this->Begin();
        }
    }
}

template <class T, class Info>
void TObjectMTProxy<T, Info>::SetValue(T value) {
    const bool changed = this->Store(value);
    // While the proxy notifies, a link may write the same value back. Writing it to the source
    // could undo a newer change there.
    if (!changed && this->IsAnnouncing()) return;
    // Do not use a text or function in `value` any more: it may have referred to the old copy.
    const T written = std::is_arithmetic_v<T> ? value : this->GetValue();
    // `Store` has released the lock by now. The source's thread takes it in `OnSourceValueChanged`
    // while this thread waits, so holding it here would block both.
    this->WhileAlive([&] { this->InvokeAtSource([&] { WriteToSource(written); }); },
                     [&] {
                         if (changed && !kIsFunction<T>) this->NotifyValueChanged();
                     });
}

// Example: a source limited to 10 holds 10, and 15 is written. The proxy already shows 15, the
// source stays at 10 without an event, and the call of `OnSourceValueChanged` finds the difference
// and posts an update back to 10.
template <class T, class Info>
void TObjectMTProxy<T, Info>::WriteToSource(T value) {
    if (!this->GetSource()) return;
    this->WhileAlive([&] { writable_.SetValue(value); },
                     [&] {
                         // If the source's range turns the new value back into the old one, the
                         // source does not notify.
                         if (!kIsFunction<T>) this->OnSourceValueChanged();
                     });
}

template <class T, class Info>
void TObjectMTProxy<T, Info>::ChangeCapture(void (Core::ICapture::*change)()) {
    const auto changeAtSource = [&] {
        if (this->GetSource()) (writable_.*change)();
    };
    // Updates the gesture state before returning. The command that the source's listener may have
    // posted then finds both states equal and does nothing.
    this->WhileAlive([&] { this->InvokeAtSource(changeAtSource); },
                     [&] { this->UpdateCaptured(); });
}

// The member functions are defined in this file, so another value type needs its instantiations
// here, besides a `TInfoCopy` in the header.
template class TConstObjectMTProxy<double, Objects::IConstParamInfo>;
template class TConstObjectMTProxy<const char*, Objects::IConstStringInfo>;
template class TConstObjectMTProxy<const Math::IFunction&, Objects::IConstCurveInfo>;
template class TConstObjectMTProxy<const Math::IBinaryFunction&, Objects::IConstSurfaceInfo>;
template class TObjectMTProxy<double, Objects::IConstParamInfo>;
template class TObjectMTProxy<const char*, Objects::IConstStringInfo>;
template class TObjectMTProxy<const Math::IFunction&, Objects::IConstCurveInfo>;
template class TObjectMTProxy<const Math::IBinaryFunction&, Objects::IConstSurfaceInfo>;

}  // namespace Orvel::DataModel
