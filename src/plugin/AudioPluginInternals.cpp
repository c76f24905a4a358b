/*
 * Gives all plug-in instances in the process one set of paths and settings, and leaves everything
 * else to the base class.
 */
#include "plugin/AudioPluginInternals.h"

#include "plugin/AudioPluginFilePaths.h"
#include "plugin/PluginGUI.h"

namespace Orvel::Audio::Plugin {

namespace {

CAudioPluginInternalsBase::IStaticSettings& GetStaticSettings(const IPackageInfo* package) {
    // Constructed by the first call. If several threads arrive at once, the others wait until it
    // is complete, and all get the same object.
    static TAudioPluginConfig<CAudioPluginDllFilePaths> settings(package);
    return settings;
}

}  // namespace

CAudioPluginInternals::CAudioPluginInternals(std::unique_ptr<DSP::IFilter> filter,
                                             double defaultOutputRefreshRate,
                                             std::unique_ptr<IPluginGUI> gui,
                                             const DSP::IConstFilterProductInfo* productInfo,
                                             const IPackageInfo* package)
    : CAudioPluginInternalsBase(std::move(filter), defaultOutputRefreshRate, std::move(gui),
                                productInfo, GetStaticSettings(package)) {}

}  // namespace Orvel::Audio::Plugin
