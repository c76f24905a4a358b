#pragma once

#include "core/CharString.h"
#include "core/system/CriticalSection.h"
#include "platform/windowing/Windows.h"

#include <vector>

namespace Orvel::GUI {

/// The window classes of this module, which are given back when it is unloaded. Each copy of the
/// module has its own.
class CWin32WindowClassManager {
public:
    static CWin32WindowClassManager& GetInstance();
    CWin32WindowClassManager(const CWin32WindowClassManager&) = delete;
    CWin32WindowClassManager& operator=(const CWin32WindowClassManager&) = delete;

    /// Registers the class unless it exists: what it is like is settled by the first call. Returns
    /// the name by which the window system knows it.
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
