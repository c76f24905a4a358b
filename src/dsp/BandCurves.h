#pragma once

#include "core/ValueVector.h"
#include "dsp/BandSplitter.h"
#include "dsp/FrequencyResponse.h"
#include "math/Constants.h"
#include "math/FunctionsAggregate.h"
#include "math/FunctionsLibrary.h"

#include <array>

namespace Orvel::Audio::DSP::Algorithm {

/// What a splitter with a gain for each band does to a signal, as curves in decibels: the whole,
/// and then each band. They are made of each other, so this stays where it is.
class CBandCurves {
public:
    static constexpr int kCount = 1 + CBandSplitter::kMaxBands;

    CBandCurves();
    CBandCurves(const CBandCurves&) = delete;
    CBandCurves& operator=(const CBandCurves&) = delete;

    /// With the sample rate 0, the last one holds.
    void Update(const CBandSplitter& splitter, const CBandSplitter::CBands& gains,
                double sampleRate);
    const Containers::IConstValueVector<const Math::IFunction&>& GetCurves() const {
        return curves_;
    }

private:
    using CProduct = Math::TFunctionsOperation<&Math::FunctionsLibrary::Product>;
    using CSum = Math::TFunctionsOperation<&Math::FunctionsLibrary::Sum>;
    using CDifference = Math::TFunctionsOperation<&Math::FunctionsLibrary::Difference>;

    struct CCrossover {
        CFilterCascadeGainResponse lowPass;
        CProduct below;     // the low-pass, twice
        CDifference above;  // the rest
    };

    double invSampleRate_ = 0.0;
    const CTodBFunction toDecibels_;
    const Math::CConstantFunction one_{1.0};
    std::array<CCrossover, CBandSplitter::kMaxCrossovers> crossovers_;
    std::array<CProduct, CBandSplitter::kMaxBands> responses_;
    std::array<Math::CConstantFunction, CBandSplitter::kMaxBands> gains_;
    std::array<CProduct, CBandSplitter::kMaxBands> bands_;  // gain and response
    CSum total_;
    std::array<Math::CFunctionsComposition, kCount> decibels_;
    Containers::TPointersValueVector<const Math::IFunction> curves_{kCount};
};

}  // namespace Orvel::Audio::DSP::Algorithm
