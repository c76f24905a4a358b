#include "host/PipeSound.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace {

/// The longest wait for new frames, so that the player can react to the user in between.
constexpr std::chrono::milliseconds kLongestWait{50};
/// How many frames are read at once.
constexpr int kReadFrames = 256;
/// The pipe is read this far ahead of the player. A sound that gets so far ahead is not live: while
/// the program starts, a live sound waits in the pipe and in the recorder, which hold much less.
constexpr int kMaxAheadFrames = 1 << 18;
/// A live sound is late if more than this waits to be played. Recorders such as `arecord` write
/// only 8 times per second, so the player needs some frames until the next time.
constexpr double kMaxDelaySeconds = 0.15;
/// A pipe can be read only once. A sound up to this length is kept, so that it can repeat.
constexpr int kMaxKeptFrames = 1 << 16;

/// Frames on their way from the reading thread to the player.
struct CBuffer {
    explicit CBuffer(std::unique_ptr<ISound> sound)
        : source(std::move(sound)), frameSize(source->GetFormat().nBlockAlign) {}

    int CountWaiting() const { return static_cast<int>(data.size() - position) / frameSize; }

    const std::unique_ptr<ISound> source;
    const int frameSize;

    std::mutex mutex;  // protects everything below
    std::condition_variable changed;
    std::vector<BYTE> data;
    std::size_t position = 0;  // of the next frame to play
    int blockLength = 0;
    bool hasStart = true;  // whether `data` begins with the start of the sound
    bool isLive = true;    // false as soon as the source is known to be a finished sound
    bool isComplete = false;
    bool isDamaged = false;
    bool isStopped = false;
};

/// Reads until the source ends or the player stops.
void Fill(CBuffer& buffer) {
    std::vector<BYTE> data(kReadFrames * buffer.frameSize);
    int count = 0;
    do {
        count = buffer.source->Read(data.data(), kReadFrames);
        std::unique_lock lock(buffer.mutex);
        buffer.data.insert(buffer.data.end(), data.begin(),
                           data.begin() + count * buffer.frameSize);
        buffer.isComplete = count == 0;
        buffer.isDamaged = buffer.source->IsDamaged();
        if (buffer.isComplete || buffer.CountWaiting() >= kMaxAheadFrames) buffer.isLive = false;
        buffer.changed.notify_all();
        buffer.changed.wait(lock, [&buffer] {
            return buffer.isStopped ||
                   buffer.CountWaiting() < std::max(kMaxAheadFrames, buffer.blockLength);
        });
        if (buffer.isStopped) return;
    } while (count > 0);
}

class CPipeSound : public ISound {
public:
    explicit CPipeSound(std::unique_ptr<ISound> source)
        : format_(source->GetFormat()),
          length_(source->GetLength()),
          buffer_(std::make_shared<CBuffer>(std::move(source))) {}
    ~CPipeSound() override {
        const std::lock_guard lock(buffer_->mutex);
        buffer_->isStopped = true;
        buffer_->changed.notify_all();
    }

    const WAVEFORMATEX& GetFormat() const override { return format_; }
    long long GetLength() const override { return length_; }
    bool IsLengthKnown() const override { return false; }
    bool WaitFor(int framesCount) override {
        // Do not read before the player starts: a live sound would get far ahead while the program
        // loads. Reading can block for ever, and cannot be cancelled. So no code waits for the end
        // of this thread, which shares the buffer instead.
        if (!std::exchange(isReading_, true)) {
            std::thread([buffer = buffer_] { Fill(*buffer); }).detach();
        }
        std::unique_lock lock(buffer_->mutex);
        buffer_->blockLength = framesCount;
        buffer_->changed.notify_all();
        return buffer_->changed.wait_for(lock, kLongestWait, [&] {
            return buffer_->isComplete || buffer_->CountWaiting() >= framesCount;
        });
    }
    int Read(BYTE* data, int framesCount) override {
        const std::lock_guard lock(buffer_->mutex);
        const int count = std::min(framesCount, buffer_->CountWaiting());
        const auto start = buffer_->data.begin();
        std::size_t& position = buffer_->position;
        std::copy_n(start + position, count * buffer_->frameSize, data);
        position += count * buffer_->frameSize;
        if (position > static_cast<std::size_t>(kMaxKeptFrames) * buffer_->frameSize) {
            buffer_->data.erase(start, start + position);
            position = 0;
            buffer_->hasStart = false;
        }
        buffer_->changed.notify_all();
        return count;
    }
    void Rewind() override {
        const std::lock_guard lock(buffer_->mutex);
        if (buffer_->hasStart) buffer_->position = 0;
    }
    bool IsLate() const override {
        const std::lock_guard lock(buffer_->mutex);
        return buffer_->isLive &&
               buffer_->CountWaiting() > kMaxDelaySeconds * format_.nSamplesPerSec;
    }
    bool IsDamaged() const override {
        const std::lock_guard lock(buffer_->mutex);
        return buffer_->isDamaged;
    }

private:
    const WAVEFORMATEX format_;
    const long long length_;
    const std::shared_ptr<CBuffer> buffer_;
    bool isReading_ = false;
};

}  // namespace

std::unique_ptr<ISound> MakePipeSound(std::unique_ptr<ISound> source) {
    return std::make_unique<CPipeSound>(std::move(source));
}
