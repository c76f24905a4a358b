/*
 * Checks the gain and phase functions of first and second order filter sections, their conversion
 * to decibels, and their storage. The sections are evaluated at a frequency in Hz, which
 * invSampleRate turns into a fraction of the sample rate. The expected numbers come from sections
 * simple enough to solve by hand. A cascade multiplies the gains of its sections.
 */
#include "dsp/FrequencyResponse.h"

#include "tests/math/Stored.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>
#include <utility>

using namespace Orvel;
using namespace Orvel::Audio::DSP::Algorithm;

TEST(FrequencyResponse, OfOneSection) {
    constexpr double kRate = 48000;
    CBiquadGain delayGain;
    CBiquadPhaseShift delayPhase;
    // With these coefficients the section is a delay by one sample. Its gain is 1 everywhere, and
    // at x times the sample rate it lags by x turns, so the phase is measured in turns and a lag
    // is positive.
    for (CBiquadFrequencyResponse* delay : {static_cast<CBiquadFrequencyResponse*>(&delayGain),
                                            static_cast<CBiquadFrequencyResponse*>(&delayPhase)}) {
        delay->inputCoeff0 = 0;
        delay->inputCoeff1 = 1;
        delay->invSampleRate = 1 / kRate;
    }
    for (const double x : {0.01, 0.25, 0.49}) {
        EXPECT_NEAR(delayGain.GetValue(x * kRate), 1, 1e-12);
        EXPECT_NEAR(delayPhase.GetValue(x * kRate), x, 1e-12);
    }
    EXPECT_NEAR(delayGain.GetValue(24000), 1, 1e-12);
    // Half the sample rate still belongs to the range, but anything above it gives 0.
    EXPECT_EQ(delayGain.GetValue(24000.5), 0);
    EXPECT_EQ(delayPhase.GetValue(24000.5), 0);

    CMonoQuadGain leaky;
    EXPECT_EQ(leaky.GetValue(1000), 0);
    leaky.inputCoeff0 = 1;
    leaky.outputCoeff1 = 0.5;
    leaky.invSampleRate = 1 / kRate;
    // The feedback is added to the output, so the denominator is 1 - 0.5 = 0.5 at 0 Hz and 1 + 0.5
    // = 1.5 at half the sample rate.
    EXPECT_DOUBLE_EQ(leaky.GetValue(0), 2);
    EXPECT_DOUBLE_EQ(leaky.GetValue(24000), 2.0 / 3);

    // The phase of the denominator is subtracted, and the result is not wrapped.
    CMonoQuadPhaseShift leakyPhase;
    leakyPhase.inputCoeff0 = 1;
    leakyPhase.outputCoeff1 = 0.5;
    leakyPhase.invSampleRate = 1 / kRate;
    EXPECT_NEAR(leakyPhase.GetValue(12000), std::atan(0.5) / (2 * std::numbers::pi) - 1, 1e-12);

    // A pair of poles at a quarter of the sample rate. Only a2 sets their radius.
    CBiquadGain resonance;
    resonance.outputCoeff2 = -0.81;
    resonance.invSampleRate = 1 / kRate;
    // Two samples are half a turn at this frequency, so the denominator is 1 - 0.81 = 0.19 and the
    // gain about 5.26.
    EXPECT_NEAR(resonance.GetValue(12000), 1 / (1 - 0.81), 1e-9);
}

TEST(FrequencyResponse, InDecibels) {
    const CTodBFunction decibels;
    // The results are limited to -200 and 200: a gain of 1e20 would be 400 dB. Zero, negative
    // numbers and NaN have no usable logarithm and give the lower limit.
    const std::pair<double, double> cases[] = {
        {1, 0}, {10, 20}, {0, -200}, {-1, -200}, {std::nan(""), -200}, {1e20, 200}};
    for (const auto& [gain, expected] : cases) EXPECT_EQ(decibels.GetValue(gain), expected);
    EXPECT_EQ(CTodBFunction(10, -10).GetValue(1), -10);
}

TEST(FrequencyResponse, CanBeStoredAndRead) {
    CFilterCascadeGainResponse cascade;
    EXPECT_EQ(cascade.GetValue(100), 1);
    cascade.biquads.SetSize(3, true);
    for (int i = 0; i < 3; ++i) {
        cascade.biquads[i].inputCoeff0 = 2 + i;
        cascade.biquads[i].outputCoeff2 = 0.1 * i;
        cascade.biquads[i].invSampleRate = 1e-5;
    }
    cascade.useOddStage = true;
    // A new odd stage has a gain of 0 and silences the whole cascade until it gets a coefficient.
    EXPECT_EQ(cascade.GetValue(100), 0);
    cascade.oddFilter.inputCoeff0 = 0.5;

    const auto copy = Math::StoreAndRead<Math::IFunction>(cascade);
    ASSERT_NE(copy, nullptr);
    // 100 Hz is only 0.001 of the sample rate, so each section nearly has its gain at 0 Hz: 0.5,
    // 2, 3 / 0.9 and 4 / 0.8, together about 16.67.
    EXPECT_NEAR(cascade.GetValue(100), 0.5 * 2 * 3 / 0.9 * 4 / 0.8, 0.001);
    EXPECT_EQ(copy->GetValue(100), cascade.GetValue(100));

    EXPECT_NE(Math::StoreAndRead<Math::IFunction>(CMonoQuadGain()), nullptr);
    EXPECT_NE(Math::StoreAndRead<Math::IFunction>(CMonoQuadPhaseShift()), nullptr);
    EXPECT_NE(Math::StoreAndRead<Math::IFunction>(CBiquadGain()), nullptr);
    EXPECT_NE(Math::StoreAndRead<Math::IFunction>(CBiquadPhaseShift()), nullptr);
    EXPECT_NE(Math::StoreAndRead<Math::IFunction>(CTodBFunction()), nullptr);

    // Missing numbers keep their values, and the others are still read.
    Serialization::CMemDataObject stream;
    stream.WriteDouble("invSampleRate", 1);
    CMonoQuadGain section;
    section.outputCoeff1 = 7;
    EXPECT_FALSE(section.DeSerialize(stream));
    EXPECT_EQ(section.invSampleRate, 1);
    EXPECT_EQ(section.outputCoeff1, 7);
}
