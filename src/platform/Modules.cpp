#include "platform/Modules.h"

#include <cstdint>
#include <fstream>
#include <string_view>

#include <dlfcn.h>
#include <sys/auxv.h>

#include "platform/Path.h"

HMODULE GetModuleHandleA() {
    // The program headers lie at the beginning of the executable.
    MEMORY_BASIC_INFORMATION executable{};
    VirtualQuery(reinterpret_cast<const void*>(getauxval(AT_PHDR)), &executable);
    return executable.AllocationBase;
}

std::string GetModuleFileNameA(HMODULE module) {
    // The list of modules knows only the path by which each was loaded, which may be relative.
    std::ifstream regions("/proc/self/maps");
    for (std::string region; std::getline(regions, region);) {
        const std::size_t path = region.find('/');
        if (path == region.npos || std::stoull(region, nullptr, 16) != std::uintptr_t(module)) {
            continue;
        }
        // A module may be updated while it runs.
        constexpr std::string_view kReplaced = " (deleted)";
        if (region.ends_with(kReplaced)) region.resize(region.size() - kReplaced.size());
        return Platform::FromNativePath(region.substr(path));
    }
    return "";
}

std::size_t VirtualQuery(const void* address, MEMORY_BASIC_INFORMATION* region) {
    Dl_info info;
    if (!dladdr(address, &info)) return 0;
    region->AllocationBase = info.dli_fbase;
    return sizeof *region;
}
