// Part of every test program: the leak checker asks here whose memory it must not report. These
// libraries keep some until the process ends, or lose it.
extern "C" [[gnu::visibility("default")]] const char* __lsan_default_suppressions() {
    return "leak:_dri.so\n"                  // the driver of OpenGL
           "leak:libgallium\n"               // the same from Debian 13 on
           "leak:libEGL_mesa\n"              // what chooses the driver
           "leak:libfontconfig\n"            // its configuration
           "leak:XMLScanner::scanProlog\n";  // the record of an external DTD
}
