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

// What skins and model files find of the plug-in: "dsp.input2" is its parameter 2,
// "dsp.output_curve0.paused" stops the refresh of a curve, "midi.input2.cc" is the controller that
// the parameter is bound to, and so on.

/// Who hears of changes that are saved with the program, on the thread of the model. Each may be
/// null, and lives as long as the model.
struct CPluginModelListeners {
    Core::INotify* value = nullptr;          // of everything that can be written
    Core::INotify* state = nullptr;          // the same without buttons
    Core::INotify* inputSettings = nullptr;  // of MIDI settings that the model itself has changed
    Core::INotify* outputSettings = nullptr;
};

/// Tells a skin, before it is read, how the plug-in is called and how much there is of each kind:
/// "$PLUGIN_INPUT_PARAMS_COUNT$".
void DefinePluginSkinVariables(const IPluginGUIConnections& connections,
                               Containers::INamedAttributes& variables);

/// Shows the objects of the plug-in to a model, which has a timer provider and goes before them.
/// Only those that the first pass over the skin has found to be used; all of them without `used`.
void PublishPluginModel(const IPluginGUIConnections& connections, SkinEngine::ISkinModel& model,
                        const SkinEngine::CSkinModelExposure* used,
                        const CPluginModelListeners& listeners = {});

/// Reads a model file that uses the objects of the plug-in and what `other`, a model of the same
/// thread that lives longer, shows of its own. It may be null, as may the log.
bool LoadPluginSkin(const char* path, SkinEngine::ISkinModel& model,
                    const IPluginGUIConnections& connections, Core::IMessageLog* log,
                    const CPluginModelListeners& listeners, SkinEngine::ISkinModel* other);

}  // namespace Orvel::Audio::Plugin
