/*
 * Tests how the plug-in's default settings are planned, saved, loaded and merged with a file that
 * other programs write, and how its file paths are built. The settings tests each make their own
 * `CTestPaths`, pass it to the settings, and call `Initialize` before they read controllers,
 * because the plan depends on the numbers of parameters. Controllers are read and written as whole
 * collections: get them, change an entry, set them again. Some tests also edit or remove
 * `global.pref` directly before they load it. The last test uses no settings, but builds paths
 * from environment variables.
 */
#include "core/FunctionCommand.h"
#include "datamodel/objects/ParamInfo.h"
#include "plugin/AudioPluginDefaultSettings.h"
#include "plugin/AudioPluginFilePaths.h"
#include "plugin/PackageInfo.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

using namespace Orvel;
using namespace Orvel::Audio::Plugin;

namespace {

/// Puts the settings file into a temporary folder.
class CTestPaths : public CAudioPluginFilePathsBase {
public:
    CTestPaths() {
        Set(kDefaultSkin, GetModuleDataFolder().GetString(), {"Skins", "default.xml"});
        Set(kGlobalSettings, folder.GetPath("global.pref").c_str(), {});
    }

    CTemporaryFolder folder;
};

class CParamsInfo
    : public CoreUtilities::TDynamicCollection<DataModel::Objects::CParamInfo,
                                               DataModel::Objects::IConstParamInfo,
                                               CAudioPluginDefaultSettings::IParamsInfo> {
public:
    // The maximum equals the parameter's index, so a setting whose maximum is 127 must belong to
    // parameter 127.
    explicit CParamsInfo(int count) : TDynamicCollection(count) {
        for (int i = 0; i < count; ++i) GetStorage()[i].SetMax(i);
    }
};

// Channel 2, number 71 with automation and a maximum of 199 give "2:71 automation 199". The
// maximum is cut to a whole number.
std::string GetPlan(const IMIDICCSetting& setting) {
    return std::to_string(setting.GetChannel()) + ":" + std::to_string(setting.GetNumber()) +
           (setting.IsAutomationEnabled() ? " automation " : " ") +
           std::to_string(static_cast<int>(setting.GetMax()));
}

}  // namespace

TEST(DefaultSettings, EachParameterGetsItsOwnController) {
    const CTestPaths paths;
    CAudioPluginDefaultSettings settings(paths);
    CMIDICCSettings inputs(200), outputs(200);
    const auto initialize = [&](int inputsCount, int outputsCount) {
        settings.Initialize(CParamsInfo(inputsCount), CParamsInfo(outputsCount));
        settings.GetInputCCSettings(inputs);
        settings.GetOutputCCSettings(outputs);
    };
    // With 128 inputs a single channel value, 0, is enough for the numbers 0 to 127. Outputs start
    // at 1:1, so the last one lies 127 steps further, at 1 + 127 = 128, which carries over to
    // number 0 of channel 2.
    initialize(128, 128);
    EXPECT_EQ(GetPlan(inputs.GetAt(0)), "0:0 automation 0");
    EXPECT_EQ(GetPlan(inputs.GetAt(127)), "0:127 automation 127");
    EXPECT_EQ(GetPlan(outputs.GetAt(0)), "1:1 0");
    EXPECT_EQ(GetPlan(outputs.GetAt(127)), "2:0 127");
    // 200 inputs do not fit into 128 numbers, so they start at channel 1 instead of 0 and continue
    // on channel 2: input 199 gets number 199 - 128 = 71. Initializing again replaces the earlier
    // plan.
    initialize(200, 3);
    EXPECT_EQ(GetPlan(inputs.GetAt(0)), "1:0 automation 0");
    EXPECT_EQ(GetPlan(inputs.GetAt(128)), "2:0 automation 128");
    EXPECT_EQ(GetPlan(inputs.GetAt(199)), "2:71 automation 199");
}

TEST(DefaultSettings, AreSavedAndLoaded) {
    const CTestPaths paths;
    const std::string skin = std::string(GetModuleDataFolder().GetString()) + "\\Skins\\a.xml";
    {
        // This object lives only in the block, so what the second one returns below must come from
        // the file.
        CAudioPluginDefaultSettings settings(paths);
        settings.Initialize(CParamsInfo(3), CParamsInfo(1));
        CMIDICCSettings inputs(3);
        settings.GetInputCCSettings(inputs);
        inputs.GetAt(1).SetNumber(99);
        settings.SetInputCCSettings(inputs);
        settings.SetSkinFile(skin.c_str());
        settings.SetOutputRefreshRate(20.0);
        settings.Save();
    }
    std::string text;
    // With '\0' as the delimiter, `getline` reads the whole file instead of its first line.
    std::getline(std::ifstream(paths.folder.GetNative("global.pref")), text, '\0');
    // A skin below the module's data folder is stored relative to it. `GetSkinFile` gives the full
    // path again after loading.
    EXPECT_NE(text.find("skinFile=\"Skins\\a.xml\""), std::string::npos) << text;

    CAudioPluginDefaultSettings settings(paths);
    settings.Initialize(CParamsInfo(2), CParamsInfo(1));  // another filter, with fewer parameters
    settings.Load();
    CMIDICCSettings inputs(2);
    settings.GetInputCCSettings(inputs);
    EXPECT_EQ(inputs.GetAt(1).GetNumber(), 99);
    EXPECT_STREQ(settings.GetSkinFile().get(), skin.c_str());
    EXPECT_EQ(settings.GetOutputRefreshRate(), 20.0);

    // A path that starts with a slash is not taken as relative to the data folder, but becomes a
    // path on drive C.
    paths.folder.Write("global.pref", "<G skinFile='/skins/a.xml'/>");
    settings.Load();
    EXPECT_STREQ(settings.GetSkinFile().get(), "C:\\skins\\a.xml");

    // Without a file, loading returns to the defaults instead of keeping what was loaded before:
    // number 1 for the second input, the default skin and a rate of 50.
    paths.folder.Remove("global.pref");
    settings.Load();
    settings.GetInputCCSettings(inputs);
    EXPECT_EQ(inputs.GetAt(1).GetNumber(), 1);
    EXPECT_STREQ(settings.GetSkinFile().get(), paths.GetDefaultSkinPath());
    EXPECT_EQ(settings.GetOutputRefreshRate(), 50.0);
}

TEST(DefaultSettings, KeepTheChangesOfOtherPrograms) {
    const CTestPaths paths;
    CAudioPluginDefaultSettings settings(paths), other(paths);
    CMIDICCSettings inputs(1);
    const auto getNumber = [&] {
        settings.GetInputCCSettings(inputs);
        return inputs.GetAt(0).GetNumber();
    };
    // Both objects load before either has saved, so what `other` saves later is new to `settings`.
    for (auto* const each : {&settings, &other}) {
        each->Initialize(CParamsInfo(1), CParamsInfo(1));
        each->Load();
    }
    inputs.GetAt(0).SetNumber(99);
    other.SetInputCCSettings(inputs);
    EXPECT_TRUE(other.Save());
    int changes = 0;
    Core::CFunctionCommand count([&] { ++changes; });
    // The listener is added just before `Refresh`, so it counts only the change that comes from
    // the file.
    settings.GetInputCCSettingsChangedEventProvider().AddListener(count);
    settings.Refresh();
    EXPECT_EQ(getNumber(), 99);
    EXPECT_EQ(changes, 1);

    // Settings that could not be saved are not replaced by those in the file.
    inputs.GetAt(0).SetNumber(7);
    settings.SetInputCCSettings(inputs);
    settings.Refresh();
    EXPECT_EQ(getNumber(), 7);
    EXPECT_TRUE(settings.Save());
    // A file that cannot be parsed must not replace the current values, so `Refresh` keeps number
    // 7.
    paths.folder.Write("global.pref", "<G");
    settings.Refresh();
    EXPECT_EQ(getNumber(), 7);
}

TEST(DefaultSettings, ReplaceInvalidRefreshRates) {
    const CTestPaths paths;
    CAudioPluginDefaultSettings settings(paths);
    // This differs from the rate of 50 that applies otherwise, so a fallback to the default is
    // recognizable.
    settings.SetDefaultOutputRefreshRate(40.0);
    const std::pair<const char*, double> cases[] = {
        {"<G version='3' outputRefreshRate='12.5'/>", 12.5},
        {"<G version='3' outputRefreshRate='0'/>", 0.0},
        {"<G version='3' outputRefreshRate='-1'/>", 40.0},
        {"<G version='3' outputRefreshRate='1e-9'/>", 40.0},
        {"<G version='3' outputRefreshRate='nan'/>", 40.0},
        {"<G version='2' outputRefreshRate='12.5'/>", 40.0},
        {"<G", 40.0},
    };
    // One object reads all files in turn. Its rate is 0 when the file with -1 is loaded, so the 40
    // that follows is the default and not a value kept from before. A rate of 0 is valid, but
    // negative, tiny and NaN rates are not, and the rate in a version 2 file is ignored.
    for (const auto& [file, rate] : cases) {
        paths.folder.Write("global.pref", file);
        settings.Load();
        EXPECT_EQ(settings.GetOutputRefreshRate(), rate) << file;
    }
    int changes = 0;
    Core::CFunctionCommand count([&] { ++changes; });
    settings.GetOutputRefreshRateChangedEventProvider().AddListener(count);
    // The rate is 40 here, so the first call is a change. The second one repeats it and must not
    // notify.
    settings.SetOutputRefreshRate(30.0);
    settings.SetOutputRefreshRate(30.0);
    EXPECT_EQ(changes, 1);
}

TEST(FilePaths, UserFoldersAreNamedAfterTheProductOrTheModule) {
    const CTemporaryFolder home;
    // `getUserFolder` builds new paths in each call, so they follow the environment as it is at
    // that time.
    setenv("HOME", home.GetNative().c_str(), 1);
    unsetenv("XDG_CONFIG_HOME");
    const auto getUserFolder = [](const IPackageInfo* package) {
        const std::string path = CAudioPluginDllFilePaths(package).GetUserPresetsFolder();
        // `find` returns `npos` if the name is missing, and `substr(npos)` would throw. Limiting
        // the position to the size gives an empty text instead, as for the package without a name.
        return path.substr(std::min(path.find("Marvane"), path.size()));
    };
    const CPackageInfo product("Product", "Stereo"), nameless("", "Stereo");
    EXPECT_EQ(getUserFolder(&product), "Marvane Audio\\Product\\Stereo\\Presets");
    EXPECT_EQ(getUserFolder(nullptr), "Marvane Audio\\tests_plugin\\Presets");
    EXPECT_EQ(getUserFolder(&nameless), "");
    // If the folders cannot be created, the path stays the same, so that no file is saved
    // elsewhere.
    setenv("HOME", "/dev/null", 1);
    // /dev/null is not a directory, so nothing can be created below it.
    EXPECT_EQ(std::string(CAudioPluginDllFilePaths(&product).GetUserPresetsFolder()),
              "C:\\dev\\null\\Documents\\Marvane Audio\\Product\\Stereo\\Presets");
    setenv("HOME", home.GetNative().c_str(), 1);

    const CAudioPluginDllFilePaths paths(&product);
    EXPECT_TRUE(std::filesystem::is_directory(Platform::ToNativePath(paths.GetUserSkinsFolder())));
    EXPECT_TRUE(
        std::string(paths.GetModelFilePath()).ends_with("\\tests_plugin data\\Model\\model.model"));
    EXPECT_TRUE(std::string(paths.GetGlobalSettingsFilePath())
                    .ends_with("\\Marvane Audio\\tests_plugin\\global.pref"));
    // Asking for paths in the module's data folder must not create that folder.
    EXPECT_FALSE(
        std::filesystem::exists(Platform::ToNativePath(GetModuleDataFolder().GetString())));
}
