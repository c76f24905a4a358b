/*
 * Converts samples between 8-bit, 16-bit and float buffers, and tests floats for silence. Two
 * different integer or float formats are bridged through a small float buffer, one part at a time,
 * so no memory is allocated. No state is kept between calls.
 */
#include "dxplugin/SampleConversion.h"

#include "core/Numbers.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace OrvelExt::DXPlugin {

namespace {

/// Converts between integers and floats. The integer `kZero` means 0.0, and `kZero + kScale` 1.0.
template <class T, int kZero, int kScale>
struct TIntegerSamples {
    // Nothing is clamped here, so the lowest integers fall slightly below -1.0: byte 255 gives 127
    // / 127 = 1.0, but byte 0 gives -128 / 127, about -1.008.
    static void Read(const BYTE* source, float* target, int count) {
        for (int i = 0; i < count; ++i) {
            T sample;
            std::memcpy(&sample, source + i * sizeof(T), sizeof(T));
            target[i] = static_cast<float>(sample - kZero) * (1.0f / kScale);
        }
    }
    static void Write(const float* source, BYTE* target, int count) {
        for (int i = 0; i < count; ++i) {
            const float limited = std::clamp(source[i], -1.0f, 1.0f);
            // The zero point is added after truncation, which keeps both signs symmetric: for
            // bytes, 0.5 becomes 63 + 128 = 191 and -0.5 becomes -63 + 128 = 65.
            const T sample = static_cast<T>(Orvel::Core::LimitToInt(limited * kScale) + kZero);
            std::memcpy(target + i * sizeof(T), &sample, sizeof(T));
        }
    }
};

using CBytes = TIntegerSamples<BYTE, 128, 127>;
using CShorts = TIntegerSamples<std::int16_t, 0, 32767>;

}  // namespace

void ReadSamples(const BYTE* source, int bits, float* target, int count) {
    switch (bits) {
        case 8:
            return CBytes::Read(source, target, count);
        case 16:
            return CShorts::Read(source, target, count);
        default:
            std::memcpy(target, source, count * sizeof(float));
    }
}

void WriteSamples(const float* source, BYTE* target, int bits, int count) {
    switch (bits) {
        case 8:
            return CBytes::Write(source, target, count);
        case 16:
            return CShorts::Write(source, target, count);
        default:
            std::memcpy(target, source, count * sizeof(float));
    }
}

void ConvertSamples(const BYTE* source, int sourceBits, BYTE* target, int targetBits, int count) {
    if (sourceBits == targetBits) {
        // The buffers may overlap or be the same here.
        std::memmove(target, source, static_cast<std::size_t>(count) * (sourceBits / 8));
        return;
    }
    constexpr int kLength = 256;
    float part[kLength];
    // 600 samples are converted as 256, 256 and 88. If the target format is wider, the target must
    // not overlap source samples that are still unread.
    for (int done = 0; done < count; done += kLength) {
        const int length = std::min(kLength, count - done);
        ReadSamples(source + done * (sourceBits / 8), sourceBits, part, length);
        WriteSamples(part, target + done * (targetBits / 8), targetBits, length);
    }
}

bool IsSilent(const float* samples, int count) {
    // An empty range counts as silent, and a NaN does not, since its comparison is false.
    return std::all_of(samples, samples + count,
                       [](float sample) { return std::abs(sample) <= 1e-10f; });
}

}  // namespace OrvelExt::DXPlugin
