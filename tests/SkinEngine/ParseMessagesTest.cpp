/*
 * Logs messages of different kinds and checks the message box that reports them. The box is modal,
 * so an idle handler reads its title and text and then closes it.
 */
#include "SkinEngine/ParseMessages.h"

#include "platform/windowing/Desktop.h"
#include "platform/windowing/Windows.h"

#include <gtest/gtest.h>

#include <string>

using namespace Orvel;
using namespace Orvel::SkinEngine;

namespace {

std::string GetText(HWND window) {
    std::string text(GetWindowTextLengthA(window), ' ');
    // The size passed includes the terminator, which goes where the string keeps its own.
    GetWindowTextA(window, text.data(), static_cast<int>(text.size()) + 1);
    return text;
}

/// Returns the title and the text of the message box, or "" if none appears.
std::string Report(CoreUtilities::CMemMessageLog& log, bool showWarnings, bool showInformation) {
    std::string seen;
    Platform::SetModalIdleHandler([&seen] {
        const HWND box = GetActiveWindow();
        seen = GetText(box) + ": " + GetText(GetWindow(box, GW_CHILD));
        // Return closes the box. Without it the reporting call would never come back.
        Platform::TypeText("\r");
    });
    ReportSkinParseMessages(log, nullptr, showWarnings, showInformation);
    // The handler refers to the local `seen`, so it must not stay installed after this function.
    Platform::SetModalIdleHandler(nullptr);
    return seen;
}

}  // namespace

TEST(ParseMessages, AreShownUnderTheTitleOfTheMostSeriousKind) {
    CoreUtilities::CMemMessageLog log;
    LogInformation(&log, {"i", nullptr, "1"});
    EXPECT_EQ(Report(log, true, false), "");
    // Each report that finds no problem to show logs a success message itself. This is the second
    // one, so the line appears twice.
    EXPECT_EQ(Report(log, true, true),
              "Skin Parsing Info: Information logged during skin parsing:\n- i1\n"
              "- Skin parsing successful\n- Skin parsing successful");

    log.ClearAll();
    LogWarning(&log, {"w"});
    LogInformation(&log, {"i"});
    EXPECT_EQ(Report(log, true, false),
              "Skin Parsing Warning: There were warnings while parsing the skin:\n- warning: w");
    EXPECT_EQ(Report(log, true, true),
              "Skin Parsing Warning: There were warnings while parsing the skin:\n- warning: w\n"
              "- info: i");
    EXPECT_EQ(log.GetMessagesCount(), 2);
    EXPECT_EQ(Report(log, false, false), "");
    // Warnings that are not shown do not count as a problem, so the success message is added here
    // too.
    EXPECT_EQ(log.GetMessagesCount(), 3);

    LogError(&log, {"e"});
    // Errors are shown even if both flags are off.
    EXPECT_EQ(Report(log, false, false),
              "Skin Parsing Error: There were errors while parsing the skin:\n- error: e");
    EXPECT_EQ(Report(log, true, false),
              "Skin Parsing Error: There were errors while parsing the skin:\n- warning: w\n"
              "- error: e");
}
