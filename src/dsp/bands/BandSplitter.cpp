/*
 * Peels bands off a signal from the lowest up. At each crossover two equal low-passes in series
 * give the band below, and the all-pass output minus that band goes on to the next crossover. Call
 * `SetBandsCount` and `SetOrder` before `Design`, and `Join` once after each `Split`, since the
 * compensation filter in `Join` has a state of its own.
 */
#include "dsp/bands/BandSplitter.h"

#include <algorithm>
#include <numbers>

namespace Orvel::Audio::DSP::Algorithm {

namespace {

/// Limits the frequency to the range in which the filters are stable.
double LimitFrequency(float frequency) {
    constexpr double kLowest = 1e-4;
    constexpr double kHighest = 0.99 * std::numbers::pi;
    // The comparison is false for NaN, so NaN also gives `kLowest`.
    return frequency > kLowest ? std::min<double>(frequency, kHighest) : kLowest;
}

}  // namespace

template <class TAction>
void CBandSplitter::ForEachFilter(int crossover, TAction action) {
    CStage& stage = stages_[crossover];
    for (auto* filter : {&stage.lowPass1, &stage.lowPass2, &stage.allPass}) action(*filter);
    if (crossover == 1) action(compensation_);
}

void CBandSplitter::SetBandsCount(int count) {
    // The loop needs the old count: going from 1 band to 3 clears crossovers 0 and 1, while going
    // down clears nothing.
    for (int i = GetCrossoversCount(); i < count - 1; ++i) ResetCrossover(i);
    bandsCount_ = count;
}

void CBandSplitter::SetOrder(int crossover, int order) {
    ForEachFilter(crossover, [order](auto& filter) { filter.SetOrder(order); });
}

void CBandSplitter::Design(const std::array<float, kMaxCrossovers>& frequencies) {
    // Unused crossovers keep their old coefficients, so `Design` must follow each increase of the
    // count.
    for (int i = 0; i < GetCrossoversCount(); ++i) {
        const double frequency = LimitFrequency(frequencies[i]);
        stages_[i].lowPass1.DesignLowPass(frequency);
        stages_[i].lowPass2.DesignLowPass(frequency);
        stages_[i].allPass.DesignAllPass(frequency);
        if (i == 1) compensation_.DesignAllPass(frequency);
    }
}

void CBandSplitter::Reset() {
    for (int i = 0; i < kMaxCrossovers; ++i) ResetCrossover(i);
}

void CBandSplitter::ResetCrossover(int crossover) {
    ForEachFilter(crossover, [](auto& filter) { filter.Reset(); });
}

void CBandSplitter::Split(double x, CBands& bands) {
    for (int i = 0; i < GetCrossoversCount(); ++i) {
        bands[i] = stages_[i].lowPass2.Process(stages_[i].lowPass1.Process(x));
        // The band and the new `x` add up to the all-pass output, which is why `Join` keeps the
        // level.
        x = KeepNormal(stages_[i].allPass.Process(x) - bands[i]);
    }
    bands[GetCrossoversCount()] = x;
}

double CBandSplitter::Join(const CBands& bands) {
    switch (bandsCount_) {
        case 1:
            return bands[0];
        case 2:
            return bands[0] + bands[1];
        default:
            // Bands 1 and 2 together have passed the all-pass of crossover 1, but band 0 has not.
            return compensation_.Process(bands[0]) + bands[1] + bands[2];
    }
}

}  // namespace Orvel::Audio::DSP::Algorithm
