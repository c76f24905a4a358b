#pragma once

#include "core/ValueVector.h"
#include "dsp/BaseCoreDSPFilter.h"
#include "dsp/FFTAnalyzer.h"

namespace PluginsFilters {

namespace DSP = Orvel::Audio::DSP;

/// The spectrum analyser for one channel. It has an audio input, but no audio output, and publishes
/// two curves in decibels over the frequency: the current spectrum and its peaks.
class CSpectrel : public DSP::CBaseCoreDSPFilter {
public:
    enum EParam {
        kPrecision,
        kSpeed,
        kAttack,
        kRelease,
        kPeakReset,
        kAbsThreshold,
        kRelThreshold,
        kParamsCount
    };
    enum ECurve { kInstant, kPeak, kCurvesCount };

    /// Returns the number of samples in an FFT frame.
    static constexpr int GetFrameLength(int precision) { return 1 << (precision + 4); }

    CSpectrel();
    /// Copies neither the audio so far nor the settings: call `SetProperties` before using the
    /// copy.
    CSpectrel(const CSpectrel& other);
    CSpectrel& operator=(const CSpectrel&) = delete;

    std::unique_ptr<DSP::IFilter> Clone() const override;
    const DSP::IConstFilterProductInfo& GetProductInfo() const override;
    const DSP::IProcessInfo& GetProcessInfo() const override;
    /// Returns for how many samples the curves may still change after the input becomes silent.
    int GetTailLength() const override;

    /// Keeps the spectrum until it is measured again, so that the curves do not blink whenever a
    /// host repeats a part of the sound.
    void Reset() override { analyzer_.RestartFrames(); }

    void PublishOutputs() override;
    const DSP::IConstCurvesValues& GetOutputCurvesValues() const override { return curvesValues_; }
    DSP::IDirtyFlags& GetOutputCurvesDirty() override { return curvesDirty_; }

    /// Delays the frames after `Reset`, see `CFFTAnalyzer`. Each new analyser gets a random offset,
    /// so that several of them do not compute their spectra at the same moment.
    double GetStartOffset() const { return analyzer_.GetStartOffset(); }
    void SetStartOffset(double part) { analyzer_.SetStartOffset(part); }

protected:
    void UpdateParams(const DSP::IConstParamsValues& values) override;
    bool UpdateOutputCurves() override;
    void SampleRateChanged(DSP::CFilterSetup& setup) override;
    void OnReset() override { analyzer_.Reset(); }
    void SkipSamples(int count) override { analyzer_.Skip(count); }
    void ProcessStreams(const Orvel::Containers::IConstVector<DSP::IAudioStream>& inputs,
                        Orvel::Containers::IVector<DSP::IAudioStream>& outputs, int samplesCount,
                        const DSP::IConstFilterPropertiesVariations* variations) override;

private:
    using CAnalyzer = DSP::Algorithm::CFFTAnalyzer;

    void InitState();
    void ReserveRoom();
    void Publish(ECurve curve, const CAnalyzer::CCurve& source);

    CAnalyzer analyzer_;
    bool hasNewCurves_ = false;  // computed, but not published yet
    CAnalyzer::CCurve curves_[kCurvesCount];
    Orvel::Containers::TPointersValueVector<Orvel::Math::IFunction> curvesValues_{kCurvesCount};
    DSP::CDirtyFlags curvesDirty_{kCurvesCount};
};

}  // namespace PluginsFilters
