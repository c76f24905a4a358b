#pragma once

#include "core/CharString.h"
#include "core/MessageLog.h"

#include <limits>
#include <list>

namespace Orvel::CoreUtilities {

/// Keeps the messages of an operation in the order of their arrival.
class CMemMessageLog : public Core::IMessageLog {
public:
    struct CMessage {
        int type;
        Core::CCharString text;
        unsigned level;
    };

    /// Messages above the level `limit` are dropped.
    explicit CMemMessageLog(unsigned limit = std::numeric_limits<unsigned>::max())
        : limit_(limit) {}

    void Log(int type, const char* text, unsigned level) override;

    void ClearMessages(int type);
    void ClearAll() { messages_.clear(); }

    int GetMessagesCount(int type) const;
    int GetMessagesCount() const { return static_cast<int>(messages_.size()); }
    const std::list<CMessage>& GetMessages() const { return messages_; }

private:
    const unsigned limit_;
    std::list<CMessage> messages_;
};

}  // namespace Orvel::CoreUtilities
