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

/// Measures the spectrum of one audio channel: as it is now, its peaks and its average, each as a
/// curve in decibels over the frequency in hertz.
///
/// The samples are cut into frames that overlap. Whenever a frame is full, its power is measured in
/// narrow bands of frequency, the bins, and each bin moves on towards the new value as fast as the
/// attack or release time lets it. Times are in samples throughout.
template <class TSample, class TInternal, class TTable>
class TFFTAnalyzer {
public:
    using CCurve = Math::TLUTFunction<TTable>;

    /// The length of a frame is a power of two. When it changes, the peaks start afresh.
    void Setup(double sampleRate, int frameLength, double attackTime, double releaseTime,
               int frameCount, double maxFrequency);
    /// Takes room for the largest set-up to come: `Setup` allocates nothing up to that.
    void Reserve(double sampleRate, int frameLength, int frameCount, double maxFrequency);
    static int GetBinCount(double sampleRate, int frameLength, double maxFrequency);

    /// Forgets the sound so far. The peaks stay, and fall from where they were.
    void Reset();
    void AddSample(TSample sample) { AddSamples(&sample, 1, 1); }
    /// They lie `stride` apart.
    void AddSamples(const TSample* samples, int count, int stride);
    /// Adds silence, after so much of it that the spectrum has settled.
    void Skip(int count);
    /// Brings the curves up to date. False when there was nothing new.
    bool UpdateCurves();

    const CCurve& GetInstantCurve() const { return instantCurve_; }
    const CCurve& GetPeakCurve() const { return peakCurve_; }
    const CCurve& GetAverageCurve() const { return averageCurve_; }

    int GetFrameLength() const { return frameLength_; }
    double GetReleaseTime() const { return releaseTime_; }

    /// What bins show whose power lies below the thresholds, in decibels.
    TInternal GetFloorLevel() const { return floorLevel_; }
    void SetFloorLevel(TInternal level) { isChanged_ |= Core::Change(floorLevel_, level); }
    /// A power, where 1 is 0 dB.
    void SetAbsoluteThreshold(std::optional<TInternal> power) {
        isChanged_ |= Core::Change(absoluteThreshold_, power);
    }
    /// Between the floor level, 0, and that of the loudest bin, 1.
    void SetRelativeThreshold(std::optional<TInternal> part) {
        isChanged_ |= Core::Change(relativeThreshold_, part);
    }

    /// In decibels per sample.
    TInternal GetPeakFallRate() const { return peakFallRate_; }
    void SetPeakFallRate(TInternal rate) { peakFallRate_ = rate; }

    /// By which part of their distance `Reset` delays the frames, so that several analysers do not
    /// transform theirs at the same moment.
    double GetStartOffset() const { return startOffset_; }
    void SetStartOffset(double part) { startOffset_ = part; }
    /// Whether smaller frames give memory back.
    void SetShrinking(bool isShrinking) { isShrinking_ = isShrinking; }

private:
    struct CWindow;
    struct CFFTLocalData {
        Core::TDynamicVector<TInternal, Core::CStepGrowthStrategy, Core::TMemoryCopier> samples;
        int position = 0;  // of the next sample; below 0, so many are skipped first
    };

    void SetFrames(int length, int count);
    void StartFrames(double offset);
    void SetBins(int count, double end);
    TSample GetCoefficient(double time) const;
    void SkipInFrame(CFFTLocalData& frame, int count);
    void FillFrame(CFFTLocalData& frame, const TSample* samples, int count, int stride);
    void MeasureFrame(CFFTLocalData& frame);
    TInternal GetThreshold() const;
    /// Also updates the instant curve. Each frame counts once, however many fill up between two
    /// calls of `UpdateCurves`: so the peaks do not depend on the size of the blocks.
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
    TSample attack_ = 0;   // which part of the difference to a higher power remains after a frame
    TSample release_ = 0;  // and to a lower one
    double releaseTime_ = 0;

    CCurve instantCurve_;
    CCurve peakCurve_;
    CCurve averageCurve_;
    bool isChanged_ = true;
    bool hasNewFrame_ = false;  // the peaks do not include the last full frame yet
    std::int64_t samplesSinceFrame_ = 0;
    std::int64_t fallTime_ = 0;  // by which the peaks have yet to fall, up to the last full frame
    int updateCount_ = 0;        // since the last reset

    TInternal floorLevel_ = -120;
    std::optional<TInternal> absoluteThreshold_;
    std::optional<TInternal> relativeThreshold_;
    TInternal peakFallRate_ = 0;
    bool hasHeldPeaks_ = false;  // above the spectrum
};

extern template class TFFTAnalyzer<float, double, Core::TSplineTable<double>>;

/// The analyser of this system.
using CFFTAnalyzer = TFFTAnalyzer<float, double, Core::TSplineTable<double>>;

}  // namespace Orvel::Audio::DSP::Algorithm
