#pragma once

#include "platform/Types.h"

namespace OrvelExt::DXPlugin {

// Samples in the host's buffers are unsigned bytes around 128, signed 16-bit numbers or 32-bit
// floats, told apart by their bits. As floats all of them fill -1 to 1.

void ReadSamples(const BYTE* source, int bits, float* target, int count);
/// Limits what lies outside -1 to 1, and truncates toward zero.
void WriteSamples(const float* source, BYTE* target, int bits, int count);
/// From one kind to another; the same kind is copied bit by bit.
void ConvertSamples(const BYTE* source, int sourceBits, BYTE* target, int targetBits, int count);

/// Whether nobody could hear anything.
bool IsSilent(const float* samples, int count);

}  // namespace OrvelExt::DXPlugin
