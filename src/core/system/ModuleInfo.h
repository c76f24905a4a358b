#pragma once

#include "core/CharString.h"
#include "platform/Modules.h"

namespace Orvel::System {

/// A module of this process and where its file lies.
class CModuleInfo {
public:
    /// Null stands for the executable.
    explicit CModuleInfo(HMODULE module);
    /// The module that holds this code: inside a host the plug-in, not the host.
    static CModuleInfo GetCurrentModule();

    HMODULE GetHandle() const { return module_; }
    /// "" when there is none.
    const char* GetPath() const { return path_.GetString(); }
    const char* GetFileName() const;

private:
    HMODULE module_;
    Core::CCharString path_;
};

}  // namespace Orvel::System
