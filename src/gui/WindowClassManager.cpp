#include "gui/WindowClassManager.h"

#include "core/system/ModuleInfo.h"

#include <cinttypes>

namespace Orvel::GUI {

CWin32WindowClassManager& CWin32WindowClassManager::GetInstance() {
    static CWin32WindowClassManager manager;
    return manager;
}

CWin32WindowClassManager::CWin32WindowClassManager()
    : module_(System::CModuleInfo::GetCurrentModule().GetHandle()) {}

CWin32WindowClassManager::~CWin32WindowClassManager() {
    for (const Core::CCharString& name : classes_) UnregisterClassA(name.GetString(), module_);
}

Core::CCharString CWin32WindowClassManager::RegisterClass(const char* name, WNDPROC procedure,
                                                          UINT style, HBRUSH background) {
    Core::CCharString fullName;
    fullName.Format("%016" PRIXPTR "%s", reinterpret_cast<std::uintptr_t>(module_), name);
    const WNDCLASSA description{style, procedure, module_, background, fullName.GetString()};
    if (RegisterClassA(&description)) {
        const Core::CAutoLock lock(&lock_);
        classes_.push_back(fullName);
    }
    return fullName;
}

}  // namespace Orvel::GUI
