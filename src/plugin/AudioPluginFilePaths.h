#pragma once

#include "core/CharString.h"
#include "plugin/AudioPluginDataPath.h"

namespace Orvel::Audio::Plugin {

class IPackageInfo;

// The data folder of the module that contains this code: for "C:\Plugins\Analyser.dll", it is
// "C:\Plugins\Analyser data".

/// Returns the path without creating the folder.
Core::CCharString GetModuleDataFolder();
/// Returns the folder `subFolder` inside the maker's folder, which is inside `base`. Creates all of
/// them, like the functions below.
Core::CCharString MakeMakerDataFolder(const char* base, const char* subFolder);
Core::CCharString GetDocumentsDataFolder(const char* subFolder);
Core::CCharString GetAppDataDataFolder(const char* subFolder);
Core::CCharString GetModuleDocumentsFolder();
Core::CCharString GetModuleAppDataFolder();

/// Returns the paths that the derived class has set.
class CAudioPluginFilePathsBase : public virtual IAudioPluginDataPath {
public:
    const char* GetModelFilePath() const override { return Get(kModelFile); }
    const char* GetSharedModelFilePath() const override { return Get(kSharedModelFile); }
    const char* GetUserManualPath() const override { return Get(kUserManual); }
    const char* GetAboutSkinPath() const override { return Get(kAboutSkin); }
    const char* GetFactoryPresetsFolder() const override { return Get(kFactoryPresets); }
    const char* GetDefaultSkinPath() const override { return Get(kDefaultSkin); }
    const char* GetLegalPath() const override { return Get(kLegal); }
    const char* GetGlobalSettingsFilePath() const override { return Get(kGlobalSettings); }
    const char* GetUserDataFolder() const override { return Get(kUserData); }
    const char* GetUserPresetsFolder() const override { return Get(kUserPresets); }
    const char* GetUserSkinsFolder() const override { return Get(kUserSkins); }

protected:
    enum EPath {
        kModelFile,
        kSharedModelFile,
        kUserManual,
        kAboutSkin,
        kFactoryPresets,
        kDefaultSkin,
        kLegal,
        kGlobalSettings,
        kUserData,
        kUserPresets,
        kUserSkins,
        kPathsCount
    };

    /// Sets the path to `folder`, followed by the names of its sub-folders and the file.
    void Set(EPath path, const char* folder, std::initializer_list<const char*> names);
    const char* Get(EPath path) const { return paths_[path].GetString(); }

private:
    Core::CCharString paths_[kPathsCount];
};

/// The paths for this module and its user. Creates the user's folders.
class CAudioPluginDllFilePaths : public CAudioPluginFilePathsBase {
public:
    /// The user's folder for presets and skins is named after the product or, if `package` is null,
    /// after the module. If the product has no name, there is no such folder.
    explicit CAudioPluginDllFilePaths(const IPackageInfo* package);
};

}  // namespace Orvel::Audio::Plugin
