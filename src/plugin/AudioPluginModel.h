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

/// The data models that the plug-in itself carries, beside that of its skin. Both may be missing,
/// and belong to the message-loop thread, which also calls most listeners: they never wait for
/// another thread.
class IAudioPluginModel : public virtual Core::IEnable {
public:
    virtual const SkinEngine::ISkinModel* GetModel() const = 0;
    virtual SkinEngine::ISkinModel* GetModel() = 0;
    /// The one that all instances in the process share.
    virtual const SkinEngine::ISkinModel* GetSharedModel() const = 0;
    virtual SkinEngine::ISkinModel* GetSharedModel() = 0;

    /// Fires when a value that is saved with the program has changed.
    virtual Core::IEventProvider& GetObjectsChangedEventProvider() = 0;
    /// The same without buttons: such a change is worth an undo step.
    virtual Core::IEventProvider& GetStateChangedEventProvider() = 0;
};

/// Reads the two model files of an instance. A missing file, or one with an error, makes no model,
/// and nobody is told.
///
/// Any thread may call it, and waits for the message-loop thread if there is a model. Nothing on
/// that thread may take a lock that callers hold. What it serializes are the values of the
/// instance's own model.
class CAudioPluginModel : public virtual IAudioPluginModel,
                          public virtual Serialization::ISerializable {
public:
    CAudioPluginModel();
    ~CAudioPluginModel() override;

    /// Reads the instance's own file again; the shared model stays as it is. Null ends both, and
    /// comes before the objects of the plug-in go.
    void SetGUIConnections(const IPluginGUIConnections* connections);

    const SkinEngine::ISkinModel* GetModel() const override;
    SkinEngine::ISkinModel* GetModel() override;
    const SkinEngine::ISkinModel* GetSharedModel() const override;
    SkinEngine::ISkinModel* GetSharedModel() override;
    Core::IEventProvider& GetObjectsChangedEventProvider() override { return objectsChanged_; }
    Core::IEventProvider& GetStateChangedEventProvider() override { return stateChanged_; }

    /// True without a model.
    bool IsEnabled() const override;
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }
    void SetEnabled(bool enabled) override;

    // Always true. A state without the model's values gives it the defaults.
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    template <class F>
    void CallOnModelThread(F function) const;

    // On the message-loop thread:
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
