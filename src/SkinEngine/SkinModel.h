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

/// An object that is being added to a model. Its static type T decides what others can do with it:
/// an `IConstCaptureParam` can only be read, an `IDisconnect` is disconnected with the model, and
/// an `IProxyValueUpdate` has a refresh time that can be set.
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

/// The kinds of links, in the order in which they resume. Links of one kind resume in the order in
/// which they were added.
enum class ELinkKind {
    kSetting,   // writes settings of other links, such as whether they are enabled
    kNormal,    // any other link, and a collection with all links in its items
    kReaction,  // reacts to changes only, but not to those that resuming the other links causes
};

/// The objects that the MODEL section of a skin declares, and the links between them. Objects are
/// found by identifier. The values of persistent objects are saved and restored.
///
/// Use a model only on the thread that owns it. Until the model is complete, it is disabled and its
/// links are paused.
class ISkinModel : public virtual Serialization::ISerializable, public virtual Core::IEnable {
public:
    // Other models that show these objects put this text and a point before the objects' names:
    // "shared.gain".
    virtual const char* GetModelString() const = 0;
    virtual void SetModelString(const char* text) = 0;

    // Links and widgets use these objects in place of objects that do not exist.
    virtual DataModel::ICaptureParam& GetFallbackParam() = 0;
    virtual DataModel::ICaptureCurve& GetFallbackCurve() = 0;
    virtual DataModel::ICaptureSurface& GetFallbackSurface() = 0;
    virtual DataModel::ICaptureString& GetFallbackString() = 0;
    virtual DataModel::Objects::IConstAction& GetFallbackAction() = 0;

    /// The timers of the model's objects, and the invoker for calls that must wait until the
    /// current event is over. Either may be null.
    virtual System::ITimerProvider* GetTimerProvider() const = 0;
    virtual System::IThreadInvoker* GetThreadInvoker() const = 0;

    // These functions register an object under the names that `flags` (`ESkinObjectFlags`) select.
    // They return false if a name is taken. `kOwned` objects belong to the model even then, but are
    // destroyed at once if `flags` is 0. Owned objects are destroyed in the order in which they
    // were added, so add an object before those that it listens to.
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
    /// The count of an `IConstCollection` can only be read, that of an `ICollection` can also be
    /// set.
    template <std::derived_from<DataModel::IConstCollection> T>
    bool AddCollection(const char* name, T* collection, Core::EOwnership ownership) {
        return AddObject(name, {collection, ownership}, kRegisterObject);
    }
    virtual bool AddObject(const char* name, CSkinObject object, unsigned flags) = 0;

    /// Adds a link, which pauses and resumes with the model from now on.
    virtual void AddLink(DataModel::IDisconnectAndPause* link, Core::EOwnership ownership,
                         ELinkKind kind = ELinkKind::kNormal) = 0;
    virtual void AddDisconnectable(Core::IDisconnect* object, Core::EOwnership ownership) = 0;
    virtual void AddKeepAlive(Core::IDestroy* object) = 0;
    /// Keeps a connection until this model is disconnected. The connected object belongs to this
    /// model or, if this is the model of a collection item, to that of the whole skin.
    virtual void AddConnection(std::unique_ptr<CSkinConnection> connection) = 0;

    virtual CSkinModelExposure& GetExposure() = 0;

    /// From now on, the object's value is saved with the model. If `notify` is true, changes of the
    /// value also fire `GetNotifiedChangedEventProvider()`. Returns false if there is no such
    /// object, or if it is already persistent.
    virtual bool MakePersistent(const char* name, bool notify) = 0;
    /// Makes the object available to other models. Returns false if there is no such object, or if
    /// it is already exposed.
    virtual bool Expose(const char* name) = 0;
    /// Removes the object's name, such as "gain", but not "gain.info", "gain.min" and the like. An
    /// owned object is only destroyed with the model.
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

    /// Each argument may be null. Identifiers that are taken or unknown are reported in the log.
    CSkinModel(System::ITimerProvider* timers, System::IThreadInvoker* invoker,
               Core::IMessageLog* log);
    ~CSkinModel() override;

    /// Ends the running animations of all links: sets their targets to the end values at once.
    /// While the model is disabled, this does nothing, since other values are about to be restored.
    void FinishGlides();
    /// Disconnects all links and objects, but does not destroy them.
    virtual void DisconnectAll();
    /// Removes everything but the model's own identifier and the names in `GetExposure`.
    virtual void ClearAll();

    void CaptureState(CState& state) const;
    /// Restores the values. Persistent objects that are not in the state get their defaults.
    /// Also enables the model.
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
    void AddLink(DataModel::IDisconnectAndPause* link, Core::EOwnership ownership,
                 ELinkKind kind = ELinkKind::kNormal) override;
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
    struct CLink {
        ELinkKind kind;
        DataModel::IDisconnectAndPause* link;
    };

    bool PublishInfos(const char* name, Runtime::IDynamicObject& object);
    /// `writableInfo` is the same descriptor as `info`, or null if others may only read it.
    bool PublishLimits(const char* name, const DataModel::Objects::IConstParamInfo& info,
                       DataModel::Objects::IParamInfo* writableInfo, unsigned flags);
    void PauseLinks(bool paused);

    std::vector<CLink> links_;  // sorted by kind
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
