#pragma once

#include "dsp/bands/ButterworthFilter.h"

#include <array>

namespace Orvel::Audio::DSP::Algorithm {

/// Splits a signal into up to three bands. `Join` adds them up again: the result has the original
/// level at every frequency, and only its phases differ.
class CBandSplitter {
public:
    static constexpr int kMaxBands = 3;
    static constexpr int kMaxCrossovers = kMaxBands - 1;

    using CBands = std::array<double, kMaxBands>;

    /// Added bands start with cleared filters.
    void SetBandsCount(int count);
    int GetBandsCount() const { return bandsCount_; }
    int GetCrossoversCount() const { return bandsCount_ - 1; }

    void SetOrder(int crossover, int order);
    /// The frequencies are in radians per sample, one for each crossover.
    void Design(const std::array<float, kMaxCrossovers>& frequencies);
    void Reset();

    void Split(double x, CBands& bands);
    double Join(const CBands& bands);

    /// Returns the low-pass that is applied twice to get the band below this crossover.
    const TButterworthFilter<double>& GetLowPass(int crossover) const {
        return stages_[crossover].lowPass1;
    }

private:
    struct CStage {
        TButterworthFilter<double> lowPass1;
        TButterworthFilter<double> lowPass2;
        TButterworthFilter<double> allPass;
    };

    template <class TAction>
    void ForEachFilter(int crossover, TAction action);
    void ResetCrossover(int crossover);

    int bandsCount_ = 1;
    std::array<CStage, kMaxCrossovers> stages_;
    TButterworthFilter<double>
        compensation_;  // gives the lowest of three bands the phases of the others
};

}  // namespace Orvel::Audio::DSP::Algorithm
