#pragma once

#include "core/DynamicVector.h"
#include "core/Vector.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace Orvel::Core {

// How a table is read between two samples: an interpolator is made of the first of them and given
// the way to the other one, from 0 to 1. The table stores `kLeading` copies of the first sample
// before the samples and `kTrailing` copies of the last one behind them, so that no interpolator
// has to look for the ends. `kShift` turns a position among the samples into one among the stored
// values.

template <class TPosition, class TValue>
class TNearestInterpolator {
public:
    static constexpr int kLeading = 0;
    static constexpr int kTrailing = 0;
    static constexpr TPosition kShift = 0.5;

    explicit TNearestInterpolator(const TValue* values) : value_(values[0]) {}
    TValue GetValue(TPosition) const { return value_; }

private:
    TValue value_;
};

template <class TPosition, class TValue>
class TLinearInterpolator {
public:
    static constexpr int kLeading = 0;
    static constexpr int kTrailing = 1;
    static constexpr TPosition kShift = 0;

    explicit TLinearInterpolator(const TValue* values)
        : value_(values[0]), difference_(values[1] - values[0]) {}
    TValue GetValue(TPosition way) const { return value_ + difference_ * way; }

private:
    TValue value_;
    TValue difference_;
};

/// A cubic that never overshoots: its slope at a sample is the harmonic mean of the differences on
/// both sides, and 0 where they change sign.
template <class TPosition, class TValue>
class TConstrainedSplineInterpolator {
public:
    static constexpr int kLeading = 1;
    static constexpr int kTrailing = 2;
    static constexpr TPosition kShift = 1;

    explicit TConstrainedSplineInterpolator(const TValue* values) : value_(values[0]) {
        const TValue difference = values[1] - values[0];
        const TValue start = GetSlope(values[0] - values[-1], difference, values[1] - values[-1]);
        const TValue end = GetSlope(values[2] - values[1], difference, values[2] - values[0]);
        const TValue a = difference - (2 * start + end);
        cubic_ = (2 * end + start) - difference - a;
        square_ = 3 * a;
        linear_ = difference - 3 * a - cubic_;
    }
    TValue GetValue(TPosition t) const {
        return (linear_ * t + (cubic_ * t + square_) * t * t) + value_;
    }

private:
    /// A third of the slope between two differences, whose sum is given too.
    static TValue GetSlope(TValue outer, TValue inner, TValue sum) {
        constexpr TValue kTwoThirds = TValue(2) / TValue(3);
        return outer * inner > 0 ? outer * inner * kTwoThirds / sum : 0;
    }

    TValue value_;
    TValue linear_;
    TValue square_;
    TValue cubic_;
};

/// A curve of equally spaced samples over a range of x, computed in T throughout.
///
/// A table without samples reads as its first stored value, or 0 when it stores none.
template <class T, class TInterpolator>
class TLookupTable : public virtual Containers::ICount {
public:
    using value_type = T;

    TLookupTable() : values_(kGuards) {}

    void Assign(const TLookupTable& other) { *this = other; }

    int GetCount() const override { return count_; }
    /// The samples stay as far as both counts go; the copies at the ends wait for `SetValue`.
    void SetCount(int count) override;
    /// Takes room for `count` samples: up to that, no later change allocates.
    void Reserve(int count) { values_.Reserve(count + kGuards); }

    T GetMin() const { return min_; }
    T GetMax() const { return max_; }
    void SetMin(T min);
    void SetMax(T max);

    /// The samples, without the copies around them.
    const T* GetValues() const { return values_.GetBuffer() + TInterpolator::kLeading; }
    void SetValues(const T* values, int count);
    void SetValue(int index, T value);
    /// Lets change(samples) rewrite all samples.
    template <class TChange>
    void ChangeValues(TChange change);
    /// Sets all that is stored, also in a table without samples.
    void Fill(T value) { std::fill(values_.begin(), values_.end(), value); }

    /// The value at x; beyond the range, that of its nearer end.
    T GetValue(T x) const { return GetValueAt(GetPosition(x)); }

    /// Where x lies among the samples: 0 at the first, `GetCount()` - 1 at the last.
    T GetPosition(T x) const { return (ClampToRange(x) - min_) * scale_; }
    /// The value at a position among the samples, whatever number it is.
    T GetValueAt(T position) const;
    /// Reads many x, which is much faster when most lie between the same samples as the last.
    void GetValues(std::span<const double> x, double* values) const;

private:
    /// A position among the stored values.
    struct CStoredPosition {
        int index;
        T way;
    };
    static constexpr int kGuards = TInterpolator::kLeading + TInterpolator::kTrailing;

    T ClampToRange(T x) const { return x > max_ ? max_ : x >= min_ ? x : min_; }
    void UpdateScale();
    CStoredPosition GetStoredPosition(T position) const;

    TDynamicVector<T, CStepGrowthStrategy, TMemoryCopier> values_;
    int count_ = 0;
    T min_ = 0;
    T max_ = 0;
    T scale_ = 0;  // samples per unit of x
};

template <class T, class TInterpolator>
void TLookupTable<T, TInterpolator>::SetCount(int count) {
    count_ = std::max(count, 0);
    values_.SetSize(count_ + kGuards, true);
    UpdateScale();
}

template <class T, class TInterpolator>
void TLookupTable<T, TInterpolator>::SetMin(T min) {
    min_ = min;
    UpdateScale();
}

template <class T, class TInterpolator>
void TLookupTable<T, TInterpolator>::SetMax(T max) {
    max_ = max;
    UpdateScale();
}

template <class T, class TInterpolator>
void TLookupTable<T, TInterpolator>::UpdateScale() {
    if (std::islessgreater(min_, max_)) scale_ = static_cast<T>(count_ - 1) / (max_ - min_);
}

template <class T, class TInterpolator>
void TLookupTable<T, TInterpolator>::SetValues(const T* values, int count) {
    SetCount(count);
    if (count_ == 0) return Fill(0);
    ChangeValues([=](T* samples) { std::copy_n(values, count, samples); });
}

template <class T, class TInterpolator>
template <class TChange>
void TLookupTable<T, TInterpolator>::ChangeValues(TChange change) {
    if (count_ == 0) return;
    T* const samples = values_.begin() + TInterpolator::kLeading;
    change(samples);
    SetValue(0, samples[0]);
    SetValue(count_ - 1, samples[count_ - 1]);
}

template <class T, class TInterpolator>
void TLookupTable<T, TInterpolator>::SetValue(int index, T value) {
    T* stored = values_.begin() + TInterpolator::kLeading + index;
    *stored = value;
    if (index == 0) std::fill(values_.begin(), stored, value);
    if (index == count_ - 1) std::fill(stored, values_.end(), value);
}

template <class T, class TInterpolator>
auto TLookupTable<T, TInterpolator>::GetStoredPosition(T position) const -> CStoredPosition {
    // Stored ranges can be so narrow or wide that a position is infinite or not a number. And in
    // float the last index of a huge table rounds up, hence the limit on the index as well.
    const int last = count_ - 1;
    const T limited = position > 0 ? std::min(position, static_cast<T>(last)) : 0;
    const T shifted = limited + TInterpolator::kShift;
    const int index = std::min(static_cast<int>(shifted), last + TInterpolator::kLeading);
    return {index, shifted - static_cast<T>(index)};
}

template <class T, class TInterpolator>
T TLookupTable<T, TInterpolator>::GetValueAt(T position) const {
    if (count_ == 0) return values_.GetSize() > 0 ? *values_.begin() : 0;
    const auto [index, way] = GetStoredPosition(position);
    return TInterpolator(values_.begin() + index).GetValue(way);
}

template <class T, class TInterpolator>
void TLookupTable<T, TInterpolator>::GetValues(std::span<const double> x, double* values) const {
    if (count_ == 0) {
        std::fill_n(values, x.size(), GetValueAt(0));
        return;
    }
    int current = TInterpolator::kLeading;
    TInterpolator interpolator(values_.begin() + current);
    for (const double at : x) {
        const auto [index, way] = GetStoredPosition(GetPosition(static_cast<T>(at)));
        if (index != current) interpolator = TInterpolator(values_.begin() + index);
        current = index;
        *values++ = interpolator.GetValue(way);
    }
}

template <class T>
using TNearestTable = TLookupTable<T, TNearestInterpolator<T, T>>;
template <class T>
using TLinearTable = TLookupTable<T, TLinearInterpolator<T, T>>;
template <class T>
using TSplineTable = TLookupTable<T, TConstrainedSplineInterpolator<T, T>>;

}  // namespace Orvel::Core
