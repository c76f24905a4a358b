#pragma once

#include "plugin/AudioPluginDefaultSettings.h"
#include "plugin/AudioPluginInternalsBase.h"

#include <mutex>

namespace Orvel::Audio::Plugin {

class IPackageInfo;

/// The paths and settings that all plug-in instances in a process share. TDataPath is constructed
/// from the package information, which may be null.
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

/// A plug-in instance that uses the data folder of its module, and the user's settings and folders.
class CAudioPluginInternals : public CAudioPluginInternalsBase {
public:
    /// `package` is only used by the first instance in the process, whose folders all others share.
    CAudioPluginInternals(std::unique_ptr<DSP::IFilter> filter, double defaultOutputRefreshRate,
                          std::unique_ptr<IPluginGUI> gui,
                          const DSP::IConstFilterProductInfo* productInfo,
                          const IPackageInfo* package);
};

}  // namespace Orvel::Audio::Plugin
