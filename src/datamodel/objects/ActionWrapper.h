#pragma once

#include "core/Change.h"
#include "core/Listener.h"
#include "core/system/AsyncCommand.h"
#include "datamodel/objects/Action.h"

#include <optional>

namespace Orvel::DataModel::Objects {

/// An action that calls a member function of an object T, which must outlive it. The object may
/// also have a function that returns whether the action is enabled, and an event that fires when
/// this changes.
template <class T, class TInterface>
class TBaseActionWrapper : public virtual TInterface {
public:
    const CActionInfo& GetInfo() const override { return info_; }
    /// For the owner, to set the name and the icon.
    CActionInfo& GetInfo() { return info_; }
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }

protected:
    using TIsEnabled = bool (T::*)() const;
    using TGetEnableEvent = Core::IEventProvider& (T::*)();

    /// `isEnabled` and `getEnableEvent` may be null.
    TBaseActionWrapper(T* object, TIsEnabled isEnabled, TGetEnableEvent getEnableEvent)
        : object_(object),
          isEnabled_(isEnabled),
          objectChanged_(getEnableEvent
                             ? TObjectChanged(std::in_place, (object->*getEnableEvent)(),
                                              &enableChanged_, &Core::CEventProvider::Notify)
                             : std::nullopt) {}

    T* GetObject() const { return object_; }
    bool IsObjectEnabled(bool otherwise) const {
        return isEnabled_ ? (object_->*isEnabled_)() : otherwise;
    }
    bool HasEnableEvent() const { return objectChanged_.has_value(); }
    void NotifyEnableChanged() { enableChanged_.Notify(); }

private:
    using TObjectChanged = std::optional<Core::TListener<Core::CEventProvider>>;

    CActionInfo info_;
    T* object_;
    TIsEnabled isEnabled_;
    Core::CEventProvider enableChanged_;
    TObjectChanged objectChanged_;
};

/// An action whose `Execute` calls the object's function at once, on the caller's thread, even if
/// the action is disabled.
template <class T>
class TActionWrapper : public TBaseActionWrapper<T, IAction> {
    using TBase = TBaseActionWrapper<T, IAction>;

public:
    template <class TExecute>
    TActionWrapper(T* object, TExecute execute, typename TBase::TIsEnabled isEnabled = nullptr,
                   typename TBase::TGetEnableEvent getEnableEvent = nullptr,
                   void (T::*setEnabled)(bool) = nullptr)
        : TBase(object, isEnabled, getEnableEvent),
          setEnabled_(setEnabled),
          execute_(object, execute) {}

    void Execute() override { execute_.Execute(); }

    bool IsEnabled() const override { return enabled_ = this->IsObjectEnabled(enabled_); }
    void SetEnabled(bool enabled) override {
        if (!Core::Change(enabled_, enabled)) return;
        if (setEnabled_) (this->GetObject()->*setEnabled_)(enabled);
        // If the object has a setter and an event, the setter fires that event.
        if (!setEnabled_ || !this->HasEnableEvent()) this->NotifyEnableChanged();
    }

private:
    void (T::*setEnabled_)(bool);
    Core::TCommand<T> execute_;
    mutable bool enabled_ = true;  // the last state that was returned by the object, or set
};

/// An action whose `Execute` posts the call to the invoker's thread and returns at once, even if
/// the action is disabled.
template <class T>
class TConstAsyncActionWrapper : public TBaseActionWrapper<T, IConstAction> {
    using TBase = TBaseActionWrapper<T, IConstAction>;

public:
    template <class TExecute>
    TConstAsyncActionWrapper(System::IThreadInvoker* invoker, T* object, TExecute execute,
                             typename TBase::TIsEnabled isEnabled = nullptr,
                             typename TBase::TGetEnableEvent getEnableEvent = nullptr)
        : TBase(object, isEnabled, getEnableEvent), execute_(invoker, object, execute) {}

    void Execute() override { execute_.Execute(); }
    bool IsEnabled() const override { return this->IsObjectEnabled(true); }

private:
    System::TAsyncCommand<T> execute_;
};

}  // namespace Orvel::DataModel::Objects
