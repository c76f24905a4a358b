#pragma once

#include "core/Connect.h"

#include <memory>
#include <utility>

namespace Orvel::SkinEngine {

/// Counts the elements that are created by a skin, or by one item of a collection in it. All counts
/// share one limit, since a small file can create a huge number of elements. A destroyed counter
/// gives its share back.
class CSkinSize : public virtual Core::IDisconnect {
public:
    using CTotal = std::shared_ptr<long long>;

    explicit CSkinSize(CTotal total = std::make_shared<long long>()) : total_(std::move(total)) {}
    ~CSkinSize() override { Resize(0); }
    CSkinSize(const CSkinSize&) = delete;
    CSkinSize& operator=(const CSkinSize&) = delete;

    bool IsTooLarge() const { return *total_ > kMaxElements; }
    /// Returns true if these elements make the skin too large, but false if it was already too
    /// large.
    bool Add(long long elements) {
        const bool wasTooLarge = IsTooLarge();
        Resize(own_ + elements);
        return IsTooLarge() && !wasTooLarge;
    }
    /// Removed items still use memory until the current event is over. They count as a quarter, so
    /// that a collection may grow and shrink often during one event. But a skin that is too large
    /// stays too large, so that the error is reported only once.
    void Disconnect() override {
        if (!IsTooLarge()) Resize(own_ / 4);
    }

private:
    static constexpr long long kMaxElements = 100'000;

    void Resize(long long elements) { *total_ += elements - std::exchange(own_, elements); }

    const CTotal total_;
    long long own_ = 0;
};

}  // namespace Orvel::SkinEngine
