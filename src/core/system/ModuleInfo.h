#pragma once

#include "core/CharString.h"
#include "platform/Modules.h"

namespace Orvel::System {

/// A module of this process, with the path of its file.
class CModuleInfo {
public:
    /// Null stands for the executable.
    explicit CModuleInfo(HMODULE module);
    /// The module that contains this code: inside a host, that is the plug-in.
    static CModuleInfo GetCurrentModule();

    HMODULE GetHandle() const { return module_; }
    /// "" if the path is unknown.
    const char* GetPath() const { return path_.GetString(); }
    const char* GetFileName() const;

private:
    HMODULE module_;
    Core::CCharString path_;
};

}  // namespace Orvel::System
