#pragma once

#include <cstddef>

// Given by the sanitizers that every test runs under.
extern "C" __attribute__((weak)) int __sanitizer_install_malloc_and_free_hooks(
    void (*onAllocate)(const volatile void*, std::size_t), void (*onFree)(const volatile void*));
extern "C" __attribute__((weak)) std::size_t __sanitizer_get_current_allocated_bytes();

/// How many blocks this thread has asked for since the first call; without a sanitizer always 0.
inline int GetAllocations() {
    static thread_local int count = 0;
    [[maybe_unused]] static const bool counting =
        __sanitizer_install_malloc_and_free_hooks &&
        __sanitizer_install_malloc_and_free_hooks(
            [](const volatile void*, std::size_t) { ++count; }, [](const volatile void*) {});
    return count;
}

/// How many of them `run` asks for.
template <class TRun>
int CountAllocations(TRun run) {
    const int before = GetAllocations();
    run();
    return GetAllocations() - before;
}

/// What all threads hold at the moment; without a sanitizer always 0.
inline std::size_t GetAllocatedBytes() {
    return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : 0;
}
