#pragma once

#include <cstddef>

// Given by the sanitizers that every test runs under.
extern "C" __attribute__((weak)) int __sanitizer_install_malloc_and_free_hooks(
    void (*onAllocate)(const volatile void*, std::size_t), void (*onFree)(const volatile void*));

/// How many blocks of memory `run` asks for; without a sanitizer always 0.
template <class TRun>
int CountAllocations(TRun run) {
    static thread_local int count = 0;
    static const bool counting = [] {
        const auto install = __sanitizer_install_malloc_and_free_hooks;
        return install && install([](const volatile void*, std::size_t) { ++count; },
                                  [](const volatile void*) {});
    }();
    const int before = count;
    run();
    return counting ? count - before : 0;
}
