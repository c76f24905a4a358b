#include "platform/Modules.h"

#include "platform/Path.h"

#include <cstdint>
#include <fstream>
#include <string_view>

#include <dlfcn.h>
#include <sys/auxv.h>

HMODULE GetModuleHandleA() {
    // The program headers are a part of the executable.
    MEMORY_BASIC_INFORMATION executable{};
    VirtualQuery(reinterpret_cast<const void*>(getauxval(AT_PHDR)), &executable);
    return executable.AllocationBase;
}

std::string GetModuleFileNameA(HMODULE module) {
    // `dladdr` only returns the path with which a module was loaded, and this may be relative.
    std::ifstream regions("/proc/self/maps");
    for (std::string region; std::getline(regions, region);) {
        const std::size_t path = region.find('/');
        if (path == region.npos || std::stoull(region, nullptr, 16) != std::uintptr_t(module)) {
            continue;
        }
        // The system adds this if the file was replaced, as an update does.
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
