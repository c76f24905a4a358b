#pragma once

#include "platform/Types.h"

#include <cstddef>
#include <string>

// The files whose code runs in this process. A module's handle is the address where it begins.

/// The executable.
HMODULE GetModuleHandleA();
/// The module's path, "" when there is none.
std::string GetModuleFileNameA(HMODULE module);

struct MEMORY_BASIC_INFORMATION {
    void* AllocationBase;
};
/// Finds the module that holds the address; 0 when none does.
std::size_t VirtualQuery(const void* address, MEMORY_BASIC_INFORMATION* region);
