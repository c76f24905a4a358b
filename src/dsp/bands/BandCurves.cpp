/*
 * Describes the response of a band splitter as a graph of linked functions, from the low-pass
 * filters through the bands and their gains to curves in decibels. The constructor makes the links
 * that never change. `Update` then reads the filter coefficients and gains, and links each band to
 * the crossovers around it.
 */
#include "dsp/bands/BandCurves.h"

#include <initializer_list>

namespace Orvel::Audio::DSP::Algorithm {

namespace {

/// Sets the operands of an aggregate function, which does not own them.
template <class TAggregate>
void Connect(TAggregate& aggregate, std::initializer_list<const Math::IFunction*> functions) {
    aggregate.SetCount(static_cast<int>(functions.size()));
    int index = 0;
    // The position in the list decides which operand a function becomes. The aggregate keeps bare
    // pointers, so the operands must outlive it.
    for (const Math::IFunction* function : functions) aggregate.SetFunction(index++, function);
}

void ReadCoefficients(const TButterworthFilter<double>& filter, double invSampleRate,
                      CFilterCascadeGainResponse& response) {
    response.biquads.SetSize(filter.GetSectionsCount(), true);
    for (int i = 0; i < filter.GetSectionsCount(); ++i) {
        const TFilterSection<double>& section = filter.GetSection(i);
        CBiquadGain& biquad = response.biquads[i];
        biquad.inputCoeff0 = section.b0;
        biquad.inputCoeff1 = section.b1;
        biquad.inputCoeff2 = section.b2;
        biquad.outputCoeff1 = section.a1;
        biquad.outputCoeff2 = section.a2;
        biquad.invSampleRate = invSampleRate;
    }
    // The first-order coefficients are copied in either case, and this flag tells whether they
    // count.
    response.useOddStage = filter.HasFirstOrder();
    response.oddFilter.inputCoeff0 = filter.GetFirstOrder().b0;
    response.oddFilter.inputCoeff1 = filter.GetFirstOrder().b1;
    response.oddFilter.outputCoeff1 = filter.GetFirstOrder().a1;
    response.oddFilter.invSampleRate = invSampleRate;
}

}  // namespace

CBandCurves::CBandCurves() {
    for (CCrossover& crossover : crossovers_) {
        crossover.lowPass.biquads.Reserve(TButterworthFilter<double>::kCapacity);
        Connect(crossover.below, {&crossover.lowPass, &crossover.lowPass});
        Connect(crossover.above, {&one_, &crossover.below});
    }
    for (int i = 0; i < CBandSplitter::kMaxBands; ++i) {
        Connect(bands_[i], {&gains_[i], &responses_[i]});
        Connect(decibels_[1 + i], {&bands_[i], &toDecibels_});
    }
    Connect(total_, {&bands_[0], &bands_[1], &bands_[2]});
    Connect(decibels_[0], {&total_, &toDecibels_});
    // Curve 0 is the total, and curve 1 + i belongs to band i.
    for (int i = 0; i < kCount; ++i) curves_.GetStorage()[i] = &decibels_[i];
}

void CBandCurves::Update(const CBandSplitter& splitter, const CBandSplitter::CBands& gains,
                         double sampleRate) {
    const int crossoversCount = splitter.GetCrossoversCount();
    // A rate of 0 means that none is known yet. The previous inverse is then kept, which avoids a
    // division by zero.
    if (sampleRate != 0.0) invSampleRate_ = 1.0 / sampleRate;
    for (int i = 0; i < crossoversCount; ++i) {
        ReadCoefficients(splitter.GetLowPass(i), invSampleRate_, crossovers_[i].lowPass);
    }
    for (int i = 0; i < CBandSplitter::kMaxBands; ++i) {
        const Math::IFunction* const above = i > 0 ? &crossovers_[i - 1].above : nullptr;
        const Math::IFunction* const below = i < crossoversCount ? &crossovers_[i].below : nullptr;
        // The outermost bands lack a neighbour on one side, where `one_` takes its place. With one
        // crossover, band 0 gets `one_` and `below`, and band 1 gets `above` and `one_`.
        Connect(responses_[i], {above ? above : &one_, below ? below : &one_});
        // Unused bands stay linked to `total_`, so their gain is set to 0.
        gains_[i].SetValue(i < splitter.GetBandsCount() ? gains[i] : 0.0);
    }
}

}  // namespace Orvel::Audio::DSP::Algorithm
