#pragma once

#include "core/Enable.h"

namespace Orvel::SkinEngine {
class ISkinModel;
}

namespace Orvel::Audio::Plugin {

/// The data models that the plug-in itself carries, beside that of its skin. Both may be missing,
/// and belong to the message-loop thread.
class IAudioPluginModel : public virtual Core::IEnable {
public:
    virtual const SkinEngine::ISkinModel* GetModel() const = 0;
    virtual SkinEngine::ISkinModel* GetModel() = 0;
    /// The one that all instances in the process share.
    virtual const SkinEngine::ISkinModel* GetSharedModel() const = 0;
    virtual SkinEngine::ISkinModel* GetSharedModel() = 0;

    /// Fires when a value that is saved with the program has changed.
    virtual Core::IEventProvider& GetObjectsChangedEventProvider() = 0;
    /// Fires when such a change was made by a user's gesture, and has ended.
    virtual Core::IEventProvider& GetStateChangedEventProvider() = 0;
};

}  // namespace Orvel::Audio::Plugin
