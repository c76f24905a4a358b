#pragma once

#include <memory>
#include <utility>

namespace Orvel::Core {

/// One of the owners of a shared handle. Copies may be made on any thread. The last owner calls
/// `release` with the handle, even if it is null.
template <class T, auto release>
class TSharedHandle {
public:
    TSharedHandle() : TSharedHandle(nullptr) {}
    explicit TSharedHandle(T* handle) : record_(std::make_shared<CRecord>(handle)) {}

    T* Get() const { return record_->handle; }
    int GetCount() const { return static_cast<int>(record_.use_count()); }

    /// Returns the handle and sets it to null for all owners.
    T* Detach() { return std::exchange(record_->handle, nullptr); }

private:
    struct CRecord {
        explicit CRecord(T* handle) : handle(handle) {}
        ~CRecord() { release(handle); }
        CRecord(const CRecord&) = delete;
        CRecord& operator=(const CRecord&) = delete;

        T* handle;
    };

    std::shared_ptr<CRecord> record_;
};

}  // namespace Orvel::Core
