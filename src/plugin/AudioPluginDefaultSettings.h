#pragma once

#include "core/Vector.h"

#include <memory>

namespace Orvel::Core {
class IEventProvider;
}

namespace Orvel::Audio::Plugin {

class IMIDICCSetting;

/// The user's defaults for every instance of the plug-in in every project. Any thread may call
/// them; the events fire on the thread that makes the change.
class IAudioPluginDefaultSettings {
public:
    virtual ~IAudioPluginDefaultSettings() = default;

    /// What the file does not hold gets its default. Notifies nobody.
    virtual void Load() = 0;
    virtual void Save() = 0;

    virtual void SetSkinFile(const char* path) = 0;
    virtual void SetInputCCSettings(const Containers::IConstVector<IMIDICCSetting>& settings) = 0;
    virtual void SetOutputCCSettings(const Containers::IConstVector<IMIDICCSetting>& settings) = 0;
    /// Updates of the outputs in a second.
    virtual void SetOutputRefreshRate(double rate) = 0;

    /// Paths are never null.
    virtual std::unique_ptr<char[]> GetSkinFile() const = 0;
    virtual void GetInputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual void GetOutputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual double GetOutputRefreshRate() const = 0;
    virtual std::unique_ptr<char[]> GetDefaultSkinFile() const = 0;

    /// Gives each setting the controller and the range that belong to its parameter.
    virtual void ResetInputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual void ResetOutputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual double GetDefaultOutputRefreshRate() const = 0;

    virtual Core::IEventProvider& GetInputCCSettingsChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetOutputCCSettingsChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetSkinFileChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetOutputRefreshRateChangedEventProvider() = 0;
};

}  // namespace Orvel::Audio::Plugin
