#pragma once

#include "core/CharString.h"
#include "core/DynamicVector.h"
#include "core/Vector.h"

#include <memory>
#include <vector>

namespace Orvel::Containers {

/// A vector of borrowed objects. Set all pointers through `GetStorage` before reading them.
template <class T>
class TPointersValueVector : public virtual IConstValueVector<const T&> {
public:
    using CStorage =
        Core::TDynamicVector<T*, Core::CStepGrowthStrategy, Core::TEqualOperatorCopier>;

    explicit TPointersValueVector(int count = 0) : objects_(count) {}

    int GetCount() const override { return objects_.GetSize(); }
    const T& GetValueAt(int index) const override { return *objects_[index]; }

    CStorage& GetStorage() { return objects_; }

private:
    CStorage objects_;
};

/// Stores clones of the objects.
template <class T>
class TOwnedPointersValueVector : public virtual IValueVector<const T&> {
public:
    /// New elements are null, and must be set before they are read.
    void SetCount(int count) { objects_.resize(count); }

    int GetCount() const override { return static_cast<int>(objects_.size()); }
    const T& GetValueAt(int index) const override { return *objects_[index]; }
    void SetValueAt(int index, const T& value) override { objects_[index] = value.Clone(); }

private:
    std::vector<std::unique_ptr<T>> objects_;
};

/// Stores copies of texts.
template <class T, class TStorage>
class TValueVector : public virtual IValueVector<T> {
public:
    void SetCount(int count) { values_.SetSize(count, true); }

    int GetCount() const override { return values_.GetSize(); }
    T GetValueAt(int index) const override { return values_[index].GetString(); }
    void SetValueAt(int index, T value) override { values_[index].Assign(value, true); }

private:
    Core::TDynamicVector<TStorage, Core::CStepGrowthStrategy, Core::TEqualOperatorCopier> values_;
};

}  // namespace Orvel::Containers
