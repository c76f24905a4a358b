#pragma once

namespace Orvel::Containers {
class INamedAttributes;
}

namespace Orvel::Core {
class IMessageLog;
class INotify;
}  // namespace Orvel::Core

namespace Orvel::SkinEngine {
class CSkinModelExposure;
class ISkinModel;
}  // namespace Orvel::SkinEngine

namespace Orvel::Audio::Plugin {

class IPluginGUIConnections;

// These functions give skins and model files access to the plug-in's objects, under fixed names:
// "dsp.input2" is parameter 2, "dsp.output_curve0.paused" pauses the updates of a curve,
// "midi.input2.cc" is the number of the controller that parameter 2 is bound to, and so on.

/// Listeners to changes of values that a preset or a project saves. They are called on the model's
/// thread. Each may be null, and must outlive the model.
struct CPluginModelListeners {
    Core::INotify* value = nullptr;          // changes of all values that can be written
    Core::INotify* state = nullptr;          // the same, except for buttons
    Core::INotify* inputSettings = nullptr;  // changes of MIDI settings by the model itself
    Core::INotify* outputSettings = nullptr;
};

/// Defines variables for a skin before it is parsed: the name of the plug-in, and how many
/// parameters and audio channels it has, such as "$PLUGIN_INPUT_PARAMS_COUNT$".
void DefinePluginSkinVariables(const IPluginGUIConnections& connections,
                               Containers::INamedAttributes& variables);

/// Adds the plug-in's objects to a model, which needs a timer provider and must be destroyed before
/// these objects. `used` contains the names that the skin uses: other objects are not added. If it
/// is null, all objects are added.
void PublishPluginModel(const IPluginGUIConnections& connections, SkinEngine::ISkinModel& model,
                        const SkinEngine::CSkinModelExposure* used,
                        const CPluginModelListeners& listeners = {});

/// Loads a model file, which can use the plug-in's objects and the exposed objects of `other`, a
/// model that lives longer on the same thread. `log` and `other` may be null. Returns false if the
/// file has an error.
bool LoadPluginSkin(const char* path, SkinEngine::ISkinModel& model,
                    const IPluginGUIConnections& connections, Core::IMessageLog* log,
                    const CPluginModelListeners& listeners, SkinEngine::ISkinModel* other);

}  // namespace Orvel::Audio::Plugin
