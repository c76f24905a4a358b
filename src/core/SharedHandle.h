#pragma once

#include "core/EventProvider.h"

#include <utility>

namespace Orvel::Core {

/// A handle that several copies of an object share. Whoever brings the count to 0 releases the
/// handle and deletes the record.
struct CSharedHandle {
    explicit CSharedHandle(void* handle) : handle(handle) {}

    void ChangeCount(int by) {
        count += by;
        changed.Notify();
    }

    CEventProvider changed;
    void* handle;
    int count = 1;
};

/// One of the owners of a shared handle. The last one calls `release` with it, also when it is
/// null.
template <class T, auto release>
class TSharedHandle {
public:
    TSharedHandle() : TSharedHandle(nullptr) {}
    explicit TSharedHandle(T* handle) : record_(new CSharedHandle(handle)) {}
    TSharedHandle(const TSharedHandle& other) : record_(other.record_) { record_->ChangeCount(1); }
    ~TSharedHandle() {
        record_->ChangeCount(-1);
        if (record_->count > 0) return;
        release(Get());
        delete record_;
    }
    TSharedHandle& operator=(TSharedHandle other) {
        std::swap(record_, other.record_);
        return *this;
    }

    T* Get() const { return static_cast<T*>(record_->handle); }
    int GetCount() const { return record_->count; }

    /// Takes the handle away from all owners.
    T* Detach() { return static_cast<T*>(std::exchange(record_->handle, nullptr)); }

private:
    CSharedHandle* record_;
};

}  // namespace Orvel::Core
