#pragma once

#include "core/Change.h"
#include "core/DynamicVector.h"
#include "core/LookupTable.h"
#include "dsp/FFT.h"
#include "dsp/SharedTables.h"
#include "math/LUTFunction.h"

#include <cstdint>
#include <optional>

namespace Orvel::Audio::DSP::Algorithm {

/// Measures the spectrum of one audio channel. There are curves for the current spectrum, its peaks
/// and its average, in decibels over the frequency in hertz.
///
/// The samples are divided into frames that overlap. When a frame is full, its power is measured in
/// narrow frequency bands, the bins. The power of each bin then moves towards the new value, at a
/// speed that depends on the attack or release time. All times are in samples.
template <class TSample, class TInternal, class TTable>
class TFFTAnalyzer {
public:
    using CCurve = Math::TLUTFunction<TTable>;

    /// `frameLength` must be a power of two. If it changes, the held peaks are cleared.
    void Setup(double sampleRate, int frameLength, double attackTime, double releaseTime,
               int frameCount, double maxFrequency);
    /// Allocates memory in advance: `Setup` then allocates nothing at this sample rate, if the
    /// other values are not larger than these.
    void Reserve(double sampleRate, int frameLength, int frameCount, double maxFrequency);
    static int GetBinCount(double sampleRate, int frameLength, double maxFrequency);

    /// Clears the sound so far, but not the peaks, which continue to fall.
    void Reset();
    /// Call this if the next samples do not continue the earlier ones. A frame with both would
    /// contain a click, unless the earlier ones ended quietly. The spectrum stays until the next
    /// frame is full.
    void RestartFrames();
    void AddSample(TSample sample) { AddSamples(&sample, 1, 1); }
    /// Reads every `stride`-th element of `samples`, `count` in all.
    void AddSamples(const TSample* samples, int count, int stride);
    /// Adds silence, without computing a spectrum if the last one is silent, too. Call this only
    /// after at least two frames of silence.
    void Skip(int count);
    /// Updates the curves. Returns false if there was nothing new.
    bool UpdateCurves();

    const CCurve& GetInstantCurve() const { return instantCurve_; }
    const CCurve& GetPeakCurve() const { return peakCurve_; }
    const CCurve& GetAverageCurve() const { return averageCurve_; }

    int GetFrameLength() const { return frameLength_; }
    double GetReleaseTime() const { return releaseTime_; }

    /// The level of bins whose power is below a threshold, in decibels.
    TInternal GetFloorLevel() const { return floorLevel_; }
    void SetFloorLevel(TInternal level) { isChanged_ |= Core::Change(floorLevel_, level); }
    /// `power` is linear: 1 is 0 dB.
    void SetAbsoluteThreshold(std::optional<TInternal> power) {
        isChanged_ |= Core::Change(absoluteThreshold_, power);
    }
    /// Hides the bins below a threshold. `part` is its position on the decibel scale, from the
    /// floor level (0) to the level of the loudest bin (1).
    void SetRelativeThreshold(std::optional<TInternal> part) {
        isChanged_ |= Core::Change(relativeThreshold_, part);
    }

    /// In decibels per sample.
    TInternal GetPeakFallRate() const { return peakFallRate_; }
    void SetPeakFallRate(TInternal rate) { peakFallRate_ = rate; }

    /// `Reset` delays all frames by this fraction of the distance between two of them, so that
    /// several analysers do not transform their frames at the same moment.
    double GetStartOffset() const { return startOffset_; }
    void SetStartOffset(double part) { startOffset_ = part; }
    /// Sets whether `Setup` frees memory if it needs less than before.
    void SetShrinking(bool isShrinking) { isShrinking_ = isShrinking; }

private:
    struct CWindow;
    struct CFFTLocalData {
        Core::TDynamicVector<TInternal, Core::CStepGrowthStrategy, Core::TMemoryCopier> samples;
        int position = 0;  // of the next sample; if negative, that many are skipped first
    };

    void SetFrames(int length, int count);
    void StartFrames(double offset);
    void SetBins(int count, double end);
    TSample GetCoefficient(double time) const;
    bool IsSpectrumSilent();
    void SkipInFrame(CFFTLocalData& frame, int count);
    void FillFrame(CFFTLocalData& frame, const TSample* samples, int count, int stride);
    void MeasureFrame(CFFTLocalData& frame);
    TInternal GetThreshold() const;
    /// Updates the peaks and the instant curve. This happens for each full frame, even if there are
    /// several between two calls of `UpdateCurves`: so the peaks do not depend on the block size.
    void UpdatePeaks();

    int frameLength_ = 0;
    Core::TDynamicVector<CFFTLocalData, Core::CStepGrowthStrategy, Core::TEqualOperatorCopier>
        frames_;
    TSharedTables<CWindow> windows_;
    const TInternal* window_ = nullptr;
    TFFT<TInternal> transform_;
    bool isShrinking_ = true;
    double startOffset_ = 0;

    Core::TNCDynamicVector<TSample, Core::CStepGrowthStrategy> powers_;  // of the bins
    TSample attack_ = 0;   // the part of a difference that remains after a frame, for rising powers
    TSample release_ = 0;  // the same for falling powers
    double releaseTime_ = 0;

    CCurve instantCurve_;
    CCurve peakCurve_;
    CCurve averageCurve_;
    bool isChanged_ = true;
    bool mayHaveSound_ = false;  // false if all powers are below the floor level
    bool hasNewFrame_ = false;   // true until the peaks include the last full frame
    int quietCount_ = 0;         // how many of the last samples are quiet, up to a limit
    std::int64_t samplesSinceFrame_ = 0;
    /// The number of samples for which the peaks still have to fall. `samplesSinceFrame_` is added
    /// when the next frame is full.
    std::int64_t fallTime_ = 0;
    int updateCount_ = 0;  // the number of spectra in the average

    TInternal floorLevel_ = -120;
    std::optional<TInternal> absoluteThreshold_;
    std::optional<TInternal> relativeThreshold_;
    TInternal peakFallRate_ = 0;
    bool hasHeldPeaks_ = false;  // whether any peak is above the spectrum
};

extern template class TFFTAnalyzer<float, double, Core::TSplineTable<double>>;

/// The analyser with the types that the plug-in uses.
using CFFTAnalyzer = TFFTAnalyzer<float, double, Core::TSplineTable<double>>;

}  // namespace Orvel::Audio::DSP::Algorithm
