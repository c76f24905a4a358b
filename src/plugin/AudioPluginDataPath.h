#pragma once

namespace Orvel::Audio::Plugin {

/// Where the plug-in's files and folders are. A text is never null, and empty when there is no such
/// place; nobody has looked whether anything is there.
class IAudioPluginDataPath {
public:
    virtual ~IAudioPluginDataPath() = default;

    // Beside the module, only to be read.
    virtual const char* GetModelFilePath() const = 0;
    virtual const char* GetSharedModelFilePath() const = 0;
    virtual const char* GetUserManualPath() const = 0;
    virtual const char* GetAboutSkinPath() const = 0;
    virtual const char* GetFactoryPresetsFolder() const = 0;
    virtual const char* GetDefaultSkinPath() const = 0;
    virtual const char* GetLegalPath() const = 0;

    // The user's own.
    virtual const char* GetGlobalSettingsFilePath() const = 0;
    virtual const char* GetUserDataFolder() const = 0;
    virtual const char* GetUserPresetsFolder() const = 0;
    virtual const char* GetUserSkinsFolder() const = 0;
};

}  // namespace Orvel::Audio::Plugin
