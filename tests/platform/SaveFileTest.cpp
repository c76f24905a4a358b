/*
 * Checks that saving replaces the content of a file but keeps what surrounds it: links,
 * permissions, pipes and the temporary files of other saves. The first test saves to unusual
 * targets. The second one runs saves in two threads beside leftover files and then lists the
 * folder.
 */
#include "platform/SaveFile.h"
#include "tests/TemporaryFolder.h"

#include <filesystem>
#include <fstream>
#include <set>
#include <string>
#include <thread>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <gtest/gtest.h>

namespace fs = std::filesystem;

TEST(SaveFile, WritesThroughLinksAndToPipes) {
    const CTemporaryFolder folder;
    folder.Write("a.preset", "old");
    fs::permissions(folder.GetNative("a.preset"), fs::perms::owner_all);
    fs::create_symlink("a.preset", folder.GetNative("link"));
    EXPECT_TRUE(Platform::SaveFile(folder.GetPath("link").c_str(), "new"));
    EXPECT_TRUE(fs::is_symlink(folder.GetNative("link")));
    std::string text;
    std::ifstream(folder.GetNative("a.preset")) >> text;
    EXPECT_EQ(text, "new");
    EXPECT_EQ(fs::status(folder.GetNative("a.preset")).permissions(), fs::perms::owner_all);

    ASSERT_EQ(mkfifo(folder.GetNative("pipe").c_str(), 0600), 0);
    // The reader must be open before the save, as opening a pipe for writing waits for one.
    // O_NONBLOCK lets this call return without a writer.
    const int pipe = open(folder.GetNative("pipe").c_str(), O_RDONLY | O_NONBLOCK);
    EXPECT_TRUE(Platform::SaveFile(folder.GetPath("pipe").c_str(), "new"));
    char piped[8];
    EXPECT_EQ(read(pipe, piped, sizeof piped), 3);
    close(pipe);

    // Each write to this device fails as if the disk were full.
    EXPECT_FALSE(Platform::SaveFile("C:\\dev\\full", "new"));
}

TEST(SaveFile, RemovesTheFilesOfKilledSaves) {
    const CTemporaryFolder folder;
    const std::string path = folder.Write("a.preset", "old");
    for (const char* name : {".saving0", ".saving7", ".saving notes"}) folder.Write(name, "half");
    // The lock marks this file as still in use, so it must survive. ".saving0" has no lock and
    // must go, and ".saving notes" has no number and must stay.
    const int written = open(folder.GetNative(".saving7").c_str(), O_RDONLY);
    ASSERT_EQ(flock(written, LOCK_EX), 0);

    // Saves that run at the same time must not delete each other's files.
    std::thread other([&] {
        for (int i = 0; i < 100; ++i) EXPECT_TRUE(Platform::SaveFile(path.c_str(), "new"));
    });
    for (int i = 0; i < 100; ++i) EXPECT_TRUE(Platform::SaveFile(path.c_str(), "new"));
    other.join();
    close(written);

    std::set<std::string> names;
    for (const auto& entry : fs::directory_iterator(folder.GetNative())) {
        names.insert(entry.path().filename());
    }
    EXPECT_EQ(names, (std::set<std::string>{".saving notes", ".saving7", "a.preset"}));
}
