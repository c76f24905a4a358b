#pragma once

// For the loops over many numbers, which the compiler turns into instructions for several at once.

/// Before such a loop: no step reads what another one writes.
#define INDEPENDENT_STEPS _Pragma("GCC ivdep")

/// For functions with such loops. Newer processors have wider instructions; whether to use them is
/// decided while the program is loaded, too early for the thread sanitizer.
#if defined(__x86_64__) && !defined(__clang__) && !defined(__SANITIZE_THREAD__)
#define WIDE_INSTRUCTIONS \
    __attribute__((target_clones("arch=x86-64-v4", "arch=x86-64-v3", "default")))
#else
#define WIDE_INSTRUCTIONS
#endif
