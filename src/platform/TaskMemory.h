#pragma once

#include <cstddef>

// Memory that one side of a COM interface allocates and the other side frees.

/// Null when there is none left.
void* CoTaskMemAlloc(std::size_t size);
void CoTaskMemFree(void* memory);
