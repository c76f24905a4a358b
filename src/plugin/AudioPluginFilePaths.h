#pragma once

#include "core/CharString.h"
#include "plugin/AudioPluginDataPath.h"

namespace Orvel::Audio::Plugin {

class IPackageInfo;

// The folders of the module that holds this code: "C:\Plugins\Analyser.dll" has its data in
// "C:\Plugins\Analyser data".

/// It is not created.
Core::CCharString GetModuleDataFolder();
/// The maker's folder in another one, and in that `subFolder`, all of them created.
Core::CCharString MakeMakerDataFolder(const char* base, const char* subFolder);
Core::CCharString GetDocumentsDataFolder(const char* subFolder);
Core::CCharString GetAppDataDataFolder(const char* subFolder);
Core::CCharString GetModuleDocumentsFolder();
Core::CCharString GetModuleAppDataFolder();

/// The paths as they were filled in.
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

    /// Each name lies in the folder before it.
    void Set(EPath path, const char* folder, std::initializer_list<const char*> names);
    const char* Get(EPath path) const { return paths_[path].GetString(); }

private:
    Core::CCharString paths_[kPathsCount];
};

/// The paths of this module and of the user. Creates the user's folders.
class CAudioPluginDllFilePaths : public CAudioPluginFilePathsBase {
public:
    /// The product names the folders of the user's presets and skins. Without one the module does,
    /// and there are none when the product has no name.
    explicit CAudioPluginDllFilePaths(const IPackageInfo* package);
};

}  // namespace Orvel::Audio::Plugin
