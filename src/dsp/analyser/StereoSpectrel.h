#pragma once

#include "dsp/StereoFromMonoFilter.h"
#include "dsp/analyser/Spectrel.h"
#include "math/FunctionCombinations.h"

namespace PluginsFilters {

/// The spectrum analyser for two channels. It publishes the curves of each channel, and their
/// average and maximum. Averages are computed from the levels in decibels.
class CStereoSpectrel : public DSP::TStereoFromMonoFilter<CSpectrel> {
public:
    CStereoSpectrel();
    CStereoSpectrel(const CStereoSpectrel& other);
    CStereoSpectrel& operator=(const CStereoSpectrel&) = delete;

    std::unique_ptr<DSP::IFilter> Clone() const override;
    const DSP::IConstFilterProductInfo& GetProductInfo() const override;

    void PublishOutputs() override;
    const DSP::ICurvesInfo& GetOutputCurvesInfo() const override { return curvesInfo_; }
    const DSP::IConstCurvesValues& GetOutputCurvesValues() const override { return curvesValues_; }
    DSP::IDirtyFlags& GetOutputCurvesDirty() override { return curvesDirty_; }

private:
    static constexpr int kChannelCurves = 2 * CSpectrel::kCurvesCount;
    static constexpr int kCombinedCurves = 4;
    static constexpr int kCurvesCount = kChannelCurves + kCombinedCurves;

    /// Updates the pointers to the curves of the channels, which may have changed.
    void LinkCombinedCurves();

    Orvel::Math::CFunctionsCombination combinedCurves_[kCombinedCurves];
    Orvel::Containers::TPointersValueVector<const Orvel::Math::IFunction> curvesValues_{
        kCurvesCount};
    DSP::CDirtyFlags curvesDirty_{kCurvesCount};
    DSP::CPropertiesInfo::TInfos<Orvel::DataModel::Objects::CCurveInfo,
                                 Orvel::DataModel::Objects::IConstCurveInfo>
        curvesInfo_;
};

}  // namespace PluginsFilters
