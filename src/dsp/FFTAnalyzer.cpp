#include "dsp/FFTAnalyzer.h"

#include "core/Numbers.h"
#include "dsp/WideInstructions.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

namespace Orvel::Audio::DSP::Algorithm {

namespace {

/// This many quiet samples in a row are silence. Fewer are not: a loud tone also crosses 0.
constexpr int kQuietCount = 64;

/// `stride` is an int or, for the common stride of 1, a compile-time constant, which is faster.
template <class TStride>
WIDE_INSTRUCTIONS void ApplyWindow(const float* samples, TStride stride, const double* window,
                                   int count, double* frame) {
    INDEPENDENT_STEPS
    for (int i = 0; i < count; ++i) frame[i] = samples[i * stride] * window[i];
}

/// Returns how many of the last samples are so quiet that the sound can stop there without a click,
/// but at most `kQuietCount`.
int CountQuietEnd(const float* samples, int count, int stride) {
    constexpr float kQuiet = 0.001f;
    const int checked = std::min(count, kQuietCount);
    int quiet = 0;
    while (quiet < checked && std::abs(samples[(count - 1 - quiet) * stride]) < kQuiet) ++quiet;
    return quiet;
}

double FromDecibels(double level) { return std::pow(10, level * 0.1); }

/// Returns 10 log10(power), computed in steps that the compiler can vectorise.
double ToDecibels(float power) {
    // power = 2^exponent * mantissa, with a mantissa between sqrt(1/2) and sqrt(2).
    constexpr int kMantissaBits = 23;
    constexpr int kRootOfHalf = std::bit_cast<int>(std::numbers::sqrt2_v<float> / 2);
    const int bits = std::bit_cast<int>(power);
    const int exponent = (bits - kRootOfHalf) >> kMantissaBits;
    const float mantissa = std::bit_cast<float>(bits - (exponent << kMantissaBits));

    // ln(mantissa) = 2 (q + q^3 / 3 + q^5 / 5 + ...)
    const float q = (mantissa - 1) / (mantissa + 1);
    float sum = 0;
    for (int i = 9; i > 0; i -= 2) sum = sum * (q * q) + 1.0f / i;
    return 10 / std::numbers::ln10 * (exponent * std::numbers::ln2 + 2 * q * sum);
}

/// Converts the powers of the bins to decibels. Those below the threshold get the floor level, but
/// only in a second loop: the compiler cannot vectorise logarithms that depend on a condition.
WIDE_INSTRUCTIONS
void ToLevels(const float* powers, int count, double threshold, double floorLevel, double* levels) {
    INDEPENDENT_STEPS
    for (int k = 0; k < count; ++k) levels[k] = ToDecibels(powers[k]);
    INDEPENDENT_STEPS
    for (int k = 0; k < count; ++k) {
        const double level = levels[k];
        levels[k] = powers[k] >= threshold ? level : floorLevel;
    }
}

/// Lowers the peaks by `fall`, but not below the levels.
WIDE_INSTRUCTIONS
void HoldPeaks(const double* levels, int count, double fall, double* peaks) {
    INDEPENDENT_STEPS
    for (int k = 0; k < count; ++k) peaks[k] = std::max(peaks[k] - fall, levels[k]);
}

/// Adds the levels of one more spectrum to the averages of `averaged` earlier ones.
WIDE_INSTRUCTIONS
void AddToAverages(const double* levels, int count, double averaged, double* averages) {
    const double weight = 1 / (averaged + 1);
    INDEPENDENT_STEPS
    for (int k = 0; k < count; ++k) {
        averages[k] = (averaged * averages[k] + levels[k]) * weight;
    }
}

/// Moves the power of a bin towards that of a new frame, and returns it. A part of the difference
/// remains: `attack` if the power rises, `release` if it falls.
float Follow(float power, double target, double attack, double release) {
    const float moved = (power - target) * (target >= power ? attack : release) + target;
    // Denormal numbers are slow, and infinity and NaN would stay for ever.
    return std::isnormal(moved) ? moved : 0;
}

/// Moves the powers of all bins towards those of a new frame.
WIDE_INSTRUCTIONS
void FollowFrame(float* powers, int count, const double* framePowers, int length, double attack,
                 double release) {
    const double scale = 4 / (static_cast<double>(length) * length);
    const int end = std::min(length / 2 + 1, count);
    INDEPENDENT_STEPS
    for (int k = 0; k < end; ++k) {
        powers[k] = Follow(powers[k], framePowers[k] * scale, attack, release);
    }
}

}  // namespace

/// The Hann window, which fades each frame in and out.
template <class TSample, class TInternal, class TTable>
struct TFFTAnalyzer<TSample, TInternal, TTable>::CWindow {
    explicit CWindow(int length) : values(length) {
        for (int i = 0; i < length; ++i) {
            values[i] = 0.5 - 0.5 * std::cos(i * 2 * std::numbers::pi / (length - 1));
        }
    }

    std::vector<TInternal> values;
};

template <class TSample, class TInternal, class TTable>
int TFFTAnalyzer<TSample, TInternal, TTable>::GetBinCount(double sampleRate, int frameLength,
                                                          double maxFrequency) {
    constexpr int kMaxCount = 1 << 20;
    const int last = Core::ToInt(frameLength / sampleRate * maxFrequency + 0.5);
    return std::clamp(last, 0, kMaxCount) + 1;
}

template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::Reserve(double sampleRate, int frameLength,
                                                       int frameCount, double maxFrequency) {
    frames_.Reserve(frameCount);
    for (int i = 0; i < frameCount; ++i) frames_[i].samples.Reserve(frameLength);
    windows_.Reserve(frameLength);
    transform_.Reserve(frameLength);

    const int bins = GetBinCount(sampleRate, frameLength, maxFrequency);
    powers_.Reserve(bins);
    for (CCurve* curve : {&instantCurve_, &peakCurve_, &averageCurve_}) {
        curve->GetTable().Reserve(bins);
    }
}

template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::Setup(double sampleRate, int frameLength,
                                                     double attackTime, double releaseTime,
                                                     int frameCount, double maxFrequency) {
    const bool isNewLength = frameLength != frameLength_;
    SetFrames(frameLength, std::max(frameCount, 1));
    const int bins = GetBinCount(sampleRate, frameLength, maxFrequency);
    SetBins(bins, (bins - 1.0) / frameLength * sampleRate);

    releaseTime_ = releaseTime;
    release_ = GetCoefficient(releaseTime);
    attack_ = GetCoefficient(attackTime);

    if (!isNewLength) return;
    Reset();
    peakCurve_.GetTable().Assign(instantCurve_.GetTable());
}

template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::SetFrames(int length, int count) {
    if (count == frames_.GetSize() && length == frameLength_) return;
    isChanged_ = true;
    frameLength_ = length;
    frames_.SetSize(count, isShrinking_);
    for (CFFTLocalData& frame : frames_) frame.samples.SetSize(length, isShrinking_);
    StartFrames(0);
    transform_.SetCount(length);
    window_ = windows_.Get(length).values.data();
}

/// Spreads the starts of the frames evenly over the length of a frame, and delays all of them by
/// `offset`, a fraction of the distance between two starts.
template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::StartFrames(double offset) {
    const int delay = Core::ToInt(frameLength_ * offset / frames_.GetSize());
    for (int i = 0; i < frames_.GetSize(); ++i) {
        frames_[i].position = -(frameLength_ * i / frames_.GetSize() + delay);
    }
}

template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::SetBins(int count, double end) {
    const bool isNewCount = count != powers_.GetSize();
    if (!isNewCount && end == instantCurve_.GetTable().GetMax()) return;
    isChanged_ = true;
    for (CCurve* curve : {&instantCurve_, &peakCurve_, &averageCurve_}) {
        curve->GetTable().SetCount(count);
        curve->GetTable().SetMax(end);
        if (isNewCount) curve->GetTable().Fill(floorLevel_);
    }
    if (!isNewCount) return;
    powers_.SetSize(count, isShrinking_);
    std::fill(powers_.begin(), powers_.end(), 0);
    updateCount_ = 0;
}

/// Returns the part of a difference that remains after each frame: 1 % is left after `time`.
template <class TSample, class TInternal, class TTable>
TSample TFFTAnalyzer<TSample, TInternal, TTable>::GetCoefficient(double time) const {
    if (!(time > 0)) return 0;
    return std::exp(frameLength_ * -std::numbers::ln10 / (frames_.GetSize() * time * 0.5));
}

template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::Reset() {
    if (hasNewFrame_) UpdatePeaks();
    std::fill(powers_.begin(), powers_.end(), 0);
    StartFrames(startOffset_);
    samplesSinceFrame_ = 0;
    updateCount_ = 0;
    isChanged_ = true;
}

template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::RestartFrames() {
    // If the earlier samples ended quietly, there is no click, so continue the old frames. New
    // frames would hardly measure their first samples, such as a drum at the start of a loop.
    if (quietCount_ == kQuietCount) return;
    // If no frame has been full for a while, do not restart them again: a sound that repeats before
    // a frame is full would never be measured. Rather accept the click.
    if (samplesSinceFrame_ < 2 * frameLength_) StartFrames(startOffset_);
}

template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::AddSamples(const TSample* samples, int count,
                                                          int stride) {
    const int quiet = CountQuietEnd(samples, count, stride);
    quietCount_ = quiet < count ? quiet : std::min(quietCount_ + quiet, kQuietCount);
    while (count > 0) {
        int step = count;  // reduced below, to stop when the first frame is full
        for (const CFFTLocalData& frame : frames_) {
            step = std::min(step, frameLength_ - frame.position);
        }
        samplesSinceFrame_ += step;
        for (CFFTLocalData& frame : frames_) {
            FillFrame(frame, samples, step, stride);
            if (frame.position == frameLength_) MeasureFrame(frame);
        }
        samples += step * stride;
        count -= step;
    }
}

template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::Skip(int count) {
    // The release time may have changed during the silence, so the spectrum may still have to fall.
    if (!IsSpectrumSilent()) {
        const TSample silence = 0;
        return AddSamples(&silence, count, 0);
    }
    for (CFFTLocalData& frame : frames_) SkipInFrame(frame, count);
    if (!hasHeldPeaks_ || peakFallRate_ == 0) return;
    fallTime_ += count;
    isChanged_ = true;
}

/// Returns whether all bins are below the floor level.
template <class TSample, class TInternal, class TTable>
bool TFFTAnalyzer<TSample, TInternal, TTable>::IsSpectrumSilent() {
    if (mayHaveSound_) {
        const TInternal floorPower = FromDecibels(floorLevel_);
        mayHaveSound_ = std::ranges::any_of(powers_, [=](TSample p) { return p >= floorPower; });
    }
    return !mayHaveSound_;
}

/// Adds silence to a frame whose earlier samples are silent, too.
template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::SkipInFrame(CFFTLocalData& frame, int count) {
    int begin = std::max(frame.position, 0);
    const std::int64_t end = std::int64_t{frame.position} + count;
    if (end >= frameLength_) begin = 0;
    frame.position = static_cast<int>(end < 0 ? end : end % frameLength_);
    TInternal* const samples = frame.samples.GetBuffer();
    if (begin < frame.position) std::fill(samples + begin, samples + frame.position, 0);
}

template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::FillFrame(CFFTLocalData& frame,
                                                         const TSample* samples, int count,
                                                         int stride) {
    const int skipped = std::clamp(-frame.position, 0, count);
    const int position = frame.position + skipped;
    frame.position += count;
    if (skipped == count) return;
    const auto apply = [&](auto knownStride) {
        ApplyWindow(samples + skipped * stride, knownStride, window_ + position, count - skipped,
                    frame.samples.GetBuffer() + position);
    };
    if (stride == 1)
        apply(std::integral_constant<int, 1>());
    else
        apply(stride);
}

template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::MeasureFrame(CFFTLocalData& frame) {
    if (hasNewFrame_) UpdatePeaks();  // include the previous frame before the powers change
    fallTime_ += std::exchange(samplesSinceFrame_, 0);
    TInternal* const samples = frame.samples.GetBuffer();
    transform_.ForwardToPowers(samples);
    // At 0 Hz and at half the sample rate, a tone is added to its mirror image, which can double
    // its amplitude.
    const int last = frameLength_ / 2;
    samples[0] = std::min(samples[0], samples[1]);
    samples[last] = std::min(samples[last], samples[last - 1]);
    FollowFrame(powers_.GetBuffer(), powers_.GetSize(), samples, frameLength_, attack_, release_);
    frame.position = 0;
    hasNewFrame_ = isChanged_ = mayHaveSound_ = true;
}

template <class TSample, class TInternal, class TTable>
TInternal TFFTAnalyzer<TSample, TInternal, TTable>::GetThreshold() const {
    const TInternal floorPower = FromDecibels(floorLevel_);
    TInternal threshold = std::max(floorPower, absoluteThreshold_.value_or(0));
    if (relativeThreshold_ > 0) {
        TSample loudest = floorPower;
        for (TSample power : powers_) loudest = std::max(loudest, power);
        const TInternal range = ToDecibels(loudest) - floorLevel_;
        const TInternal relative = FromDecibels(floorLevel_ + *relativeThreshold_ * range);
        // Rounding errors must not hide the loudest bin.
        threshold = std::max(threshold, std::min<TInternal>(relative, loudest));
    }
    return threshold;
}

template <class TSample, class TInternal, class TTable>
void TFFTAnalyzer<TSample, TInternal, TTable>::UpdatePeaks() {
    const TInternal threshold = GetThreshold();
    const int bins = powers_.GetSize();
    instantCurve_.GetTable().ChangeValues([&](TInternal* levels) {
        ToLevels(powers_.GetBuffer(), bins, threshold, floorLevel_, levels);
    });
    const TInternal* const levels = instantCurve_.GetTable().GetValues();
    peakCurve_.GetTable().ChangeValues(
        [&](TInternal* peaks) { HoldPeaks(levels, bins, fallTime_ * peakFallRate_, peaks); });
    fallTime_ = 0;
    hasNewFrame_ = false;
}

template <class TSample, class TInternal, class TTable>
bool TFFTAnalyzer<TSample, TInternal, TTable>::UpdateCurves() {
    if (!isChanged_) return false;
    isChanged_ = false;

    UpdatePeaks();
    const int bins = powers_.GetSize();
    const TInternal* const levels = instantCurve_.GetTable().GetValues();
    hasHeldPeaks_ = !std::equal(levels, levels + bins, peakCurve_.GetTable().GetValues());
    averageCurve_.GetTable().ChangeValues(
        [&](TInternal* averages) { AddToAverages(levels, bins, updateCount_, averages); });
    ++updateCount_;
    return true;
}

template class TFFTAnalyzer<float, double, Core::TSplineTable<double>>;

}  // namespace Orvel::Audio::DSP::Algorithm
