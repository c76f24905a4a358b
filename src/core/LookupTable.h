#pragma once

#include "core/DynamicVector.h"
#include "core/Vector.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace Orvel::Core {

// Interpolators compute the values between two samples. They are constructed with a pointer to the
// first of the two; `GetValue` gets the distance from that sample, as a fraction in [0, 1]. The
// table stores `kLeading` copies of the first sample before the samples and `kTrailing` copies of
// the last one after them, so that interpolators need not check for the ends. `kShift` is added to
// a position among the samples to get the position among all stored values.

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
    TValue GetValue(TPosition fraction) const { return value_ + difference_ * fraction; }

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
    /// Returns a third of the slope at a sample, given the differences on both sides and their sum.
    static TValue GetSlope(TValue outer, TValue inner, TValue sum) {
        constexpr TValue kTwoThirds = TValue(2) / TValue(3);
        return outer * inner > 0 ? outer * inner * kTwoThirds / sum : 0;
    }

    TValue value_;
    TValue linear_;
    TValue square_;
    TValue cubic_;
};

/// A curve of equally spaced samples over a range of x. All computations use T.
///
/// To interpolate near its ends, the table stores extra copies of the first and the last sample.
/// Their places exist even without samples: `GetValue` then returns what `Fill` has written there,
/// or 0 if the interpolator needs no copies.
template <class T, class TInterpolator>
class TLookupTable : public virtual Containers::ICount {
public:
    using value_type = T;

    TLookupTable() : values_(kGuards) {}

    void Assign(const TLookupTable& other) { *this = other; }

    int GetCount() const override { return count_; }
    /// Keeps the samples that fit. The copies at the ends are only valid after `SetValue` for the
    /// first and the last sample.
    void SetCount(int count) override;
    /// Allocates room for `count` samples. Later changes up to that count allocate no memory.
    void Reserve(int count) { values_.Reserve(count + kGuards); }

    T GetMin() const { return min_; }
    T GetMax() const { return max_; }
    void SetMin(T min);
    void SetMax(T max);

    /// The samples, without the copies around them.
    const T* GetValues() const { return values_.GetBuffer() + TInterpolator::kLeading; }
    void SetValues(const T* values, int count);
    void SetValue(int index, T value);
    /// Calls `change(samples)` to rewrite the samples, if there are any.
    template <class TChange>
    void ChangeValues(TChange change);
    /// Sets all samples and the copies around them, which also exist in a table without samples.
    void Fill(T value) { std::fill(values_.begin(), values_.end(), value); }

    /// Returns the value at x, which is clamped to the range.
    T GetValue(T x) const { return GetValueAt(GetPosition(x)); }

    /// The position of x among the samples: 0 at the first, `GetCount()` - 1 at the last.
    T GetPosition(T x) const { return (ClampToRange(x) - min_) * scale_; }
    /// Returns the value at a position among the samples, which may be any number, even infinity or
    /// NaN.
    T GetValueAt(T position) const;
    /// Computes the values at many x. This is much faster than `GetValue` if most of them are
    /// between the same two samples as the previous x.
    void GetValues(std::span<const double> x, double* values) const;

private:
    /// A position among the stored values.
    struct CStoredPosition {
        int index;
        T fraction;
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
    // Limit the position: a range from a file can be so narrow or wide that the position is
    // infinite or NaN. Limit the index, too: a float may round up the last index of a huge table.
    const int last = count_ - 1;
    const T limited = position > 0 ? std::min(position, static_cast<T>(last)) : 0;
    const T shifted = limited + TInterpolator::kShift;
    const int index = std::min(static_cast<int>(shifted), last + TInterpolator::kLeading);
    return {index, shifted - static_cast<T>(index)};
}

template <class T, class TInterpolator>
T TLookupTable<T, TInterpolator>::GetValueAt(T position) const {
    if (count_ == 0) return values_.GetSize() > 0 ? *values_.begin() : 0;
    const auto [index, fraction] = GetStoredPosition(position);
    return TInterpolator(values_.begin() + index).GetValue(fraction);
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
        const auto [index, fraction] = GetStoredPosition(GetPosition(static_cast<T>(at)));
        if (index != current) interpolator = TInterpolator(values_.begin() + index);
        current = index;
        *values++ = interpolator.GetValue(fraction);
    }
}

template <class T>
using TNearestTable = TLookupTable<T, TNearestInterpolator<T, T>>;
template <class T>
using TLinearTable = TLookupTable<T, TLinearInterpolator<T, T>>;
template <class T>
using TSplineTable = TLookupTable<T, TConstrainedSplineInterpolator<T, T>>;

}  // namespace Orvel::Core
