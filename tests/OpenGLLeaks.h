#pragma once

// The driver of OpenGL keeps about a megabyte until the process ends. One source file of a test
// program that draws with it includes this.
extern "C" [[gnu::visibility("default")]] const char* __lsan_default_suppressions() {
    return "leak:_dri.so";
}
