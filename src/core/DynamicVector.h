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

/// Copies with the assignment of the elements, in ascending order.
struct TEqualOperatorCopier {
    template <class T>
    static void Copy(T* to, const T* from, int count) {
        std::copy_n(from, count, to);
    }
};

// For arrays whose size is set as a whole, as it is read from a file; a list that is appended to is
// a `std::vector`.

/// A resizable array that does not keep its elements when it reallocates: a new block holds default
/// elements. Elements between size and capacity live on and show again when the size grows.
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

    /// Only with `allowShrink` does a smaller array give room back.
    virtual void SetSize(int count, bool allowShrink) {
        Resize(count, allowShrink, [](T*, int) {});
    }

    /// Takes room for `count` elements, and keeps at least that from now on.
    void Reserve(int count) {
        reserved_ = count;
        SetSize(size_, false);
    }

    /// Takes over a block of `count` elements.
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
    /// Before a new block replaces the old one, `carryOver(block, capacity)` may fill it.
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

/// A resizable array that keeps its leading elements when it reallocates.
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

    /// With null `values` only the size changes.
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
