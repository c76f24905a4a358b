#include "dsp/FFT.h"
#include "tests/AllocationCount.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>
#include <random>
#include <vector>

using Orvel::Audio::DSP::Algorithm::TFFT;

namespace {

/// Returns the sum of samples[j] * wave(2 pi j k / n).
double Correlate(const std::vector<double>& samples, int k, double (*wave)(double)) {
    const auto n = static_cast<int>(samples.size());
    double sum = 0;
    for (int j = 0; j < n; ++j) {
        const int turn = static_cast<int>(static_cast<long long>(j) * k % n);
        sum += samples[j] * wave(2 * std::numbers::pi * turn / n);
    }
    return sum;
}

double Cos(double x) { return std::cos(x); }
double Sin(double x) { return std::sin(x); }

}  // namespace

TEST(FFT, MatchesItsDefinitionForEverySize) {
    std::mt19937 random(1);
    std::uniform_real_distribution<double> unit(-1, 1);
    TFFT<double> transform;
    for (int n = 2; n <= 16384; n *= 2) {
        std::vector<double> samples(n);
        for (double& sample : samples) sample = unit(random);
        std::vector<double> data = samples;
        transform.SetCount(n);
        EXPECT_EQ(CountAllocations([&] { transform.Forward(data.data()); }), 0);

        const double tolerance = 1e-9 * n;
        EXPECT_NEAR(data[0], Correlate(samples, 0, Cos), tolerance) << n;
        EXPECT_NEAR(data[1], Correlate(samples, n / 2, Cos), tolerance) << n;
        const int step = n <= 512 ? 1 : 37;  // testing every frequency would take minutes
        for (int k = 1; k < n / 2; k += step) {
            ASSERT_NEAR(data[2 * k], Correlate(samples, k, Cos), tolerance) << n << " " << k;
            ASSERT_NEAR(data[2 * k + 1], Correlate(samples, k, Sin), tolerance) << n << " " << k;
        }

        std::vector<double> powers = samples;
        transform.ForwardToPowers(powers.data());
        EXPECT_NEAR(powers[0], data[0] * data[0], tolerance * n) << n;
        EXPECT_NEAR(powers[n / 2], data[1] * data[1], tolerance * n) << n;
        for (int k = 1; k < n / 2; ++k) {
            const double power = data[2 * k] * data[2 * k] + data[2 * k + 1] * data[2 * k + 1];
            ASSERT_NEAR(powers[k], power, tolerance * n) << n << " " << k;
        }
    }
}

TEST(FFT, ChangesItsSizeWithinTheReservedMemory) {
    TFFT<double> transform;
    transform.Reserve(1024);
    const int allocations = CountAllocations([&] {
        for (int n : {8, 1024, 32, 8}) {
            transform.SetCount(n);
            EXPECT_EQ(transform.GetCount(), n);
        }
    });
    EXPECT_EQ(allocations, 0);

    double data[] = {0, 1, 2, 3, 4, 5, 6, 7};
    transform.Forward(data);
    const double expected[] = {28, -4, -4, -9.65685425, -4, -4, -4, -1.65685425};
    for (int i = 0; i < 8; ++i) EXPECT_NEAR(data[i], expected[i], 1e-8) << i;
}
