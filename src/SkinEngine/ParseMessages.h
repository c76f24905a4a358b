#pragma once

#include "core/MemMessageLog.h"
#include "platform/gdi/Gdi.h"

#include <vector>

namespace Orvel::SkinEngine {

// These functions log a message about a skin. The message consists of all `parts`, each of which
// may be null. Nothing happens if the log is null.
void LogError(Core::IMessageLog* log, const std::vector<const char*>& parts);
void LogWarning(Core::IMessageLog* log, const std::vector<const char*>& parts);
void LogInformation(Core::IMessageLog* log, const std::vector<const char*>& parts);

/// Shows the messages of a log in one message box: errors always, warnings and information only on
/// request. If there is no error, and no warning to show, first adds the information "Skin parsing
/// successful" to the log. The owner may be null.
void ReportSkinParseMessages(CoreUtilities::CMemMessageLog& log, HWND owner, bool showWarnings,
                             bool showInformation);

}  // namespace Orvel::SkinEngine
