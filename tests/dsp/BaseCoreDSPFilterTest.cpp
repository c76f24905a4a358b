#include "dsp/BaseCoreDSPFilter.h"

#include "dsp/FilterPropertiesVariations.h"
#include "tests/dsp/DoublingFilter.h"

#include <gmock/gmock.h>

using namespace Orvel::Audio::DSP;
using testing::Each;
using testing::ElementsAre;

namespace {

constexpr int kBlock = 64;

class BaseCoreDSPFilter : public testing::Test {
protected:
    /// Returns the names of the hooks that `run` has called.
    template <class TRun>
    std::vector<std::string> GetCalls(TRun run) {
        filter.calls.clear();
        run();
        return filter.calls;
    }

    CDoublingFilter filter;
    CMonoBlock input{kBlock, 1.0f};
    CMonoBlock output{kBlock, 9.0f};
    CProcessData data{&input.GetStreams(), &output.GetStreams(), kBlock};
};

}  // namespace

TEST_F(BaseCoreDSPFilter, AppliesDefaultsWhenAsked) {
    CFilterSetup setup;
    EXPECT_THAT(GetCalls([&] { filter.SetSampleRate(44100, setup); }),
                ElementsAre("SampleRateChanged", "OnReset"));
    setup.applyDefaults = true;
    EXPECT_THAT(GetCalls([&] { filter.SetSampleRate(44100, setup); }),
                ElementsAre("SampleRateChanged", "UpdateParams", "OnReset"));
    EXPECT_THAT(filter.params, ElementsAre(0, 0, 0.25));
}

TEST_F(BaseCoreDSPFilter, UpdatesAllParametersIfOneHasChanged) {
    CFilterProperties properties;
    properties.ResetToDefaults(filter);
    properties.ClearDirty();
    properties.SetDirty(kStrings, 1);
    EXPECT_THAT(GetCalls([&] { filter.SetProperties(properties); }), ElementsAre());

    properties.GetParamsValues().SetValueAt(1, 5);
    properties.SetDirty(kParams, 1);
    filter.SetProperties(properties);
    EXPECT_THAT(filter.params, ElementsAre(0, 5, 0.25));
}

TEST_F(BaseCoreDSPFilter, ProcessesSilenceUntilTheTailEnds) {
    filter.SetTailLength(kBlock + 1);
    for (int run = 0; run < 2; ++run) {
        filter.Process(data);
        EXPECT_THAT(output.GetSamples(), Each(2.0f));
        for (const char* hook :
             {"ProcessStreams", "ProcessStreams", "SkipSamples", "SkipSamples"}) {
            filter.calls.clear();
            const bool inTail = filter.ProcessSilence(data);
            EXPECT_EQ(filter.calls.front(), hook);
            EXPECT_EQ(inTail, filter.calls.back() == "AfterProcess");
            EXPECT_THAT(output.GetSamples(), Each(0.0f));
        }
    }
}

TEST_F(BaseCoreDSPFilter, UpdatesParametersWhileItSkipsSilence) {
    CFilterPropertiesVariations variations;
    variations.Prepare(filter);
    variations.ApplyChanges();
    variations.GetTargetProperties()->GetParamsValues().SetValueAt(0, 8);
    variations.GetTargetProperties()->SetDirty(kParams, 0);
    variations.ComputeVariations(kBlock);
    data.variations = &variations;
    EXPECT_THAT(GetCalls([&] { filter.ProcessSilence(data); }),
                ElementsAre("SkipSamples", "UpdateParams"));
    EXPECT_THAT(filter.params, ElementsAre(8, 0, 0.25));
}

TEST_F(BaseCoreDSPFilter, AcceptsMissingStreams) {
    data.inputs = nullptr;
    EXPECT_THAT(GetCalls([&] { filter.Process(data); }), ElementsAre("AfterProcess"));
    data.outputs = nullptr;
    EXPECT_THAT(GetCalls([&] { EXPECT_FALSE(filter.ProcessSilence(data)); }), ElementsAre());
}

TEST_F(BaseCoreDSPFilter, DescribesItsChannels) {
    CProcessInfo info(2, 1);
    EXPECT_STREQ(info.GetInputsInfo().GetAt(1).GetName(), "In");
    EXPECT_STREQ(info.GetOutputsInfo().GetAt(0).GetName(), "Out");
    const CProcessInfo copy(info);
    info.GetInputsInfo().GetAt(1).SetName("Right");
    EXPECT_STREQ(copy.GetInputsInfo().GetAt(1).GetName(), "In");
}
