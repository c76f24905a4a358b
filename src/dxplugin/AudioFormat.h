#pragma once

#include "platform/Results.h"
#include "platform/media/MediaTypes.h"

namespace OrvelExt::DXPlugin {

/// S_OK for sound of that many channels, 1 or 2 (0 stands for either), in unsigned 8-bit, signed
/// 16-bit or 32-bit float samples, else VFW_E_TYPE_NOT_ACCEPTED.
HRESULT CheckAudioType(const AM_MEDIA_TYPE& type, int channelsCount);

}  // namespace OrvelExt::DXPlugin
