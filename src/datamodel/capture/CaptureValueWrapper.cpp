/*
 * Reads and writes another object's value through stored functions, and repeats that object's
 * events as the wrapper's own. Calls go out through `get_` and `calls_`, and changes come back
 * through up to three listeners, each present only if its provider was given. The writable class
 * calls the owner first, and then fires an event itself only where the owner's event is not
 * expected to do so. Once disconnected, reads give the descriptor's default.
 */
#include "datamodel/capture/CaptureValueWrapper.h"

#include "datamodel/objects/DefaultValue.h"

#include <utility>

namespace Orvel::DataModel {

// `connected_` is declared before `get_`, so it tests `get` before the move can empty it. Keep the
// members in that order.
template <class T, class IConstInfo, class CInfo, class TEventProvider>
TConstCaptureValueWrapper<T, IConstInfo, CInfo, TEventProvider>::TConstCaptureValueWrapper(
    const IConstInfo& info, std::function<T()> get, const COwnerEvents& events)
    : connected_(get), get_(std::move(get)) {
    this->GetInfo().Assign(info);
    Listen(ownerBeganCapture_, events.beginCapture, &TConstCaptureValueWrapper::OnBeginCapture);
    Listen(ownerEndedCapture_, events.endCapture, &TConstCaptureValueWrapper::OnEndCapture);
    Listen(ownerChangedValue_, events.valueChanged, &TConstCaptureValueWrapper::OnValueChanged);
}

template <class T, class IConstInfo, class CInfo, class TEventProvider>
void TConstCaptureValueWrapper<T, IConstInfo, CInfo, TEventProvider>::Listen(
    TListener& listener, Core::IEventProvider* provider,
    void (TConstCaptureValueWrapper::*method)()) {
    // Without a provider the listener stays empty. `ListensToValueChanged` and its siblings test
    // for this, so that the writable wrapper knows which events it must fire itself.
    if (provider) listener.emplace(*provider, this, method);
}

template <class T, class IConstInfo, class CInfo, class TEventProvider>
T TConstCaptureValueWrapper<T, IConstInfo, CInfo, TEventProvider>::GetValue() const {
    return connected_ ? get_() : GetDefaultValue(this->GetInfo());
}

template <class T, class IConstInfo, class CInfo, class TEventProvider>
void TConstCaptureValueWrapper<T, IConstInfo, CInfo, TEventProvider>::Disconnect() {
    ownerBeganCapture_.reset();
    ownerEndedCapture_.reset();
    ownerChangedValue_.reset();
    connected_ = false;
    // With the listeners gone, the owner's end event can no longer arrive, so the gesture state is
    // cleared here.
    this->StoreCaptured(false);
}

// The wrapper repeats every event of its owner, even two begins or two ends in a row. `Begin` and
// `End` only fire if they change the state, so these functions store the opposite state first.

template <class T, class IConstInfo, class CInfo, class TEventProvider>
void TConstCaptureValueWrapper<T, IConstInfo, CInfo, TEventProvider>::OnBeginCapture() {
    this->StoreCaptured(false);
    this->Begin();
}

template <class T, class IConstInfo, class CInfo, class TEventProvider>
void TConstCaptureValueWrapper<T, IConstInfo, CInfo, TEventProvider>::OnEndCapture() {
    this->StoreCaptured(true);
    this->End();
}

template <class TEventProvider>
TCaptureValueWrapper<TEventProvider>::TCaptureValueWrapper(const Objects::IConstParamInfo& info,
                                                           std::function<double()> get,
                                                           COwnerCalls calls,
                                                           const COwnerEvents& events)
    : TConstParamWrapper<TEventProvider>(info, std::move(get), events), calls_(std::move(calls)) {}

template <class TEventProvider>
void TCaptureValueWrapper<TEventProvider>::SetValue(double value) {
    alive_.WhileAlive(
        [&] {
            if (this->IsConnected()) calls_.set(value);
        },
        [&] {
            // If the wrapper listens to the owner, `OnValueChanged` forwards the owner's event,
            // and firing here too would report one write twice.
            if (!this->ListensToValueChanged()) this->NotifyValueChanged();
        });
}

template <class TEventProvider>
void TCaptureValueWrapper<TEventProvider>::BeginCapture() {
    alive_.WhileAlive(
        [&] {
            if (this->IsConnected() && calls_.beginCapture) calls_.beginCapture();
        },
        [&] {
            // An owner that has the function but no event is called above, and the wrapper still
            // begins its own gesture here. After `Disconnect` there is no listener, so this line
            // runs `Begin` as well.
            if (!calls_.beginCapture || !this->ListensToBeginCapture()) this->Begin();
        });
}

template <class TEventProvider>
void TCaptureValueWrapper<TEventProvider>::EndCapture() {
    alive_.WhileAlive(
        [&] {
            if (this->IsConnected() && calls_.endCapture) calls_.endCapture();
        },
        [&] {
            // If `Disconnect` came in the middle of a gesture, the state is already cleared, and
            // this `End` fires nothing.
            if (!calls_.endCapture || !this->ListensToEndCapture()) this->End();
        });
}

// The member functions are defined in this source file, so a new combination of arguments must be
// added here, or its use elsewhere fails to link.
template class TConstCaptureValueWrapper<const char*, Objects::IConstStringInfo,
                                         Objects::CStringInfo, Core::CEventProvider>;
template class TConstCaptureValueWrapper<double, Objects::IConstParamInfo, Objects::CParamInfo,
                                         Core::CEventProvider>;
template class TConstCaptureValueWrapper<double, Objects::IConstParamInfo, Objects::CParamInfo,
                                         System::CMTEventProvider>;
template class TCaptureValueWrapper<Core::CEventProvider>;
template class TCaptureValueWrapper<System::CMTEventProvider>;

}  // namespace Orvel::DataModel
