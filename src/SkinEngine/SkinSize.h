#pragma once

#include "core/Destroy.h"

#include <memory>
#include <utility>

namespace Orvel::SkinEngine {

/// How many elements a part of a skin consists of: the skin itself, or an item of a collection. A
/// small file can ask for very many, so the parts share one limit, and give back what they took.
class CSkinSize : public virtual Core::IDestroy {
public:
    using CTotal = std::shared_ptr<long long>;

    explicit CSkinSize(CTotal total = std::make_shared<long long>()) : total_(std::move(total)) {}
    ~CSkinSize() override { *total_ -= own_; }
    CSkinSize(const CSkinSize&) = delete;
    CSkinSize& operator=(const CSkinSize&) = delete;

    const CTotal& GetTotal() const { return total_; }
    bool IsTooLarge() const { return *total_ > kMostElements; }
    /// True when these are the first ones too many.
    bool Add(long long elements) {
        const bool wasTooLarge = IsTooLarge();
        own_ += elements;
        *total_ += elements;
        return IsTooLarge() && !wasTooLarge;
    }

private:
    static constexpr long long kMostElements = 100'000;

    const CTotal total_;
    long long own_ = 0;
};

}  // namespace Orvel::SkinEngine
