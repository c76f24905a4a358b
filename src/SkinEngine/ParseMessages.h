#pragma once

#include "core/MemMessageLog.h"
#include "platform/gdi/Gdi.h"

#include <vector>

namespace Orvel::SkinEngine {

// The messages of a skin go through these; each joins its parts, of which any may be null. Without
// a log they are dropped.
void LogError(Core::IMessageLog* log, const std::vector<const char*>& parts);
void LogWarning(Core::IMessageLog* log, const std::vector<const char*>& parts);
void LogInformation(Core::IMessageLog* log, const std::vector<const char*>& parts);

/// Shows what a log holds in one message box: errors always, the rest when it is asked for. A log
/// without anything to complain about gets the information "Skin parsing successful". The owner may
/// be null.
void ReportSkinParseMessages(CoreUtilities::CMemMessageLog& log, HWND owner, bool showWarnings,
                             bool showInformation);

}  // namespace Orvel::SkinEngine
