/*
 * Lends out a fixed number of buffers and reuses them. `SetProperties` sets their number and size,
 * `Commit` creates the missing media samples, and `GetBuffer` takes one from `free_` or waits. The
 * last `Release` of a media sample puts it back through `TakeBack`, which wakes a waiting call.
 * `samples_` owns the objects, while `free_` points to those that can be lent; the mutex guards
 * both, together with `properties_` and `isCommitted_`.
 */
#include "platform/media/MemAllocator.h"

#include <new>
#include <optional>

/// One of the allocator's buffers. While it is in use, it holds a reference to the allocator.
class CMemAllocator::CMediaSample final : public IMediaSample, public IZeroBufferFlag {
public:
    // If there is not enough memory, `data_` is null, so `Commit` checks `HasMemory` before it
    // lists the media sample.
    CMediaSample(CMemAllocator& allocator, LONG size)
        : allocator_(allocator), size_(size), data_(new (std::nothrow) BYTE[size]()) {}

    bool HasMemory() const { return data_ != nullptr; }

    /// Resets the media sample for a new user, and returns it with one reference.
    IMediaSample* Lend() {
        // Keeps the allocator, and with it this object, alive until the last `Release`.
        allocator_.AddRef();
        count_ = 1;
        state_ = {};
        state_.length = size_;
        return this;
    }

    // `IUnknown` is a base twice here. It is answered with the `IMediaSample` side, whichever
    // interface is asked, since COM requires one identity for each object.
    HRESULT QueryInterface(const IID& id, void** object) override {
        if (!object) return E_POINTER;
        if (id == IUnknown::kId || id == IMediaSample::kId) {
            *object = static_cast<IMediaSample*>(this);
        } else if (id == IZeroBufferFlag::kId && allocator_.zeroFlag_ == EZeroFlag::kOffered) {
            *object = static_cast<IZeroBufferFlag*>(this);
        } else {
            *object = nullptr;
            return E_NOINTERFACE;
        }
        AddRef();
        return S_OK;
    }
    ULONG AddRef() override { return ++count_; }
    ULONG Release() override {
        // Only this copy can be returned: after `TakeBack`, another thread may borrow the media
        // sample and set `count_` to 1.
        const ULONG count = --count_;
        if (count == 0) {
            // A copy of the reference, because this object may be destroyed after `TakeBack`.
            CMemAllocator& allocator = allocator_;
            allocator.TakeBack(this);
            // Must come after `TakeBack`, which still needs the mutex and the list of the
            // allocator.
            allocator.Release();
        }
        return count;
    }

    HRESULT GetPointer(BYTE** data) override {
        if (!data) return E_POINTER;
        *data = data_.get();
        return S_OK;
    }
    LONG GetSize() override { return size_; }

    // A start of 100 without a stop gives a stop of 101.
    HRESULT GetTime(REFERENCE_TIME* start, REFERENCE_TIME* stop) override {
        if (!start || !stop) return E_POINTER;
        if (!state_.start) return VFW_E_SAMPLE_TIME_NOT_SET;
        *start = *state_.start;
        *stop = state_.stop.value_or(*start + 1);
        return state_.stop ? S_OK : VFW_S_NO_STOP_TIME;
    }
    HRESULT SetTime(const REFERENCE_TIME* start, const REFERENCE_TIME* stop) override {
        state_.start = start ? std::optional(*start) : std::nullopt;
        // A stop without a start is dropped.
        state_.stop = start && stop ? std::optional(*stop) : std::nullopt;
        return S_OK;
    }

    HRESULT IsSyncPoint() override { return Answer(state_.isSyncPoint); }
    HRESULT SetSyncPoint(BOOL isSet) override { return Set(state_.isSyncPoint, isSet); }
    HRESULT IsPreroll() override { return Answer(state_.isPreroll); }
    HRESULT SetPreroll(BOOL isSet) override { return Set(state_.isPreroll, isSet); }
    HRESULT IsDiscontinuity() override { return Answer(state_.isDiscontinuity); }
    HRESULT SetDiscontinuity(BOOL isSet) override { return Set(state_.isDiscontinuity, isSet); }

    LONG GetActualDataLength() override { return state_.length; }
    HRESULT SetActualDataLength(LONG length) override {
        if (length < 0 || length > size_) return E_INVALIDARG;
        state_.length = length;
        return S_OK;
    }

    BOOL GetZeroFlag() override { return state_.isZero; }
    HRESULT SetZeroFlag(BOOL isSet) override { return Set(state_.isZero, isSet); }

private:
    static HRESULT Answer(bool flag) { return flag ? S_OK : S_FALSE; }
    static HRESULT Set(bool& flag, BOOL isSet) {
        flag = isSet;
        return S_OK;
    }

    // What one user sets and the next must not see; `Lend` replaces it as a whole. The bytes in
    // the buffer are not cleared.
    struct CState {
        std::optional<REFERENCE_TIME> start, stop;
        bool isSyncPoint = false;
        bool isPreroll = false;
        bool isDiscontinuity = false;
        bool isZero = false;
        LONG length = 0;
    };

    CMemAllocator& allocator_;
    const LONG size_;
    const std::unique_ptr<BYTE[]> data_;
    // Stays 0 while the media sample is in `free_`.
    std::atomic<ULONG> count_ = 0;
    CState state_;
};

CMemAllocator::CMemAllocator(EZeroFlag zeroFlag) : zeroFlag_(zeroFlag) {}

// Defined here, where `CMediaSample` is complete, because `samples_` deletes these objects.
CMemAllocator::~CMemAllocator() = default;

HRESULT CMemAllocator::NonDelegatingQueryInterface(const IID& id, void** object) {
    if (id == IMemAllocator::kId) return GetInterface<IMemAllocator>(this, object);
    return CUnknown::NonDelegatingQueryInterface(id, object);
}

HRESULT CMemAllocator::SetProperties(const ALLOCATOR_PROPERTIES* request,
                                     ALLOCATOR_PROPERTIES* actual) {
    if (!request || !actual) return E_POINTER;
    if (request->cBuffers <= 0 || request->cbBuffer <= 0) return E_INVALIDARG;
    std::lock_guard lock(mutex_);
    if (isCommitted_) return VFW_E_ALREADY_COMMITTED;
    // With 4 media samples and 3 of them in `free_`, one is still in use, and its user would be
    // left with a dangling pointer.
    if (free_.size() < samples_.size()) return VFW_E_BUFFERS_OUTSTANDING;
    free_.clear();
    samples_.clear();
    *actual = properties_ = *request;
    return S_OK;
}

HRESULT CMemAllocator::GetProperties(ALLOCATOR_PROPERTIES* properties) {
    if (!properties) return E_POINTER;
    std::lock_guard lock(mutex_);
    *properties = properties_;
    return S_OK;
}

HRESULT CMemAllocator::Commit() {
    std::lock_guard lock(mutex_);
    // `SetProperties` accepts only positive numbers, so 0 means that it has not succeeded yet.
    if (properties_.cBuffers == 0) return VFW_E_SIZENOTSET;
    // The memory is kept when the allocator is decommitted, and used again.
    while (std::ssize(samples_) < properties_.cBuffers) {
        auto sample = std::make_unique<CMediaSample>(*this, properties_.cbBuffer);
        // The media samples made so far stay listed, so a later call creates just the rest.
        if (!sample->HasMemory()) return E_OUTOFMEMORY;
        free_.push_back(sample.get());
        samples_.push_back(std::move(sample));
    }
    isCommitted_ = true;
    return S_OK;
}

HRESULT CMemAllocator::Decommit() {
    std::lock_guard lock(mutex_);
    // Media samples in use stay valid, and return through `TakeBack` later.
    isCommitted_ = false;
    // Waking one would not be enough, since each waiting call has to see the change.
    changed_.notify_all();
    return S_OK;
}

HRESULT CMemAllocator::GetBuffer(IMediaSample** sample) {
    if (!sample) return E_POINTER;
    *sample = nullptr;
    std::unique_lock lock(mutex_);
    changed_.wait(lock, [&] { return !isCommitted_ || !free_.empty(); });
    // Checked again because the wait ends for two reasons, and a decommitted allocator may still
    // have free media samples.
    if (!isCommitted_) return VFW_E_NOT_COMMITTED;
    *sample = free_.back()->Lend();
    // Taking from the back means that the media sample returned last is lent first.
    free_.pop_back();
    return S_OK;
}

// Also takes media samples after `Decommit`, so that `SetProperties` can find the list complete
// again. One free buffer serves one waiting call, so one is woken.
void CMemAllocator::TakeBack(CMediaSample* sample) {
    std::lock_guard lock(mutex_);
    free_.push_back(sample);
    changed_.notify_one();
}
