#pragma once

#include "platform/Types.h"

#include <mutex>

#include <pthread.h>

struct CRITICAL_SECTION {
    pthread_mutex_t mutex;
};

/// A lock that its owner may take again and then releases as often as it took it.
void InitializeCriticalSection(CRITICAL_SECTION* section);
void EnterCriticalSection(CRITICAL_SECTION* section);
/// Never waits; succeeds for the owner.
BOOL TryEnterCriticalSection(CRITICAL_SECTION* section);
void LeaveCriticalSection(CRITICAL_SECTION* section);
void DeleteCriticalSection(CRITICAL_SECTION* section);

/// The same for objects that hosts use: `std::lock_guard lock(filterLock)`.
using CCritSec = std::recursive_mutex;
