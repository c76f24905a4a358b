#pragma once

#include "core/DynamicVector.h"
#include "core/Vector.h"
#include "dsp/SharedTables.h"

namespace Orvel::Audio::DSP::Algorithm {

/// The Fourier transform of n real samples, where n is a power of two.
template <class T>
class TFFT : public virtual Containers::ICount {
public:
    int GetCount() const override { return count_; }
    void SetCount(int count) override;
    /// Allocates memory in advance: `SetCount` then allocates nothing for up to `count` samples.
    void Reserve(int count);

    /// Replaces the samples x[j] by their transform, without scaling it: data[2k] is the sum of
    /// x[j] cos(2 pi j k / n), data[2k + 1] the sum of x[j] sin(2 pi j k / n). The sine sum is 0
    /// for k = 0, so data[1] has the cosine sum for k = n / 2 instead.
    void Forward(T* data);
    /// Replaces the samples by the squared magnitudes of their transform, for k = 0 to n / 2.
    /// The rest of the data is undefined.
    void ForwardToPowers(T* data);

private:
    struct CRoots;

    /// Aligns the arrays: vector instructions are slow if their numbers are in two cache lines.
    struct alignas(64) CCacheLine {
        T values[64 / sizeof(T)];
    };

    static int GetLinesPerArray(int count);
    template <class TSeparate>
    void Transform(const T* data, TSeparate separate);

    static constexpr int kArrays = 4;  // with n / 2 numbers each

    int count_ = 0;
    TSharedTables<CRoots> tables_;
    const CRoots* roots_ = nullptr;
    Core::TNCDynamicVector<CCacheLine, Core::CStepGrowthStrategy> arrays_;
};

extern template class TFFT<double>;

}  // namespace Orvel::Audio::DSP::Algorithm
