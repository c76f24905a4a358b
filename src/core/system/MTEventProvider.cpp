/*
 * Runs each base-class operation under one recursive lock, so a listener can add or remove
 * listeners inside `Notify` without blocking itself, while other threads wait until the round is
 * over.
 */
#include "core/system/MTEventProvider.h"

namespace Orvel::System {

using Core::CAutoLock;

void CMTEventProvider::AddListener(INotify& listener) {
    const CAutoLock lock(lock_.get());
    CEventProvider::AddListener(listener);
}

void CMTEventProvider::AddListener(INotify* listener) {
    const CAutoLock lock(lock_.get());
    CEventProvider::AddListener(listener);
}

void CMTEventProvider::RemoveListener(INotify* listener) {
    const CAutoLock lock(lock_.get());
    CEventProvider::RemoveListener(listener);
}

void CMTEventProvider::RemoveListener(INotify*& listener, bool destroy) {
    const CAutoLock lock(lock_.get());
    CEventProvider::RemoveListener(listener, destroy);
}

void CMTEventProvider::Notify() {
    // Declared before the guard, so it is released after the guard has unlocked.
    const auto sharedLock = lock_;
    const CAutoLock lock(sharedLock.get());
    CEventProvider::Notify();
}

}  // namespace Orvel::System
