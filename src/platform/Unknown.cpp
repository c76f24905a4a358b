#include "platform/Unknown.h"

HRESULT CUnknown::NonDelegatingQueryInterface(const IID& id, void** object) {
    if (!object) return E_POINTER;
    if (id == IUnknown::kId) return GetInterface<IUnknown>(&inner_, object);
    *object = nullptr;
    return E_NOINTERFACE;
}

ULONG CUnknown::NonDelegatingAddRef() { return ++count_; }

ULONG CUnknown::NonDelegatingRelease() {
    const ULONG count = --count_;
    if (count == 0) {
        // A destructor may add and release a reference, which must not delete the object again.
        count_ = 1;
        delete this;
    }
    return count;
}
