/*
 * Runs the three-band gain filter on short signals and checks its sound, its published curves and
 * its memory use. The tests set parameters by index through `Set`, then either send samples
 * through `Process` or call `PublishOutputs` and read the curves. Filter state and settings last
 * from one call to the next within a test, so the order of the calls matters. Parameter 0 is the
 * number of bands in use, and curve 0 shows the bands together, followed by one curve for each
 * band.
 */
#include "dsp/bands/SpectralInProcessGain.h"

#include "dsp/FilterPropertiesVariations.h"
#include "tests/AllocationCount.h"
#include "tests/dsp/DoublingFilter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>
#include <vector>

using namespace Orvel::Audio::DSP;
using Orvel::Audio::DSP::Filters::CSpectralInProcessGain;

namespace {

constexpr double kRate = 48000;
// The index of the first parameter of each band, from the lowest band to the highest.
constexpr int kBand[] = {1, 7, 13};
// Offsets from the first parameter of a band: the frequency of the middle band is 7 + 4 = 11. The
// highest band ends at its gain, 13 + 3 = 16, which makes 17 parameters in all. Do not add
// `kFrequency` or `kOrder` to `kBand[2]`.
enum { kBypass, kMute, kSolo, kGain, kFrequency, kOrder };

using CSettings = std::vector<std::pair<int, double>>;

class CGainTest : public testing::Test {
protected:
    CGainTest() {
        CFilterSetup setup{.applyDefaults = true};
        filter_.SetSampleRate(kRate, setup);
        properties_.ResetToDefaults(filter_);
    }

    // Changes only the listed parameters. The others keep their values from earlier calls, because
    // `properties_` lives as long as the test.
    void Set(const CSettings& settings) {
        for (const auto& [param, value] : settings) {
            properties_.GetParamsValues().SetValueAt(param, value);
        }
        filter_.SetProperties(properties_);
    }

    // Takes the samples by value and uses the same stream as input and output, so the filter
    // overwrites this copy and the caller's signal stays as it was.
    std::vector<float> Process(std::vector<float> samples,
                               const IConstFilterPropertiesVariations* variations = nullptr) {
        CAudioStream stream;
        stream.data = samples.data();
        stream.length = static_cast<int>(samples.size());
        CAudioStreamToStreams streams(&stream);
        filter_.Process({&streams, &streams, stream.length, variations});
        return samples;
    }

    double GetCurve(int curve, double frequency) {
        return filter_.GetOutputCurvesValues().GetValueAt(curve).GetValue(frequency);
    }

    CSpectralInProcessGain filter_;
    CFilterProperties properties_;
};

}  // namespace

TEST_F(CGainTest, SumOfBandsKeepsTheLevel) {
    const std::pair<int, int> orders[] = {{4, 4}, {3, 2}, {8, 5}, {1, 9}};
    for (const auto& [low, high] : orders) {
        Set({{0, 3},
             {kBand[0] + kFrequency, 200},
             {kBand[1] + kFrequency, 2000},
             {kBand[0] + kOrder, low},
             {kBand[1] + kOrder, high}});
        filter_.Reset();
        // One second at 48 kHz, long enough for the response to the impulse to die away.
        std::vector<float> impulse(48000);
        impulse[0] = 1;
        double sum = 0, energy = 0;
        for (const float sample : Process(impulse)) {
            // The sum of an impulse response is the gain at 0 Hz. Its energy is the mean of the
            // squared gain over all frequencies. Both are 1 if the bands add up to a filter that
            // changes only the phase.
            sum += sample;
            energy += sample * sample;
        }
        EXPECT_NEAR(sum, 1, 1e-5) << low << high;
        EXPECT_NEAR(energy, 1, 1e-5) << low << high;
    }
}

TEST_F(CGainTest, PublishesTheResponseOfEachBand) {
    Set({{0, 2}, {kBand[0] + kFrequency, 1000}, {kBand[0] + kOrder, 4}});
    filter_.PublishOutputs();
    EXPECT_TRUE(filter_.GetOutputCurvesDirty().GetAt(3).IsDirty());
    for (const double frequency : {10.0, 1000.0, 2000.0, 24000.0}) {
        EXPECT_NEAR(GetCurve(0, frequency), 0, 1e-9);
        // Only two bands are in use, so the curve of the third one stays at the floor of -200 dB.
        EXPECT_EQ(GetCurve(3, frequency), -200);
    }
    // At the crossover each band has half the amplitude, 20 log10(0.5) = -6.021 dB, and the two
    // halves add up to 0 dB.
    EXPECT_NEAR(GetCurve(1, 1000), -6.021, 0.001);
    EXPECT_NEAR(GetCurve(2, 1000), -6.021, 0.001);
    // At 2000 Hz the frequency ratio is tan(pi 2000 / 48000) / tan(pi 1000 / 48000) = 2.0086. With
    // order 4 the low band has the amplitude 1 / (1 + 2.0086^8) = 1 / 266, or -48.497 dB. The high
    // band has the rest, 265 / 266, or -0.033 dB.
    EXPECT_NEAR(GetCurve(1, 2000), -48.497, 0.001);
    EXPECT_NEAR(GetCurve(2, 2000), -0.033, 0.001);

    Set({{0, 1}, {kBand[0] + kGain, 6}});
    filter_.PublishOutputs();
    EXPECT_NEAR(GetCurve(0, 1000), 6, 1e-5);
    Set({{kBand[0] + kBypass, 1}});
    filter_.PublishOutputs();
    // Bypass overrides the gain of 6 dB that is still set.
    EXPECT_NEAR(GetCurve(1, 1000), 0, 1e-9);
    Set({{kBand[0] + kMute, 1}});
    filter_.PublishOutputs();
    EXPECT_EQ(GetCurve(0, 1000), -200);
}

TEST_F(CGainTest, AllocatesNothingToPublishOtherOrders) {
    // The first call is not counted, so it may still allocate. Later calls may not, even if the
    // order grows from 1 to 9.
    filter_.PublishOutputs();
    for (const int order : {1, 9, 2}) {
        Set({{kBand[0] + kOrder, order}});
        EXPECT_EQ(CountAllocations([&] { filter_.PublishOutputs(); }), 0) << order;
    }
}

TEST_F(CGainTest, SwitchesFadeInTenMilliseconds) {
    const std::vector<float> ones(960, 1.0f);
    Set({{0, 1}, {kBand[0] + kGain, 20}});
    // 20 dB is a factor of 10. It applies from the first sample, because nothing has been
    // processed before that could be faded from.
    EXPECT_NEAR(Process(ones)[0], 10, 1e-5);

    Set({{kBand[0] + kBypass, 1}});
    auto output = Process(ones);
    // Ten milliseconds are 480 frames. Halfway, at frame 240, the factor is (10 + 1) / 2 = 5.5,
    // and at frame 481 the fade is over.
    EXPECT_NEAR(output[240], 5.5, 1e-3);
    EXPECT_NEAR(output[481], 1, 1e-3);

    Set({{kBand[0] + kBypass, 0}, {kBand[0] + kGain, 0}, {kBand[0] + kMute, 1}});
    output = Process(ones);
    // The band had the factor 1 while bypassed. The gain of 0 dB is the same factor, so only the
    // mute is heard, fading from 1 to 0.
    EXPECT_NEAR(output[240], 0.5, 1e-3);
    EXPECT_EQ(output[481], 0);

    // The solo of an unused band has no effect.
    Set({{kBand[0] + kMute, 0}, {kBand[1] + kSolo, 1}});
    EXPECT_NEAR(Process(ones)[481], 1, 1e-3);
    Set({{0, 2}});
    filter_.PublishOutputs();
    // With a second band in use its solo counts, and silences the first band.
    EXPECT_EQ(GetCurve(1, 100), -200);
    EXPECT_NEAR(GetCurve(2, 20000), 0, 1e-3);
}

TEST_F(CGainTest, GainsGlideWithinABlock) {
    Set({{0, 1}, {kBand[0] + kGain, 0}});
    CFilterPropertiesVariations variations;
    variations.Prepare(filter_);
    variations.ApplyChanges();

    // The gain in decibels is 0.1 t + 0.001 t^2 at frame t.
    const int param = kBand[0] + kGain;
    // Coefficient 0 belongs to t and coefficient 1 to t^2. At frame 100 the gain is 10 + 10 = 20
    // dB.
    variations.SetParamsOrder(2);
    variations.SetParamCoefficient(0, param, 0.1);
    variations.SetParamCoefficient(1, param, 0.001);
    const auto output = Process(std::vector<float>(101, 1.0f), &variations);
    for (const int t : {0, 1, 2, 50, 100}) {
        EXPECT_NEAR(20 * std::log10(output[t]), 0.1 * t + 0.001 * t * t, 0.01) << t;
    }
}

TEST_F(CGainTest, CrossoversGlideWithinABlock) {
    const int param = kBand[0] + kFrequency;
    // The high band is turned down by 60 dB, so that the output depends on where the crossover is.
    Set({{0, 2}, {param, 1000}, {kBand[1] + kGain, -60}});
    CFilterPropertiesVariations variations;
    variations.Prepare(filter_);
    variations.ApplyChanges();
    variations.SetParamsOrder(2);
    variations.SetParamCoefficient(0, param, 20);
    variations.SetParamCoefficient(1, param, 0.5);
    const auto output = Process(std::vector<float>(100, 1.0f), &variations);

    // The reference must start from the same silent state as the block above. It then sets the
    // frequency by hand before each single sample, up to 1000 + 1980 + 4900.5 = 7880.5 Hz at frame
    // 99.
    filter_.Reset();
    for (int t = 0; t < 100; ++t) {
        Set({{param, 1000 + 20 * t + 0.5 * t * t}});
        EXPECT_NEAR(Process({1.0f})[0], output[t], 1e-4) << t;
    }
}

TEST_F(CGainTest, RecoversFromInvalidSamples) {
    for (const float bad :
         {std::numeric_limits<float>::quiet_NaN(), std::numeric_limits<float>::infinity()}) {
        std::vector<float> samples(10000, 1.0f);
        samples[100] = bad;
        const auto output = Process(samples);
        EXPECT_TRUE(std::isfinite(output[100])) << bad;
        // A bad value that stayed in the filter state would spoil all later samples. The level
        // must be back at 1 by the end of the block.
        EXPECT_NEAR(output.back(), 1, 1e-3) << bad;
    }
}

TEST_F(CGainTest, AddedBandsStartSilent) {
    const std::vector<float> ones(1000, 1.0f);
    const std::vector<float> silence(1000);
    for (const int bands : {2, 3}) {
        Set({{0, bands}});
        Process(ones);
        Set({{0, 1}});
        // The removed bands miss this silence. If they kept their old state, it would sound when
        // they are added again.
        Process(silence);
        Set({{0, bands}});
        EXPECT_EQ(Process(silence), silence) << bands;
    }
}

TEST_F(CGainTest, StaysFiniteForAnyParameters) {
    const double kNaN = std::numeric_limits<double>::quiet_NaN();
    std::vector<float> noise(5000);
    // A repeatable signal between -0.5 and 0.49. Sample 1 is 7919 % 100 = 19, which gives 0.19 -
    // 0.5 = -0.31.
    for (std::size_t i = 0; i < noise.size(); ++i) noise[i] = i * 7919 % 100 / 100.0f - 0.5f;
    // Includes values just below and above half the sample rate, which is 24000 Hz. NaN comes
    // last, and each round replaces the settings of the one before.
    for (const double value : {-1e9, 0.0, 1e9, 23999.0, 30000.0, kNaN}) {
        Set({{0, value},
             {kBand[0] + kFrequency, value},
             {kBand[1] + kFrequency, value},
             {kBand[0] + kOrder, value},
             {kBand[1] + kOrder, value}});
        filter_.PublishOutputs();
        const auto output = Process(noise);
        // The comparison is false for NaN, so this finds invalid samples as well as loud ones.
        EXPECT_TRUE(std::all_of(output.begin(), output.end(), [](float y) {
            return std::abs(y) < 100;
        })) << value;
    }
}

TEST_F(CGainTest, ClonesAreIndependent) {
    const auto clone = filter_.Clone();
    CFilterSetup setup{.applyDefaults = true};
    // The clone gets a sample rate of its own before it publishes. No properties are set on it, so
    // its curve shows the defaults.
    clone->SetSampleRate(kRate, setup);
    clone->PublishOutputs();
    EXPECT_NEAR(clone->GetOutputCurvesValues().GetValueAt(0).GetValue(100), 0, 1e-3);
    EXPECT_EQ(clone->GetParamsInfo().GetCount(), 17);
    EXPECT_STREQ(clone->GetOutputCurvesInfo().GetAt(1).GetName(), "Low");
}
