#pragma once

#include "core/DynamicVector.h"
#include "core/Ownership.h"
#include "core/Vector.h"

#include <cstdint>
#include <memory>

namespace Orvel::Audio::DSP {

/// One channel of 32-bit float samples, which may be interleaved with other channels: sample i is
/// element i * stride of the buffer. With a stride of 0, all samples are the same element.
class IAudioStream {
public:
    virtual ~IAudioStream() = default;

    /// Returns null if the stream is read-only.
    virtual float* GetBuffer() = 0;
    virtual const float* GetConstBuffer() const = 0;
    virtual int GetSamplesCount() const = 0;
    virtual int GetStride() const = 0;
};

/// A stream in existing memory, such as one channel of the host's buffer. A copy uses the same
/// memory without owning it.
struct CAudioStream : public virtual IAudioStream {
    CAudioStream() = default;
    CAudioStream(const CAudioStream& other) { *this = other; }
    CAudioStream& operator=(const CAudioStream& other);
    ~CAudioStream() override;

    float* GetBuffer() override { return data ? data + offset : nullptr; }
    const float* GetConstBuffer() const override { return data ? data + offset : nullptr; }
    int GetSamplesCount() const override { return stride == 0 ? length : length / stride; }
    int GetStride() const override { return stride; }

    float* data = nullptr;
    int offset = 0;  // in floats, like `length`
    int length = 0;
    int stride = 1;
    std::int64_t position = 0;  // of this block in the host's stream, in frames
    bool owned = false;         // the destructor frees `data` with `delete[]`
};

/// Wraps an array of `CAudioStream` in the list type that filters use.
class CAudioStreams : public virtual Containers::IVector<IAudioStream> {
public:
    CAudioStreams(int count, CAudioStream* streams, Core::EOwnership ownership = Core::kBorrowed)
        : count_(streams ? count : 0),
          streams_(streams),
          owned_(ownership == Core::kOwned ? streams : nullptr) {}

    int GetCount() const override { return count_; }
    const IAudioStream& GetAt(int index) const override { return streams_[index]; }
    IAudioStream& GetAt(int index) override { return streams_[index]; }

private:
    const int count_;
    CAudioStream* const streams_;
    const std::unique_ptr<CAudioStream[]> owned_;
};

/// A list of one stream, or an empty list if the stream is null.
template <class TStream, class TStreams>
class TAudioStreamToStreams : public virtual TStreams {
public:
    explicit TAudioStreamToStreams(TStream* stream, Core::EOwnership ownership = Core::kBorrowed)
        : stream_(stream), owned_(ownership == Core::kOwned ? stream : nullptr) {}

    int GetCount() const override { return stream_ ? 1 : 0; }
    const IAudioStream& GetAt(int) const override { return *stream_; }
    TStream& GetAt(int) { return *stream_; }

private:
    TStream* const stream_;
    const std::unique_ptr<TStream> owned_;
};

using CAudioStreamToStreams =
    TAudioStreamToStreams<IAudioStream, Containers::IVector<IAudioStream>>;
using CConstAudioStreamToStreams =
    TAudioStreamToStreams<const IAudioStream, Containers::IConstVector<IAudioStream>>;

/// A stream with its own buffer. Call `SetSamplesCount` before each use.
class CDynamicAudioStream : public virtual IAudioStream {
public:
    /// Keeps the allocated memory if the count gets smaller.
    void SetSamplesCount(int count) { samples_.SetSize(count, false); }

    float* GetBuffer() override { return samples_.GetBuffer(); }
    const float* GetConstBuffer() const override { return samples_.GetBuffer(); }
    int GetSamplesCount() const override { return samples_.GetSize(); }
    int GetStride() const override { return 1; }

private:
    Core::TDynamicVector<float, Core::CStepGrowthStrategy, Core::TMemoryCopier> samples_;
};

/// Silence of any length, without a buffer.
class CEmptyStream : public virtual IAudioStream {
public:
    explicit CEmptyStream(int samplesCount) : samplesCount_(samplesCount) {}

    float* GetBuffer() override { return nullptr; }
    const float* GetConstBuffer() const override { return &silence_; }
    int GetSamplesCount() const override { return samplesCount_; }
    int GetStride() const override { return 0; }

private:
    const float silence_ = 0.0f;
    const int samplesCount_;
};

class CEmptyStreams : public virtual Containers::IVector<IAudioStream> {
public:
    CEmptyStreams(int count, int samplesCount) : count_(count), stream_(samplesCount) {}

    int GetCount() const override { return count_; }
    const IAudioStream& GetAt(int) const override { return stream_; }
    IAudioStream& GetAt(int) override { return stream_; }

private:
    const int count_;
    CEmptyStream stream_;
};

// For all these functions: a stream with a buffer needs at least `samplesCount` samples, and a
// stream that is written needs a buffer, unless the comment says otherwise.

void ClearStream(IAudioStream& stream);
void ClearStreams(Containers::IVector<IAudioStream>& streams);

/// Copies silence if the source has no buffer. Does nothing if the destination has none.
void CopyStream(const IAudioStream& source, IAudioStream& destination, int samplesCount);
/// Copies only as many streams as the shorter list has.
void CopyStreams(const Containers::IConstVector<IAudioStream>& source,
                 Containers::IVector<IAudioStream>& destination, int samplesCount);

/// Writes from + (to - from) * gain to `mix`, and changes `gain` by `step` after each sample until
/// it reaches 0 or 1. Returns whether the fade is still running.
bool CrossfadeStreams(const Containers::IConstVector<IAudioStream>& from,
                      const Containers::IConstVector<IAudioStream>& to,
                      Containers::IVector<IAudioStream>& mix, int samplesCount, float& gain,
                      float step);

}  // namespace Orvel::Audio::DSP
