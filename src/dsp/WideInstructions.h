#pragma once

// For loops that the compiler vectorises, so that one instruction processes several numbers.

/// Put this before such a loop, to promise that no iteration reads what another one writes.
#define INDEPENDENT_STEPS _Pragma("GCC ivdep")

/// Put this before functions with such loops, to compile them also for the wider instructions of
/// newer processors. The version is selected while the module is loaded, which is too early for the
/// thread sanitizer.
#if defined(__x86_64__) && !defined(__clang__) && !defined(__SANITIZE_THREAD__)
#define WIDE_INSTRUCTIONS \
    __attribute__((target_clones("arch=x86-64-v4", "arch=x86-64-v3", "default")))
#else
#define WIDE_INSTRUCTIONS
#endif
