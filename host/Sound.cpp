#include "host/Sound.h"

#include "host/Options.h"
#include "host/PipeSound.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <limits>
#include <numbers>
#include <random>
#include <utility>
#include <vector>

#include <sndfile.h>
#include <sys/stat.h>

namespace {

constexpr int kChannels = 2;

struct CFileCloser {
    void operator()(SNDFILE* file) const { sf_close(file); }
};
using CFileHolder = std::unique_ptr<SNDFILE, CFileCloser>;

WAVEFORMATEX MakeFormat(int bits, int sampleRate) {
    WAVEFORMATEX format{};
    format.wFormatTag = bits == 32 ? WAVE_FORMAT_IEEE_FLOAT : WAVE_FORMAT_PCM;
    format.nChannels = kChannels;
    format.nSamplesPerSec = static_cast<DWORD>(sampleRate);
    format.wBitsPerSample = static_cast<WORD>(bits);
    format.nBlockAlign = static_cast<WORD>(kChannels * bits / 8);
    format.nAvgBytesPerSec = format.nSamplesPerSec * format.nBlockAlign;
    return format;
}

/// Converts samples in [-1, 1] to the given number of bits. Integers clip louder samples.
void Write(const std::vector<float>& samples, BYTE* data, int bits) {
    const auto round = [](float sample, int max) {
        return static_cast<int>(std::lrint(std::clamp(sample, -1.0f, 1.0f) * max));
    };
    for (const float sample : samples) {
        if (bits == 8) {
            *data = static_cast<BYTE>(128 + round(sample, 127));
        } else if (bits == 16) {
            *reinterpret_cast<std::int16_t*>(data) =
                static_cast<std::int16_t>(round(sample, 32767));
        } else {
            *reinterpret_cast<float*>(data) = sample;
        }
        data += bits / 8;
    }
}

/// Returns the bits per sample that the plug-in gets without `--format`: the file's own 8 or 16,
/// otherwise 32.
int GetOwnBits(const SF_INFO& info) {
    switch (info.format & SF_FORMAT_SUBMASK) {
        case SF_FORMAT_PCM_S8:
        case SF_FORMAT_PCM_U8:
            return 8;
        case SF_FORMAT_PCM_16:
            return 16;
        default:
            return 32;
    }
}

/// Two versions of a file differ if another program has changed it in between.
struct CVersion {
    ino_t file = 0;  // 0 if it does not exist
    off_t size = 0;
    long long seconds = 0;
    long long nanoseconds = 0;

    friend bool operator==(const CVersion&, const CVersion&) = default;
};

CVersion GetVersion(const std::string& path) {
    struct stat info {};
    if (stat(path.c_str(), &info) != 0) return {};
    return {info.st_ino, info.st_size, info.st_mtim.tv_sec, info.st_mtim.tv_nsec};
}

class CSoundFile : public ISound {
public:
    CSoundFile(const std::string& path, int bits) : path_(path), bits_(bits) { Open(); }

    const WAVEFORMATEX& GetFormat() const override { return format_; }
    long long GetLength() const override { return info_.frames; }
    bool IsLengthKnown() const override { return info_.seekable && info_.frames < SF_COUNT_MAX; }
    bool Update() override {
        const CVersion version = GetVersion(path_);
        if (version == version_ || version.file == 0) return true;
        // A file that has only become longer is still being recorded: continue where it was.
        // Compare the sizes, since some recorders update the number of frames only now and then.
        const bool isRecording = version.file == version_.file && version.size > version_.size;
        const WAVEFORMATEX format = format_;
        const long long position = position_;
        Rewind();
        if (!isRecording || !file_ || format_ != format) return false;
        position_ = sf_seek(file_.get(), position, SEEK_SET);
        return position_ == position;
    }
    int Read(BYTE* data, int framesCount) override {
        if (!file_) return 0;
        const int read = ReadFile(data, framesCount);
        position_ += read;
        return read;
    }
    void Rewind() override {
        position_ = 0;
        if (file_ && GetVersion(path_).file == 0) {  // deleted, but still readable
            sf_seek(file_.get(), 0, SEEK_SET);
            return;
        }
        try {
            Open();
        } catch (const CInputError&) {  // perhaps it is just being written
            file_.reset();
            info_ = {};
        }
    }
    bool IsDamaged() const override { return isDamaged_; }

private:
    void Open() {
        const CVersion version = GetVersion(path_);
        if (version != version_) isDamaged_ = false;
        version_ = version;
        info_ = {};
        file_.reset(sf_open(path_.c_str(), SFM_READ, &info_));
        if (!file_) throw CInputError("Cannot read the sound '" + path_ + "'");
        if (info_.channels > kChannels) {
            throw CInputError("'" + path_ + "' has more than two channels");
        }
        format_ = MakeFormat(bits_ != 0 ? bits_ : GetOwnBits(info_), info_.samplerate);
    }
    int ReadFile(BYTE* data, int framesCount) {
        const bool isCopied =
            format_.wBitsPerSample == GetOwnBits(info_) && format_.wBitsPerSample < 32;
        const int read = isCopied ? ReadIntegers(data, framesCount) : ReadFloats(data, framesCount);
        // Tags after the last frame cause errors in some decoders, but no sound is lost.
        if (sf_error(file_.get()) && position_ + read < info_.frames) isDamaged_ = true;
        return read;
    }
    /// Reads 8 or 16 bits without rounding. libsndfile returns 8-bit samples in the upper half of
    /// 16 bits.
    int ReadIntegers(BYTE* data, int framesCount) {
        std::vector<std::int16_t> samples(framesCount * info_.channels);
        const auto read =
            static_cast<int>(sf_readf_short(file_.get(), samples.data(), framesCount));
        samples.resize(read * info_.channels);
        Spread(samples);
        if (format_.wBitsPerSample == 16) {
            std::copy_n(samples.data(), read * kChannels, reinterpret_cast<std::int16_t*>(data));
        } else {
            std::transform(
                samples.data(), samples.data() + read * kChannels, data,
                [](std::int16_t sample) { return static_cast<BYTE>(128 + sample / 256); });
        }
        return read;
    }
    int ReadFloats(BYTE* data, int framesCount) {
        std::vector<float> samples(framesCount * info_.channels);
        const auto read =
            static_cast<int>(sf_readf_float(file_.get(), samples.data(), framesCount));
        samples.resize(read * info_.channels);
        Spread(samples);
        Write(samples, data, format_.wBitsPerSample);
        return read;
    }
    /// Copies a mono sound to both channels.
    template <class T>
    void Spread(std::vector<T>& samples) const {
        if (info_.channels == kChannels) return;
        std::vector<T> both;
        for (const T sample : samples) both.insert(both.end(), kChannels, sample);
        samples = std::move(both);
    }

    const std::string path_;
    const int bits_;
    CVersion version_;
    SF_INFO info_{};
    CFileHolder file_;  // null while the file is unreadable
    WAVEFORMATEX format_;
    long long position_ = 0;  // in frames
    bool isDamaged_ = false;
};

class CTestSound : public ISound {
public:
    explicit CTestSound(int bits) : format_(MakeFormat(bits != 0 ? bits : 16, kSampleRate)) {}

    const WAVEFORMATEX& GetFormat() const override { return format_; }
    long long GetLength() const override { return 4 * kDrumPeriod; }
    bool IsSeamless() const override { return true; }
    int Read(BYTE* data, int framesCount) override {
        framesCount = std::min(framesCount, static_cast<int>(GetLength()) - position_);
        std::vector<float> samples;
        for (const int end = position_ + framesCount; position_ < end; ++position_) {
            // The drum starts and ends at 0, so that the sound repeats without a click.
            const double time = position_ % kDrumPeriod * (1.0 / kDrumPeriod);
            const double loudness = std::min(200 * time, 1.0) * std::pow(1 - time, 8);
            for (int channel = 0; channel < kChannels; ++channel) {
                const double phase =
                    2 * std::numbers::pi * kTones[channel] * position_ / kSampleRate;
                samples.push_back(
                    static_cast<float>(0.5 * std::sin(phase) + 1.2 * loudness * GetNoise(channel)));
            }
        }
        Write(samples, data, format_.wBitsPerSample);
        return framesCount;
    }
    void Rewind() override {
        position_ = 0;
        random_.seed();
        std::ranges::fill(noise_, 0.0);
    }

private:
    static constexpr int kSampleRate = 44100;
    static constexpr int kDrumPeriod = kSampleRate / 2;
    static constexpr double kTones[kChannels] = {1000, 3000};

    /// Returns the next sample of a noise that gets softer towards high frequencies.
    double GetNoise(int channel) {
        const double white = 2.0 * random_() / std::minstd_rand::max() - 1;
        return noise_[channel] += 0.05 * (white - noise_[channel]);
    }

    const WAVEFORMATEX format_;
    int position_ = 0;
    std::minstd_rand random_;
    double noise_[kChannels] = {};
};

int GetSubtype(int bits) {
    return bits == 8 ? SF_FORMAT_PCM_U8 : bits == 16 ? SF_FORMAT_PCM_16 : SF_FORMAT_FLOAT;
}

/// How many frames are cut off at the end of the file when the disk is full.
constexpr int kFramesCutOff = 1 << 16;

/// The maximum size of the samples in a WAV file, in bytes. The header stores the size of
/// everything after its first 8 bytes in 32 bits. Files with floats have a longer header.
long long GetWavRoom(int bits) { return 0xFFFFFFFF + 8LL - (bits == 32 ? 88 : 44); }

}  // namespace

std::unique_ptr<ISound> OpenSoundFile(const std::string& path, int bits) {
    auto sound = std::make_unique<CSoundFile>(path, bits);
    if (std::filesystem::is_regular_file(path)) return sound;
    return MakePipeSound(std::move(sound));
}

std::unique_ptr<ISound> MakeTestSound(int bits) { return std::make_unique<CTestSound>(bits); }

struct CSoundWriter::CFile {
    CFileHolder holder;
};

CSoundWriter::CSoundWriter(const std::string& path, const WAVEFORMATEX& format,
                           long long framesCount)
    : file_(std::make_unique<CFile>()), room_(GetWavRoom(format.wBitsPerSample)) {
    const bool isLong = framesCount > room_ / format.nBlockAlign;
    if (isLong) room_ = std::numeric_limits<long long>::max();
    SF_INFO info{};
    info.samplerate = static_cast<int>(format.nSamplesPerSec);
    info.channels = format.nChannels;
    info.format = (isLong ? SF_FORMAT_RF64 : SF_FORMAT_WAV) | GetSubtype(format.wBitsPerSample);
    // libsndfile takes "-" as the standard output.
    file_->holder.reset(sf_open(path == "-" ? "./-" : path.c_str(), SFM_WRITE, &info));
    if (!file_->holder) throw CInputError("Cannot write the sound '" + path + "'");
    // RF64 files are unreadable without their length. Keep it up to date, in case the program is
    // killed.
    if (isLong) sf_command(file_->holder.get(), SFC_SET_UPDATE_HEADER_AUTO, nullptr, SF_TRUE);
}

CSoundWriter::~CSoundWriter() = default;

void CSoundWriter::Write(const BYTE* data, int size) {
    room_ -= size;
    if (room_ < 0) throw CInputError("The sound is too long for a WAV file");
    if (sf_write_raw(file_->holder.get(), data, size) != size) {
        // Leave room for the state, which may be saved on the same disk.
        SNDFILE* const file = file_->holder.get();
        sf_count_t length = std::max<sf_count_t>(sf_seek(file, 0, SEEK_CUR) - kFramesCutOff, 0);
        sf_command(file, SFC_FILE_TRUNCATE, &length, sizeof length);
        throw CInputError("The disk is full");
    }
}
