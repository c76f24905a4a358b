/*
 * Decides which audio formats a connection may use, by testing the sample type, rate, channels and
 * frame size of a media type together.
 */
#include "dxplugin/AudioFormat.h"

#include <utility>

namespace OrvelExt::DXPlugin {

namespace {

// The format tag decides which sizes are possible: 32 bits are accepted only with the float tag,
// and the extensible tag is treated like PCM.
bool HasKnownSamples(const WAVEFORMATEX& format) {
    switch (format.wFormatTag) {
        case WAVE_FORMAT_PCM:
        case WAVE_FORMAT_EXTENSIBLE:
            return format.wBitsPerSample == 8 || format.wBitsPerSample == 16;
        case WAVE_FORMAT_IEEE_FLOAT:
            return format.wBitsPerSample == 32;
        default:
            return false;
    }
}

/// The analyser supports no rate below `kLowestRate`. The rate must also fit an `int`, for
/// computing times.
bool HasKnownRate(const WAVEFORMATEX& format) {
    constexpr DWORD kLowestRate = 1000;
    // Rates above 2147483647 do not fit an `int`.
    return format.nSamplesPerSec >= kLowestRate && std::in_range<int>(DWORD{format.nSamplesPerSec});
}

}  // namespace

HRESULT CheckAudioType(const AM_MEDIA_TYPE& type, int channelsCount) {
    const WAVEFORMATEX* const format = GetWaveFormat(type);
    // `format` is tested for null before the checks that read it. The last check wants frames
    // without padding: 16-bit stereo needs 2 * 16 / 8 = 4 bytes.
    const bool isAccepted = type.majortype == MEDIATYPE_Audio && !type.bTemporalCompression &&
                            format && HasKnownSamples(*format) && HasKnownRate(*format) &&
                            (format->nChannels == 1 || format->nChannels == 2) &&
                            (channelsCount == 0 || format->nChannels == channelsCount) &&
                            format->nBlockAlign == format->nChannels * format->wBitsPerSample / 8;
    return isAccepted ? S_OK : VFW_E_TYPE_NOT_ACCEPTED;
}

}  // namespace OrvelExt::DXPlugin
