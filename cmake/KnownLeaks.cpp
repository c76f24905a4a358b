// What programs tell the leak checker when it asks. These libraries keep some memory until the
// process ends, or lose it.
extern "C" [[gnu::visibility("default")]] const char* __lsan_default_suppressions() {
    return "leak:_dri.so\n"                  // the driver of OpenGL
           "leak:libgallium\n"               // the same from Debian 13 on
           "leak:libEGL_mesa\n"              // what chooses the driver
           "leak:libfontconfig\n"            // its configuration
           "leak:XMLScanner::scanProlog\n";  // the record of an external DTD
}

// Tests read what the host prints: it says nothing of those.
extern "C" [[gnu::visibility("default")]] const char* __lsan_default_options() {
    return "print_suppressions=0";
}
