/*
 * Tests how Windows-style paths, file calls, folder lookups, the opener and module queries behave
 * on top of a Linux file system. The fixture turns a temporary folder into the user's home; its
 * helpers write through native paths, hand drive-letter paths to the calls under test, and cut the
 * folder off results again. Environment variables belong to the whole process, and only HOME and
 * XDG_CONFIG_HOME are reset before each fixture test, so a test that changes PATH has to restore
 * it itself.
 */
#include "platform/Files.h"
#include "platform/Modules.h"
#include "platform/Path.h"
#include "platform/Shell.h"
#include "tests/TemporaryFolder.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include <fcntl.h>
#include <pwd.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <gtest/gtest.h>

namespace fs = std::filesystem;

namespace {

/// Each test has its own folder, which is also the user's home.
class Files : public testing::Test {
protected:
    void SetUp() override {
        // One test removes HOME and points XDG_CONFIG_HOME at its own settings. Without this
        // reset, those values would reach the next test.
        setenv("HOME", native_.c_str(), 1);
        unsetenv("XDG_CONFIG_HOME");
    }

    void Write(const char* name, const char* text = "") {
        // A stream does not create missing folders, so the parents come first. Writing a name
        // again replaces its text.
        fs::create_directories((native_ / name).parent_path());
        std::ofstream(native_ / name) << text;
    }
    // An empty name gives the folder itself with a trailing backslash, which the tests use to
    // address a folder.
    std::string GetPath(const std::string& name) const {
        return Platform::FromNativePath(native_) + '\\' + name;
    }
    /// Returns the Linux path that is used for this name, relative to the test's folder.
    std::string Find(const std::string& name) const {
        // Cutting by length relies on the folder's own part coming back unchanged. The result then
        // starts with a slash, as in "/Skins/Default.xml".
        return Platform::ToNativePath(GetPath(name).c_str()).substr(native_.native().size());
    }

    const CTemporaryFolder folder_;
    // Initialized from `folder_`, so it has to be declared after it.
    const fs::path native_ = folder_.GetNative();
};

}  // namespace

TEST(Path, IsConvertedToALinuxPathAndBack) {
    const struct {
        const char* path;
        const char* native;
    } cases[] = {
        {"C:\\no such\\a.xml", "/no such/a.xml"},
        {"c:/no such\\a/", "/no such/a/"},
        {"C:\\", "/"},
        {"no such\\..\\b", "no such/../b"},
        {"1: Intro", "1: Intro"},
        {"D:\\tmp", ""},
        {"\\\\server\\tmp", ""},
        {"//tmp", ""},
        {"", ""},
        {nullptr, ""},
    };
    // Drive C stands for the Linux root. Other drives and network paths have no counterpart and
    // become empty, as does a null path. The digit in "1: Intro" is not a drive letter, so that
    // name stays as it is.
    for (const auto& [path, native] : cases) EXPECT_EQ(Platform::ToNativePath(path), native);

    const char* const shownPaths[][2] = {{"C:\\data\\a.xml", "/data/a.xml"},
                                         {"a\\b", "a/b"},
                                         {"D:\\a", "D:\\a"},
                                         {"\\\\server\\a", "\\\\server\\a"}};
    for (const auto& [path, shown] : shownPaths) {
        EXPECT_EQ(Platform::ToShownPath(path), shown);
        EXPECT_EQ(Platform::FromNativePath(shown), path);
        // A path that already has the Windows form is not changed, so converting twice does no
        // harm.
        EXPECT_EQ(Platform::FromNativePath(path), path);
    }
    EXPECT_EQ(Platform::FromNativePath("c:/a"), "C:\\a");
}

TEST_F(Files, AreFoundInOtherLetterCase) {
    Write("Skins/Default.xml");
    Write("Skins/default.XML");
    // An exact match wins over one that differs only in case.
    EXPECT_EQ(Find("Skins\\default.XML"), "/Skins/default.XML");
    EXPECT_EQ(Find("SKINS\\DEFAULT.xml"), "/Skins/Default.xml");
    // The existing folder gets its real spelling, but "New" does not exist, so the rest is kept as
    // written. This lets a new file be created below a folder that was named in another case.
    EXPECT_EQ(Find("skins\\New\\Default.xml"), "/Skins/New/Default.xml");
}

TEST_F(Files, AreOpenedByPathsWithDriveLetters) {
    std::FILE* file = Platform::OpenFile(GetPath("a.txt").c_str(), "w");
    ASSERT_TRUE(file);
    std::fputs("a\n", file);
    std::fclose(file);
    EXPECT_EQ(fs::file_size(native_ / "a.txt"), 2u);

    struct _stat status;
    EXPECT_EQ(_stat(GetPath("A.TXT").c_str(), &status), 0);
    EXPECT_FALSE(status.st_mode & _S_IFDIR);
    EXPECT_EQ(_stat(GetPath("").c_str(), &status), 0);
    EXPECT_TRUE(status.st_mode & _S_IFDIR);
    EXPECT_EQ(_access(GetPath("a.txt").c_str(), 0), 0);

    // On Linux, fopen can open a folder for reading and only the reads fail, so the folder has to
    // be refused explicitly.
    EXPECT_FALSE(Platform::OpenFile(GetPath("").c_str(), "r")) << "a folder";
    for (const char* missing : {"D:\\", "", "C:\\no such"}) {
        EXPECT_EQ(_access(missing, 0), -1) << missing;
        EXPECT_EQ(_stat(missing, &status), -1) << missing;
        EXPECT_FALSE(Platform::OpenFile(missing, "r")) << missing;
    }
}

TEST_F(Files, AreListedByNameIgnoringCase) {
    for (const char* name : {"b", "C", "a.xml", "_", "B", "A/x"}) Write(name);
    // The target of the link is relative to the folder that contains the link, so it means the "A"
    // beside it.
    fs::create_directory_symlink("A", native_ / "link");
    std::vector<std::string> names, folders;
    WIN32_FIND_DATAA entry;
    const HANDLE search = FindFirstFileA(GetPath("*").c_str(), &entry);
    ASSERT_NE(search, INVALID_HANDLE_VALUE);
    do {
        names.push_back(entry.cFileName);
        if (entry.dwFileAttributes & FILE_ATTRIBUTE_DIRECTORY) folders.push_back(entry.cFileName);
    } while (FindNextFileA(search, &entry));
    FindClose(search);
    // Letters compare as capitals: "_" is 95, after "Z" with 90, so it comes last. Compared as
    // small letters, which start at 97, it would come before them.
    EXPECT_EQ(names,
              (std::vector<std::string>{".", "..", "A", "a.xml", "B", "b", "C", "link", "_"}));
    EXPECT_EQ(folders, (std::vector<std::string>{".", "..", "A", "link"}));
    // Resolving follows the link and also corrects the case of the last part, from "X" to the
    // file's real name "x".
    EXPECT_EQ(Platform::ResolveLinks(GetPath("link\\X").c_str()), GetPath("A\\x"));
    EXPECT_EQ(Platform::ResolveLinks(GetPath("no such").c_str()), "");

    EXPECT_EQ(FindFirstFileA(GetPath("no such\\*").c_str(), &entry), INVALID_HANDLE_VALUE);
    EXPECT_EQ(FindFirstFileA("D:\\*", &entry), INVALID_HANDLE_VALUE);
}

TEST_F(Files, FoldersAreCreatedWithTheirParents) {
    Write("file");
    EXPECT_EQ(SHCreateDirectoryExA(GetPath("x\\y\\z").c_str()), ERROR_SUCCESS);
    EXPECT_TRUE(fs::is_directory(native_ / "x/y/z"));
    // The folder is recognized despite the other case and the trailing backslash, so no second "X"
    // appears beside "x".
    EXPECT_EQ(SHCreateDirectoryExA(GetPath("X\\Y\\").c_str()), ERROR_ALREADY_EXISTS);
    EXPECT_EQ(SHCreateDirectoryExA(GetPath("file\\y").c_str()), ERROR_PATH_NOT_FOUND);
    EXPECT_EQ(SHCreateDirectoryExA("D:\\x"), ERROR_PATH_NOT_FOUND);
}

TEST_F(Files, TheUsersFoldersFollowTheDesktop) {
    std::string path;
    EXPECT_EQ(SHGetFolderPathA(CSIDL_PERSONAL, path), S_OK);
    EXPECT_EQ(path, GetPath("Documents"));
    EXPECT_EQ(SHGetFolderPathA(CSIDL_APPDATA, path), S_OK);
    EXPECT_EQ(path, GetPath(".config"));
    EXPECT_TRUE(fs::is_directory(native_ / "Documents"));

    setenv("XDG_CONFIG_HOME", (native_ / "settings").c_str(), 1);
    // The commented line names another folder, so the test fails if comments are read as settings.
    Write("settings/user-dirs.dirs",
          "# XDG_DOCUMENTS_DIR=\"/\"\nXDG_DOCUMENTS_DIR=\"$HOME/Dokumente\"\n");
    EXPECT_EQ(SHGetFolderPathA(CSIDL_PERSONAL, path), S_OK);
    EXPECT_EQ(path, GetPath("Dokumente"));
    EXPECT_EQ(SHGetFolderPathA(CSIDL_APPDATA, path), S_OK);
    EXPECT_EQ(path, GetPath("settings"));

    // A usable setting is quoted and starts with $HOME as a whole word, and escaped quotes lose
    // their backslash. The relative path, the longer variable name and the unclosed quote all lead
    // back to "Documents".
    const char* const settings[][2] = {
        {"\"$HOME/My \\\"own\\\"\"", "My \"own\""},
        {"\"relative\"", "Documents"},
        {"\"$HOMES\"", "Documents"},
        {"\"", "Documents"},
    };
    for (const auto& [setting, folder] : settings) {
        Write("settings/user-dirs.dirs", (std::string("XDG_DOCUMENTS_DIR=") + setting).c_str());
        EXPECT_EQ(SHGetFolderPathA(CSIDL_PERSONAL, path), S_OK);
        EXPECT_EQ(path, GetPath(folder)) << setting;
    }

    // No folder can be created below a device, so the call fails, yet it still reports the path it
    // tried. The name is "Documents" because the last setting written above is unusable.
    setenv("HOME", "/dev/null", 1);
    EXPECT_EQ(SHGetFolderPathA(CSIDL_PERSONAL, path), E_FAIL);
    EXPECT_EQ(path, "C:\\dev\\null\\Documents");
    // Without HOME, the home folder is read from the system's list of users.
    unsetenv("HOME");
    EXPECT_EQ(SHGetFolderPathA(CSIDL_PROFILE, path), S_OK);
    EXPECT_EQ(Platform::ToNativePath(path.c_str()), getpwuid(getuid())->pw_dir);
}

TEST_F(Files, TheOpenerGetsItsTargetAsOneArgument) {
    // This `xdg-open` writes its arguments to a pipe, so that the test can wait for them.
    const std::string oldPath = std::getenv("PATH");
    // The script ends each argument with a bar, so a target that was split in two would show up as
    // "a|b|".
    Write("xdg-open", "#!/bin/sh\nprintf '%s|' \"$@\" >\"$HOME/pipe\"\n");
    fs::permissions(native_ / "xdg-open", fs::perms::owner_all);
    ASSERT_EQ(mkfifo((native_ / "pipe").c_str(), 0600), 0);
    setenv("PATH", (native_.string() + ":" + oldPath).c_str(), 1);

    const auto open = [this](const std::string& target) {
        std::string opened;
        // Opening the pipe blocks until the script opens it for writing. It is therefore read only
        // after a successful start, since a refused target would leave the test waiting forever.
        if (ShellExecuteA(target.c_str())) std::getline(std::ifstream(native_ / "pipe"), opened);
        return opened;
    };
    Write("a $(id); b.pdf");
    // Were the name to pass through a shell, "$(id)" would be replaced and the semicolon would end
    // the command.
    EXPECT_EQ(open(GetPath("a $(id); b.pdf")), (native_ / "a $(id); b.pdf").string() + "|");
    EXPECT_EQ(open("https://a.example/b?c=d&e"), "https://a.example/b?c=d&e|");
    // A target with a leading dash would be taken for an option by the opener, even if it looks
    // like a scheme as "-a:b" does.
    for (const char* refused : {"--help", "-a:b", "C:\\no such", "D:\\", ""}) {
        EXPECT_EQ(open(refused), "") << refused;
    }

    // With no opener on the path, the call has to report failure even for a valid address.
    setenv("PATH", (native_ / "no such").c_str(), 1);
    EXPECT_FALSE(ShellExecuteA("https://a.example"));
    setenv("PATH", oldPath.c_str(), 1);
}

TEST(Modules, AreFoundByTheirCode) {
    const std::string test = GetModuleFileNameA(GetModuleHandleA());
    EXPECT_TRUE(test.starts_with("C:\\")) << test;
    EXPECT_TRUE(test.ends_with("\\tests_platform")) << test;

    // A static variable lies in the memory of the program itself, so its address leads to the
    // program's handle.
    static int ownData;
    MEMORY_BASIC_INFORMATION region;
    ASSERT_TRUE(VirtualQuery(&ownData, &region));
    EXPECT_EQ(region.AllocationBase, GetModuleHandleA());
    // This function belongs to the shared library, so its address leads there instead of to the
    // program.
    ASSERT_TRUE(VirtualQuery(reinterpret_cast<void*>(&GetModuleHandleA), &region));
    EXPECT_TRUE(GetModuleFileNameA(region.AllocationBase).ends_with("\\libplatform.so"));

    const CTemporaryFolder folder;
    folder.Write("a.so", "code");
    const int file = open(folder.GetNative("a.so").c_str(), O_RDONLY);
    // The mapping stays valid after the descriptor is closed and the file is removed. Linux then
    // lists its name with " (deleted)" appended, which must not be part of the result. The length
    // of 4 is that of "code".
    void* const module = mmap(nullptr, 4, PROT_READ, MAP_PRIVATE, file, 0);
    close(file);
    folder.Remove("a.so");
    EXPECT_EQ(GetModuleFileNameA(module), folder.GetPath("a.so")) << "replaced by an update";
    munmap(module, 4);

    // The stack belongs to no module, so the query fails.
    int onTheStack;
    EXPECT_FALSE(VirtualQuery(&onTheStack, &region));
    EXPECT_EQ(GetModuleFileNameA(nullptr), "");
}
