#pragma once

#include "platform/Types.h"

constexpr DWORD INFINITE = 0xFFFFFFFF;

constexpr DWORD WAIT_OBJECT_0 = 0;
constexpr DWORD WAIT_TIMEOUT = 258;
constexpr DWORD WAIT_FAILED = 0xFFFFFFFF;

/// Creates an event that is not set. With manual reset, `SetEvent` wakes all waiting threads, and
/// the event stays set until `ResetEvent`. Otherwise `SetEvent` ends only one wait, or the next one
/// if no thread is waiting.
HANDLE CreateEventA(BOOL manualReset);
BOOL SetEvent(HANDLE event);
BOOL ResetEvent(HANDLE event);

/// Runs the function on a new thread. Returns null if no thread can be created.
HANDLE CreateThread(DWORD (*function)(void*), void* argument);
/// Gets the result of the thread's function. Returns false while the thread is running.
BOOL GetExitCodeThread(HANDLE thread, DWORD* exitCode);
/// Returns an id that is never 0 and that no earlier thread had.
DWORD GetCurrentThreadId();

/// Waits until the event is set or the thread has ended.
DWORD WaitForSingleObject(HANDLE object, DWORD timeoutMs);
/// Closes the handle of an event or a thread. A running thread continues.
BOOL CloseHandle(HANDLE object);
