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
    /// Takes room for `count` samples: up to that, `SetCount` allocates nothing.
    void Reserve(int count);

    /// Replaces the samples x[j] by their transform, without scaling it: data[2k] is the sum of
    /// x[j] cos(2 pi j k / n), data[2k + 1] the sum of x[j] sin(2 pi j k / n). That is 0 for k = 0,
    /// so data[1] holds the cosine sum of k = n / 2 in its place.
    void Forward(T* data);
    /// Replaces the samples by the squared magnitudes of their transform, those of k = 0 to n / 2.
    /// The rest of the data is undefined.
    void ForwardToPowers(T* data);

private:
    struct CRoots;

    /// Vector instructions are slow where their numbers lie in two cache lines.
    struct alignas(64) CCacheLine {
        T values[64 / sizeof(T)];
    };

    static int GetLinesPerArray(int count);
    template <class TSeparate>
    void Transform(const T* data, TSeparate separate);

    static constexpr int kArrays = 4;  // each of n / 2 numbers

    int count_ = 0;
    TSharedTables<CRoots> tables_;
    const CRoots* roots_ = nullptr;
    Core::TNCDynamicVector<CCacheLine, Core::CStepGrowthStrategy> arrays_;
};

extern template class TFFT<double>;

}  // namespace Orvel::Audio::DSP::Algorithm
