#pragma once

namespace Orvel::Core {

/// Collects the messages of a long operation, to be shown after it.
class IMessageLog {
public:
    enum EType { kError = 0, kWarning = 1, kInformation = 2 };

    virtual ~IMessageLog() = default;

    /// `level` is a verbosity: messages above the log's limit are dropped.
    virtual void Log(int type, const char* text, unsigned level) = 0;
};

}  // namespace Orvel::Core
