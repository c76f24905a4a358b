#include "host/Sound.h"

#include "tests/TemporaryFolder.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>
#include <numbers>
#include <string>
#include <vector>

TEST(TestSound, RepeatsWithoutAClick) {
    const auto sound = MakeTestSound(32);
    const auto read = [&sound](int blockLength) {
        std::vector<float> samples(2 * sound->GetLength());
        float* end = samples.data();
        while (const int count = sound->Read(reinterpret_cast<BYTE*>(end), blockLength)) {
            end += 2 * count;
        }
        sound->Rewind();
        return samples;
    };
    const std::vector<float> samples = read(1000);
    EXPECT_TRUE(read(44100) == samples);
    EXPECT_TRUE(std::ranges::all_of(samples, [](float x) { return std::abs(x) < 1; }));
    // At both ends the drum is silent, and the tones are complete.
    const double step = 2 * std::numbers::pi / 44100;
    EXPECT_EQ(samples[0], 0.0f);
    EXPECT_NEAR(samples.end()[-2], 0.5 * std::sin(-1000 * step), 1e-6);
    EXPECT_NEAR(samples.end()[-1], 0.5 * std::sin(-3000 * step), 1e-6);
}

/// The header of a WAV file stores sizes in 32 bits, which is not enough for very long sounds.
TEST(SoundWriter, UsesRf64OnlyForSoundsThatNeedIt) {
    const CTemporaryFolder folder;
    const std::string path = folder.GetNative("sound.wav");
    for (const int bits : {8, 16, 32}) {
        const WAVEFORMATEX format = MakeTestSound(bits)->GetFormat();
        const auto write = [&](long long framesCount) {
            const std::string frame(format.nBlockAlign, '\0');
            CSoundWriter(path, format, framesCount)
                .Write(reinterpret_cast<const BYTE*>(frame.data()), format.nBlockAlign);
            std::ifstream file(path, std::ios::binary);
            return std::string(std::istreambuf_iterator<char>(file), {});
        };
        const std::string unknown = write(0);
        const long long counted = static_cast<long long>(unknown.size()) - 8 - format.nBlockAlign;
        const long long max = (0xFFFFFFFF - counted) / format.nBlockAlign;
        EXPECT_TRUE(unknown.starts_with("RIFF")) << bits;
        EXPECT_TRUE(write(max).starts_with("RIFF")) << bits;
        EXPECT_TRUE(write(max + 1).starts_with("RF64")) << bits;
    }
}

TEST(SoundWriter, AnUnfinishedLongSoundIsReadable) {
    const CTemporaryFolder folder;
    const std::string path = folder.GetNative("sound.wav");
    CSoundWriter writer(path, MakeTestSound(16)->GetFormat(), 1LL << 40);
    const BYTE frames[2 * 4] = {};
    writer.Write(frames, sizeof frames);
    EXPECT_EQ(OpenSoundFile(path, 0)->GetLength(), 2);
}
