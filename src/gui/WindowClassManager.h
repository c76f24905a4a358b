#pragma once

#include "core/CharString.h"
#include "core/system/CriticalSection.h"
#include "platform/windowing/Windows.h"

#include <vector>

namespace Orvel::GUI {

/// The window classes of this module, which are unregistered when it is unloaded. Each loaded copy
/// of the module has its own classes.
class CWin32WindowClassManager {
public:
    static CWin32WindowClassManager& GetInstance();
    CWin32WindowClassManager(const CWin32WindowClassManager&) = delete;
    CWin32WindowClassManager& operator=(const CWin32WindowClassManager&) = delete;

    /// Registers a window class, unless this module already has one with this name: then the other
    /// arguments are ignored. Returns the name under which the class is registered.
    Core::CCharString RegisterClass(const char* name, WNDPROC procedure, UINT style,
                                    HBRUSH background);

private:
    CWin32WindowClassManager();
    ~CWin32WindowClassManager();

    const HMODULE module_;
    System::CCriticalSection lock_;
    std::vector<Core::CCharString> classes_;
};

}  // namespace Orvel::GUI
