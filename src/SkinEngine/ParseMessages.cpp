/*
 * Writes skin messages to a log and later shows them in a single message box. The three public
 * logging functions differ only in the type they pass to `Log`. The report picks its box by the
 * most serious type that it may show: errors, then warnings, then information.
 */
#include "SkinEngine/ParseMessages.h"

#include "core/TextUtilities.h"
#include "platform/controls/MessageBox.h"

namespace Orvel::SkinEngine {

using Core::IMessageLog;

namespace {

void Log(IMessageLog* log, int type, const std::vector<const char*>& parts) {
    constexpr unsigned kLevel = 0;  // the lowest level, which every log accepts
    if (log) log->Log(type, CoreUtilities::Join(parts).GetString(), kLevel);
}

}  // namespace

void LogError(IMessageLog* log, const std::vector<const char*>& parts) {
    Log(log, IMessageLog::kError, parts);
}

void LogWarning(IMessageLog* log, const std::vector<const char*>& parts) {
    Log(log, IMessageLog::kWarning, parts);
}

void LogInformation(IMessageLog* log, const std::vector<const char*>& parts) {
    Log(log, IMessageLog::kInformation, parts);
}

void ReportSkinParseMessages(CoreUtilities::CMemMessageLog& log, HWND owner, bool showWarnings,
                             bool showInformation) {
    Core::CCharString text;
    // Appends one line per shown message to `text`, so the heading must be set first. The message
    // type is the index into both arrays, so their order must match the values of the error,
    // warning and information types.
    const auto list = [&](bool errors, bool warnings, const char* informationPrefix) {
        const char* const prefixes[] = {"error: ", "warning: ", informationPrefix};
        const bool isShown[] = {errors, warnings, showInformation};
        for (const auto& message : log.GetMessages()) {
            if (!isShown[message.type]) continue;
            text.AppendString(
                CoreUtilities::Join({"\n- ", prefixes[message.type], message.text.GetString()}));
        }
    };
    if (log.GetMessagesCount(IMessageLog::kError) > 0) {
        text = "There were errors while parsing the skin:";
        list(true, showWarnings, "info: ");
        MessageBoxA(owner, text.GetString(), "Skin Parsing Error", MB_ICONERROR);
    } else if (showWarnings && log.GetMessagesCount(IMessageLog::kWarning) > 0) {
        text = "There were warnings while parsing the skin:";
        list(false, true, "info: ");
        MessageBoxA(owner, text.GetString(), "Skin Parsing Warning", MB_ICONWARNING);
    } else {
        // Logged before the list is made, so that the box contains this message too. It is added
        // even if no box is shown.
        LogInformation(&log, {"Skin parsing successful"});
        if (!showInformation) return;
        text = "Information logged during skin parsing:";
        // Only information is listed here, so the lines need no prefix.
        list(false, false, "");
        MessageBoxA(owner, text.GetString(), "Skin Parsing Info", MB_ICONINFORMATION);
    }
}

}  // namespace Orvel::SkinEngine
