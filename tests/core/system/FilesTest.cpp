/*
 * Tests folder creation, file queries, directory listing and module lookup on the real file
 * system. The first test points HOME at a temporary folder, so that the user's folders are created
 * inside it, then works with Windows-style paths and checks through std::filesystem where a file
 * really lands.
 */
#include "core/Paths.h"
#include "core/system/DirectoryWalker.h"
#include "core/system/Files.h"
#include "core/system/ModuleInfo.h"
#include "tests/TemporaryFolder.h"

#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

#include <gtest/gtest.h>

namespace fs = std::filesystem;

namespace Orvel::System {
namespace {

std::vector<std::string> ListNames(const char* folder) {
    std::vector<std::string> names;
    CDirectoryWalker walker(folder);
    // A new walker is at its end until MoveToBegin is called, so a loop has to begin with that
    // call.
    EXPECT_TRUE(walker.IsAtEnd());
    for (walker.MoveToBegin(); !walker.IsAtEnd(); walker.MoveNext()) {
        names.push_back(walker.GetCurrent());
    }
    return names;
}

TEST(Files, AreCreatedInTheUsersFolders) {
    const CTemporaryFolder home;
    setenv("HOME", home.GetNative().c_str(), 1);
    unsetenv("XDG_CONFIG_HOME");

    Core::CCharString base;
    ASSERT_EQ(GetDocumentsFolder(base), S_OK);
    Core::CCharString folder(base);
    CoreUtilities::AppendToPath(folder, "x\\y\\z");
    // The backslashes separate levels, so the missing parents are created as well. The second call
    // finds the folder in place and still succeeds.
    EXPECT_TRUE(CreateFolder(folder.GetString()));
    EXPECT_TRUE(CreateFolder(folder.GetString()));
    EXPECT_EQ(ListNames(folder.GetString()), (std::vector<std::string>{".", ".."}));

    Core::CCharString path(folder);
    CoreUtilities::AppendToPath(path, "a.preset");
    EXPECT_FALSE(FileExists(path.GetString()));
    std::fclose(Platform::OpenFile(path.GetString(), "w"));
    EXPECT_TRUE(FileExists(path.GetString()));
    EXPECT_FALSE(IsFolder(path.GetString()));
    EXPECT_FALSE(CreateFolder(path.GetString())) << "a file has this name";
    EXPECT_EQ(ListNames(folder.GetString()), (std::vector<std::string>{".", "..", "a.preset"}));
    // Listing a file instead of a folder gives no entries, not even the two dot names.
    EXPECT_EQ(ListNames(path.GetString()), std::vector<std::string>());
    EXPECT_TRUE(fs::exists(home.GetNative("Documents/x/y/z/a.preset")));

    ASSERT_EQ(GetApplicationDataFolder(folder), S_OK);
    EXPECT_TRUE(IsFolder(folder.GetString()));
    EXPECT_FALSE(folder == base);
    // Nothing can be created below /dev/null because it is not a folder. The call fails, yet it
    // still fills in the path that it tried, in its Windows form.
    setenv("HOME", "/dev/null", 1);
    EXPECT_NE(GetDocumentsFolder(path), S_OK);
    EXPECT_STREQ(path.GetString(), "C:\\dev\\null\\Documents");
}

TEST(ModuleInfo, FindsTheFileOfThisCode) {
    const CModuleInfo own = CModuleInfo::GetCurrentModule();
    EXPECT_STREQ(own.GetFileName(), "tests_core_system");
    EXPECT_TRUE(FileExists(own.GetPath()));
    EXPECT_EQ(own.GetHandle(), CModuleInfo(nullptr).GetHandle());

    // The address of a local variable lies on the stack, which belongs to no module, so the lookup
    // finds no file.
    int nowhere = 0;
    EXPECT_STREQ(CModuleInfo(&nowhere).GetPath(), "");
    EXPECT_STREQ(CModuleInfo(&nowhere).GetFileName(), "");
}

}  // namespace
}  // namespace Orvel::System
