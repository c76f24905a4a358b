#pragma once

#include "platform/Types.h"

#include <mutex>

#include <pthread.h>

struct CRITICAL_SECTION {
    pthread_mutex_t mutex;
};

/// A recursive lock: a thread that holds it may take it again, and must release it as often as it
/// took it.
void InitializeCriticalSection(CRITICAL_SECTION* section);
void EnterCriticalSection(CRITICAL_SECTION* section);
/// Never waits. Also succeeds if this thread already holds the lock.
BOOL TryEnterCriticalSection(CRITICAL_SECTION* section);
void LeaveCriticalSection(CRITICAL_SECTION* section);
void DeleteCriticalSection(CRITICAL_SECTION* section);

/// The lock of a filter and its pins, which is also recursive: `std::lock_guard lock(filterLock)`.
using CCritSec = std::recursive_mutex;
