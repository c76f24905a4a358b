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

/// Shows a value of a model that lives on another thread. Each thread has an invoker: the source's
/// changes are posted to the proxy's thread, where the proxy belongs and announces them; several
/// that come before it looks count as one. Numbers and texts that end as they were count as none.
///
/// The invokers outlive the proxy, and so does the source, or it is taken from the proxy before.
/// The source's thread may have ended: what it should do is then done by the caller. A listener may
/// destroy the proxy.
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
    /// A copy, which follows the source's descriptor.
    const Info& GetInfo() const override { return info_; }
    Core::IEventProvider& GetValueChangedEventProvider() override { return valueChanged_; }

    void UpdateValue() override;

    /// On the source's thread, before a source that goes first. The proxy stays as it is.
    void DisconnectFromSource();

protected:
    void NotifyValueChanged() { valueChanged_.Notify(); }
    /// Whether listeners hear of the source's news at this moment.
    bool IsAnnouncing() const { return isAnnouncing_; }
    /// Shows a value that is about to be written. False when it is shown already.
    bool Store(T value);
    template <class F>
    void InvokeAtSource(F function);
    void UpdateCaptured();

    // On the source's thread:
    void OnSourceValueChanged();

    /// Null when it has gone.
    TIConstCaptureObject<T, Info>* GetSource() const { return source_; }

private:
    using CInfo = typename TInfoCopy<Info>::CInfo;

    void ConnectToSource();
    void OnSourceCaptureChanged();
    void OnSourceInfoChanged();
    void UpdateInfo();
    /// Keeps a value that is not shown yet. False when there is no news.
    bool StorePending(T value);

    TIConstCaptureObject<T, Info>* source_;  // belongs to the source's thread
    System::IThreadInvoker& sourceInvoker_;
    CInfo info_;
    std::unique_ptr<CInfo> nextInfo_;  // under the lock
    Core::CEventProvider valueChanged_;

    // The value that is shown and the next one take turns. Only the proxy's own thread changes what
    // is shown, so that it reads without the lock.
    System::CCriticalSection lock_;
    Core::TValueSlot<T> places_[2];
    int shown_ = 0;
    bool hasPending_ = false;
    bool isAnnouncing_ = false;  // on the proxy's own thread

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

/// The same for a value that can also be written. Writes and gestures wait for the source's thread.
template <class T, class Info>
class TObjectMTProxy
    : public TConstObjectMTProxy<T, Info>,
      public virtual TICaptureObjectProxy<TIConstCaptureObject<T, Info>, TICaptureObject<T, Info>> {
public:
    TObjectMTProxy(TICaptureObject<T, Info>& source, System::IThreadInvoker& invoker,
                   System::IThreadInvoker& sourceInvoker)
        : TConstObjectMTProxy<T, Info>(source, invoker, sourceInvoker), writable_(source) {}

    /// Notifies of another number or text at once, of a function when the source has taken it.
    void SetValue(T value) override;
    void BeginCapture() override { ChangeCapture(&Core::ICapture::BeginCapture); }
    void EndCapture() override { ChangeCapture(&Core::ICapture::EndCapture); }

private:
    void WriteToSource(T value);
    void ChangeCapture(void (Core::ICapture::*change)());

    TICaptureObject<T, Info>& writable_;  // the source, as long as there is one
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
