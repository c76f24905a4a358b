#pragma once

#include <cstddef>

// The sanitizers define these functions. Without a sanitizer, both are null.
extern "C" __attribute__((weak)) int __sanitizer_install_malloc_and_free_hooks(
    void (*onAllocate)(const volatile void*, std::size_t), void (*onFree)(const volatile void*));
extern "C" __attribute__((weak)) std::size_t __sanitizer_get_current_allocated_bytes();

/// Returns how often this thread has allocated memory since the first call of this function. Always
/// 0 without a sanitizer.
inline int GetAllocations() {
    static thread_local int count = 0;
    [[maybe_unused]] static const bool counting =
        __sanitizer_install_malloc_and_free_hooks &&
        __sanitizer_install_malloc_and_free_hooks(
            [](const volatile void*, std::size_t) { ++count; }, [](const volatile void*) {});
    return count;
}

/// Returns how often `run` allocates memory on this thread.
template <class TRun>
int CountAllocations(TRun run) {
    const int before = GetAllocations();
    run();
    return GetAllocations() - before;
}

/// Returns the number of bytes that are currently allocated by all threads. Always 0 without a
/// sanitizer.
inline std::size_t GetAllocatedBytes() {
    return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : 0;
}
