#pragma once

#include "platform/windowing/Windows.h"

/// What the module offers: an editor that can move from one window of its host to another.
struct CTestEditor {
    void (*open)(HWND parent);
    void (*moveTo)(HWND parent);
    int (*getClicks)();
    void (*close)();
};

extern "C" [[gnu::visibility("default")]] const CTestEditor* DllGetTestEditor();
