#include "host/Player.h"

#include "host/Plugin.h"
#include "host/Sound.h"
#include "platform/Registry.h"
#include "tests/TemporaryFolder.h"
#include "tests/platform/TestFilters.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <stop_token>

namespace {

/// A song that is exported twice: first with a sample rate that the plug-in rejects. Playing stops
/// after the last version.
class CExportedSong : public ISound {
public:
    explicit CExportedSong(int length) : left(length), length_(length) {}

    std::stop_source stop;
    int left;  // the frames of this version that are yet to play

    const WAVEFORMATEX& GetFormat() const override { return format_; }
    long long GetLength() const override { return length_; }
    int Read(BYTE* data, int framesCount) override {
        const int count = std::min(framesCount, left);
        std::fill_n(data, count * format_.nBlockAlign, BYTE{0});
        left -= count;
        return count;
    }
    void Rewind() override {
        if (++version_ > 2) {
            stop.request_stop();
            return;
        }
        format_ = MakeWaveFormat(2, 16, version_ == 1 ? 500 : 44100);
        left = length_;
    }

private:
    const int length_;
    WAVEFORMATEX format_ = MakeWaveFormat(2, 16);
    int version_ = 0;
};

}  // namespace

TEST(Player, GoesOnAfterASongThatThePluginRejects) {
    const CTemporaryFolder folder;
    setenv("HOME", folder.GetNative().c_str(), 1);
    unsetenv("XDG_CONFIG_HOME");
    Platform::SetRegistryFile(folder.GetPath("registry"));
    CPlugin plugin(std::filesystem::path(HOST_PATH).replace_filename("spectrel.so"));
    const CPlayback playback{
        .blockLength = 1024, .output = "", .isRealTime = false, .isEndless = true, .onEnd = [] {}};
    // The second song is too short for the analyser.
    for (const int length : {100'000, 100}) {
        CExportedSong song(length);
        EXPECT_NO_THROW(Play(plugin, song, playback, song.stop.get_token()));
        EXPECT_EQ(song.left, 0) << length;
    }
}
