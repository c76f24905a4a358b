#pragma once

#include "core/Vector.h"

#include <utility>

namespace Orvel::Containers {

// Presents two borrowed vectors as one: first the elements of the first vector, then those of the
// second. Both vectors may grow and shrink at any time.

template <class TInterface, class V>
class TMuxBase : public virtual TInterface {
public:
    TMuxBase(V& first, V& second) : first_(&first), second_(&second) {}

    int GetCount() const override { return first_->GetCount() + second_->GetCount(); }
    void SwapSources() { std::swap(first_, second_); }

protected:
    /// Returns the vector that holds the element, and the index of the element there.
    std::pair<V&, int> Find(int index) const {
        const int count = first_->GetCount();
        if (index < count) return {*first_, index};
        return {*second_, index - count};
    }

private:
    V* first_;
    V* second_;
};

template <class T, class V = IConstVector<T>>
class TConstVectorMux : public TMuxBase<IConstVector<T>, const V> {
public:
    using TMuxBase<IConstVector<T>, const V>::TMuxBase;

    const T& GetAt(int index) const override {
        const auto [source, at] = this->Find(index);
        return source.GetAt(at);
    }
};

template <class T, class V = IVector<T>>
class TVectorMux : public TMuxBase<IVector<T>, V> {
public:
    using TMuxBase<IVector<T>, V>::TMuxBase;

    const T& GetAt(int index) const override {
        const auto [source, at] = this->Find(index);
        return source.GetAt(at);
    }
    T& GetAt(int index) override {
        const auto [source, at] = this->Find(index);
        return source.GetAt(at);
    }
};

template <class T, class V = IConstValueVector<T>>
class TConstValueVectorMux : public TMuxBase<IConstValueVector<T>, const V> {
public:
    using TMuxBase<IConstValueVector<T>, const V>::TMuxBase;

    T GetValueAt(int index) const override {
        const auto [source, at] = this->Find(index);
        return source.GetValueAt(at);
    }
};

}  // namespace Orvel::Containers
