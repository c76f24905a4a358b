#include "dsp/AudioStream.h"

#include <gmock/gmock.h>

using namespace Orvel::Audio::DSP;
using enum Orvel::Core::EOwnership;
using testing::Each;
using testing::ElementsAre;

namespace {

constexpr int kFrames = 3;

/// Two interleaved channels.
struct CStereoBuffer {
    CAudioStream GetChannel(int channel) {
        CAudioStream stream;
        stream.data = samples;
        stream.offset = channel;
        stream.length = 2 * kFrames;
        stream.stride = 2;
        return stream;
    }

    float samples[2 * kFrames] = {1, 10, 2, 20, 3, 30};
};

}  // namespace

TEST(AudioStream, CountsItsSamples) {
    CAudioStream stream;
    stream.length = 7;
    for (const auto& [stride, count] : {std::pair(1, 7), {2, 3}, {0, 7}}) {
        stream.stride = stride;
        EXPECT_EQ(stream.GetSamplesCount(), count) << stride;
    }
    stream.offset = 1;
    EXPECT_EQ(stream.GetConstBuffer(), nullptr);
}

TEST(AudioStream, IsOwnedOnce) {
    CAudioStream owner;
    owner.data = new float[4]();
    owner.owned = true;
    CAudioStream view(owner);
    EXPECT_EQ(view.GetBuffer(), owner.GetBuffer());
    EXPECT_FALSE(view.owned);
    owner = view;
    EXPECT_TRUE(owner.owned);

    CAudioStream other;
    other.data = new float[1]();
    other.owned = true;
    other = view;

    const CAudioStreams streams(2, new CAudioStream[2], kOwned);
    const CAudioStreamToStreams stream(new CAudioStream, kOwned);
}

TEST(AudioStream, Lists) {
    EXPECT_EQ(CAudioStreams(3, nullptr).GetCount(), 0);
    EXPECT_EQ(CAudioStreamToStreams(nullptr).GetCount(), 0);

    CAudioStream stream;
    const CConstAudioStreamToStreams single(&stream);
    EXPECT_EQ(single.GetCount(), 1);
    EXPECT_EQ(&single.GetAt(5), &stream);
}

TEST(AudioStream, ClearsOneChannelOfABuffer) {
    CStereoBuffer buffer;
    CAudioStream right = buffer.GetChannel(1);
    CAudioStreams rightOnly(1, &right);
    ClearStreams(rightOnly);
    EXPECT_THAT(buffer.samples, ElementsAre(1, 0, 2, 0, 3, 0));
}

TEST(AudioStream, Copies) {
    CStereoBuffer buffer;
    CAudioStream channels[] = {buffer.GetChannel(0), buffer.GetChannel(1)};
    CDynamicAudioStream mono;
    mono.SetSamplesCount(kFrames);
    CAudioStreamToStreams destination(&mono);
    CopyStreams(CAudioStreams(2, channels), destination, kFrames);
    EXPECT_THAT(std::vector(mono.GetBuffer(), mono.GetBuffer() + kFrames), ElementsAre(1, 2, 3));

    CopyStream(mono, channels[1], kFrames);
    EXPECT_THAT(buffer.samples, ElementsAre(1, 1, 2, 2, 3, 3));
    CopyStream(CAudioStream(), channels[0], 2);
    EXPECT_THAT(buffer.samples, ElementsAre(0, 1, 0, 2, 3, 3));

    CEmptyStreams silence(2, kFrames);
    CopyStream(mono, silence.GetAt(1), kFrames);  // writes nothing: the target is read-only
    CopyStreams(silence, destination, kFrames);
    EXPECT_THAT(std::vector(mono.GetBuffer(), mono.GetBuffer() + kFrames), Each(0));
}

TEST(AudioStream, CrossfadesAllChannelsAlike) {
    CStereoBuffer buffer;
    CAudioStream channels[] = {buffer.GetChannel(0), buffer.GetChannel(1)};
    CAudioStreams streams(2, channels);
    const CEmptyStreams silence(2, kFrames);

    float gain = 1.0f;
    EXPECT_FALSE(CrossfadeStreams(silence, streams, streams, 2, gain, -0.5f));
    EXPECT_THAT(buffer.samples, ElementsAre(1, 10, 1, 10, 3, 30));
    EXPECT_EQ(gain, 0.0f);

    EXPECT_TRUE(CrossfadeStreams(streams, silence, streams, 1, gain, 0.25f));
    EXPECT_EQ(gain, 0.25f);
    EXPECT_TRUE(CrossfadeStreams(silence, CEmptyStreams(0, kFrames), streams, 3, gain, 0.25f));
    EXPECT_EQ(gain, 0.25f);
}
