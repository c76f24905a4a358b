#include "datamodel/capture/CaptureObjectTimerProxy.h"

#include "math/FunctionPart.h"

namespace Orvel::DataModel {

template <class T, class Info>
TConstCaptureObjectTimerProxy<T, Info>::TConstCaptureObjectTimerProxy(
    TIConstCaptureObjectFactory<T, Info>& source, System::ITimerProvider& timers)
    : TTimerProxy<T, Info, TIConstCaptureObjectFactory<T, Info>>(source, timers) {
    if constexpr (!std::is_pointer_v<T>) {
        // The default stays if there is no memory to copy the source's function.
        copy_.Set(Math::GetDefaultFunction<std::remove_cvref_t<T>>(), Core::kBorrowed);
    }
    copy_.Set(source.GetValue().release(), Core::kOwned);
}

template <class T, class Info>
void TConstCaptureObjectTimerProxy<T, Info>::UpdateValue() {
    // `TakeChange` comes first: if the source changes during the copy, the next tick copies it
    // again.
    if (!this->TakeChange()) return;
    copy_.Set(this->GetSource().GetValue().release(), Core::kOwned);
    this->NotifyValueChanged();
}

template <class T, class Info>
void TCaptureObjectTimerProxy<T, Info>::SetValue(T value) {
    this->Store(value);
    // Do not use `value` any more: it may have referred to the old copy.
    this->WhileAlive([&] { this->WriteWithoutEcho(source_, this->GetValue()); },
                     [&] { this->NotifyValueChanged(); });
}

template class TConstCaptureObjectTimerProxy<const char*, Objects::IConstStringInfo>;
template class TConstCaptureObjectTimerProxy<const Math::IFunction&, Objects::IConstCurveInfo>;
template class TConstCaptureObjectTimerProxy<const Math::IBinaryFunction&,
                                             Objects::IConstSurfaceInfo>;
template class TCaptureObjectTimerProxy<const char*, Objects::IConstStringInfo>;
template class TCaptureObjectTimerProxy<const Math::IFunction&, Objects::IConstCurveInfo>;
template class TCaptureObjectTimerProxy<const Math::IBinaryFunction&, Objects::IConstSurfaceInfo>;

}  // namespace Orvel::DataModel
