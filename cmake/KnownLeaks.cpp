// The leak checker calls these functions. The libraries in this list leak memory, or keep some
// until the process ends.
extern "C" [[gnu::visibility("default")]] const char* __lsan_default_suppressions() {
    return "leak:_dri.so\n"                  // the OpenGL driver
           "leak:libgallium\n"               // the OpenGL driver from Debian 13 on
           "leak:libEGL_mesa\n"              // selects the OpenGL driver
           "leak:libfontconfig\n"            // the font configuration
           "leak:XMLScanner::scanProlog\n";  // the record of an external DTD
}

// Tests read the host's output, so the leak checker must not print the leaks that it ignores.
extern "C" [[gnu::visibility("default")]] const char* __lsan_default_options() {
    return "print_suppressions=0";
}
