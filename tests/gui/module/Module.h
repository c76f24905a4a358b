#pragma once

#include "platform/windowing/Windows.h"

/// The functions of the module. Its editor can move from one window of the host to another.
struct CTestEditor {
    void (*open)(HWND parent);
    void (*moveTo)(HWND parent);
    int (*getClicks)();
    void (*close)();
};

extern "C" [[gnu::visibility("default")]] const CTestEditor* DllGetTestEditor();
