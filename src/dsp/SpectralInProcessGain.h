#pragma once

#include "dsp/BandCurves.h"
#include "dsp/BandSplitter.h"
#include "dsp/BaseCoreDSPFilter.h"

#include <array>

namespace Orvel::Audio::DSP::Filters {

/// Splits its input into up to three bands, each with a gain and with switches that fade, and shows
/// the response of each band and of the whole.
///
/// The plug-in does not use it, nor what only it needs: `BandSplitter.h`, `ButterworthFilter.h`
/// and `BandCurves.h`.
class CSpectralInProcessGain : public CBaseCoreDSPFilter {
public:
    CSpectralInProcessGain();
    /// Takes over the running filters; the switches start at rest.
    CSpectralInProcessGain(const CSpectralInProcessGain& other);
    CSpectralInProcessGain& operator=(const CSpectralInProcessGain&) = delete;

    std::unique_ptr<IFilter> Clone() const override;
    const IConstFilterProductInfo& GetProductInfo() const override;
    const IProcessInfo& GetProcessInfo() const override;

    void PublishOutputs() override;
    const IConstCurvesValues& GetOutputCurvesValues() const override { return curves_.GetCurves(); }
    IDirtyFlags& GetOutputCurvesDirty() override { return curvesDirty_; }

protected:
    void UpdateParams(const IConstParamsValues& values) override;
    void SkipSamples(int count) override;
    void SampleRateChanged(CFilterSetup& setup) override;
    void OnReset() override { splitter_.Reset(); }
    void ProcessStreams(const Containers::IConstVector<IAudioStream>& inputs,
                        Containers::IVector<IAudioStream>& outputs, int samplesCount,
                        const IConstFilterPropertiesVariations* variations) override;

private:
    using CBandSplitter = Algorithm::CBandSplitter;
    static constexpr int kBands = CBandSplitter::kMaxBands;
    static constexpr int kCrossovers = CBandSplitter::kMaxCrossovers;

    /// What glides: linear gains, and crossover frequencies as angles per sample.
    struct CGlide {
        std::array<float, kBands> gains{};
        std::array<float, kCrossovers> frequencies{};
    };

    /// A switch on its way from 0 to 1 or back.
    struct CRamp {
        void Set(bool on, float speed) { step = on ? speed : -speed; }
        void Advance();
        bool IsAtRest() const { return value == 1.0 && step >= 0.0; }

        double value = 1.0;
        double step = 0.0;
    };

    struct CBand {
        CRamp gain;   // down while the gain is bypassed
        CRamp level;  // down while the band is not heard
    };

    void UpdateSwitches(const IConstParamsValues& values);
    /// Returns how many of the glides change those before them.
    int ReadVariations(const IConstFilterPropertiesVariations& variations);
    void Glide(int variationsCount);
    float ProcessSample(float x);

    CBandSplitter splitter_;
    std::array<CBand, kBands> bands_;
    bool isSwitching_ = false;  // while some ramp is not at rest
    float rampSpeed_ = 0.0f;
    double anglePerHertz_ = 0.0;
    std::array<CGlide, 3> glides_;  // the current values, their change, and the change of that
    Algorithm::CBandCurves curves_;
    CDirtyFlags curvesDirty_{Algorithm::CBandCurves::kCount};
};

}  // namespace Orvel::Audio::DSP::Filters
