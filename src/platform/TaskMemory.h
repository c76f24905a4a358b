#pragma once

#include <cstddef>

// Memory that one side of a COM interface allocates and the other side frees.

/// Returns null if there is not enough memory.
void* CoTaskMemAlloc(std::size_t size);
void CoTaskMemFree(void* memory);
