/*
 * Checks a spectrum analyser for one channel and its stereo version, from samples to the curves on
 * display. Process and ProcessSilence feed in audio, UpdateOutputs computes curves and tells
 * whether there is something new, and PublishOutputs makes them visible to GetOutputCurvesValues.
 * The calls have to come in this order, as curves read before publishing are still the old ones.
 * Most expected levels come from a sine that fits an FFT frame exactly, and -200 dB stands for
 * silence. The other tests cover timing, independence from block sizes, memory use and extreme
 * input.
 */
#include "dsp/analyser/StereoSpectrel.h"

#include "dsp/FilterProductInfo.h"
#include "dsp/FilterProperties.h"
#include "dsp/FilterPropertiesVariations.h"
#include "tests/AllocationCount.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>
#include <numbers>
#include <utility>
#include <vector>

using namespace Orvel::Audio::DSP;
using namespace PluginsFilters;

namespace {

constexpr double kRate = 44100;
// This is the centre of bin 100 of an FFT over 2048 samples, about 2153 Hz. The sine completes 100
// whole cycles per frame, so its level does not depend on where a frame starts.
constexpr double kSineFrequency = 100 * kRate / 2048;

float GetSine(int i) {
    // The index is wrapped before the sine is computed, so each frame repeats exactly the same
    // values.
    return static_cast<float>(std::sin(2 * std::numbers::pi * 100 * (i % 2048) / 2048));
}

/// Processes `count` frames of interleaved samples with one or two channels, from `begin` on.
void Process(IFilter& filter, const std::vector<float>& samples, int channels, int begin, int count,
             const IConstFilterPropertiesVariations* variations = nullptr) {
    CAudioStream streams[2];
    for (int i = 0; i < channels; ++i) {
        // The stream wants a pointer to writable samples, hence the cast. The samples serve as
        // inputs only, and the list of outputs is empty. As `begin` counts frames, it is
        // multiplied by the number of channels.
        streams[i].data = const_cast<float*>(samples.data()) + std::ptrdiff_t{begin} * channels;
        streams[i].offset = i;
        streams[i].length = count * channels;
        streams[i].stride = channels;
    }
    const CAudioStreams inputs(channels, streams);
    CAudioStreams outputs(0, nullptr);
    filter.Process({&inputs, &outputs, count, variations});
}

void Publish(IFilter& filter) {
    // Publishing shows what the last update computed, so the update has to come first.
    filter.UpdateOutputs();
    filter.PublishOutputs();
}

double GetLevel(const IFilter& filter, int curve, double frequency) {
    return filter.GetOutputCurvesValues().GetValueAt(curve).GetValue(frequency);
}

template <class TFilter>
std::unique_ptr<TFilter> MakeFilter(double sampleRate = kRate) {
    auto filter = std::make_unique<TFilter>();
    CFilterSetup setup{.applyDefaults = true};
    filter->SetSampleRate(sampleRate, setup);
    return filter;
}

/// Returns a filter with this start offset.
std::unique_ptr<CSpectrel> MakeMonoFilter(double startOffset) {
    auto filter = MakeFilter<CSpectrel>();
    // Filters choose a random start offset by themselves. Tests that depend on the exact position
    // of the FFT frames need a fixed one.
    filter->SetStartOffset(startOffset);
    filter->Reset();
    return filter;
}

std::vector<float> MakeStereoSine(int count) {
    std::vector<float> samples;
    for (int i = 0; i < count; ++i) {
        samples.push_back(GetSine(i));
        // The right channel has a tenth of the amplitude, which is 20 dB less than the left one.
        samples.push_back(0.1f * GetSine(i));
    }
    return samples;
}

std::vector<float> MakeNoise(int count) {
    std::vector<float> samples(count);
    unsigned state = 1;
    for (float& sample : samples) {
        // The unsigned product wraps around by definition, and the fixed seed gives the same noise
        // in each run. Dividing by 2^32 and subtracting 0.5 centres the samples around 0, at most
        // 0.5 away from it.
        state = state * 1664525 + 1013904223;
        sample = static_cast<float>(state) / 4294967296.0f - 0.5f;
    }
    return samples;
}

}  // namespace

TEST(StereoSpectrel, FromSamplesToCurves) {
    const auto filter = MakeFilter<CStereoSpectrel>();
    Process(*filter, MakeStereoSine(8192), 2, 0, 8192);
    EXPECT_TRUE(filter->UpdateOutputs());
    // The curves are computed but not published yet, so the old silence is still visible.
    EXPECT_EQ(GetLevel(*filter, 0, kSineFrequency), -200);
    filter->PublishOutputs();

    // The two channels differ by 20 dB. The average is taken from the decibels, (-6.025 - 26.025)
    // / 2 = -16.025, while the maximum equals the louder left channel.
    const struct {
        const char* name;
        double level;
    } curves[] = {
        {"Instant Spectrum (L)", -6.025},      {"Max Spectrum (L)", -6.025},
        {"Instant Spectrum (R)", -26.025},     {"Max Spectrum (R)", -26.025},
        {"Average Instant Spectrum", -16.025}, {"Average Peak Spectrum", -16.025},
        {"Max Instant Spectrum", -6.025},      {"Max Peak Spectrum", -6.025},
    };
    ASSERT_EQ(filter->GetOutputCurvesInfo().GetCount(), 8);
    IDirtyFlags& dirty = filter->GetOutputCurvesDirty();
    for (int i = 0; i < 8; ++i) {
        const auto& info = filter->GetOutputCurvesInfo().GetAt(i);
        EXPECT_STREQ(info.GetName(), curves[i].name);
        EXPECT_STREQ(info.GetXInfo().GetName(), "Frequency");
        EXPECT_EQ(info.GetYInfo().GetMin(), -120);
        EXPECT_NEAR(GetLevel(*filter, i, kSineFrequency), curves[i].level, 0.01) << i;
        EXPECT_TRUE(dirty.GetAt(i).IsDirty()) << i;
        dirty.GetAt(i).ClearDirty();
    }
    // No samples have arrived since the last update, so publishing again must not flag the curves.
    Publish(*filter);
    for (int i = 0; i < 8; ++i) EXPECT_FALSE(dirty.GetAt(i).IsDirty()) << i;
}

TEST(StereoSpectrel, SharesItsParameters) {
    const auto filter = MakeFilter<CStereoSpectrel>();
    // Both channels are controlled by one set of parameters, so the count is that of a single
    // analyser.
    EXPECT_EQ(filter->GetParamsInfo().GetCount(), CSpectrel::kParamsCount);
    EXPECT_STREQ(filter->GetParamsInfo().GetAt(0).GetName(), "Precision");
    EXPECT_EQ(filter->GetProcessInfo().GetInputsInfo().GetCount(), 2);
    EXPECT_EQ(filter->GetProcessInfo().GetOutputsInfo().GetCount(), 0);
    EXPECT_STREQ(filter->GetProductInfo().GetName(), "Marvane's Spectrel (Stereo)");

    // A fall by 200 dB, at 20 dB per release time of 8820 samples, plus two FFT frames.
    EXPECT_EQ(filter->GetTailLength(), 200 * 8820 / 20 + 2 * 2048);
    CFilterProperties properties;
    properties.ResetToDefaults(*filter);
    properties.GetParamsValues().SetValueAt(CSpectrel::kPrecision, 10);
    properties.GetParamsValues().SetValueAt(CSpectrel::kPeakReset, 60);
    filter->SetProperties(properties);
    // Precision 10 means frames of 16384 samples, 8 times the 2048 of precision 7. At 60 dB per
    // second the peaks need 147000 samples to fall by 200 dB, longer than the 88200 of the
    // release, and the slower fall decides.
    EXPECT_EQ(filter->GetTailLength(), 200 * 44100 / 60 + 2 * 16384);
}

TEST(StereoSpectrel, ClonesAreIndependent) {
    const auto filter = MakeFilter<CStereoSpectrel>();
    const std::vector<float> samples = MakeStereoSine(8192);
    Process(*filter, samples, 2, 0, 8192);
    Publish(*filter);
    const auto clone = filter->Clone();
    // Curve 4 is the average of both channels, so -200 proves that the clone took over the levels
    // of neither.
    EXPECT_EQ(GetLevel(*clone, 4, kSineFrequency), -200);

    CFilterProperties properties;
    properties.ResetToDefaults(*clone);
    clone->SetProperties(properties);
    Process(*clone, samples, 2, 0, 8192);
    Publish(*clone);
    EXPECT_NEAR(GetLevel(*clone, 4, kSineFrequency), -16.025, 0.01);
    // Resetting the original must not touch the curves that the clone has already published.
    filter->Reset();
    Publish(*filter);
    EXPECT_NEAR(GetLevel(*clone, 0, kSineFrequency), -6.025, 0.01);
}

TEST(StereoSpectrel, ShowsTheSameForBothChannelsOfAMonoSound) {
    struct CFilter : CStereoSpectrel {
        // With different offsets, the two channels would cut the same sound into different frames
        // and show different curves.
        bool HasOneOffset() const { return left_.GetStartOffset() == right_.GetStartOffset(); }
    };
    // Two random start offsets may be equal by chance, so test many filters.
    for (int i = 0; i < 300; ++i) {
        const CFilter filter;
        const CFilter copy(filter);
        ASSERT_TRUE(filter.HasOneOffset() && copy.HasOneOffset()) << i;
    }
}

TEST(StereoSpectrel, FlagsTheCurvesThatDependOnAChangedChannel) {
    struct CFilter : CStereoSpectrel {
        using CStereoSpectrel::right_;
    };
    const auto filter = MakeFilter<CFilter>();
    // The first publishing and the clearing below remove the flags of the initial state, so what
    // is flagged later comes from the noise alone.
    Publish(*filter);
    IDirtyFlags& dirty = filter->GetOutputCurvesDirty();
    for (int i = 0; i < 8; ++i) dirty.GetAt(i).ClearDirty();

    // The noise goes straight into the right analyser and bypasses the left one.
    Process(filter->right_, MakeNoise(4096), 1, 0, 4096);
    Publish(*filter);
    // Curves 0 and 1 show the left channel only. Curves 2 and 3 show the right one, and 4 to 7
    // combine both.
    for (int i = 0; i < 8; ++i) EXPECT_EQ(dirty.GetAt(i).IsDirty(), i >= 2) << i;
}

TEST(StereoSpectrel, ShowsSilenceBeforeItIsSetUp) {
    CStereoSpectrel filter;
    Publish(filter);
    // The clone has had no call of SetSampleRate of its own, and it must show silence instead of
    // failing.
    const auto clone = MakeFilter<CStereoSpectrel>()->Clone();
    Publish(*clone);
    for (int i = 0; i < 8; ++i) {
        EXPECT_EQ(GetLevel(filter, i, 1000), -200) << i;
        EXPECT_EQ(GetLevel(*clone, i, 1000), -200) << i;
    }
}

TEST(StereoSpectrel, AcceptsMissingChannels) {
    const auto filter = MakeFilter<CStereoSpectrel>();
    std::vector<float> mono(8192);
    for (int i = 0; i < 8192; ++i) mono[i] = GetSine(i);
    // A single channel feeds the left analyser, and the right one stays silent.
    Process(*filter, mono, 1, 0, 8192);
    // This block has a length but no streams at all.
    filter->Process({.samplesCount = 100});
    EXPECT_TRUE(filter->ProcessSilence({.samplesCount = 100}));
    Publish(*filter);
    EXPECT_NEAR(GetLevel(*filter, 1, kSineFrequency), -6.025, 0.01);
    EXPECT_EQ(GetLevel(*filter, 2, kSineFrequency), -200);
}

TEST(Spectrel, FollowsItsParameters) {
    // Each case changes one parameter. With a peak reset of 60 dB per second, the peak falls by 60
    // * 2048 / 44100 = 2.79 dB during the silent frame, from -6.025 to -8.811. The instant level
    // of -9.961 passes an absolute threshold of -10 but not one of -9, and what fails becomes
    // -200. Bin 99 is the neighbour of the sine and about 5 dB weaker, so the relative threshold
    // removes it first.
    const struct {
        CSpectrel::EParam param;
        double value;
        CSpectrel::ECurve curve;
        int bin;
        double level;
    } cases[] = {
        {CSpectrel::kPrecision, 7, CSpectrel::kInstant, 100, -9.961},  // the defaults
        {CSpectrel::kPrecision, 7, CSpectrel::kPeak, 100, -6.025},
        {CSpectrel::kPrecision, 6.6, CSpectrel::kPeak, 100, -6.025},  // is rounded to 7
        {CSpectrel::kAttack, 200, CSpectrel::kPeak, 100, -9.853},
        {CSpectrel::kRelease, 400, CSpectrel::kInstant, 100, -8.026},
        {CSpectrel::kPeakReset, 60, CSpectrel::kPeak, 100, -8.811},
        {CSpectrel::kAbsThreshold, -10, CSpectrel::kInstant, 100, -9.961},
        {CSpectrel::kAbsThreshold, -9, CSpectrel::kInstant, 100, -200},
        {CSpectrel::kRelThreshold, 97, CSpectrel::kInstant, 99, -15.021},
        {CSpectrel::kRelThreshold, 98, CSpectrel::kInstant, 99, -200},
    };
    std::vector<float> samples(4096);  // an FFT frame of sound and one of silence
    for (int i = 0; i < 2048; ++i) samples[i] = GetSine(i);
    for (const auto& [param, value, curve, bin, level] : cases) {
        const auto filter = MakeMonoFilter(0);

        // Parameters that change within a block are applied at its end.
        CFilterPropertiesVariations variations;
        variations.Prepare(*filter);
        variations.GetTargetProperties()->GetParamsValues().SetValueAt(param, value);
        variations.GetTargetProperties()->SetDirty(kParams, param);
        variations.ComputeVariations(1);
        // The block that carries the change has a single sample, so the other 2047 samples of the
        // sound already meet the new value.
        Process(*filter, samples, 1, 0, 1, &variations);
        Process(*filter, samples, 1, 1, 2047);
        Publish(*filter);
        Process(*filter, samples, 1, 2048, 2048);
        Publish(*filter);
        EXPECT_NEAR(GetLevel(*filter, curve, bin * kRate / 2048), level, 0.01)
            << param << ' ' << value;
    }
}

TEST(Spectrel, DetectsShortSoundsAtAnyTime) {
    std::vector<double> levels;
    // The 17 start positions cover a whole frame of 2048 samples. If frames did not overlap
    // enough, a burst near the edge of a frame would almost vanish from the peak curve and the
    // levels would spread further.
    for (int begin = 2048; begin <= 4096; begin += 128) {
        std::vector<float> samples(8192);
        for (int i = begin; i < begin + 128; ++i) samples[i] = GetSine(i);
        const auto filter = MakeMonoFilter(0);
        for (int i = 0; i < 8192; i += 1024) {
            Process(*filter, samples, 1, i, 1024);
            Publish(*filter);
        }
        levels.push_back(GetLevel(*filter, CSpectrel::kPeak, kSineFrequency));
    }
    const auto [lowest, highest] = std::ranges::minmax(levels);
    EXPECT_LT(highest - lowest, 6.5);
}

TEST(Spectrel, PeaksFallInSilenceOncePeakResetIsSet) {
    const auto filter = MakeMonoFilter(0);
    std::vector<float> samples(2048);
    for (int i = 0; i < 2048; ++i) samples[i] = GetSine(i);
    Process(*filter, samples, 1, 0, 2048);
    Publish(*filter);
    const auto beSilent = [&](int blocks) {
        CAudioStreams outputs(0, nullptr);
        for (int i = 0; i < blocks; ++i) {
            filter->ProcessSilence({nullptr, &outputs, 4410});
            Publish(*filter);
        }
        return GetLevel(*filter, CSpectrel::kPeak, kSineFrequency);
    };
    // 100 blocks of 4410 samples are 10 seconds, in which the default setting has to hold the
    // peak.
    const double peak = beSilent(100);
    EXPECT_GT(peak, -7);

    CFilterProperties properties;
    properties.ResetToDefaults(*filter);
    properties.GetParamsValues().SetValueAt(CSpectrel::kPeakReset, 60);
    filter->SetProperties(properties);
    // 10 blocks are one second, so the peak falls by 60 dB. The new setting applies to the peak
    // that is already there.
    EXPECT_NEAR(beSilent(10), peak - 60, 1);
    EXPECT_EQ(beSilent(100), -200);
    // Once everything has reached -200, further silence brings nothing new to show.
    EXPECT_FALSE(filter->UpdateOutputs());
}

TEST(Spectrel, FallsInSilenceAfterReleaseWasTurnedDown) {
    const auto filter = MakeMonoFilter(0);
    CFilterProperties properties;
    properties.ResetToDefaults(*filter);
    const auto beSilent = [&](double release, int seconds) {
        properties.GetParamsValues().SetValueAt(CSpectrel::kRelease, release);
        filter->SetProperties(properties);
        CAudioStreams outputs(0, nullptr);
        // 100 blocks of 441 samples make one second.
        for (int i = 0; i < 100 * seconds; ++i) filter->ProcessSilence({nullptr, &outputs, 441});
        Publish(*filter);
        return GetLevel(*filter, CSpectrel::kInstant, kSineFrequency);
    };
    Process(*filter, MakeNoise(44100), 1, 0, 44100);
    // A release of 2000 lowers the level by 20 dB in 2 seconds, so after 3 seconds it has lost
    // only 30 dB.
    EXPECT_GT(beSilent(2000, 3), -100);
    // A release of 200 lowers the level by 100 dB per second. Two seconds take away 200 dB,
    // although the fall began with the slow setting.
    EXPECT_EQ(beSilent(200, 2), -200);
    beSilent(200, 1);
    EXPECT_FALSE(filter->UpdateOutputs());  // no more spectra are computed
}

TEST(Spectrel, UpdatesItsCurvesAtTheRateOfItsSpeed) {
    const std::vector<float> samples(16384);
    // At precision 10 a frame has 16384 samples. The distance between spectra is a half of it at
    // speed 0, a quarter at speed 100 and a seventh, 2340 samples, at speed 200.
    for (const auto& [speed, distance] : {std::pair(0, 8192), {100, 4096}, {200, 16384 / 7}}) {
        const auto filter = MakeMonoFilter(0);
        CFilterProperties properties;
        properties.ResetToDefaults(*filter);
        properties.GetParamsValues().SetValueAt(CSpectrel::kPrecision, 10);
        properties.GetParamsValues().SetValueAt(CSpectrel::kSpeed, speed);
        filter->SetProperties(properties);
        Process(*filter, samples, 1, 0, 16384);
        // The samples are all zero, but Process still leads to new spectra. The result reports a
        // new spectrum here, not a visible change. This call also consumes it, so the next one
        // starts from nothing new.
        EXPECT_TRUE(filter->UpdateOutputs());
        // Stopping 2 samples early and then adding them shows that the update comes neither too
        // soon nor too late.
        Process(*filter, samples, 1, 0, distance - 2);
        EXPECT_FALSE(filter->UpdateOutputs()) << speed;
        Process(*filter, samples, 1, 0, 2);
        EXPECT_TRUE(filter->UpdateOutputs()) << speed;
    }
}

TEST(Spectrel, GivesTheSameCurvesForAnyBlockSize) {
    std::vector<float> samples = MakeNoise(60000);
    std::fill(samples.begin() + 20000, samples.begin() + 40000, 0.0F);
    for (const double peakReset : {0, 60}) {
        std::vector<std::vector<double>> curves;
        for (const int blockSize : {1, 441, 4096}) {
            // The runs can only be compared if their frames start at the same place, so the offset
            // must not be random.
            const auto filter = MakeMonoFilter(0.25);
            CFilterProperties properties;
            properties.ResetToDefaults(*filter);
            properties.GetParamsValues().SetValueAt(CSpectrel::kRelease, 0);
            properties.GetParamsValues().SetValueAt(CSpectrel::kPeakReset, peakReset);
            filter->SetProperties(properties);
            for (int begin = 0; begin < 60000; begin += blockSize) {
                // The last block is shorter unless the size divides 60000: blocks of 4096 leave
                // 2656 samples.
                const int count = std::min(blockSize, 60000 - begin);
                const auto block = samples.begin() + begin;
                // Blocks of 1 send all the silence through ProcessSilence, while blocks of 4096
                // mix its edges with noise and send those through Process. Both ways must
                // therefore give identical results.
                if (std::all_of(block, block + count, [](float x) { return x == 0; })) {
                    CAudioStreams outputs(0, nullptr);
                    filter->ProcessSilence({nullptr, &outputs, count});
                } else {
                    Process(*filter, samples, 1, begin, count);
                }
                // Publishing once per block also varies how often the curves are computed, from
                // each sample to each 4096.
                Publish(*filter);
            }
            curves.emplace_back();
            for (int i = 0; i < 4000; ++i) {
                // The points alternate between the instant and the peak curve, up to 21994.5 Hz,
                // just below half the sample rate.
                curves.back().push_back(GetLevel(*filter, i % 2, 5.5 * i));
            }
        }
        // The comparison is exact, so even a different order of rounding between block sizes would
        // fail.
        EXPECT_EQ(curves[0], curves[1]) << peakReset;
        EXPECT_EQ(curves[0], curves[2]) << peakReset;
    }
}

TEST(Spectrel, AllocatesNothingOnceItStreams) {
    const std::vector<float> samples = MakeNoise(60000);
    const auto filter = MakeFilter<CStereoSpectrel>();
    CFilterPropertiesVariations variations;
    variations.Prepare(*filter);
    // The first block and its publishing stay outside the count, because allocations are allowed
    // until the filter streams.
    Process(*filter, samples, 2, 0, 441);
    Publish(*filter);
    // The frame size grows, shrinks and grows again, so memory for the largest frame has to be
    // there from the start.
    const double settings[][2] = {{7, 100}, {10, 200}, {1, 0}, {10, 200}};
    const int allocations = CountAllocations([&] {
        for (const auto& [precision, speed] : settings) {
            // ApplyChanges swaps the two property sets, so the target has to be fetched again in
            // each round.
            CFilterProperties& target = *variations.GetTargetProperties();
            target.GetParamsValues().SetValueAt(CSpectrel::kPrecision, precision);
            target.GetParamsValues().SetValueAt(CSpectrel::kSpeed, speed);
            target.SetDirty(kParams, CSpectrel::kPrecision);
            variations.ComputeVariations(441);
            Process(*filter, samples, 2, 0, 441, &variations);
            variations.ApplyChanges();
            // Six blocks of 4410 frames fit into the 30000 stereo frames. Their 26460 frames are
            // enough to fill even the largest FFT frame of 16384.
            for (int begin = 0; begin + 4410 <= 30000; begin += 4410) {
                Process(*filter, samples, 2, begin, 4410);
                Publish(*filter);
            }
        }
    });
    EXPECT_EQ(allocations, 0);
}

TEST(Spectrel, AcceptsAnyParametersAndRates) {
    constexpr double kNaN = std::numeric_limits<double>::quiet_NaN();
    const std::vector<float> samples = MakeNoise(50000);
    for (const double rate : {kRate, 42949672.0, 0.0, 999.0, 1e-300, kNaN, double{INFINITY}}) {
        // The filter is kept for all four values, so each one meets the state that the previous
        // one left behind.
        const auto filter = MakeFilter<CSpectrel>(rate);
        for (const double value : {28.0, -5.0, 1e9, kNaN}) {
            CFilterProperties properties;
            properties.ResetToDefaults(*filter);
            for (int i = 0; i < CSpectrel::kParamsCount; ++i) {
                // All parameters get the same value, which is out of range for some of them or not
                // a number at all. The filter has to limit them itself.
                properties.GetParamsValues().SetValueAt(i, value);
            }
            filter->SetProperties(properties);
            Process(*filter, samples, 1, 0, 50000);
            Publish(*filter);
            EXPECT_TRUE(std::isfinite(GetLevel(*filter, 0, 1000))) << rate << ' ' << value;
            // Rates of zero, infinity or NaN enter this computation too, and they must not end in
            // a negative length.
            EXPECT_GE(filter->GetTailLength(), 0);
        }
    }
}
