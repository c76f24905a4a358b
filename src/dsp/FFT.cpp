#include "dsp/FFT.h"

#include "dsp/WideInstructions.h"

#include <bit>
#include <cmath>
#include <cstddef>
#include <numbers>
#include <type_traits>
#include <utility>
#include <vector>

// Each pair of samples is treated as one complex number, z[j] = x[2j] + i x[2j + 1]. The first pass
// computes many short transforms. Each further pass combines every four of them into a longer one,
// reading from one array and writing to another, which also sorts the results. In the end,
// `Separate` turns the transform of z into that of the samples.

namespace Orvel::Audio::DSP::Algorithm {

namespace {

using TIndex = std::ptrdiff_t;

template <class T>
struct TComplex {
    T re;
    T im;

    TComplex operator+(TComplex b) const { return {re + b.re, im + b.im}; }
    TComplex operator-(TComplex b) const { return {re - b.re, im - b.im}; }
    TComplex operator*(TComplex b) const { return {re * b.re - im * b.im, re * b.im + im * b.re}; }
    TComplex TimesI() const { return {-im, re}; }
};

/// Complex numbers, with the real and the imaginary parts in separate arrays.
template <class T>
struct TComplexArray {
    T* re;
    T* im;

    TComplex<std::remove_const_t<T>> operator[](TIndex i) const { return {re[i], im[i]}; }
    void Set(TIndex i, TComplex<T> value) const {
        re[i] = value.re;
        im[i] = value.im;
    }
    TComplexArray From(TIndex i) const { return {re + i, im + i}; }
};

/// Writes the transform of four numbers to `out`, `step` elements apart.
template <class T>
void Transform4(TComplex<T> a, TComplex<T> b, TComplex<T> c, TComplex<T> d, TComplexArray<T> out,
                TIndex step) {
    const TComplex<T> acSum = a + c;
    const TComplex<T> acDifference = a - c;
    const TComplex<T> bdSum = b + d;
    const TComplex<T> bdDifference = (b - d).TimesI();
    out.Set(0, acSum + bdSum);
    out.Set(step, acDifference + bdDifference);
    out.Set(2 * step, acSum - bdSum);
    out.Set(3 * step, acDifference - bdDifference);
}

template <class T>
void FirstPass2(const T* data, TComplexArray<T> out) {
    out.Set(0, {data[0] + data[2], data[1] + data[3]});
    out.Set(1, {data[0] - data[2], data[1] - data[3]});
}

template <class T>
WIDE_INSTRUCTIONS void FirstPass4(const T* data, TComplexArray<T> out, TIndex quarter) {
    const auto z = [data](TIndex j) { return TComplex<T>{data[2 * j], data[2 * j + 1]}; };
    INDEPENDENT_STEPS
    for (TIndex i = 0; i < quarter; ++i) {
        Transform4(z(i), z(i + quarter), z(i + 2 * quarter), z(i + 3 * quarter), out.From(i),
                   quarter);
    }
}

/// Computes transforms of eight numbers. Each is combined from two transforms of four: of the
/// numbers with even indices, and of those with odd indices.
template <class T>
WIDE_INSTRUCTIONS void FirstPass8(const T* data, TComplexArray<T> out, TIndex eighth) {
    constexpr T kRootOfHalf = std::numbers::sqrt2_v<T> / 2;
    const auto z = [data](TIndex j) { return TComplex<T>{data[2 * j], data[2 * j + 1]}; };
    INDEPENDENT_STEPS
    for (TIndex i = 0; i < eighth; ++i) {
        T re[8];
        T im[8];
        const TComplexArray<T> even{re, im};
        const TComplexArray<T> odd = even.From(4);
        Transform4(z(i), z(i + 2 * eighth), z(i + 4 * eighth), z(i + 6 * eighth), even, 1);
        Transform4(z(i + eighth), z(i + 3 * eighth), z(i + 5 * eighth), z(i + 7 * eighth), odd, 1);
        odd.Set(1, odd[1] * TComplex<T>{kRootOfHalf, kRootOfHalf});
        odd.Set(2, odd[2].TimesI());
        odd.Set(3, odd[3] * TComplex<T>{-kRootOfHalf, kRootOfHalf});
        for (TIndex k = 0; k < 4; ++k) {
            out.Set(i + k * eighth, even[k] + odd[k]);
            out.Set(i + (k + 4) * eighth, even[k] - odd[k]);
        }
    }
}

/// Combines 4 * `stride` transforms of this `length` into `stride` longer ones. The transforms are
/// interleaved: number 0 of each of them comes first, then number 1 of each, and so on.
template <class T, class TStride>
WIDE_INSTRUCTIONS void MiddlePass(TComplexArray<T> in, TComplexArray<T> out, TIndex length,
                                  TStride knownStride, TComplexArray<const T> roots) {
    const TIndex stride = knownStride;
    for (TIndex k = 0; k < length; ++k) {
        const TComplex<T> w = roots[2 * k * stride];
        const TComplex<T> w2 = w * w;
        const TComplex<T> w3 = w * w2;
        const TComplexArray<T> a = in.From(4 * k * stride);
        const TComplexArray<T> b = a.From(stride);
        const TComplexArray<T> c = b.From(stride);
        const TComplexArray<T> d = c.From(stride);
        INDEPENDENT_STEPS
        for (TIndex i = 0; i < stride; ++i) {
            Transform4(a[i], b[i] * w, c[i] * w2, d[i] * w3, out.From(k * stride + i),
                       length * stride);
        }
    }
}

/// The last pass, whose stride is 1. Here only the loop over k is long, so the powers w^2 and w^3
/// of the roots have their own tables, which are read in the order of k.
template <class T>
WIDE_INSTRUCTIONS void LastPass(TComplexArray<T> in, TComplexArray<T> out, TIndex length,
                                TComplexArray<const T> w) {
    const TComplexArray<const T> w2 = w.From(length);
    const TComplexArray<const T> w3 = w2.From(length);
    INDEPENDENT_STEPS
    for (TIndex k = 0; k < length; ++k) {
        Transform4(in[4 * k], in[4 * k + 1] * w[k], in[4 * k + 2] * w2[k], in[4 * k + 3] * w3[k],
                   out.From(k), length);
    }
}

/// Returns twice the transform of the samples at k, and twice the conjugate of that at n - k.
///
/// z is E + i O, where E and O are the transforms of the even and the odd samples. Since samples
/// are real, E and O have conjugate values at k and n - k. So the sum of z[k] and the conjugate of
/// z[n - k] is 2 E[k], and their difference is 2 i O[k].
template <class T>
std::pair<TComplex<T>, TComplex<T>> SeparateAt(TIndex k, TComplexArray<T> z, TIndex n,
                                               TComplexArray<const T> roots) {
    const TComplex<T> mirrored = {z.re[n - k], -z.im[n - k]};
    const TComplex<T> even = z[k] + mirrored;
    const TComplex<T> odd = (mirrored - z[k]).TimesI() * roots[k];
    return {even + odd, even - odd};
}

template <class T>
WIDE_INSTRUCTIONS void Separate(TComplexArray<T> z, T* data, TIndex n,
                                TComplexArray<const T> roots) {
    const TComplex<T> first = z[0];
    // Write to z first: the compiler cannot vectorise a loop that also writes pairs of numbers to
    // `data` in reverse order.
    INDEPENDENT_STEPS
    for (TIndex k = 1, last = n / 2; k <= last; ++k) {
        const auto [low, high] = SeparateAt(k, z, n, roots);
        z.Set(k, low);
        z.Set(n - k, {high.re, -high.im});
    }
    INDEPENDENT_STEPS
    for (TIndex k = 1; k < n; ++k) {
        data[2 * k] = z.re[k] / 2;
        data[2 * k + 1] = z.im[k] / 2;
    }
    data[0] = first.re + first.im;
    data[1] = first.re - first.im;
}

template <class T>
WIDE_INSTRUCTIONS void SeparateToPowers(TComplexArray<T> z, T* data, TIndex n,
                                        TComplexArray<const T> roots) {
    const auto getPower = [](TComplex<T> value) {
        return value.re * value.re + value.im * value.im;
    };
    const TComplex<T> first = z[0];
    INDEPENDENT_STEPS
    for (TIndex k = 1, last = n / 2; k <= last; ++k) {
        const auto [low, high] = SeparateAt(k, z, n, roots);
        data[k] = getPower(low) / 4;
        data[n - k] = getPower(high) / 4;
    }
    data[0] = (first.re + first.im) * (first.re + first.im);
    data[n] = (first.re - first.im) * (first.re - first.im);
}

}  // namespace

template <class T>
struct TFFT<T>::CRoots {
    explicit CRoots(int count) : lines(4 * GetLinesPerArray(count)) {
        T* const cosines = lines[0].values;
        T* const sines = lines[2 * GetLinesPerArray(count)].values;
        const auto set = [&](int index, int k) {
            const double angle = 2 * std::numbers::pi * k / count;
            cosines[index] = std::cos(angle);
            sines[index] = std::sin(angle);
        };
        int index = 0;
        for (; index < count / 2; ++index) set(index, index);
        // The tables for `LastPass`.
        for (int power = 1; power <= 3; ++power) {
            for (int k = 0; k < count / 8; ++k) set(index++, 2 * k * power);
        }
    }

    std::vector<CCacheLine> lines;
};

template <class T>
int TFFT<T>::GetLinesPerArray(int count) {
    // Spare cache lines, so that the arrays are not a multiple of 4096 bytes apart: numbers at such
    // a distance would evict each other from the cache.
    constexpr int kSpareLines = 4;
    constexpr int kNumbersPerLine = sizeof(CCacheLine) / sizeof(T);
    return count / 2 / kNumbersPerLine + 1 + kSpareLines;
}

template <class T>
void TFFT<T>::Reserve(int count) {
    arrays_.Reserve(kArrays * GetLinesPerArray(count));
    tables_.Reserve(count);
}

template <class T>
void TFFT<T>::SetCount(int count) {
    if (count == count_) return;
    count_ = count;
    arrays_.SetSize(kArrays * GetLinesPerArray(count), true);
    roots_ = &tables_.Get(count);
}

template <class T>
void TFFT<T>::Forward(T* data) {
    Transform(data, [data](auto z, TIndex n, auto roots) { Separate(z, data, n, roots); });
}

template <class T>
void TFFT<T>::ForwardToPowers(T* data) {
    Transform(data, [data](auto z, TIndex n, auto roots) { SeparateToPowers(z, data, n, roots); });
}

template <class T>
template <class TSeparate>
void TFFT<T>::Transform(const T* data, TSeparate separate) {
    const TIndex n = count_ / 2;
    const int lines = GetLinesPerArray(count_);
    const TComplexArray<const T> roots{roots_->lines[0].values, roots_->lines[2 * lines].values};
    TComplexArray<T> in{arrays_[0].values, arrays_[lines].values};
    TComplexArray<T> out{arrays_[2 * lines].values, arrays_[3 * lines].values};

    const bool isPowerOf4 = std::countr_zero(static_cast<std::size_t>(n)) % 2 == 0;
    TIndex length = isPowerOf4 ? 4 : 8;
    if (n == 1)
        in.Set(0, {data[0], data[1]});
    else if (n == 2)
        FirstPass2(data, in);
    else if (isPowerOf4)
        FirstPass4(data, in, n / 4);
    else
        FirstPass8(data, in, n / 8);

    for (; length < n; length *= 4) {
        const TIndex stride = n / (4 * length);
        if (stride == 1)
            LastPass(in, out, length, roots.From(n));
        else if (stride == 4)  // a constant, so that the compiler unrolls the loop
            MiddlePass(in, out, length, std::integral_constant<TIndex, 4>(), roots);
        else
            MiddlePass(in, out, length, stride, roots);
        std::swap(in, out);
    }
    separate(in, n, roots);
}

template class TFFT<double>;

}  // namespace Orvel::Audio::DSP::Algorithm
