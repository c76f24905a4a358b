/*
 * Tests the conversion between 8-bit, 16-bit and float samples, and the check for silence. Floats
 * are clamped to the range from -1 to 1, scaled by 127 or 32767 and cut towards zero.
 */
#include "dxplugin/SampleConversion.h"

#include <limits>
#include <numeric>
#include <vector>

#include <gtest/gtest.h>

using namespace OrvelExt::DXPlugin;

namespace {

// Sample sizes are passed in bits, but the length is a number of samples.
template <class To, class From>
std::vector<To> Convert(const std::vector<From>& samples) {
    std::vector<To> converted(samples.size());
    ConvertSamples(reinterpret_cast<const BYTE*>(samples.data()), 8 * sizeof(From),
                   reinterpret_cast<BYTE*>(converted.data()), 8 * sizeof(To),
                   static_cast<int>(samples.size()));
    return converted;
}

using CShorts = std::vector<std::int16_t>;
using CBytes = std::vector<BYTE>;

}  // namespace

TEST(SampleConversion, ClampsAndTruncatesFloats) {
    const std::vector<float> samples{
        0.5f, -0.25f, 1.5f, -1.0f, 0.99999f, -1e30f, 0.0f, std::numeric_limits<float>::quiet_NaN()};
    EXPECT_EQ(Convert<std::int16_t>(samples),
              (CShorts{16383, -8191, 32767, -32767, 32766, -32767, 0, 0}));
    // Bytes are cut before 128 is added: -0.25 gives -31.75, then -31, then 97. NaN becomes
    // silence.
    EXPECT_EQ(Convert<BYTE>(samples), (CBytes{191, 97, 255, 1, 254, 1, 128, 128}));
}

TEST(SampleConversion, MapsIntegersToTheRangeOfFloats) {
    EXPECT_FLOAT_EQ(Convert<float>(CShorts{-32768})[0], -1.0000305f);
    EXPECT_EQ(Convert<float>(CShorts{0, 32767}), (std::vector<float>{0.0f, 1.0f}));
    EXPECT_EQ(Convert<float>(CBytes{128, 255, 1}), (std::vector<float>{0.0f, 1.0f, -1.0f}));
    // Byte 0 lies just below -1, at -128/127, and is clamped.
    EXPECT_EQ(Convert<std::int16_t>(CBytes{128, 255, 0}), (CShorts{0, 32767, -32767}));
}

TEST(SampleConversion, KeepsIntegersExactly) {
    // Covers all 16-bit values, including -32768, which clamping would change to -32767.
    CShorts samples(65536);
    std::iota(samples.begin(), samples.end(), std::int16_t{-32768});
    EXPECT_EQ(Convert<std::int16_t>(samples), samples);
    // More than one chunk, and an odd remainder.
    EXPECT_EQ(Convert<BYTE>(Convert<float>(CBytes(1001, 7))), CBytes(1001, 7));
}

TEST(SampleConversion, TreatsInaudibleSamplesAsSilence) {
    // The limit itself still counts as silent, whatever the sign.
    EXPECT_TRUE(IsSilent(std::vector<float>{1e-10f, -1e-10f}.data(), 2));
    EXPECT_FALSE(IsSilent(std::vector<float>{0.0f, -1.1e-10f}.data(), 2));
}
