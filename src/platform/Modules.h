#pragma once

#include "platform/Types.h"

#include <cstddef>
#include <string>

// Modules are the files whose code runs in this process: the executable and its libraries. A
// module's handle is the address at which it starts.

/// Returns the executable.
HMODULE GetModuleHandleA();
/// Returns the module's path, or "" if there is no such module.
std::string GetModuleFileNameA(HMODULE module);

struct MEMORY_BASIC_INFORMATION {
    void* AllocationBase;
};
/// Finds the module that contains the address. Returns 0 if there is none.
std::size_t VirtualQuery(const void* address, MEMORY_BASIC_INFORMATION* region);
