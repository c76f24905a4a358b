#pragma once

#include "core/Listener.h"
#include "core/system/AsyncCommand.h"
#include "core/system/CriticalSection.h"
#include "datamodel/capture/CaptureObjectProxy.h"
#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/StringInfo.h"
#include "datamodel/objects/SurfaceInfo.h"

#include <atomic>
#include <memory>
#include <optional>

namespace Orvel::DataModel {

template <class Info>
struct TInfoCopy;
template <>
struct TInfoCopy<Objects::IConstParamInfo> {
    using CInfo = Objects::CParamInfo;
};
template <>
struct TInfoCopy<Objects::IConstStringInfo> {
    using CInfo = Objects::CStringInfo;
};
template <>
struct TInfoCopy<Objects::IConstCurveInfo> {
    using CInfo = Objects::CCurveInfo;
};
template <>
struct TInfoCopy<Objects::IConstSurfaceInfo> {
    using CInfo = Objects::CSurfaceInfo;
};

/// Shows a value that belongs to another thread. Changes of the source are posted to the proxy's
/// own thread, where the proxy must be used, and where it fires its events. Several changes before
/// the next update count as one. If a number or text has its old value again by then, there is no
/// event.
///
/// `invoker` runs code on the proxy's thread, and `sourceInvoker` on the source's. Both must
/// outlive the proxy, and so must the source, unless `DisconnectFromSource` is called before. If
/// the source's thread has ended, the calling thread does its work. A listener may destroy the
/// proxy.
template <class T, class Info>
class TConstObjectMTProxy : public virtual Core::TConstCapture<>,
                            public virtual TIConstCaptureObjectProxy<TIConstCaptureObject<T, Info>>,
                            protected System::CAliveMark {
public:
    TConstObjectMTProxy(TIConstCaptureObject<T, Info>& source, System::IThreadInvoker& invoker,
                        System::IThreadInvoker& sourceInvoker);
    ~TConstObjectMTProxy() override;

    /// Valid until the next update or write. A text is never null.
    T GetValue() const override { return places_[shown_].Get(); }
    /// A copy of the source's descriptor. When the descriptor changes, the copy is updated.
    const Info& GetInfo() const override { return info_; }
    Core::IEventProvider& GetValueChangedEventProvider() override { return valueChanged_; }

    void UpdateValue() override;

    /// Call this on the source's thread if the source is destroyed before the proxy. The proxy
    /// keeps its last value.
    void DisconnectFromSource();

protected:
    void NotifyValueChanged() { valueChanged_.Notify(); }
    /// Returns true while the proxy notifies its listeners of a change of the source.
    bool IsAnnouncing() const { return isAnnouncing_; }
    /// Shows a value before it is written to the source. Returns false if the proxy already showed
    /// it.
    bool Store(T value);
    template <class F>
    void InvokeAtSource(F function);
    void UpdateCaptured();

    // On the source's thread:
    void OnSourceValueChanged();

    /// Null after `DisconnectFromSource`.
    TIConstCaptureObject<T, Info>* GetSource() const { return source_; }

private:
    using CInfo = typename TInfoCopy<Info>::CInfo;

    void ConnectToSource();
    void OnSourceCaptureChanged();
    void OnSourceInfoChanged();
    void UpdateInfo();
    /// Stores the value to show next. Returns false if there is no change to show.
    bool StorePending(T value);

    TIConstCaptureObject<T, Info>* source_;  // used only on the source's thread
    System::IThreadInvoker& sourceInvoker_;
    CInfo info_;
    std::unique_ptr<CInfo> nextInfo_;  // protected by `lock_`
    Core::CEventProvider valueChanged_;

    // One of `places_` has the value that is shown, the other the next value. Only the proxy's own
    // thread swaps them, so it can read the shown value without the lock.
    System::CCriticalSection lock_;
    Core::TValueSlot<T> places_[2];
    int shown_ = 0;
    bool hasPending_ = false;
    bool isAnnouncing_ = false;  // used only on the proxy's thread

    std::atomic<bool> sourceCaptured_ = false;
    System::TAsyncCommand<TConstObjectMTProxy> updateValue_;
    System::TAsyncCommand<TConstObjectMTProxy> updateCaptured_;
    System::TAsyncCommand<TConstObjectMTProxy> updateInfo_;

    using TSourceListener = std::optional<Core::TListener<TConstObjectMTProxy>>;
    TSourceListener sourceBegun_;
    TSourceListener sourceEnded_;
    TSourceListener sourceChanged_;
    TSourceListener sourceInfoChanged_;
};

/// A proxy through which the value can also be written. Writes and gestures wait until the source's
/// thread has handled them.
template <class T, class Info>
class TObjectMTProxy
    : public TConstObjectMTProxy<T, Info>,
      public virtual TICaptureObjectProxy<TIConstCaptureObject<T, Info>, TICaptureObject<T, Info>> {
public:
    TObjectMTProxy(TICaptureObject<T, Info>& source, System::IThreadInvoker& invoker,
                   System::IThreadInvoker& sourceInvoker)
        : TConstObjectMTProxy<T, Info>(source, invoker, sourceInvoker), writable_(source) {}

    /// For a changed number or text, notifies before it returns. For a function, the event follows
    /// when the source has notified.
    void SetValue(T value) override;
    void BeginCapture() override { ChangeCapture(&Core::ICapture::BeginCapture); }
    void EndCapture() override { ChangeCapture(&Core::ICapture::EndCapture); }

private:
    void WriteToSource(T value);
    void ChangeCapture(void (Core::ICapture::*change)());

    TICaptureObject<T, Info>& writable_;  // the source; valid while `GetSource` is not null
};

extern template class TConstObjectMTProxy<double, Objects::IConstParamInfo>;
extern template class TConstObjectMTProxy<const char*, Objects::IConstStringInfo>;
extern template class TConstObjectMTProxy<const Math::IFunction&, Objects::IConstCurveInfo>;
extern template class TConstObjectMTProxy<const Math::IBinaryFunction&, Objects::IConstSurfaceInfo>;
extern template class TObjectMTProxy<double, Objects::IConstParamInfo>;
extern template class TObjectMTProxy<const char*, Objects::IConstStringInfo>;
extern template class TObjectMTProxy<const Math::IFunction&, Objects::IConstCurveInfo>;
extern template class TObjectMTProxy<const Math::IBinaryFunction&, Objects::IConstSurfaceInfo>;

}  // namespace Orvel::DataModel
