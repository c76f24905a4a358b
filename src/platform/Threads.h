#pragma once

#include "platform/Types.h"

constexpr DWORD INFINITE = 0xFFFFFFFF;

constexpr DWORD WAIT_OBJECT_0 = 0;
constexpr DWORD WAIT_TIMEOUT = 258;
constexpr DWORD WAIT_FAILED = 0xFFFFFFFF;

/// An event that starts clear. One with manual reset wakes everyone and stays set until it is
/// reset; otherwise each signal lets exactly one wait through, also one that comes later.
HANDLE CreateEventA(BOOL manualReset);
BOOL SetEvent(HANDLE event);
BOOL ResetEvent(HANDLE event);

/// Runs the function on a new thread at once; null when there can be none.
HANDLE CreateThread(DWORD (*function)(void*), void* argument);
/// What the function returned; false while it runs.
BOOL GetExitCodeThread(HANDLE thread, DWORD* exitCode);
/// Never 0, and never that of an earlier thread.
DWORD GetCurrentThreadId();

/// Waits for an event's signal or a thread's end.
DWORD WaitForSingleObject(HANDLE object, DWORD timeoutMs);
/// Closes an event or a thread; a running thread runs on.
BOOL CloseHandle(HANDLE object);
