#pragma once

#include "platform/Results.h"
#include "platform/media/MediaTypes.h"

namespace OrvelExt::DXPlugin {

/// Returns S_OK for audio with unsigned 8-bit, signed 16-bit or 32-bit float samples, a rate of at
/// least 1 kHz and the given number of channels (1, 2, or 0 for either), else
/// VFW_E_TYPE_NOT_ACCEPTED.
HRESULT CheckAudioType(const AM_MEDIA_TYPE& type, int channelsCount);

}  // namespace OrvelExt::DXPlugin
