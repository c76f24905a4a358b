#pragma once

#include "datamodel/capture/CaptureObjectFactory.h"
#include "datamodel/capture/TimerProxy.h"
#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/StringInfo.h"
#include "datamodel/objects/SurfaceInfo.h"

namespace Orvel::DataModel {

/// Shows a text, curve or surface of another thread. The proxy has its own copy, which it updates
/// at the first timer tick after a change. A text may be null.
template <class T, class Info>
class TConstCaptureObjectTimerProxy
    : public TTimerProxy<T, Info, TIConstCaptureObjectFactory<T, Info>> {
public:
    TConstCaptureObjectTimerProxy(TIConstCaptureObjectFactory<T, Info>& source,
                                  System::ITimerProvider& timers);

    /// Valid until the next tick or write.
    T GetValue() const override { return copy_.Get(); }
    void UpdateValue() override;

protected:
    void Store(T value) { copy_.Set(value); }

private:
    Core::TValueSlot<T> copy_;
};

/// A proxy through which the value can also be written. Writes and gestures reach the source at
/// once.
template <class T, class Info>
class TCaptureObjectTimerProxy
    : public TConstCaptureObjectTimerProxy<T, Info>,
      public virtual TICaptureObjectTimerProxy<TIConstCaptureObject<T, Info>,
                                               TICaptureObject<T, Info>> {
public:
    TCaptureObjectTimerProxy(TICaptureObjectFactory<T, Info>& source,
                             System::ITimerProvider& timers)
        : TConstCaptureObjectTimerProxy<T, Info>(source, timers), source_(source) {}

    void SetValue(T value) override;
    void BeginCapture() override {
        this->WhileAlive([&] { source_.BeginCapture(); }, [&] { this->Begin(); });
    }
    void EndCapture() override {
        this->WhileAlive([&] { source_.EndCapture(); }, [&] { this->End(); });
    }

private:
    TICaptureObjectFactory<T, Info>& source_;
};

extern template class TConstCaptureObjectTimerProxy<const char*, Objects::IConstStringInfo>;
extern template class TConstCaptureObjectTimerProxy<const Math::IFunction&,
                                                    Objects::IConstCurveInfo>;
extern template class TConstCaptureObjectTimerProxy<const Math::IBinaryFunction&,
                                                    Objects::IConstSurfaceInfo>;
extern template class TCaptureObjectTimerProxy<const char*, Objects::IConstStringInfo>;
extern template class TCaptureObjectTimerProxy<const Math::IFunction&, Objects::IConstCurveInfo>;
extern template class TCaptureObjectTimerProxy<const Math::IBinaryFunction&,
                                               Objects::IConstSurfaceInfo>;

}  // namespace Orvel::DataModel
