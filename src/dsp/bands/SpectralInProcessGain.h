#pragma once

#include "dsp/bands/BandCurves.h"
#include "dsp/bands/BandSplitter.h"
#include "dsp/BaseCoreDSPFilter.h"

#include <array>

namespace Orvel::Audio::DSP::Filters {

/// Splits its input into up to three bands, each with a gain and with switches that fade. Publishes
/// the frequency responses of the whole and of each band.
///
/// The plug-in does not use this filter, nor the files that only this filter needs:
/// `BandSplitter.h`, `ButterworthFilter.h` and `BandCurves.h`.
class CSpectralInProcessGain : public CBaseCoreDSPFilter {
public:
    CSpectralInProcessGain();
    /// Copies the filters with their state, but no running fades.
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

    /// The values that can change within a block: linear gains, and crossover frequencies in
    /// radians per sample.
    struct CGlide {
        std::array<float, kBands> gains{};
        std::array<float, kCrossovers> frequencies{};
    };

    /// Fades a switch between 0 (off) and 1 (on).
    struct CRamp {
        void Set(bool on, float speed) { step = on ? speed : -speed; }
        void Advance();
        bool IsAtRest() const { return value == 1.0 && step >= 0.0; }

        double value = 1.0;
        double step = 0.0;
    };

    struct CBand {
        CRamp gain;   // off while the gain is bypassed or the band is silent
        CRamp level;  // off while the band is silent, due to its mute or another band's solo
    };

    void UpdateSwitches(const IConstParamsValues& values);
    /// Reads the changes into `glides_[1]` and `glides_[2]`, and returns how many there are.
    int ReadVariations(const IConstFilterPropertiesVariations& variations);
    void Glide(int variationsCount);
    float ProcessSample(float x);

    CBandSplitter splitter_;
    std::array<CBand, kBands> bands_;
    bool isSwitching_ = false;  // true while a used band fades, or has a switch that is off
    float rampSpeed_ = 0.0f;
    double anglePerHertz_ = 0.0;
    /// The current values, their change per sample, and the change of that change.
    std::array<CGlide, 3> glides_;
    Algorithm::CBandCurves curves_;
    CDirtyFlags curvesDirty_{Algorithm::CBandCurves::kCount};
};

}  // namespace Orvel::Audio::DSP::Filters
