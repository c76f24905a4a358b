/*
 * Checks the functions for Windows paths: normalizing separators, converting between absolute and
 * relative paths, and splitting a path into parts. The tests work on text alone, in tables of
 * inputs and expected results.
 */
#include "core/Paths.h"

#include <gtest/gtest.h>

using namespace Orvel::CoreUtilities;
using Orvel::Core::CCharString;

TEST(Paths, AreNormalized) {
    // Slashes become backslashes and a run of them shrinks to one, except at the start, where two
    // are kept for server names: three leading backslashes become two.
    const char* const cases[][2] = {
        {"C:/a//b/", "C:\\a\\b\\"},
        {"a/b", "a\\b"},
        {"//server\\share", "\\\\server\\share"},
        {"\\\\\\x", "\\\\x"},
        {"\\x", "\\x"},
        {"a\\\\", "a\\"},
        {"abc", "abc"},
        {"..\\a", "..\\a"},
        {"", ""},
    };
    for (const auto& [path, normalized] : cases) {
        CCharString text(path);
        NormalizePath(text);
        EXPECT_STREQ(text.GetString(), normalized) << path;
    }
}

TEST(Paths, BecomeAbsolute) {
    for (const char* path : {"C:\\a", "\\\\x"}) EXPECT_TRUE(IsAbsolutePath(path)) << path;
    // Only backslashes count here, and something must follow the prefix, so "C:\" and "\\" alone
    // are not absolute.
    for (const char* path : {"C:\\", "C:a", "c:/x", "\\x", "\\\\", ""}) {
        EXPECT_FALSE(IsAbsolutePath(path)) << path;
    }
    // The joined path is normalized but ".." is not resolved. Without a folder the text stays as
    // it is, slashes included.
    const char* const cases[][3] = {
        {"skins\\a.xml", "C:/Data", "C:\\Data\\skins\\a.xml"},
        {"..\\a", "C:\\Data\\", "C:\\Data\\..\\a"},
        {"a//b", nullptr, "a//b"},
        {"C:\\x", "C:\\Data", "C:\\x"},
    };
    for (const auto& [path, folder, absolute] : cases) {
        CCharString text(path);
        // The result says that the path was relative, even if there was no folder to put before
        // it.
        EXPECT_EQ(MakeAbsolutePath(text, folder), !IsAbsolutePath(path)) << path;
        EXPECT_STREQ(text.GetString(), absolute);
    }
}

TEST(Paths, BecomeRelative) {
    // The folder is compared without regard to case and must end at a separator, so "C:\Database"
    // does not lie in "C:\Data". The folder itself counts only when the path ends with a
    // separator. A path that lies elsewhere is still normalized, and a null or empty folder
    // contains nothing.
    const struct {
        const char* path;
        const char* folder;
        const char* relative;
        bool lies;
    } cases[] = {
        {"C:\\Data\\Skins\\a.xml", "c:\\data", "Skins\\a.xml", true},
        {"C:/Data//Skins/a.xml", "C:/Data/", "Skins\\a.xml", true},
        {"C:\\Data\\", "C:\\Data", "", true},
        {"C:\\Data", "C:\\Data", "C:\\Data", false},
        {"C:/Data/a", "C:\\Other", "C:\\Data\\a", false},
        {"C:\\Database\\a", "C:\\Data", "C:\\Database\\a", false},
        {"//server/x", "", "\\\\server\\x", false},
        {"a/b", nullptr, "a\\b", false},
    };
    for (const auto& [path, folder, relative, lies] : cases) {
        CCharString text(path);
        EXPECT_EQ(MakeRelativePath(text, folder), lies) << path;
        EXPECT_STREQ(text.GetString(), relative);
    }
}

TEST(Paths, AreSplitIntoParts) {
    // The folder keeps its trailing separators, while the last component skips them: "C:\a\b\"
    // gives "b". The extension starts at the last dot of the whole path, even if that is in a
    // folder name, so "a.b\c" has the extension ".b\c" but the title "c".
    const struct {
        const char* path;
        const char* folder;
        const char* component;
        const char* title;
        const char* extension;
    } cases[] = {
        {"C:\\Presets\\Default.preset", "C:\\Presets\\", "Default.preset", "Default", ".preset"},
        {"C:\\a\\b\\", "C:\\a\\b\\", "b", "b", ""},
        {"x\\b\\\\", "x\\b\\\\", "b", "b", ""},
        {"a\\", "a\\", "a", "a", ""},
        {"C:\\", "C:\\", "C:", "C:", ""},
        {"\\\\", "\\\\", "", "", ""},
        {"a.b\\c", "a.b\\", "c", "c", ".b\\c"},
        {"a.b.c", "", "a.b.c", "a.b", ".c"},
        {".x", "", ".x", "", ".x"},
        {"", "", "", "", ""},
    };
    for (const auto& [path, folder, component, title, extension] : cases) {
        EXPECT_STREQ(GetFolderPath(path).GetString(), folder) << path;
        EXPECT_STREQ(GetLastPathComponent(path).GetString(), component) << path;
        EXPECT_STREQ(GetFileTitle(path).GetString(), title) << path;
        EXPECT_STREQ(GetFileExtension(path).GetString(), extension) << path;
    }
}
