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

/// The events of the object that owns a wrapped value. Each provider may be null.
struct COwnerEvents {
    Core::IEventProvider* valueChanged = nullptr;
    Core::IEventProvider* beginCapture = nullptr;
    Core::IEventProvider* endCapture = nullptr;
};

/// Gives a descriptor and events to a value that belongs to any other object, the owner. Each
/// `GetValue` calls the owner. The result is not limited to the range of the descriptor.
///
/// The owner and its providers must live until the wrapper is disconnected or destroyed.
template <class T, class IConstInfo, class CInfo, class TEventProvider>
class TConstCaptureValueWrapper
    : public TDescribedValue<TIConstCaptureObjectWrapper<T, IConstInfo>, CInfo, TEventProvider> {
public:
    /// If `get` is null, the wrapper is disconnected from the start.
    TConstCaptureValueWrapper(const IConstInfo& info, std::function<T()> get,
                              const COwnerEvents& events);

    T GetValue() const override;
    /// Fires no event, even if a gesture is in progress.
    void Disconnect() override;

protected:
    bool IsConnected() const { return connected_; }
    bool ListensToValueChanged() const { return ownerChangedValue_.has_value(); }
    bool ListensToBeginCapture() const { return ownerBeganCapture_.has_value(); }
    bool ListensToEndCapture() const { return ownerEndedCapture_.has_value(); }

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

/// The owner's functions that a wrapper calls. If the owner has no gestures, the last two are null.
struct COwnerCalls {
    std::function<void(double)> set;
    std::function<void()> beginCapture;
    std::function<void()> endCapture;
};

/// A wrapper through which other code can also change the owner's number. The wrapper forwards the
/// owner's events. If the owner lacks an event, the wrapper fires it itself: the value-changed
/// event on every write, even of an equal value. After `Disconnect`, writes and gestures no longer
/// reach the owner, but still fire the events of the wrapper.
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
    System::CAliveMark alive_;  // a listener to the owner may destroy the wrapper
};

extern template class TConstCaptureValueWrapper<const char*, Objects::IConstStringInfo,
                                                Objects::CStringInfo, Core::CEventProvider>;
extern template class TConstCaptureValueWrapper<double, Objects::IConstParamInfo,
                                                Objects::CParamInfo, Core::CEventProvider>;
extern template class TConstCaptureValueWrapper<double, Objects::IConstParamInfo,
                                                Objects::CParamInfo, System::CMTEventProvider>;
extern template class TCaptureValueWrapper<Core::CEventProvider>;
extern template class TCaptureValueWrapper<System::CMTEventProvider>;

/// Converts a number to the parameter type of a setter: `bool`, an integer, an enumeration or a
/// floating-point type.
struct CWrittenNumber {
    template <class T>
    operator T() const {
        if constexpr (std::is_same_v<T, bool>) {
            return value < 0.0 || value > 0.0;  // NaN is false
        } else if constexpr (std::is_floating_point_v<T>) {
            return static_cast<T>(value);
        } else {
            return static_cast<T>(Core::LimitToInt(Core::RemoveRoundingError(value)));
        }
    }

    double value;
};

// Getters and setters are member functions of the owner, or functions whose first argument is the
// owner.

/// Makes a getter for one member of a structure that the owner returns as a whole:
/// `GetMember(&ILayoutCell::GetSize, &C2DSize::GetWidth)`.
template <class TGetter, class TReader>
auto GetMember(TGetter getter, TReader reader) {
    return [=](auto& owner) { return std::invoke(reader, std::invoke(getter, owner)); };
}

/// Makes a setter for one member of such a structure. The setter reads the structure, changes the
/// member and writes the structure back.
template <class TGetter, class TSetter, class TWriter>
auto SetMember(TGetter getter, TSetter setter, TWriter writer) {
    return [=](auto& owner, CWrittenNumber value) {
        auto structure = std::invoke(getter, owner);
        std::invoke(writer, structure, value);
        std::invoke(setter, owner, structure);
    };
}

/// Returns a function that reads the value as a T, or null if there is no owner.
template <class T, class TOwner, class TGetter>
std::function<T()> BindGetter(TOwner* owner, TGetter getter) {
    if (!owner) return nullptr;
    return [=] { return static_cast<T>(std::invoke(getter, *owner)); };
}

/// The wrapper copies the descriptor. If other threads change the owner's value, TEventProvider
/// must be `System::CMTEventProvider`.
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

/// Pass both of the owner's functions for gestures, or neither.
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
