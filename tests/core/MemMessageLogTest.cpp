/*
 * Checks that a message log keeps its messages in order, counts and clears them by kind, and takes
 * no more than its limit.
 */
#include "core/MemMessageLog.h"

#include <gtest/gtest.h>

#include <string>

using Orvel::CoreUtilities::CMemMessageLog;

namespace {

std::string Read(const CMemMessageLog& log) {
    std::string texts;
    for (const auto& message : log.GetMessages()) texts += message.text.GetString();
    return texts;
}

}  // namespace

TEST(MemMessageLog, KeepsMessagesInOrder) {
    CMemMessageLog log;
    std::string text = "a";
    log.Log(CMemMessageLog::kError, text.c_str(), 0);
    // Overwriting the text shows that the log has made its own copy.
    text = "x";
    log.Log(CMemMessageLog::kWarning, "b", 0);
    log.Log(CMemMessageLog::kError, "c", 0xFFFFFFFF);
    // A null text is logged as an empty one: it adds nothing to "abc" but raises the total to 4.
    log.Log(CMemMessageLog::kInformation, nullptr, 0);
    EXPECT_EQ(Read(log), "abc");
    EXPECT_EQ(log.GetMessagesCount(CMemMessageLog::kError), 2);
    EXPECT_EQ(log.GetMessagesCount(), 4);

    log.ClearMessages(CMemMessageLog::kError);
    EXPECT_EQ(Read(log), "b");
    log.ClearAll();
    EXPECT_EQ(log.GetMessagesCount(), 0);
}

TEST(MemMessageLog, DropsMessagesAboveItsLimit) {
    // When the log is full, the new message is dropped and the oldest stays.
    CMemMessageLog log(1);
    log.Log(CMemMessageLog::kError, "a", 1);
    log.Log(CMemMessageLog::kError, "b", 2);
    EXPECT_EQ(Read(log), "a");
}
