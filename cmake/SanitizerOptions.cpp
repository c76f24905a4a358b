// The sanitizers call these functions when a program starts. Environment variables such as
// ASAN_OPTIONS take precedence.
#define OPTIONS extern "C" [[gnu::visibility("default")]] const char*

// Without intercept_tls_get_addr=0, the leak checker can crash when it looks for thread-local
// variables.
OPTIONS __asan_default_options() {
    return "detect_stack_use_after_return=1:allocator_may_return_null=1:intercept_tls_get_addr=0";
}

OPTIONS __ubsan_default_options() { return "print_stacktrace=1"; }

OPTIONS __tsan_default_options() { return "second_deadlock_stack=1"; }

// Tests read the host's output, so the leak checker must not print the leaks that it ignores.
OPTIONS __lsan_default_options() { return "print_suppressions=0"; }

// The libraries in this list leak memory, or keep some until the process ends.
OPTIONS __lsan_default_suppressions() {
    return "leak:_dri.so\n"                  // the OpenGL driver
           "leak:libgallium\n"               // the OpenGL driver from Debian 13 on
           "leak:libEGL_mesa\n"              // selects the OpenGL driver
           "leak:libfontconfig\n"            // the font configuration
           "leak:XMLScanner::scanProlog\n";  // the record of an external DTD
}
