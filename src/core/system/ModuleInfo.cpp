/*
 * Looks up a module's path once, on construction.
 */
#include "core/system/ModuleInfo.h"

namespace Orvel::System {

CModuleInfo::CModuleInfo(HMODULE module)
    : module_(module ? module : GetModuleHandleA()), path_(GetModuleFileNameA(module_).c_str()) {}

CModuleInfo CModuleInfo::GetCurrentModule() {
    static const char ownData = 0;
    MEMORY_BASIC_INFORMATION region{};
    // The allocation base of an address inside a loaded module is that module's handle.
    VirtualQuery(&ownData, &region);
    return CModuleInfo(region.AllocationBase);
}

// In `C:\a\b.dll` the last backslash is at 4, so the name starts at 5.
const char* CModuleInfo::GetFileName() const { return GetPath() + path_.ReverseFind('\\', -1) + 1; }

}  // namespace Orvel::System
