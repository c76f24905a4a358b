/*
 * Checks the template that builds a stereo filter from two copies of a mono filter. Each copy gets
 * one channel of the audio, while lists of outputs and their descriptions are joined, with the
 * left entries before the right ones. The joined lists are views: index 2 of four outputs leads to
 * output 0 of the right filter, for values as well as for dirty flags. Calls such as UpdateOutputs
 * must reach both filters.
 */
#include "dsp/StereoFromMonoFilter.h"

#include "tests/dsp/DoublingFilter.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

using namespace Orvel::Audio::DSP;

namespace {

/// Has two texts as outputs. `PublishOutputs` switches between two lists that contain them.
class CMonoFilter : public CDoublingFilter {
public:
    CMonoFilter() {
        outputs_.strings.SetSize(2, true);
        outputs_.strings.GetStorage()[0].StoreName("Note");
        outputs_.strings.GetStorage()[0].SetDefaultText("none");
        // The missing name shows that the channel suffix is added even if there is nothing before
        // it.
        outputs_.strings.GetStorage()[1].StoreName(nullptr);
        for (CDynamicStringsValues& list : lists_) list.SetCount(2);
    }

    void SetLatency(int samples) { latency_ = samples; }

    bool UpdateOutputs() override {
        // The count proves that a filter was asked, whatever the other channel answered.
        ++updates;
        return isChanged;
    }
    // Each call shows the other list, so a reference from GetOutputStringsValues is outdated after
    // the next call. A stereo filter that kept such a reference would show old texts.
    void PublishOutputs() override {
        shown_ = 1 - shown_;
        lists_[shown_].SetValueAt(0, text);
        dirty_.SetDirty(0);
    }
    const IConstStringsValues& GetOutputStringsValues() const override { return lists_[shown_]; }
    IDirtyFlags& GetOutputStringsDirty() override { return dirty_; }

    const char* text = "";
    bool isChanged = false;
    int updates = 0;

private:
    CDynamicStringsValues lists_[2];
    int shown_ = 0;
    CDirtyFlags dirty_{2};
};

class CStereoFilter : public TStereoFromMonoFilter<CMonoFilter> {
public:
    CMonoFilter& GetLeft() { return left_; }
    CMonoFilter& GetRight() { return right_; }
};

}  // namespace

TEST(StereoFromMonoFilter, GivesEachChannelItsOwnAudio) {
    CStereoFilter filter;
    EXPECT_EQ(filter.GetProcessInfo().GetInputsInfo().GetCount(), 2);
    EXPECT_EQ(filter.GetProcessInfo().GetOutputsInfo().GetCount(), 2);
    EXPECT_STREQ(filter.GetProcessInfo().GetOutputsInfo().GetAt(1).GetName(), "Out");

    float samples[] = {1, 10, 2, 20};
    CAudioStream channels[2];
    for (int i = 0; i < 2; ++i) {
        channels[i].data = samples;
        // Both channels share one interleaved buffer. The length counts all 4 samples, not the 2
        // frames, and the offset selects 1 and 2 for the left or 10 and 20 for the right.
        channels[i].offset = i;
        channels[i].length = 4;
        channels[i].stride = 2;
    }
    CAudioStreams stereo(2, channels);
    filter.Process({&stereo, &stereo, 2});
    EXPECT_EQ(filter.GetLeft().input, (std::vector<float>{1, 2}));
    EXPECT_EQ(filter.GetRight().input, (std::vector<float>{10, 20}));
    EXPECT_EQ(std::vector(samples, samples + 4), (std::vector<float>{2, 20, 4, 40}));

    // A tail in one channel keeps the filter active, while the other channel skips the samples.
    filter.GetLeft().SetTailLength(2);
    EXPECT_TRUE(filter.ProcessSilence({nullptr, &stereo, 2}));
    EXPECT_EQ(filter.GetRight().calls.back(), "SkipSamples");
    // The left tail of 2 samples was used up by the first call, so now neither channel is active.
    EXPECT_FALSE(filter.ProcessSilence({nullptr, &stereo, 2}));
    EXPECT_EQ(std::vector(samples, samples + 4), std::vector<float>(4));

    // The right filter gets the longer tail, and the stereo filter has to report it although the
    // left one comes first.
    filter.GetRight().SetTailLength(7);
    filter.GetRight().SetLatency(3);
    EXPECT_EQ(filter.GetTailLength(), 7);
    EXPECT_EQ(filter.GetLatency(), 3);
}

TEST(StereoFromMonoFilter, ShowsTheOutputsOfBothChannels) {
    CStereoFilter filter;
    const IStringsInfo& infos = filter.GetOutputStringsInfo();
    const char* const names[] = {"Note (L)", " (L)", "Note (R)", " (R)"};
    ASSERT_EQ(infos.GetCount(), 4);
    for (int i = 0; i < 4; ++i) EXPECT_STREQ(infos.GetAt(i).GetName(), names[i]);
    EXPECT_STREQ(infos.GetAt(2).GetDefaultText(), "none");
    EXPECT_EQ(filter.GetOutputDataSync(), nullptr);

    filter.GetLeft().isChanged = true;
    EXPECT_TRUE(filter.UpdateOutputs());
    // The left filter has already reported a change, but the right one must still be updated.
    EXPECT_EQ(filter.GetRight().updates, 1);

    // The clone is made before the texts are published. Its joined lists must lead to its own two
    // filters, so it still shows an empty text afterwards.
    const auto clone = filter.Clone();
    filter.GetLeft().text = "left";
    filter.GetRight().text = "right";
    filter.PublishOutputs();
    EXPECT_STREQ(filter.GetOutputStringsValues().GetValueAt(0), "left");
    EXPECT_STREQ(filter.GetOutputStringsValues().GetValueAt(2), "right");
    EXPECT_STREQ(clone->GetOutputStringsValues().GetValueAt(2), "");

    // Clearing joined index 2 must clear flag 0 of the right filter and leave the left one alone.
    filter.GetOutputStringsDirty().GetAt(2).ClearDirty();
    EXPECT_TRUE(filter.GetLeft().GetOutputStringsDirty().GetAt(0).IsDirty());
    EXPECT_FALSE(filter.GetRight().GetOutputStringsDirty().GetAt(0).IsDirty());
}

TEST(StereoFromMonoFilter, DoublesSomeDescriptorsOnly) {
    CPropertiesInfo outputs;
    outputs.strings.SetSize(3, true);
    const char* const names[] = {"a", "b", "c"};
    for (int i = 0; i < 3; ++i) outputs.strings.GetStorage()[i].StoreName(names[i]);
    using CInfos = TMonoToStereoInfo<Orvel::DataModel::Objects::CStringInfo,
                                     Orvel::DataModel::Objects::IConstStringInfo, IStringsInfo>;
    std::string all;
    // The range to double starts at index 1 and has one entry, so "b" appears twice and three
    // descriptors become four.
    const CInfos infos(outputs.strings, 1, 1);
    for (int i = 0; i < infos.GetCount(); ++i) all.append(infos.GetAt(i).GetName()).append(";");
    EXPECT_EQ(all, "a;b (L);b (R);c;");
}
