#include "dsp/FilterBypassManager.h"

#include "core/VectorMux.h"
#include "tests/AllocationCount.h"
#include "tests/dsp/DoublingFilter.h"

#include <gmock/gmock.h>

#include <cmath>

using namespace Orvel::Audio::DSP;
using testing::Each;
using testing::FloatNear;

namespace {

constexpr int kBlock = 256;
constexpr int kFade = 441;

class FilterBypassManager : public testing::Test {
protected:
    FilterBypassManager() { manager.SetSampleRate(44100); }

    /// Processes blocks whose samples are all 1, and returns the output.
    std::vector<float> Run(int blocks) {
        std::vector<float> result;
        for (int i = 0; i < blocks; ++i) {
            CMonoBlock output(kBlock, 9.0f);
            manager.Process(filter, {&input.GetStreams(), &output.GetStreams(), kBlock});
            result.insert(result.end(), output.GetSamples().begin(), output.GetSamples().end());
        }
        return result;
    }

    CMonoBlock input{kBlock, 1.0f};
    CDoublingFilter filter;
    CFilterBypassManager manager;
};

float GetLargestStep(const std::vector<float>& samples) {
    float largest = 0;
    for (std::size_t i = 1; i < samples.size(); ++i) {
        largest = std::max(largest, std::abs(samples[i] - samples[i - 1]));
    }
    return largest;
}

}  // namespace

TEST_F(FilterBypassManager, FadesTheOutputThenTheInput) {
    EXPECT_THAT(Run(1), Each(2.0f));
    filter.input.clear();
    manager.SetBypass(true);
    const std::vector<float> output = Run(8);
    for (int i = 0; i < 8 * kBlock; ++i) {
        const int faded = std::min(i, kFade);
        ASSERT_NEAR(output[i], 2.0 - faded / 441.0, 1e-5) << i;
        const int inputFaded = std::clamp(i - 2 * kBlock, 0, kFade);
        ASSERT_NEAR(filter.input[i], 1.0 - inputFaded / 441.0, 1e-5) << i;
    }

    manager.SetBypass(false);
    const std::vector<float> back = Run(8);
    EXPECT_LE(GetLargestStep(back), 1.0 / kFade + 1e-6);
    EXPECT_EQ(back.front(), 1.0f);
    EXPECT_EQ(back.back(), 2.0f);
}

TEST_F(FilterBypassManager, ReversesRunningFades) {
    std::vector<float> output = Run(1);
    for (const bool bypassed : {true, false, true, false}) {
        manager.SetBypass(bypassed);
        const std::vector<float> next = Run(1);
        output.insert(output.end(), next.begin(), next.end());
    }
    EXPECT_LE(GetLargestStep(output), 1.0 / kFade + 1e-6);
    EXPECT_GT(GetLargestStep(output), 0);
    EXPECT_EQ(Run(2).back(), 2.0f);
}

TEST_F(FilterBypassManager, EmptyBlocksDoNotEndAFade) {
    manager.SetBypass(true);
    CMonoBlock empty(0, 0.0f);
    manager.Process(filter, {&empty.GetStreams(), &empty.GetStreams(), 0});
    manager.ProcessSilence(filter, {nullptr, &empty.GetStreams(), 0});
    EXPECT_EQ(Run(1).front(), 2.0f);
}

TEST_F(FilterBypassManager, SwitchesAtOnceWithoutARate) {
    manager.SetSampleRate(0);
    manager.SetBypass(true);
    EXPECT_THAT(Run(1), Each(1.0f));
    manager.SetBypass(false);
    EXPECT_THAT(Run(1), Each(2.0f));
}

TEST_F(FilterBypassManager, FadesToSilence) {
    filter.SetTailLength(10 * kBlock);
    manager.SetBypass(true);
    CMonoBlock output(kBlock, 9.0f);
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(manager.ProcessSilence(filter, {nullptr, &output.GetStreams(), kBlock}));
        EXPECT_THAT(output.GetSamples(), Each(0.0f));
    }
    EXPECT_THAT(Run(1), Each(1.0f));  // no second fade
}

TEST_F(FilterBypassManager, TreatsMissingStreamsAsSilence) {
    manager.SetBypass(true);
    CMonoBlock output(kBlock, 9.0f);
    for (int i = 0; i < 6; ++i) {
        manager.Process(filter, {nullptr, &output.GetStreams(), kBlock});
        EXPECT_THAT(output.GetSamples(), Each(0.0f)) << i;
        manager.Process(filter, {&input.GetStreams(), nullptr, kBlock});
        manager.ProcessSilence(filter, {nullptr, nullptr, kBlock});
    }
}

TEST_F(FilterBypassManager, ClearsTheInputOfMissingChannels) {
    manager.SetSampleRate(0);
    manager.SetBypass(true);
    manager.SetSampleRate(44100);
    manager.SetBypass(false);

    CDoublingFilter stereo(2, 2);
    const Orvel::Containers::TVectorMux<IAudioStream> both(input.GetStreams(), input.GetStreams());
    CMonoBlock output(kBlock, 9.0f);
    manager.Process(stereo, {&both, &output.GetStreams(), kBlock});
    EXPECT_GT(stereo.input.back(), 0.5f);
    stereo.input.clear();
    manager.Process(stereo, {&input.GetStreams(), &output.GetStreams(), kBlock / 2});
    EXPECT_THAT(stereo.input, Each(0.0f));
}

TEST_F(FilterBypassManager, AllocatesInTheFirstBlockOnly) {
    Run(1);
    filter.input.reserve(100 * kBlock);
    filter.calls.reserve(100);
    CMonoBlock output(kBlock, 9.0f);
    EXPECT_EQ(
        CountAllocations([&] {
            for (const bool bypassed : {true, false}) {
                manager.SetBypass(bypassed);
                for (int i = 0; i < 5; ++i) {
                    manager.Process(filter, {&input.GetStreams(), &output.GetStreams(), kBlock});
                }
            }
        }),
        0);
}
