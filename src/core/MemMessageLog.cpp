#include "core/MemMessageLog.h"

#include <algorithm>

namespace Orvel::CoreUtilities {

void CMemMessageLog::Log(int type, const char* text, unsigned level) {
    if (level <= limit_) messages_.push_back({type, text, level});
}

void CMemMessageLog::ClearMessages(int type) {
    messages_.remove_if([type](const CMessage& message) { return message.type == type; });
}

int CMemMessageLog::GetMessagesCount(int type) const {
    return static_cast<int>(
        std::count_if(messages_.begin(), messages_.end(),
                      [type](const CMessage& message) { return message.type == type; }));
}

}  // namespace Orvel::CoreUtilities
