/*
 * Builds the plug-in's paths from the module's location and from the user's folders for documents
 * and application data. The functions for the user's folders create them, while the module's data
 * folder is only computed. `CAudioPluginDllFilePaths` fills the table once, in its constructor,
 * and the getters then return pointers into it. The user's data folder has to be set before the
 * presets and skins, which are inside it.
 */
#include "plugin/AudioPluginFilePaths.h"

#include "core/Paths.h"
#include "core/system/Files.h"
#include "core/system/ModuleInfo.h"
#include "plugin/PackageInfo.h"

namespace Orvel::Audio::Plugin {

using Core::CCharString;

namespace {

constexpr const char* kMaker = "Marvane Audio";

CCharString GetModuleTitle() {
    return CoreUtilities::GetFileTitle(System::CModuleInfo::GetCurrentModule().GetPath());
}

CCharString MakeFolderIn(HRESULT (*getFolder)(CCharString&), const char* subFolder) {
    CCharString base;
    getFolder(base);
    return MakeMakerDataFolder(base.GetString(), subFolder);
}

}  // namespace

CCharString GetModuleDataFolder() {
    CCharString folder =
        CoreUtilities::GetFolderPath(System::CModuleInfo::GetCurrentModule().GetPath());
    // Appends no separator, so the folder path has to end with one.
    folder.AppendString(GetModuleTitle());
    folder.Append(" data", true);
    return folder;
}

CCharString MakeMakerDataFolder(const char* base, const char* subFolder) {
    CCharString folder(base);
    CoreUtilities::AppendToPath(folder, kMaker);
    CoreUtilities::AppendToPath(folder, subFolder);
    System::CreateFolder(folder.GetString());
    return folder;
}

CCharString GetDocumentsDataFolder(const char* subFolder) {
    return MakeFolderIn(&System::GetDocumentsFolder, subFolder);
}
CCharString GetAppDataDataFolder(const char* subFolder) {
    return MakeFolderIn(&System::GetApplicationDataFolder, subFolder);
}
CCharString GetModuleDocumentsFolder() {
    return GetDocumentsDataFolder(GetModuleTitle().GetString());
}
CCharString GetModuleAppDataFolder() { return GetAppDataDataFolder(GetModuleTitle().GetString()); }

// `folder` may point to another entry of `paths_`, as it does for the user's presets, but not to
// the entry that is being set.
void CAudioPluginFilePathsBase::Set(EPath path, const char* folder,
                                    std::initializer_list<const char*> names) {
    paths_[path] = folder;
    for (const char* name : names) CoreUtilities::AppendToPath(paths_[path], name);
}

CAudioPluginDllFilePaths::CAudioPluginDllFilePaths(const IPackageInfo* package) {
    const CCharString data = GetModuleDataFolder();
    Set(kModelFile, data.GetString(), {"Model", "model.model"});
    Set(kSharedModelFile, data.GetString(), {"Model", "shared.model"});
    Set(kUserManual, data.GetString(), {"manual.pdf"});
    Set(kAboutSkin, data.GetString(), {"About", "about.xml"});
    Set(kFactoryPresets, data.GetString(), {"Presets"});
    Set(kDefaultSkin, data.GetString(), {"Skins", "default.xml"});
    Set(kLegal, data.GetString(), {"Legal"});
    Set(kGlobalSettings, GetModuleAppDataFolder().GetString(), {"global.pref"});

    // The three paths below stay empty then. The settings file is already set, so settings can be
    // stored even for a product without a name.
    if (package && !*package->GetName()) return;
    const CCharString user =
        package ? GetDocumentsDataFolder(package->GetName()) : GetModuleDocumentsFolder();
    // With a package, the edition is a folder inside the product's folder, so that editions with
    // different names have separate presets and skins.
    Set(kUserData, user.GetString(), {package ? package->GetEdition() : ""});
    Set(kUserPresets, GetUserDataFolder(), {"Presets"});
    Set(kUserSkins, GetUserDataFolder(), {"Skins"});
    System::CreateFolder(GetUserPresetsFolder());
    System::CreateFolder(GetUserSkinsFolder());
}

}  // namespace Orvel::Audio::Plugin
