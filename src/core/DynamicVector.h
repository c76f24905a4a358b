#pragma once

#include "core/GrowthStrategy.h"

#include <algorithm>
#include <cstring>
#include <memory>
#include <type_traits>
#include <utility>

namespace Orvel::Core {

/// Copies plain values as bytes.
struct TMemoryCopier {
    template <class T>
    static void Copy(T* to, const T* from, int count) {
        static_assert(std::is_trivially_copyable_v<T>);
        if (count > 0) std::memcpy(to, from, sizeof(T) * count);
    }
};

/// Copies the elements with their assignment operator, in ascending order.
struct TEqualOperatorCopier {
    template <class T>
    static void Copy(T* to, const T* from, int count) {
        std::copy_n(from, count, to);
    }
};

// Use these arrays if the size is known in advance, for example from a file. To append single
// elements, use a `std::vector`.

/// A resizable array that loses its elements when it reallocates: a new block contains default
/// elements. Without a reallocation, all elements up to the capacity are kept, so those that were
/// cut off reappear when the size grows.
template <class T, class TGrowthStrategy>
class TNCDynamicVector {
public:
    using value_type = T;
    using iterator = T*;
    using const_iterator = const T*;

    explicit TNCDynamicVector(int count = 0) {
        Resize(count, true, [](T*, int) {});
    }
    virtual ~TNCDynamicVector() = default;

    TNCDynamicVector(const TNCDynamicVector&) = delete;
    TNCDynamicVector& operator=(const TNCDynamicVector&) = delete;

    /// Frees memory for a smaller array only if `allowShrink` is set.
    virtual void SetSize(int count, bool allowShrink) {
        Resize(count, allowShrink, [](T*, int) {});
    }

    /// Allocates room for `count` elements, which later calls of `SetSize` do not free.
    void Reserve(int count) {
        reserved_ = count;
        SetSize(size_, false);
    }

    /// Takes ownership of a block of `count` elements.
    void Attach(std::unique_ptr<T[]> buffer, int count) {
        buffer_ = std::move(buffer);
        size_ = capacity_ = count;
    }

    int GetSize() const { return size_; }
    int GetCapacity() const { return capacity_; }

    /// Null while the capacity is 0.
    T* GetBuffer() { return buffer_.get(); }
    const T* GetBuffer() const { return buffer_.get(); }
    T& operator[](int index) { return buffer_[index]; }
    const T& operator[](int index) const { return buffer_[index]; }

    T* begin() { return buffer_.get(); }
    T* end() { return buffer_.get() + size_; }
    const T* begin() const { return buffer_.get(); }
    const T* end() const { return buffer_.get() + size_; }

protected:
    /// Calls `carryOver(block, capacity)` to fill a new block before it replaces the old one.
    template <class TCarryOver>
    void Resize(int count, bool allowShrink, TCarryOver carryOver) {
        count = std::max(count, 0);
        const int capacity = std::max(growthStrategy_.ComputeCapacity(capacity_, count), reserved_);
        if (capacity > capacity_ || (capacity < capacity_ && allowShrink)) {
            std::unique_ptr<T[]> buffer(capacity > 0 ? new T[capacity]() : nullptr);
            carryOver(buffer.get(), capacity);
            buffer_ = std::move(buffer);
            capacity_ = capacity;
        }
        size_ = count;
    }

private:
    std::unique_ptr<T[]> buffer_;
    int size_ = 0;
    int capacity_ = 0;
    int reserved_ = 0;
    [[no_unique_address]] TGrowthStrategy growthStrategy_;
};

/// A resizable array that keeps its elements when it reallocates, as far as they fit.
template <class T, class TGrowthStrategy, class TCopier>
class TDynamicVector : public TNCDynamicVector<T, TGrowthStrategy> {
    using TBase = TNCDynamicVector<T, TGrowthStrategy>;

public:
    explicit TDynamicVector(int count = 0) : TBase(count) {}
    TDynamicVector(int count, const T* values) { Assign(count, values); }
    TDynamicVector(const TDynamicVector& other) : TBase(other.GetSize()) {
        TCopier::Copy(this->GetBuffer(), other.GetBuffer(), other.GetSize());
    }

    TDynamicVector& operator=(const TDynamicVector& other) {
        if (this == &other) return *this;
        TBase::SetSize(other.GetSize(), true);
        TCopier::Copy(this->GetBuffer(), other.GetBuffer(), other.GetSize());
        return *this;
    }

    /// If `values` is null, only sets the size. If that reallocates, all elements are reset.
    void Assign(int count, const T* values) {
        TBase::SetSize(count, true);
        if (values) std::copy_n(values, this->GetSize(), this->GetBuffer());
    }

    void SetSize(int count, bool allowShrink) override {
        this->Resize(count, allowShrink, [this](T* buffer, int capacity) {
            TCopier::Copy(buffer, this->GetBuffer(), std::min(capacity, this->GetSize()));
        });
    }
};

}  // namespace Orvel::Core
