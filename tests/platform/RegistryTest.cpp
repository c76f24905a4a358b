/*
 * Checks the registry calls against a real file: what they store, which errors they return and
 * what happens to the file itself. The fixture points the registry at a file in a temporary folder
 * before each test and resets the path afterwards, so tests share no values. Some tests then
 * choose another path, or change the environment through CVariable, to make the file impossible to
 * create or read. Others compare links on disk or write from several threads.
 */
#include "platform/Registry.h"
#include "platform/Shell.h"
#include "tests/TemporaryFolder.h"

#include <cstdlib>
#include <filesystem>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include <gtest/gtest.h>

/// Changes an environment variable, and restores it in the destructor.
class CVariable {
public:
    // Keeps only the pointer to the name, which must outlive the object. The old value is copied,
    // because `setenv` may invalidate what `getenv` returned.
    CVariable(const char* name, const char* value) : name_(name) {
        if (const char* const old = std::getenv(name)) old_ = old;
        setenv(name, value, 1);
    }
    ~CVariable() { old_ ? setenv(name_, old_->c_str(), 1) : unsetenv(name_); }

private:
    const char* const name_;
    std::optional<std::string> old_;
};

class Registry : public testing::Test {
protected:
    Registry() { Platform::SetRegistryFile(folder_.GetPath("registry")); }
    ~Registry() override { Platform::SetRegistryFile(""); }

    static std::string Get(const char* key, const char* name) {
        // Stays "none" if the value is missing, which tells that case from an empty value.
        std::string value = "none";
        RegGetValueA(HKEY_CLASSES_ROOT, key, name, &value);
        return value;
    }
    static std::vector<std::string> GetSubkeys(const HKEY& key) {
        std::vector<std::string> names;
        // The number of names found so far is also the index of the next subkey. The first result
        // other than success ends the loop.
        for (std::string name; RegEnumKeyExA(key, names.size(), &name) == ERROR_SUCCESS;) {
            names.push_back(name);
        }
        return names;
    }

    const CTemporaryFolder folder_;
};

TEST_F(Registry, StoresAnyTextInNestedKeys) {
    // The length of 11 keeps both zero characters. Without it, the string would end before the
    // first one, after 8 characters.
    const std::string text("a \"b\" \\\n\0c\0", 11);
    ASSERT_EQ(RegSetKeyValueA(HKEY_CLASSES_ROOT, "Plug\\{1}", "Text", text), ERROR_SUCCESS);
    ASSERT_EQ(RegSetKeyValueA(HKEY_CLASSES_ROOT, "Plug\\{1}\\Deep", "", ""), ERROR_SUCCESS);
    // Keys and names ignore case: the next call replaces this value, and the key is listed once,
    // as "{2}".
    ASSERT_EQ(RegSetKeyValueA(HKEY_CLASSES_ROOT, "plug\\{2}", "text", "old"), ERROR_SUCCESS);
    ASSERT_EQ(RegSetKeyValueA(HKEY_CLASSES_ROOT, "PLUG\\{2}", "TEXT", "new"), ERROR_SUCCESS);
    ASSERT_EQ(RegSetKeyValueA(HKEY_CLASSES_ROOT, "Plugs", "", "other"), ERROR_SUCCESS);
    EXPECT_EQ(Get("Plug\\{1}", "Text"), text);
    EXPECT_EQ(Get("Plug\\{1}\\Deep", ""), "");
    EXPECT_EQ(Get("Plug\\{2}", "Text"), "new");
    EXPECT_EQ(Get("Plug\\{2}", "Other"), "none");

    HKEY key;
    ASSERT_EQ(RegOpenKeyExA(HKEY_CLASSES_ROOT, "Plug", &key), ERROR_SUCCESS);
    EXPECT_EQ(GetSubkeys(key), (std::vector<std::string>{"{1}", "{2}"}));
    EXPECT_EQ(RegDeleteTreeA(key, "{1}"), ERROR_SUCCESS);
    EXPECT_EQ(RegDeleteTreeA(key, "{1}"), ERROR_FILE_NOT_FOUND);
    EXPECT_EQ(GetSubkeys(key), std::vector<std::string>{"{2}"});
    EXPECT_EQ(RegDeleteTreeA(HKEY_CLASSES_ROOT, "Plug"), ERROR_SUCCESS);
    EXPECT_EQ(GetSubkeys(HKEY_CLASSES_ROOT), std::vector<std::string>{"Plugs"});
    EXPECT_EQ(RegOpenKeyExA(HKEY_CLASSES_ROOT, "Plug\\{2}", &key), ERROR_FILE_NOT_FOUND);

    // An unchanged value is not written: otherwise, a new file would have replaced the one with the
    // hard link.
    std::filesystem::create_hard_link(folder_.GetNative("registry"), folder_.GetNative("second"));
    EXPECT_EQ(RegSetKeyValueA(HKEY_CLASSES_ROOT, "Plugs", "", "other"), ERROR_SUCCESS);
    EXPECT_EQ(std::filesystem::hard_link_count(folder_.GetNative("registry")), 2u);

    Platform::SetRegistryFile("C:\\no folder\\registry");
    EXPECT_EQ(RegSetKeyValueA(HKEY_CLASSES_ROOT, "Plug", "", ""), ERROR_ACCESS_DENIED);
    EXPECT_EQ(Platform::GetRegistryError(), "/no folder/registry: No such file or directory");
}

TEST_F(Registry, FailsWithoutASettingsFolder) {
    // HOME is a device and not a folder, so nothing can be created below it.
    const CVariable home("HOME", "/dev/null");
    const CVariable settings("XDG_CONFIG_HOME", "");
    // Drops the path set by the fixture, so that the environment decides where the file is.
    Platform::SetRegistryFile("");
    EXPECT_EQ(RegSetKeyValueA(HKEY_CLASSES_ROOT, "Plug", "", ""), ERROR_ACCESS_DENIED);
    // An empty folder name plus a suffix would leave a lock file in the current folder.
    EXPECT_FALSE(std::filesystem::exists(".lock"));

    // The error gives the reason why the folder cannot be created, not only that it is missing.
    const std::filesystem::path link = folder_.GetNative("link");
    // The link exists but its target does not, so creating a folder with this name fails with
    // "File exists".
    std::filesystem::create_symlink("no/folder", link);
    // Destroyed before `settings`, so the two changes of the same variable are undone in reverse
    // order.
    const CVariable other("XDG_CONFIG_HOME", link.c_str());
    EXPECT_EQ(RegSetKeyValueA(HKEY_CLASSES_ROOT, "Plug", "", ""), ERROR_ACCESS_DENIED);
    EXPECT_EQ(Platform::GetRegistryError(), link.string() + "/orvel.registry: File exists");
}

/// The file may be unreadable for a moment, for example if the process has too many open files, but
/// writable again soon after. A link to itself behaves in the same way: it cannot be opened, but it
/// can be replaced.
TEST_F(Registry, KeepsItsFileWhenItCannotBeRead) {
    const std::string file = folder_.GetNative("registry");
    // The first target is the link itself, which cannot be opened. The second is the folder, which
    // can be opened but not read as a file.
    for (const char* target : {"registry", "."}) {
        std::filesystem::remove(file);
        std::filesystem::create_symlink(target, file);
        std::string value;
        EXPECT_EQ(RegGetValueA(HKEY_CLASSES_ROOT, "Plug", "", &value), ERROR_ACCESS_DENIED);
        // Writing must fail too: a file built without the old content would lose the other values.
        EXPECT_EQ(RegSetKeyValueA(HKEY_CLASSES_ROOT, "Plug", "", ""), ERROR_ACCESS_DENIED);
        EXPECT_TRUE(std::filesystem::is_symlink(file));
        EXPECT_TRUE(Platform::GetRegistryError().starts_with(file + ": ")) << target;
    }
}

TEST_F(Registry, KeepsTheChangesOfConcurrentWriters) {
    std::vector<std::thread> writers;
    for (const char* name : {"a", "b", "c", "d"}) {
        // Four threads add three values each to one file. If reading and writing back were not one
        // locked step, a thread could overwrite what another has just added, and some of the 12
        // values would be missing below.
        writers.emplace_back([name] {
            for (const char* key : {"1", "2", "3"}) {
                RegSetKeyValueA(HKEY_CLASSES_ROOT, key, name, "set");
            }
        });
    }
    for (std::thread& writer : writers) writer.join();
    for (const char* name : {"a", "b", "c", "d"}) {
        for (const char* key : {"1", "2", "3"}) EXPECT_EQ(Get(key, name), "set");
    }
}
