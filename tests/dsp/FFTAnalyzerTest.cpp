#include "dsp/FFTAnalyzer.h"

#include "tests/AllocationCount.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <utility>
#include <vector>

using Orvel::Audio::DSP::Algorithm::CFFTAnalyzer;

namespace {

/// A full-scale sine in the middle of bin 100, for FFT frames of 2048 samples.
std::vector<float> MakeSine(int count) {
    std::vector<float> samples(count);
    for (int i = 0; i < count; ++i) {
        samples[i] = static_cast<float>(std::sin(2 * std::numbers::pi * 100 * (i % 2048) / 2048));
    }
    return samples;
}

void Add(CFFTAnalyzer& analyzer, const std::vector<float>& samples) {
    analyzer.AddSamples(samples.data(), static_cast<int>(samples.size()), 1);
}

double GetLevel(const CFFTAnalyzer::CCurve& curve, int bin) {
    return curve.GetTable().GetValues()[bin];
}

class FFTAnalyzer : public testing::Test {
protected:
    FFTAnalyzer() {
        analyzer.SetFloorLevel(-200);
        analyzer.SetAbsoluteThreshold(1e-12);
        analyzer.SetPeakFallRate(60.0 / 44100);
        analyzer.Setup(44100, 2048, 0, 8820, 1, 22000);
    }

    CFFTAnalyzer analyzer;
};

}  // namespace

TEST_F(FFTAnalyzer, FollowsThePowerWithAttackAndRelease) {
    Add(analyzer, MakeSine(2048));
    EXPECT_TRUE(analyzer.UpdateCurves());
    const std::pair<int, double> levels[] = {{98, -81.78},  {99, -12.04},  {100, -6.025},
                                             {101, -12.04}, {102, -81.78}, {500, -200}};
    for (const auto& [bin, level] : levels) {
        EXPECT_NEAR(GetLevel(analyzer.GetInstantCurve(), bin), level, 0.01) << bin;
        EXPECT_EQ(GetLevel(analyzer.GetPeakCurve(), bin),
                  GetLevel(analyzer.GetInstantCurve(), bin));
        EXPECT_EQ(GetLevel(analyzer.GetAverageCurve(), bin),
                  GetLevel(analyzer.GetInstantCurve(), bin));
    }

    Add(analyzer, std::vector<float>(2048));
    EXPECT_TRUE(analyzer.UpdateCurves());
    EXPECT_NEAR(GetLevel(analyzer.GetInstantCurve(), 100), -10.669, 0.001);
    EXPECT_NEAR(GetLevel(analyzer.GetPeakCurve(), 100), -8.811, 0.001);
    EXPECT_NEAR(GetLevel(analyzer.GetAverageCurve(), 100), -8.347, 0.001);
    EXPECT_FALSE(analyzer.UpdateCurves());

    // The peaks continue to fall after `Reset`.
    analyzer.Reset();
    Add(analyzer, std::vector<float>(4096));
    EXPECT_TRUE(analyzer.UpdateCurves());
    EXPECT_NEAR(GetLevel(analyzer.GetPeakCurve(), 100), -8.811 - 4096 * 60.0 / 44100, 0.001);
    EXPECT_EQ(GetLevel(analyzer.GetAverageCurve(), 100), -200);
}

TEST_F(FFTAnalyzer, RecoversFromInvalidSamples) {
    for (const float bad : {std::numeric_limits<float>::quiet_NaN(), 1e25f}) {
        std::vector<float> samples = MakeSine(3 * 2048);
        samples[1000] = bad;
        Add(analyzer, samples);
        analyzer.UpdateCurves();
        EXPECT_NEAR(GetLevel(analyzer.GetInstantCurve(), 100), -6.025, 0.01);
        for (int bin = 0; bin < 1023; ++bin) {
            ASSERT_TRUE(std::isfinite(GetLevel(analyzer.GetPeakCurve(), bin))) << bin;
        }
    }
}

TEST_F(FFTAnalyzer, GivesTheSameSpectrumForAnyBlockSize) {
    const std::vector<float> samples = MakeSine(30000);
    std::vector<float> everySecond(60000);
    for (int i = 0; i < 30000; ++i) everySecond[2 * i] = samples[i];

    CFFTAnalyzer other;
    for (CFFTAnalyzer* each : {&analyzer, &other}) {
        each->SetAbsoluteThreshold({});
        each->SetFloorLevel(-200);
        each->SetStartOffset(0.3);
        each->Setup(44100, 1024, 100, 3000, 5, 22000);
    }
    for (float sample : samples) analyzer.AddSample(sample);
    for (int i = 0; i < 30000; i += 441) {
        other.AddSamples(&everySecond[2 * i], std::min(441, 30000 - i), 2);
    }
    analyzer.UpdateCurves();
    other.UpdateCurves();
    for (int bin = 0; bin < 512; ++bin) {
        ASSERT_EQ(GetLevel(analyzer.GetInstantCurve(), bin),
                  GetLevel(other.GetInstantCurve(), bin));
    }
}

TEST_F(FFTAnalyzer, KeepsThePeakOfAFrameThatWasNotShown) {
    analyzer.SetPeakFallRate(0);
    Add(analyzer, MakeSine(2048));
    analyzer.Reset();
    analyzer.UpdateCurves();
    EXPECT_NEAR(GetLevel(analyzer.GetPeakCurve(), 100), -6.025, 0.01);
}

TEST_F(FFTAnalyzer, ShowsNoClickWhenTheSoundJumps) {
    // Each call adds a sine that starts at phase 0, after the last one has stopped within a period.
    const auto addSound = [this](int count) { Add(analyzer, MakeSine(count)); };
    analyzer.SetStartOffset(0.9);
    analyzer.Setup(44100, 2048, 0, 8820, 2, 22000);
    const auto getClick = [this] {
        analyzer.UpdateCurves();
        EXPECT_NEAR(GetLevel(analyzer.GetInstantCurve(), 100), -6.025, 0.01);
        return GetLevel(analyzer.GetPeakCurve(), 500);
    };
    addSound(5005);
    for (int i = 0; i < 10; ++i) {
        analyzer.RestartFrames();
        EXPECT_EQ(getClick(), -200);  // the last spectrum is still shown
        analyzer.RestartFrames();
        addSound(1005);
        analyzer.RestartFrames();
        addSound(5005);
    }
    EXPECT_EQ(getClick(), -200);

    // Here the sound between two jumps is shorter than an FFT frame, so the jumps cause clicks.
    for (int i = 0; i < 10; ++i) {
        analyzer.RestartFrames();
        addSound(1005);
    }
    analyzer.UpdateCurves();
    EXPECT_GT(GetLevel(analyzer.GetPeakCurve(), 500), -100);
}

/// The last buffer has only one sample, at which the tone crosses 0.
TEST_F(FFTAnalyzer, ShowsNoClickWhenTheSoundJumpsAfterAShortBuffer) {
    const std::vector<float> sine = MakeSine(6 * 2048);
    analyzer.AddSamples(sine.data(), 5120, 1);
    analyzer.AddSample(sine[5120]);
    analyzer.RestartFrames();
    analyzer.AddSamples(&sine[5], 5120, 1);
    analyzer.UpdateCurves();
    EXPECT_EQ(GetLevel(analyzer.GetPeakCurve(), 500), -200);
}

TEST_F(FFTAnalyzer, ShowsAShortSoundAtTheStartOfALoop) {
    std::vector<float> sound(10000);
    sound[0] = 1;
    for (const int blockLength : {10000, 10}) {
        CFFTAnalyzer fresh;
        fresh.SetStartOffset(0.9);
        fresh.Setup(44100, 2048, 0, 8820, 2, 22000);
        for (int i = 0; i < 50000; i += blockLength) {
            if (i % 10000 == 0) fresh.RestartFrames();
            fresh.AddSamples(&sound[i % 10000], blockLength, 1);
        }
        fresh.UpdateCurves();
        EXPECT_GT(GetLevel(fresh.GetPeakCurve(), 500), -75) << blockLength;
    }
}

/// At 0 Hz and at half the sample rate, a tone meets its mirror image.
TEST_F(FFTAnalyzer, ShowsTheLowestAndHighestTonesLikeAllOthers) {
    analyzer.Setup(44000, 2048, 0, 0, 1, 22000);
    for (const double bin : {0.4, 0.6, 0.8, 1.0, 1.5, 500.5, 1022.5, 1023.2, 1023.6}) {
        double peak = -200;
        for (double phase = 0; phase < 3; phase += 0.25) {
            std::vector<float> samples(2048);
            for (int i = 0; i < 2048; ++i) {
                const double angle = 2 * std::numbers::pi * bin * i / 2048 + phase;
                samples[i] = static_cast<float>(std::sin(angle));
            }
            Add(analyzer, samples);
            analyzer.UpdateCurves();
            const auto& table = analyzer.GetInstantCurve().GetTable();
            ASSERT_EQ(table.GetCount(), 1025);
            peak = std::max(peak, *std::max_element(table.GetValues(), table.GetValues() + 1025));
        }
        EXPECT_NEAR(peak, -6.4, 1.1) << bin;
    }
}

TEST_F(FFTAnalyzer, StartsItsFramesOneAfterTheOther) {
    const auto getUpdateTimes = [this](int count) {
        std::vector<int> times;
        for (int i = 1; i <= count; ++i) {
            analyzer.AddSample(1);
            if (analyzer.UpdateCurves()) times.push_back(i);
        }
        return times;
    };
    analyzer.SetStartOffset(0.5);
    analyzer.Setup(44100, 64, 0, 0, 4, 22000);
    analyzer.UpdateCurves();
    EXPECT_EQ(getUpdateTimes(136), (std::vector{72, 88, 104, 120, 136}));

    // If the number of overlapping FFT frames changes, they start again without the start offset.
    analyzer.Setup(44100, 64, 0, 0, 3, 22000);
    analyzer.UpdateCurves();
    EXPECT_EQ(getUpdateTimes(128), (std::vector{64, 85, 106, 128}));
}

TEST_F(FFTAnalyzer, SpreadsItsBinsOverTheFrequencies) {
    const struct {
        double sampleRate;
        int frameLength, bins;
        double end;
    } cases[] = {{44100, 2048, 1023, 1022 * 44100 / 2048.0},
                 {22050, 2048, 2044, 2043 * 22050 / 2048.0},
                 {22050, 32, 33, 22050},
                 {44100, 64, 33, 22050}};
    for (const auto& [sampleRate, frameLength, bins, end] : cases) {
        analyzer.Setup(sampleRate, frameLength, 0, 0, 1, 22000);
        Add(analyzer, std::vector<float>(frameLength, 1));
        analyzer.UpdateCurves();
        const auto& table = analyzer.GetPeakCurve().GetTable();
        EXPECT_EQ(table.GetCount(), bins);
        EXPECT_NEAR(table.GetMax(), end, 1e-9);
        EXPECT_EQ(table.GetValue(1e9), -200);
    }
    for (const double unusable : {0.0, -1.0, 1e-300, std::nan("")}) {
        const int bins = CFFTAnalyzer::GetBinCount(unusable, 16384, 22000);
        EXPECT_TRUE(bins >= 1 && bins <= 1 << 21) << unusable;
    }
}

TEST_F(FFTAnalyzer, HidesLevelsBelowItsThresholds) {
    Add(analyzer, MakeSine(2048));
    const auto countShown = [this] {
        EXPECT_TRUE(analyzer.UpdateCurves());
        int shown = 0;
        for (int bin = 0; bin < 1023; ++bin) {
            shown += GetLevel(analyzer.GetInstantCurve(), bin) != analyzer.GetFloorLevel();
        }
        return shown;
    };
    EXPECT_GT(countShown(), 5);
    analyzer.SetAbsoluteThreshold(1e-9);
    EXPECT_EQ(countShown(), 5);
    analyzer.SetAbsoluteThreshold(1e-3);
    EXPECT_EQ(countShown(), 3);
    analyzer.SetRelativeThreshold(0.98);  // the threshold is 2 % of 194 dB below the loudest bin
    EXPECT_EQ(countShown(), 1);
    analyzer.SetRelativeThreshold(0);
    EXPECT_EQ(countShown(), 3);
    analyzer.SetAbsoluteThreshold({});
    analyzer.SetFloorLevel(-20);
    EXPECT_EQ(countShown(), 3);

    analyzer.SetFloorLevel(-20);
    analyzer.SetPeakFallRate(1);
    EXPECT_FALSE(analyzer.UpdateCurves());
}

TEST_F(FFTAnalyzer, AlwaysShowsTheLoudestBin) {
    analyzer.SetRelativeThreshold(1);
    std::vector<float> samples = MakeSine(2048);
    for (int i = 0; i < 50; ++i) {
        Add(analyzer, samples);
        analyzer.UpdateCurves();
        EXPECT_GT(GetLevel(analyzer.GetInstantCurve(), 100), -100) << i;
        for (float& sample : samples) sample *= 0.97f;
        analyzer.Reset();
    }
}

TEST_F(FFTAnalyzer, ChangesWithinTheReservedMemory) {
    const std::vector<float> samples = MakeSine(4096);
    analyzer.Reserve(44100, 4096, 5, 22000);
    const int allocations = CountAllocations([&] {
        for (const auto& [frameLength, frameCount] :
             {std::pair(4096, 5), {32, 1}, {1024, 2}, {4096, 1}}) {
            analyzer.Setup(44100, frameLength, 0, 0, frameCount, 22000);
            Add(analyzer, samples);
            analyzer.UpdateCurves();
        }
    });
    EXPECT_EQ(allocations, 0);
    EXPECT_NEAR(GetLevel(analyzer.GetInstantCurve(), 200), -6.02, 0.01);
}
