#pragma once

#include "core/DynamicVector.h"
#include "core/Vector.h"

#include <algorithm>
#include <memory>

namespace Orvel::CoreUtilities {

// Lists that own their items and implement `IVector<TInterface>` or `IConstVector<TInterface>`. The
// latter has no non-const `GetAt`, so that only the owner of the list can change its items.

/// Stores its items by value. References to them are valid until the list is resized.
template <class TItem, class TInterface, class TVectorInterface,
          class TStorage =
              Core::TDynamicVector<TItem, Core::CStepGrowthStrategy, Core::TEqualOperatorCopier>>
class TDynamicCollection : public TVectorInterface {
public:
    explicit TDynamicCollection(int count = 0) : items_(count) {}

    int GetCount() const override { return items_.GetSize(); }
    const TInterface& GetAt(int index) const override { return items_[index]; }
    TInterface& GetAt(int index) { return items_[index]; }

    void SetSize(int count, bool allowShrink) { items_.SetSize(count, allowShrink); }

    /// The items with their own type, `TItem`.
    TStorage& GetStorage() { return items_; }
    const TStorage& GetStorage() const { return items_; }

    /// Copies the source's items with the `Assign` function of `TItem`.
    void Assign(const Containers::IConstVector<TInterface>& source) {
        SetSize(source.GetCount(), true);
        for (int i = 0; i < GetCount(); ++i) items_[i].Assign(source.GetAt(i));
    }

private:
    TStorage items_;
};

/// Holds a fixed number of items, whose addresses never change.
template <class TItem, class TInterface, class TVectorInterface>
class TCollection : public TVectorInterface {
public:
    /// Copies `count` items from `source`, or creates default ones if it is null.
    explicit TCollection(int count, const TItem* source = nullptr)
        : count_(count), items_(std::make_unique<std::unique_ptr<TItem>[]>(count)) {
        for (int i = 0; i < count; ++i) {
            items_[i] = source ? std::make_unique<TItem>(source[i]) : std::make_unique<TItem>();
        }
    }
    ~TCollection() override {
        // In ascending order: an array would destroy the last item first.
        for (int i = 0; i < count_; ++i) items_[i].reset();
    }

    int GetCount() const override { return count_; }
    const TInterface& GetAt(int index) const override { return *items_[index]; }
    TInterface& GetAt(int index) { return *items_[index]; }

private:
    const int count_;
    const std::unique_ptr<std::unique_ptr<TItem>[]> items_;
};

}  // namespace Orvel::CoreUtilities
