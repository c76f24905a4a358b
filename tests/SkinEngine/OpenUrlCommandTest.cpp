/*
 * Runs the command with a replacement for xdg-open placed first in PATH, and checks which texts
 * reach it and which are refused with a logged message.
 */
#include "SkinEngine/OpenUrlCommand.h"

#include "core/MemMessageLog.h"
#include "datamodel/capture/CaptureString.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include <sys/stat.h>

using namespace Orvel;
using namespace Orvel::SkinEngine;

TEST(OpenUrlCommand, OpensOnlyWebAndMailAddresses) {
    // This replacement for the system's command writes into a pipe, so that the test can wait for
    // it.
    const CTemporaryFolder folder;
    const std::string pipe = folder.GetNative("pipe");
    folder.Write("xdg-open", "#!/bin/sh\nprintf '%s' \"$1\" >'" + pipe + "'\n");
    std::filesystem::permissions(folder.GetNative("xdg-open"), std::filesystem::perms::owner_all);
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    // Copied into a string, because the pointer returned by getenv may become invalid when setenv
    // changes the variable.
    const std::string oldPath = std::getenv("PATH");
    setenv("PATH", (folder.GetNative().string() + ":" + oldPath).c_str(), 1);

    CoreUtilities::CMemMessageLog log;
    const CDynamicObjectsDictionary objects(&log);
    COpenUrlCommand command(objects);
    DataModel::Objects::CCaptureString url;
    // Without a connected string, or with an empty one, the command does nothing and logs nothing.
    command.Execute();
    command.Connect(url);
    command.Execute();
    const char* const opened[][2] = {{"https://a.example/b?c=d&e", "https://a.example/b?c=d&e"},
                                     {"HTTP://a.example", "HTTP://a.example"},
                                     {"mailto:a@b.example", "mailto:a@b.example"},
                                     {"www.a.example", "http://www.a.example"}};
    for (const auto& [text, target] : opened) {
        url.SetValue(text);
        command.Execute();
        std::string received;
        // Opening the pipe blocks until the script opens it for writing, which makes the test wait
        // for the started process.
        std::getline(std::ifstream(pipe), received);
        EXPECT_EQ(received, target);
    }
    EXPECT_EQ(log.GetMessagesCount(), 0);

    int refused = 0;
    // A local path, a file URL, a leading space and an option are each refused with exactly one
    // message.
    for (const std::string& text : {folder.GetPath("xdg-open"), std::string("file:///etc/passwd"),
                                    std::string(" https://a.example"), std::string("--help")}) {
        url.SetValue(text.c_str());
        command.Execute();
        EXPECT_EQ(log.GetMessagesCount(), ++refused) << text;
    }
    // PATH belongs to the whole process, so later tests would otherwise find the replacement.
    setenv("PATH", oldPath.c_str(), 1);
}
