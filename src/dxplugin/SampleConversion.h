#pragma once

#include "platform/Types.h"

namespace OrvelExt::DXPlugin {

// `bits` selects the format of samples in the host's buffers: 8 (unsigned, around 128), 16 (signed)
// or 32 (float). Integers are scaled so that the highest one becomes 1.0.

void ReadSamples(const BYTE* source, int bits, float* target, int count);
/// For integers, clamps the samples to [-1, 1] and truncates toward zero.
void WriteSamples(const float* source, BYTE* target, int bits, int count);
/// Converts from one format to another. If both are the same, copies the bytes.
void ConvertSamples(const BYTE* source, int sourceBits, BYTE* target, int targetBits, int count);

/// Returns whether all samples are too small to be heard.
bool IsSilent(const float* samples, int count);

}  // namespace OrvelExt::DXPlugin
