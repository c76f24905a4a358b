#pragma once

#include <array>
#include <cmath>
#include <limits>
#include <numbers>

namespace Orvel::Audio::DSP::Algorithm {

/// Returns 0 instead of values that must not get into a feedback loop: denormal numbers are slow,
/// and infinity and NaN would stay there for ever.
template <class T>
T KeepNormal(T value) {
    using Limits = std::numeric_limits<T>;
    const T size = std::abs(value);
    return size >= 2 * Limits::min() && size <= Limits::max() ? value : 0;
}

/// y[n] = b0 x[n] + b1 x[n-1] + b2 x[n-2] + a1 y[n-1] + a2 y[n-2].
template <class T>
struct TFilterSection {
    T Process(T x) {
        const T y = KeepNormal(b0 * x + b1 * x1 + b2 * x2 + a1 * y1 + a2 * y2);
        x2 = x1;
        x1 = x;
        y2 = y1;
        y1 = y;
        return y;
    }
    void Reset() { x1 = x2 = y1 = y2 = 0; }
    void SetCoefficients(T newB0, T newB1, T newB2, T newA1, T newA2) {
        b0 = newB0;
        b1 = newB1;
        b2 = newB2;
        a1 = newA1;
        a2 = newA2;
    }

    T b0 = 0, b1 = 0, b2 = 0, a1 = 0, a2 = 0;
    T x1 = 0, x2 = 0, y1 = 0, y2 = 0;
};

/// Second-order sections in series, followed by a first-order section if the order is odd.
template <class T>
class TFiltersCascade {
public:
    static constexpr int kCapacity = 4;
    static constexpr int kHighestOrder = 2 * kCapacity + 1;

    virtual ~TFiltersCascade() = default;

    /// `order` is in [1, kHighestOrder]. The state of added sections is cleared.
    void SetOrder(int order) {
        const int count = order / 2;
        for (int i = sectionsCount_; i < count; ++i) sections_[i].Reset();
        if (order % 2 == 1 && !hasFirstOrder_) firstOrder_.Reset();
        sectionsCount_ = count;
        hasFirstOrder_ = order % 2 == 1;
        angleStep_ = std::numbers::pi / order;
    }

    T Process(T x) {
        for (int i = 0; i < sectionsCount_; ++i) x = sections_[i].Process(x);
        return hasFirstOrder_ ? firstOrder_.Process(x) : x;
    }
    void Reset() {
        for (TFilterSection<T>& section : sections_) section.Reset();
        firstOrder_.Reset();
    }

    int GetSectionsCount() const { return sectionsCount_; }
    const TFilterSection<T>& GetSection(int index) const { return sections_[index]; }
    bool HasFirstOrder() const { return hasFirstOrder_; }
    /// Returns the first-order section, whose b2 and a2 are 0.
    const TFilterSection<T>& GetFirstOrder() const { return firstOrder_; }

protected:
    std::array<TFilterSection<T>, kCapacity> sections_;
    TFilterSection<T> firstOrder_;
    int sectionsCount_ = 0;
    bool hasFirstOrder_ = false;
    double angleStep_ = 0.0;
};

/// A Butterworth low-pass, or the all-pass with the phase response of two such low-passes in
/// series.
template <class T>
class TButterworthFilter : public TFiltersCascade<T> {
public:
    /// `cutOff` is in radians per sample, between 0 and pi.
    void DesignLowPass(double cutOff) {
        const double s = std::sin(cutOff);
        const double c = std::cos(cutOff);
        for (int k = 0; k < this->sectionsCount_; ++k) {
            const double alpha = s * std::sin((k + 0.5) * this->angleStep_);
            const double g = 1.0 / (1.0 + alpha);
            const double b1 = g * (1.0 - c);
            this->sections_[k].SetCoefficients(b1 / 2, b1, b1 / 2, 2 * c * g, (alpha - 1.0) * g);
        }
        if (this->hasFirstOrder_) {
            const double g = 1.0 / (1.0 + s + c);
            this->firstOrder_.SetCoefficients(s * g, s * g, 0, (1.0 + c - s) * g, 0);
        }
    }

    /// The all-pass has the same poles as the low-pass.
    void DesignAllPass(double cutOff) {
        DesignLowPass(cutOff);
        const auto mirror = [](TFilterSection<T>& section, T b0, T b1, T b2) {
            section.SetCoefficients(b0, b1, b2, section.a1, section.a2);
        };
        for (int k = 0; k < this->sectionsCount_; ++k) {
            TFilterSection<T>& section = this->sections_[k];
            mirror(section, -section.a2, -section.a1, 1);
        }
        if (this->hasFirstOrder_) mirror(this->firstOrder_, -this->firstOrder_.a1, 1, 0);
    }
};

}  // namespace Orvel::Audio::DSP::Algorithm
