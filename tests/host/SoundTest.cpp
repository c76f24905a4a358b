#include "host/Sound.h"

#include "tests/TemporaryFolder.h"

#include <fstream>
#include <iterator>
#include <string>

/// The header of a WAV file counts in 32 bits.
TEST(SoundWriter, TellsTheLengthOfEverySound) {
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

TEST(SoundWriter, KeepsWhatCameOfALongSound) {
    const CTemporaryFolder folder;
    const std::string path = folder.GetNative("sound.wav");
    CSoundWriter writer(path, MakeTestSound(16)->GetFormat(), 1LL << 40);
    const BYTE frames[2 * 4] = {};
    writer.Write(frames, sizeof frames);
    EXPECT_EQ(OpenSoundFile(path, 0)->GetLength(), 2);
}
