#pragma once

#include "core/DestroyAdapter.h"
#include "core/Enable.h"
#include "core/SingletonInstance.h"
#include "core/system/CriticalSection.h"
#include "core/system/MTEventProvider.h"
#include "plugin/GUIConnections.h"
#include "serialization/Serializable.h"

#include <list>
#include <memory>

namespace Orvel::SkinEngine {
class CSkinModel;
class ISkinModel;
}  // namespace Orvel::SkinEngine

namespace Orvel::System {
class CMessageLoopThread;
}

namespace Orvel::Audio::Plugin {

/// The models from the plug-in's two model files, which do not depend on a skin. Both may be null.
/// They belong to the message-loop thread. Most listeners are called there, too, and must not wait
/// for another thread.
class IAudioPluginModel : public virtual Core::IEnable {
public:
    virtual const SkinEngine::ISkinModel* GetModel() const = 0;
    virtual SkinEngine::ISkinModel* GetModel() = 0;
    /// The model that all instances in the process share.
    virtual const SkinEngine::ISkinModel* GetSharedModel() const = 0;
    virtual SkinEngine::ISkinModel* GetSharedModel() = 0;

    /// Fires after changes to values that a preset or a project saves, and to persistent values of
    /// the shared model.
    virtual Core::IEventProvider& GetObjectsChangedEventProvider() = 0;
    /// Like `GetObjectsChangedEventProvider`, but does not fire for changes that get no undo step,
    /// such as clicks on buttons.
    virtual Core::IEventProvider& GetStateChangedEventProvider() = 0;
};

/// Loads the two model files of an instance. If a file is missing or has an error, its model is
/// null, and the error is not reported.
///
/// Any thread may call the functions. If there is a model, all of them wait for the message-loop
/// thread, except those that return a model or an event provider. So code on that thread must not
/// take a lock that a caller may hold. Only the values of the instance's own model are serialized,
/// not those of the shared model.
class CAudioPluginModel : public virtual IAudioPluginModel,
                          public virtual Serialization::ISerializable {
public:
    CAudioPluginModel();
    ~CAudioPluginModel() override;

    /// Loads the instance's own model again, but not the shared one. Null releases both: do this
    /// before the plug-in's objects are destroyed.
    void SetGUIConnections(const IPluginGUIConnections* connections);

    const SkinEngine::ISkinModel* GetModel() const override;
    SkinEngine::ISkinModel* GetModel() override;
    const SkinEngine::ISkinModel* GetSharedModel() const override;
    SkinEngine::ISkinModel* GetSharedModel() override;
    Core::IEventProvider& GetObjectsChangedEventProvider() override { return objectsChanged_; }
    Core::IEventProvider& GetStateChangedEventProvider() override { return stateChanged_; }

    /// Also returns true if there is no model.
    bool IsEnabled() const override;
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }
    void SetEnabled(bool enabled) override;

    // Both functions always return true. If the stream has no values for the model, `DeSerialize`
    // resets them to their defaults.
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    template <class F>
    void CallOnModelThread(F function) const;

    // These run on the message-loop thread.
    void LoadModel(const char* path);
    void UnloadModel();
    void LoadSharedModel(const char* path);
    void ReleaseSharedModel();

    CGUIConnections connections_;
    mutable Core::TSingletonInstance<System::CMessageLoopThread, System::CCriticalSection> thread_;
    System::CMTEventProvider objectsChanged_;
    System::CMTEventProvider stateChanged_;
    System::CMTEventProvider enableChanged_;
    std::shared_ptr<SkinEngine::CSkinModel> sharedModel_;
    std::unique_ptr<SkinEngine::CSkinModel> model_;
    std::list<CoreUtilities::CCallbackHelper> sharedModelListeners_;
    std::list<CoreUtilities::CCallbackHelper> modelListeners_;
};

}  // namespace Orvel::Audio::Plugin
