#pragma once

namespace Orvel::Audio::Plugin {

/// The paths of the plug-in's files and folders. They need not exist. A path is never null, but it
/// is empty if the plug-in has no such file or folder.
class IAudioPluginDataPath {
public:
    virtual ~IAudioPluginDataPath() = default;

    // These are next to the module, and are only read.
    virtual const char* GetModelFilePath() const = 0;
    virtual const char* GetSharedModelFilePath() const = 0;
    virtual const char* GetUserManualPath() const = 0;
    virtual const char* GetAboutSkinPath() const = 0;
    virtual const char* GetFactoryPresetsFolder() const = 0;
    virtual const char* GetDefaultSkinPath() const = 0;
    virtual const char* GetLegalPath() const = 0;

    // The user's files and folders.
    virtual const char* GetGlobalSettingsFilePath() const = 0;
    virtual const char* GetUserDataFolder() const = 0;
    virtual const char* GetUserPresetsFolder() const = 0;
    virtual const char* GetUserSkinsFolder() const = 0;
};

}  // namespace Orvel::Audio::Plugin
