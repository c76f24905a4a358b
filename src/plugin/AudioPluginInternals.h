#pragma once

#include "plugin/AudioPluginDefaultSettings.h"
#include "plugin/AudioPluginInternalsBase.h"

#include <mutex>

namespace Orvel::Audio::Plugin {

class IPackageInfo;

/// What the plug-in instances of one process share. TDataPath is made of the package information,
/// which may be null.
template <class TDataPath>
class TAudioPluginConfig : public virtual CAudioPluginInternalsBase::IStaticSettings {
public:
    explicit TAudioPluginConfig(const IPackageInfo* package) : dataPath_(package) {}

    void Initialize(const DSP::IParamsInfo& inputs, const DSP::IParamsInfo& outputs) override {
        std::call_once(initialized_, [&] {
            defaultSettings_.Initialize(inputs, outputs);
            defaultSettings_.Load();
        });
    }
    CAudioPluginDefaultSettings& GetDefaultSettings() override { return defaultSettings_; }
    const IAudioPluginDataPath& GetDataPath() const override { return dataPath_; }

private:
    const TDataPath dataPath_;
    CAudioPluginDefaultSettings defaultSettings_{dataPath_};
    std::once_flag initialized_;
};

/// An instance with the folders of the module and the user's own settings.
class CAudioPluginInternals : public CAudioPluginInternalsBase {
public:
    /// Only the package of the first instance counts.
    CAudioPluginInternals(std::unique_ptr<DSP::IFilter> filter, double defaultOutputRefreshRate,
                          std::unique_ptr<IPluginGUI> gui,
                          const DSP::IConstFilterProductInfo* productInfo,
                          const IPackageInfo* package);
};

}  // namespace Orvel::Audio::Plugin
