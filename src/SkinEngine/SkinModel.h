#pragma once

#include "SkinEngine/DynamicObjectsDictionary.h"
#include "SkinEngine/SkinConnection.h"
#include "SkinEngine/SkinModelExposure.h"
#include "core/DestroyAdapter.h"
#include "core/Enable.h"
#include "datamodel/capture/CaptureObjectProxy.h"
#include "serialization/Serializable.h"

#include <concepts>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Orvel::System {
class ITimerProvider;
class IThreadInvoker;
}  // namespace Orvel::System

namespace Orvel::DataModel::Objects {
class CCaptureParam;
class IParamInfo;
}  // namespace Orvel::DataModel::Objects

namespace Orvel::SkinEngine {

class CSkinModelState;

/// An object on its way into a model. T, the type by which it is handed over, decides what others
/// can do with it: as an `IConstCaptureParam` it can only be read, as a wrapper or collection it is
/// disconnected with the model, as a timer proxy its refresh time can be set.
struct CSkinObject {
    template <class T>
    CSkinObject(T* object, Core::EOwnership ownership)
        : interfaces(std::make_unique<Runtime::CDynamicObject>()) {
        using namespace DataModel;
        Publish<Core::IValueChangedEventProvider, IConstCaptureParam, ICaptureParam,
                IConstCaptureCurve, ICaptureCurve, IConstCaptureSurface, ICaptureSurface,
                IConstCaptureString, ICaptureString, Objects::IConstAction, IConstCollection,
                ICollection>(object);
        if constexpr (std::convertible_to<T*, Core::IDisconnect*>) disconnectable = object;
        if constexpr (std::convertible_to<T*, IProxyValueUpdate*>) {
            proxy = object;
            Publish<Core::IRefreshTime>(object);
        }
        if constexpr (std::convertible_to<T*, Objects::CCaptureParam*>) {
            writableInfo = &object->GetInfo();
        }
        if (ownership == Core::kOwned) {
            owner = std::make_unique<CoreUtilities::TDestroyAdapter<T>>(object);
        }
    }

    std::unique_ptr<Runtime::CDynamicObject> interfaces;
    std::unique_ptr<Core::IDestroy> owner;  // null for a borrowed object
    Core::IDisconnect* disconnectable = nullptr;
    DataModel::IProxyValueUpdate* proxy = nullptr;
    DataModel::Objects::IParamInfo* writableInfo = nullptr;

private:
    template <class... I, class T>
    void Publish(T* object) {
        const auto publish = [&]<class TInterface>(std::type_identity<TInterface>) {
            if constexpr (std::convertible_to<T*, TInterface*>) {
                interfaces->AddInterface<TInterface>(object);
            }
        };
        (publish(std::type_identity<I>()), ...);
    }
};

/// All that the MODEL section of a skin declares, and the links between it. Objects are found by
/// identifier; the values of persistent ones are saved and restored.
///
/// A model is used only on the thread that owns it. It is disabled, and its links pause, until it
/// is complete.
class ISkinModel : public virtual Serialization::ISerializable, public virtual Core::IEnable {
public:
    // The names under which another model shows these objects begin with this text and a point.
    virtual const char* GetModelString() const = 0;
    virtual void SetModelString(const char* text) = 0;

    // What a link or widget is bound to while there is no object for it.
    virtual DataModel::ICaptureParam& GetFallbackParam() = 0;
    virtual DataModel::ICaptureCurve& GetFallbackCurve() = 0;
    virtual DataModel::ICaptureSurface& GetFallbackSurface() = 0;
    virtual DataModel::ICaptureString& GetFallbackString() = 0;
    virtual DataModel::Objects::IConstAction& GetFallbackAction() = 0;

    /// What the objects of the model take for their time and for what must wait until the current
    /// event is over. Either may be null.
    virtual System::ITimerProvider* GetTimerProvider() const = 0;
    virtual System::IThreadInvoker* GetThreadInvoker() const = 0;

    // Each object is registered as the flags of the exposure ask; false when a name is taken. An
    // owned one belongs to the model from then on, refused or not, and dies at once when the flags
    // are 0. Owned objects die in the order in which they were handed over, so whoever listens to
    // another one goes first.
    template <std::derived_from<DataModel::IConstCaptureParam> T>
    bool AddParam(const char* name, T* param, unsigned flags, Core::EOwnership ownership) {
        return AddObject(name, {param, ownership}, flags);
    }
    template <std::derived_from<DataModel::IConstCaptureCurve> T>
    bool AddCurve(const char* name, T* curve, unsigned flags, Core::EOwnership ownership) {
        return AddObject(name, {curve, ownership}, flags);
    }
    template <std::derived_from<DataModel::IConstCaptureSurface> T>
    bool AddSurface(const char* name, T* surface, unsigned flags, Core::EOwnership ownership) {
        return AddObject(name, {surface, ownership}, flags);
    }
    template <std::derived_from<DataModel::IConstCaptureString> T>
    bool AddString(const char* name, T* string, unsigned flags, Core::EOwnership ownership) {
        return AddObject(name, {string, ownership}, flags);
    }
    template <std::derived_from<DataModel::Objects::IConstAction> T>
    bool AddAction(const char* name, T* action, Core::EOwnership ownership) {
        return AddObject(name, {action, ownership}, kRegisterObject);
    }
    /// An `IConstCollection` can only be watched, an `ICollection` can be resized.
    template <std::derived_from<DataModel::IConstCollection> T>
    bool AddCollection(const char* name, T* collection, Core::EOwnership ownership) {
        return AddObject(name, {collection, ownership}, kRegisterObject);
    }
    virtual bool AddObject(const char* name, CSkinObject object, unsigned flags) = 0;

    /// Pauses and resumes with the model from now on.
    virtual void AddLink(DataModel::IDisconnectAndPause* link, Core::EOwnership ownership) = 0;
    virtual void AddDisconnectable(Core::IDisconnect* object, Core::EOwnership ownership) = 0;
    virtual void AddKeepAlive(Core::IDestroy* object) = 0;
    /// Keeps what is connected to objects, of this model or the one around it, from using them when
    /// they are gone.
    virtual void AddConnection(std::unique_ptr<CSkinConnection> connection) = 0;

    virtual CSkinModelExposure& GetExposure() = 0;

    /// Saves the object's value with the model. With `notify` its changes also count as changes of
    /// the notified kind. False when there is no such object, or when it is persistent already.
    virtual bool MakePersistent(const char* name, bool notify) = 0;
    /// Shows the object to other models. False as above.
    virtual bool Expose(const char* name) = 0;
    /// Takes back the name. An owned object still lives as long as the model, and ".info" and the
    /// limits stay.
    virtual void RemoveObject(const char* name) = 0;

    virtual CDynamicObjectsDictionary& GetObjectsDictionary() = 0;
    virtual CDynamicObjectsDictionary& GetPersistentObjectsDictionary() = 0;
    virtual CDynamicObjectsDictionary& GetExposedObjectsDictionary() = 0;

    virtual Core::IEventProvider& GetPersistentChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetNotifiedChangedEventProvider() = 0;
};

class CSkinModel : public virtual ISkinModel {
public:
    using CState = CSkinModelState;

    /// Each may be null. The log hears of identifiers that are taken or missing.
    CSkinModel(System::ITimerProvider* timers, System::IThreadInvoker* invoker,
               Core::IMessageLog* log);
    ~CSkinModel() override;

    /// Ends all activity; the objects stay.
    virtual void DisconnectAll();
    /// Empties the model, but for its identifier and the names that it knows to be used.
    virtual void ClearAll();

    void CaptureState(CState& state) const;
    /// Persistent objects that the state lacks get their defaults. The model is enabled after it.
    void ApplyState(const CState& state);

    // ISkinModel
    const char* GetModelString() const override { return identifier_.GetString(); }
    void SetModelString(const char* text) override { identifier_ = text; }
    DataModel::ICaptureParam& GetFallbackParam() override;
    DataModel::ICaptureCurve& GetFallbackCurve() override;
    DataModel::ICaptureSurface& GetFallbackSurface() override;
    DataModel::ICaptureString& GetFallbackString() override;
    DataModel::Objects::IConstAction& GetFallbackAction() override;
    System::ITimerProvider* GetTimerProvider() const override { return timers_; }
    System::IThreadInvoker* GetThreadInvoker() const override { return invoker_; }
    bool AddObject(const char* name, CSkinObject object, unsigned flags) override;
    void AddLink(DataModel::IDisconnectAndPause* link, Core::EOwnership ownership) override;
    void AddDisconnectable(Core::IDisconnect* object, Core::EOwnership ownership) override;
    void AddKeepAlive(Core::IDestroy* object) override;
    void AddConnection(std::unique_ptr<CSkinConnection> connection) override;
    CSkinModelExposure& GetExposure() override { return exposure_; }
    bool MakePersistent(const char* name, bool notify) override;
    bool Expose(const char* name) override;
    void RemoveObject(const char* name) override;
    CDynamicObjectsDictionary& GetObjectsDictionary() override { return objects_; }
    CDynamicObjectsDictionary& GetPersistentObjectsDictionary() override { return persistent_; }
    CDynamicObjectsDictionary& GetExposedObjectsDictionary() override { return exposed_; }
    Core::IEventProvider& GetPersistentChangedEventProvider() override {
        return persistentChanged_;
    }
    Core::IEventProvider& GetNotifiedChangedEventProvider() override { return notifiedChanged_; }

    // IEnable
    bool IsEnabled() const override { return enabled_; }
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }
    /// Resumes or pauses all links.
    void SetEnabled(bool enabled) override;

    // ISerializable
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    struct CFallbacks;

    bool PublishInfos(const char* name, Runtime::IDynamicObject& object);
    /// `writableInfo` is the same descriptor, or null when others may only read it.
    bool PublishLimits(const char* name, const DataModel::Objects::IConstParamInfo& info,
                       DataModel::Objects::IParamInfo* writableInfo, unsigned flags);
    void PauseLinks(bool paused);

    std::vector<DataModel::IDisconnectAndPause*> links_;
    std::vector<Core::IDisconnect*> disconnectables_;
    std::vector<DataModel::IProxyValueUpdate*> proxies_;
    std::vector<std::unique_ptr<CSkinConnection>> connections_;
    std::vector<std::unique_ptr<Core::IDestroy>> owned_;
    const std::unique_ptr<CFallbacks> fallbacks_;
    System::ITimerProvider* const timers_;
    System::IThreadInvoker* const invoker_;
    CDynamicObjectsDictionary persistent_;
    CDynamicObjectsDictionary exposed_;
    CDynamicObjectsDictionary objects_;
    Core::CCharString identifier_;
    Core::CEventProvider notifiedChanged_;
    Core::CEventProvider persistentChanged_;
    Core::CEventProvider enableChanged_;
    std::map<std::string, std::list<CoreUtilities::CCallbackHelper>> persistentListeners_;
    bool enabled_ = false;
    CSkinModelExposure exposure_;
};

}  // namespace Orvel::SkinEngine
