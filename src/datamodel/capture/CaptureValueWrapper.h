#pragma once

#include "core/Listener.h"
#include "core/Numbers.h"
#include "core/system/AliveMark.h"
#include "core/system/MTEventProvider.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/StringInfo.h"

#include <functional>
#include <memory>
#include <optional>
#include <type_traits>

namespace Orvel::DataModel {

/// What a wrapper hears from the owner of its value. Each provider may be missing.
struct COwnerEvents {
    Core::IEventProvider* valueChanged = nullptr;
    Core::IEventProvider* beginCapture = nullptr;
    Core::IEventProvider* endCapture = nullptr;
};

/// A value of any object, its owner, that others can read and watch. It is asked for each time and
/// never limited to the range of the descriptor.
///
/// The owner and its providers must live until the wrapper is disconnected or destroyed.
template <class T, class IConstInfo, class CInfo, class TEventProvider>
class TConstCaptureValueWrapper
    : public TDescribedValue<TIConstCaptureObjectWrapper<T, IConstInfo>, CInfo, TEventProvider> {
public:
    /// Without a getter it is disconnected from the start.
    TConstCaptureValueWrapper(const IConstInfo& info, std::function<T()> get,
                              const COwnerEvents& events);

    T GetValue() const override;
    /// Notifies nobody, also when a gesture is in progress.
    void Disconnect() override;

protected:
    bool IsConnected() const { return connected_; }
    bool HearsValueChanged() const { return ownerChangedValue_.has_value(); }
    bool HearsBeginCapture() const { return ownerBeganCapture_.has_value(); }
    bool HearsEndCapture() const { return ownerEndedCapture_.has_value(); }

private:
    using TListener = std::optional<Core::TListener<TConstCaptureValueWrapper>>;

    void Listen(TListener& listener, Core::IEventProvider* provider,
                void (TConstCaptureValueWrapper::*method)());
    void OnValueChanged() { this->NotifyValueChanged(); }
    void OnBeginCapture();
    void OnEndCapture();

    bool connected_;
    const std::function<T()> get_;
    TListener ownerBeganCapture_;
    TListener ownerEndedCapture_;
    TListener ownerChangedValue_;
};

template <class TEventProvider>
using TConstParamWrapper = TConstCaptureValueWrapper<double, Objects::IConstParamInfo,
                                                     Objects::CParamInfo, TEventProvider>;
using CConstStringWrapper = TConstCaptureValueWrapper<const char*, Objects::IConstStringInfo,
                                                      Objects::CStringInfo, Core::CEventProvider>;

/// How a wrapper changes its value. Gestures may be left to the wrapper.
struct COwnerCalls {
    std::function<void(double)> set;
    std::function<void()> beginCapture;
    std::function<void()> endCapture;
};

/// A number of any object that others can also change. What the owner announces itself, the wrapper
/// only passes on; the rest it announces, each write whether or not it changed anything. That is
/// also all it does once it is disconnected.
template <class TEventProvider>
class TCaptureValueWrapper
    : public TConstParamWrapper<TEventProvider>,
      public Core::TCapture<TEventProvider>,
      public virtual TICaptureObjectWrapper<double, Objects::IConstParamInfo> {
public:
    TCaptureValueWrapper(const Objects::IConstParamInfo& info, std::function<double()> get,
                         COwnerCalls calls, const COwnerEvents& events);

    void SetValue(double value) override;
    void BeginCapture() override;
    void EndCapture() override;

private:
    const COwnerCalls calls_;
    System::CAliveMark alive_;  // a listener of the owner may destroy us
};

extern template class TConstCaptureValueWrapper<const char*, Objects::IConstStringInfo,
                                                Objects::CStringInfo, Core::CEventProvider>;
extern template class TConstCaptureValueWrapper<double, Objects::IConstParamInfo,
                                                Objects::CParamInfo, Core::CEventProvider>;
extern template class TConstCaptureValueWrapper<double, Objects::IConstParamInfo,
                                                Objects::CParamInfo, System::CMTEventProvider>;
extern template class TCaptureValueWrapper<Core::CEventProvider>;
extern template class TCaptureValueWrapper<System::CMTEventProvider>;

/// A written number on its way to a setter, which takes it as a truth value, an integer, an
/// enumeration or a `float`.
struct CWrittenNumber {
    template <class T>
    operator T() const {
        if constexpr (std::is_same_v<T, bool>) {
            return value < 0.0 || value > 0.0;  // not-a-number is false
        } else if constexpr (std::is_floating_point_v<T>) {
            return static_cast<T>(value);
        } else {
            return static_cast<T>(Core::LimitToInt(value));
        }
    }

    double value;
};

// Getters and setters are member functions of the owner, or functions that take the owner first.

/// The getter of one member of a structure that the owner hands out as a whole:
/// `GetMember(&ILayoutCell::GetSize, &C2DSize::GetWidth)`.
template <class TGetter, class TReader>
auto GetMember(TGetter getter, TReader reader) {
    return [=](auto& owner) { return std::invoke(reader, std::invoke(getter, owner)); };
}

/// The setter that goes with it. The other members are written as they are at that moment.
template <class TGetter, class TSetter, class TWriter>
auto SetMember(TGetter getter, TSetter setter, TWriter writer) {
    return [=](auto& owner, CWrittenNumber value) {
        auto structure = std::invoke(getter, owner);
        std::invoke(writer, structure, value);
        std::invoke(setter, owner, structure);
    };
}

/// The call that reads the value, as a T; none without an owner.
template <class T, class TOwner, class TGetter>
std::function<T()> BindGetter(TOwner* owner, TGetter getter) {
    if (!owner) return nullptr;
    return [=] { return static_cast<T>(std::invoke(getter, *owner)); };
}

/// The wrapper has a copy of the descriptor. When the owner changes on other threads,
/// TEventProvider is `System::CMTEventProvider`.
template <class TEventProvider = Core::CEventProvider, class TOwner, class TGetter>
std::unique_ptr<TIConstCaptureObjectWrapper<double, Objects::IConstParamInfo>>
CreateConstCaptureValueWrapper(TOwner* owner, const Objects::IConstParamInfo& info, TGetter getter,
                               const COwnerEvents& events = {}) {
    return std::make_unique<TConstParamWrapper<TEventProvider>>(
        info, BindGetter<double>(owner, getter), events);
}

template <class TOwner, class TGetter>
std::unique_ptr<TIConstCaptureObjectWrapper<const char*, Objects::IConstStringInfo>>
CreateConstCaptureValueWrapper(TOwner* owner, const Objects::IConstStringInfo& info, TGetter getter,
                               const COwnerEvents& events = {}) {
    return std::make_unique<CConstStringWrapper>(info, BindGetter<const char*>(owner, getter),
                                                 events);
}

/// The owner's functions that begin and end a gesture are given both or not at all.
template <class TEventProvider = Core::CEventProvider, class TOwner, class TGetter, class TSetter,
          class TGesture = std::nullptr_t>
std::unique_ptr<TICaptureObjectWrapper<double, Objects::IConstParamInfo>> CreateCaptureValueWrapper(
    TOwner* owner, const Objects::IConstParamInfo& info, TGetter getter, TSetter setter,
    const COwnerEvents& events = {}, TGesture beginCapture = {}, TGesture endCapture = {}) {
    COwnerCalls calls{
        [=](double value) { std::invoke(setter, *owner, CWrittenNumber{value}); }, {}, {}};
    if constexpr (!std::is_null_pointer_v<TGesture>) {
        calls.beginCapture = [=] { std::invoke(beginCapture, *owner); };
        calls.endCapture = [=] { std::invoke(endCapture, *owner); };
    }
    return std::make_unique<TCaptureValueWrapper<TEventProvider>>(
        info, BindGetter<double>(owner, getter), std::move(calls), events);
}

}  // namespace Orvel::DataModel
