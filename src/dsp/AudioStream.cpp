/*
 * Clears, copies and crossfades streams of samples that may be interleaved, and manages the memory
 * behind CAudioStream. The list functions pair streams by index and stop at the shortest list.
 * Sources are read through a small reader that turns a missing buffer into silence, so the loops
 * need no special case.
 */
#include "dsp/AudioStream.h"

#include <algorithm>
#include <cstddef>

namespace Orvel::Audio::DSP {

namespace {

constexpr float kSilence = 0.0f;

/// Reads the samples of a stream. A stream without a buffer reads as silence.
class CSamples {
public:
    // A missing buffer gets the stride 0, so each index reads the single element kSilence.
    explicit CSamples(const IAudioStream& stream)
        : first_(stream.GetConstBuffer()), stride_(first_ ? stream.GetStride() : 0) {
        if (!first_) first_ = &kSilence;
    }

    float operator[](std::ptrdiff_t index) const { return first_[index * stride_]; }

private:
    const float* first_;
    std::ptrdiff_t stride_;
};

}  // namespace

// The copy never owns the memory, so the owner must outlive it. The copy constructor also comes
// through here, with the members at their defaults.
CAudioStream& CAudioStream::operator=(const CAudioStream& other) {
    if (data != other.data) {  // otherwise, keep the ownership
        if (owned) delete[] data;
        owned = false;
        data = other.data;
    }
    offset = other.offset;
    length = other.length;
    stride = other.stride;
    position = other.position;
    return *this;
}

CAudioStream::~CAudioStream() {
    if (owned) delete[] data;
}

void ClearStream(IAudioStream& stream) {
    float* const samples = stream.GetBuffer();
    const std::ptrdiff_t stride = stream.GetStride();
    const int count = stream.GetSamplesCount();
    // For interleaved stereo with a length of 512 and a stride of 2, this clears 256 samples and
    // leaves the other channel's elements alone.
    for (int i = 0; i < count; ++i) samples[i * stride] = 0.0f;
}

void ClearStreams(Containers::IVector<IAudioStream>& streams) {
    for (int i = 0; i < streams.GetCount(); ++i) ClearStream(streams.GetAt(i));
}

void CopyStream(const IAudioStream& source, IAudioStream& destination, int samplesCount) {
    float* const to = destination.GetBuffer();
    const std::ptrdiff_t stride = destination.GetStride();
    // The same buffer with another stride is still copied, since its samples lie elsewhere.
    const bool inPlace = to == source.GetConstBuffer() && stride == source.GetStride();
    if (!to || inPlace) return;
    const CSamples from(source);
    for (int i = 0; i < samplesCount; ++i) to[i * stride] = from[i];
}

void CopyStreams(const Containers::IConstVector<IAudioStream>& source,
                 Containers::IVector<IAudioStream>& destination, int samplesCount) {
    const int count = std::min(source.GetCount(), destination.GetCount());
    for (int i = 0; i < count; ++i) CopyStream(source.GetAt(i), destination.GetAt(i), samplesCount);
}

bool CrossfadeStreams(const Containers::IConstVector<IAudioStream>& from,
                      const Containers::IConstVector<IAudioStream>& to,
                      Containers::IVector<IAudioStream>& mix, int samplesCount, float& gain,
                      float step) {
    const int count = std::min({from.GetCount(), to.GetCount(), mix.GetCount()});
    float end = gain;
    for (int stream = 0; stream < count; ++stream) {
        const CSamples a(from.GetAt(stream));
        const CSamples b(to.GetAt(stream));
        float* const out = mix.GetAt(stream).GetBuffer();
        const std::ptrdiff_t stride = mix.GetAt(stream).GetStride();
        // Each stream starts from the caller's gain, so all channels fade alike. That is why
        // `gain` is only written after the loop.
        end = gain;
        for (int i = 0; i < samplesCount; ++i) {
            out[i * stride] = (b[i] - a[i]) * end + a[i];
            // From gain 0 with step 0.25, four samples use 0, 0.25, 0.5 and 0.75, and the gain
            // ends at 1.
            end = std::clamp(end + step, 0.0f, 1.0f);
        }
    }
    gain = end;
    // The exact comparison works because the clamp returns precisely 0 or 1 once the gain reaches
    // or passes a limit.
    return gain != 0.0f && gain != 1.0f;
}

}  // namespace Orvel::Audio::DSP
