/*
 * Checks reading and writing of sounds: the generated test sound, files that change while they are
 * open, pipes that are still being filled, and WAV headers for very long sounds. Most input is
 * made by the writer under test, either through MakeWav or directly, and then read back through
 * OpenSoundFile. The reading tests are sequences in which each expected count depends on the
 * frames that earlier reads consumed, so their steps cannot be reordered.
 */
#include "host/Sound.h"

#include "tests/TemporaryFolder.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <future>
#include <iterator>
#include <numbers>
#include <string>
#include <vector>

#include <sndfile.h>
#include <unistd.h>

namespace {

/// Returns the bytes of a WAV file with this many frames.
std::string MakeWav(int framesCount, int bits = 16) {
    const CTemporaryFolder folder;
    const WAVEFORMATEX format = MakeTestSound(bits)->GetFormat();
    const std::string frames(framesCount * format.nBlockAlign, '\1');
    // The temporary writer is destroyed at the end of this statement, before the file is read
    // back. The length of 0 is what a caller passes that does not announce one.
    CSoundWriter(folder.GetNative("sound.wav"), format, 0)
        .Write(reinterpret_cast<const BYTE*>(frames.data()), static_cast<int>(frames.size()));
    std::ifstream file(folder.GetNative("sound.wav"), std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace

TEST(TestSound, RepeatsWithoutAClick) {
    const auto sound = MakeTestSound(32);
    // Reads the sound to its end, where Read returns 0, and rewinds it so that the next call
    // starts at the first frame again.
    const auto read = [&sound](int blockLength) {
        std::vector<float> samples(2 * sound->GetLength());
        float* end = samples.data();
        while (const int count = sound->Read(reinterpret_cast<BYTE*>(end), blockLength)) {
            // A frame has two floats, so the pointer moves by twice the number of frames.
            end += 2 * count;
        }
        sound->Rewind();
        return samples;
    };
    const std::vector<float> samples = read(1000);
    // The size of the blocks must not influence the samples.
    EXPECT_TRUE(read(44100) == samples);
    EXPECT_TRUE(std::ranges::all_of(samples, [](float x) { return std::abs(x) < 1; }));
    // At both ends the drum is silent, and the tones are complete.
    const double step = 2 * std::numbers::pi / 44100;
    EXPECT_EQ(samples[0], 0.0f);
    // The last frame lies one step before the repetition, so its phase is that of frame -1. For
    // 1000 Hz on the left this is 0.5 * sin(-0.1425), about -0.071, and the first frame continues
    // with 0.
    EXPECT_NEAR(samples.end()[-2], 0.5 * std::sin(-1000 * step), 1e-6);
    EXPECT_NEAR(samples.end()[-1], 0.5 * std::sin(-3000 * step), 1e-6);
}

TEST(SoundFile, FollowsWhatOtherProgramsDoWithIt) {
    const CTemporaryFolder folder;
    const auto path = folder.GetNative("song.wav");
    // Each write moves this time on by a second, so every change is visible in the time of the
    // file.
    auto time = std::filesystem::file_time_type::clock::now();
    const auto write = [&](const std::string& content) {
        folder.Write("song.wav", content);
        // Two changes may get the same time from the file system.
        std::filesystem::last_write_time(path, time += std::chrono::seconds(1));
    };
    write(MakeWav(100));
    const auto sound = OpenSoundFile(path, 0);
    // Room for 1000 frames of the widest format used here, two channels of 32 bits.
    BYTE data[1000 * 8];
    const auto read = [&] { return sound->Read(data, 1000); };
    EXPECT_TRUE(sound->Update());
    EXPECT_EQ(sound->Read(data, 40), 40);

    // The header still announces 100 frames, but the file has grown. Update must accept this and
    // keep the position at frame 40.
    write(MakeWav(100) + "more frames, which the header does not count yet");
    EXPECT_TRUE(sound->Update()) << "a longer file is still being recorded";
    EXPECT_EQ(sound->Read(data, 10), 10);
    write(MakeWav(200));
    EXPECT_TRUE(sound->Update());
    // 40 and 10 frames have been read, so 150 of the 200 are left.
    EXPECT_EQ(read(), 150);

    // An empty file is not a sound. Update reports that the old one cannot go on, and rewinding
    // does not bring its frames back.
    write("");
    EXPECT_FALSE(sound->Update());
    EXPECT_EQ(read(), 0);
    sound->Rewind();
    EXPECT_EQ(read(), 0);

    // The frames now have another size, so reading cannot continue at the old position. The new
    // format is in use after Rewind.
    write(MakeWav(300, 32));
    EXPECT_FALSE(sound->Update());
    sound->Rewind();
    EXPECT_EQ(sound->GetFormat().wBitsPerSample, 32);
    EXPECT_EQ(sound->Read(data, 10), 10);

    // Removing the file does not end the sound: the 300 - 10 remaining frames can be read, and
    // after Rewind all 300 again.
    folder.Remove("song.wav");
    EXPECT_TRUE(sound->Update());
    EXPECT_EQ(read(), 290);
    sound->Rewind();
    EXPECT_EQ(read(), 300);
}

TEST(SoundFile, FollowsTheRecordingOfAFlacFile) {
    const CTemporaryFolder folder;
    const std::string path = folder.GetNative("song.flac");
    constexpr int kFramesCount = 50'000;
    const std::vector<short> frames(2 * kFramesCount);
    SF_INFO info{};
    info.samplerate = 44100;
    info.channels = 2;
    info.format = SF_FORMAT_FLAC | SF_FORMAT_PCM_16;
    SNDFILE* const recorder = sf_open(path.c_str(), SFM_WRITE, &info);
    sf_writef_short(recorder, frames.data(), kFramesCount);
    // The recorder is still open here, so the sound starts with an unfinished file.
    const auto sound = OpenSoundFile(path, 0);
    std::vector<BYTE> data(2 * kFramesCount * 4);
    EXPECT_EQ(sound->Read(data.data(), 1000), 1000);

    // The times are set explicitly, one and two seconds after this moment, because the writes
    // alone might not change the time visibly.
    const auto time = std::filesystem::file_time_type::clock::now();
    sf_writef_short(recorder, frames.data(), kFramesCount);
    std::filesystem::last_write_time(path, time + std::chrono::seconds(1));
    EXPECT_TRUE(sound->Update());
    sf_close(recorder);
    std::filesystem::last_write_time(path, time + std::chrono::seconds(2));
    EXPECT_TRUE(sound->Update());
    // The position survives both updates: of 100,000 frames, the first 1000 were read before the
    // recording went on.
    EXPECT_EQ(sound->Read(data.data(), 2 * kFramesCount), 2 * kFramesCount - 1000);
}

TEST(PipeSound, IsLateOnlyIfItIsLiveAndRepeatsOnlyIfItIsShort) {
    struct CCase {
        int framesCount;
        bool isEnded;
        bool isLate;
    };
    for (const auto& [framesCount, isEnded, isLate] :
         {CCase{10'000, false, true}, {10'000, true, false}, {300'000, false, false}}) {
        constexpr int kRest = 1000;
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        // A pipe holds only a limited number of bytes, so writing 301,000 frames of 4 bytes blocks
        // until the sound reads them. Writing on this thread could therefore wait forever.
        const auto written = std::async(
            std::launch::async, [&, isEnded = isEnded, content = MakeWav(framesCount + kRest)] {
                EXPECT_EQ(write(ends[1], content.data(), content.size()), std::ssize(content));
                if (isEnded) close(ends[1]);
            });
        const auto sound = OpenSoundFile("/dev/fd/" + std::to_string(ends[0]), 0);
        // A sound that has ended is ready for any number of frames.
        while (!sound->WaitFor(isEnded ? 1 << 20 : framesCount)) {
        }
        // Only the first case is late: its pipe is open and has few frames waiting. An ended sound
        // is not late, and neither is the long one.
        EXPECT_EQ(sound->IsLate(), isLate) << framesCount;
        std::vector<BYTE> data(framesCount * 4);
        EXPECT_EQ(sound->Read(data.data(), framesCount), framesCount);
        EXPECT_FALSE(sound->IsLate());
        // From here on, the remaining frames are in the pipe or already read, and the writing end
        // is closed if the case demands it.
        written.wait();
        // Only 1000 frames are left, so waiting for 1001 can succeed only because the sound has
        // ended.
        EXPECT_EQ(sound->WaitFor(kRest + 1), isEnded);
        // For the live cases, this is the end that the following loop waits for.
        if (!isEnded) close(ends[1]);
        while (!sound->WaitFor(kRest + 1)) {
        }
        EXPECT_EQ(sound->Read(data.data(), kRest + 1), kRest);
        sound->Rewind();
        // A rewound pipe can only repeat frames that were kept. The expected count is 1 for the
        // cases with 10,000 frames and 0 for the one with 300,000.
        EXPECT_EQ(sound->Read(data.data(), 1), framesCount < 1 << 16);
        close(ends[0]);
    }
}

/// The header of a WAV file stores sizes in 32 bits, which is not enough for very long sounds.
TEST(SoundWriter, UsesRf64OnlyForSoundsThatNeedIt) {
    const CTemporaryFolder folder;
    const std::string path = folder.GetNative("sound.wav");
    for (const int bits : {8, 16, 32}) {
        const WAVEFORMATEX format = MakeTestSound(bits)->GetFormat();
        // Announces framesCount frames but writes a single one, so the header for gigabytes of
        // sound is checked with a tiny file.
        const auto write = [&](long long framesCount) {
            const std::string frame(format.nBlockAlign, '\0');
            CSoundWriter(path, format, framesCount)
                .Write(reinterpret_cast<const BYTE*>(frame.data()), format.nBlockAlign);
            std::ifstream file(path, std::ios::binary);
            return std::string(std::istreambuf_iterator<char>(file), {});
        };
        const std::string unknown = write(0);
        // The size in the header leaves out the first 8 bytes, which are the tag and the size
        // itself. Without the one frame, the rest is what the header adds to the size of the
        // frames.
        const long long counted = static_cast<long long>(unknown.size()) - 8 - format.nBlockAlign;
        // The largest number of frames whose total still fits into 32 bits. If the header added 36
        // bytes to frames of 4 bytes, this would be 1,073,741,814.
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
    // The writer is still open and has announced 2^40 frames, but the length must come from the 8
    // bytes that are there, which are 2 frames.
    EXPECT_EQ(OpenSoundFile(path, 0)->GetLength(), 2);
}
