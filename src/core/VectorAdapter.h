#pragma once

#include "core/Vector.h"

namespace Orvel::Containers {

/// Converts an object to its base class.
template <class TTo, class TFrom>
struct TIdentityConverter {
    TTo& operator()(TFrom& object) const { return object; }
};

/// Presents a part of a borrowed vector as a vector of a base type. If `count` is -1, the adapter
/// always has as many elements as the source.
template <class TFrom, class TTo, class VFrom = IVector<TFrom>,
          class Converter = TIdentityConverter<TTo, TFrom>>
class TVectorAdapter : public virtual IVector<TTo> {
public:
    explicit TVectorAdapter(VFrom& source, int offset = 0, int count = -1)
        : source_(source), offset_(offset), count_(count) {}

    int GetCount() const override { return count_ == -1 ? source_.GetCount() : count_; }
    const TTo& GetAt(int index) const override { return Find(index); }
    TTo& GetAt(int index) override { return Find(index); }

private:
    TTo& Find(int index) const { return Converter()(source_.GetAt(index + offset_)); }

    VFrom& source_;
    const int offset_;
    const int count_;
};

}  // namespace Orvel::Containers
