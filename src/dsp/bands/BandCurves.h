#pragma once

#include "core/ValueVector.h"
#include "dsp/bands/BandSplitter.h"
#include "dsp/FrequencyResponse.h"
#include "math/Constants.h"
#include "math/FunctionsAggregate.h"
#include "math/FunctionsLibrary.h"

#include <array>

namespace Orvel::Audio::DSP::Algorithm {

/// The frequency response of a `CBandSplitter` with a gain for each band, as curves in decibels:
/// first the whole, then each band. The object cannot be copied, since its functions point to each
/// other.
class CBandCurves {
public:
    static constexpr int kCount = 1 + CBandSplitter::kMaxBands;

    CBandCurves();
    CBandCurves(const CBandCurves&) = delete;
    CBandCurves& operator=(const CBandCurves&) = delete;

    /// If `sampleRate` is 0, the previous one is used.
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
        CProduct below;     // the low-pass, applied twice
        CDifference above;  // 1 - below
    };

    double invSampleRate_ = 0.0;
    const CTodBFunction toDecibels_;
    const Math::CConstantFunction one_{1.0};
    std::array<CCrossover, CBandSplitter::kMaxCrossovers> crossovers_;
    std::array<CProduct, CBandSplitter::kMaxBands> responses_;
    std::array<Math::CConstantFunction, CBandSplitter::kMaxBands> gains_;
    std::array<CProduct, CBandSplitter::kMaxBands> bands_;  // gain times response
    CSum total_;
    std::array<Math::CFunctionsComposition, kCount> decibels_;
    Containers::TPointersValueVector<const Math::IFunction> curves_{kCount};
};

}  // namespace Orvel::Audio::DSP::Algorithm
