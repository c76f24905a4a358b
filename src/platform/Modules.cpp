#include "platform/Modules.h"

#include <dlfcn.h>
#include <link.h>
#include <sys/auxv.h>

#include <filesystem>

#include "platform/Path.h"

HMODULE GetModuleHandleA() {
    // The program headers lie at the beginning of the executable.
    MEMORY_BASIC_INFORMATION executable{};
    VirtualQuery(reinterpret_cast<const void*>(getauxval(AT_PHDR)), &executable);
    return executable.AllocationBase;
}

std::string GetModuleFileNameA(HMODULE module) {
    Dl_info info;
    link_map* map = nullptr;
    if (!dladdr1(module, &info, reinterpret_cast<void**>(&map), RTLD_DL_LINKMAP)) return "";
    // The executable has no name in the list of modules.
    std::error_code error;
    return Platform::FromNativePath(
        std::filesystem::canonical(*map->l_name ? map->l_name : "/proc/self/exe", error));
}

std::size_t VirtualQuery(const void* address, MEMORY_BASIC_INFORMATION* region) {
    Dl_info info;
    if (!dladdr(address, &info)) return 0;
    region->AllocationBase = info.dli_fbase;
    return sizeof *region;
}
