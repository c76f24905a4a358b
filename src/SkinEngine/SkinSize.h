#pragma once

#include "core/Connect.h"

#include <memory>
#include <utility>

namespace Orvel::SkinEngine {

/// How many elements a part of a skin consists of: the skin itself, or an item of a collection. A
/// small file can ask for very many, so the parts share one limit, and give back what they took.
class CSkinSize : public virtual Core::IDisconnect {
public:
    using CTotal = std::shared_ptr<long long>;

    explicit CSkinSize(CTotal total = std::make_shared<long long>()) : total_(std::move(total)) {}
    ~CSkinSize() override { Resize(0); }
    CSkinSize(const CSkinSize&) = delete;
    CSkinSize& operator=(const CSkinSize&) = delete;

    bool IsTooLarge() const { return *total_ > kMaxElements; }
    /// True when these are the first ones too many.
    bool Add(long long elements) {
        const bool wasTooLarge = IsTooLarge();
        Resize(own_ + elements);
        return IsTooLarge() && !wasTooLarge;
    }
    /// What is removed still fills memory until the event is over. It counts a quarter, so that a
    /// collection may grow and shrink often; but what is too large stays so, and is told once.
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
