#pragma once

#include "platform/Guid.h"

/// In units of 100 ns.
using REFERENCE_TIME = LONGLONG;

inline constexpr GUID MEDIATYPE_Audio = "{73647561-0000-0010-8000-00AA00389B71}"_guid;

constexpr WORD WAVE_FORMAT_PCM = 1;
constexpr WORD WAVE_FORMAT_IEEE_FLOAT = 3;
constexpr WORD WAVE_FORMAT_EXTENSIBLE = 0xFFFE;

#pragma pack(push, 1)
/// The format of sound in memory. 8-bit samples are unsigned, all others are signed integers or
/// floats.
struct WAVEFORMATEX {
    WORD wFormatTag;
    WORD nChannels;
    DWORD nSamplesPerSec;
    DWORD nAvgBytesPerSec;
    /// The size of one frame in bytes: one sample for each channel.
    WORD nBlockAlign;
    WORD wBitsPerSample;
    /// The number of additional format bytes after these 18.
    WORD cbSize;

    friend bool operator==(const WAVEFORMATEX&, const WAVEFORMATEX&) = default;
};
#pragma pack(pop)
static_assert(sizeof(WAVEFORMATEX) == 18);

/// The type of data that two pins exchange.
struct AM_MEDIA_TYPE {
    GUID majortype{};
    GUID subtype{};
    BOOL bTemporalCompression = FALSE;
    ULONG cbFormat = 0;
    /// The format block, in task memory. For audio, it is a `WAVEFORMATEX`.
    BYTE* pbFormat = nullptr;
};

/// Returns null if the format block is missing or too small.
inline const WAVEFORMATEX* GetWaveFormat(const AM_MEDIA_TYPE& type) {
    const bool isThere = type.pbFormat && type.cbFormat >= sizeof(WAVEFORMATEX);
    return isThere ? reinterpret_cast<const WAVEFORMATEX*>(type.pbFormat) : nullptr;
}

/// A media type that owns its format block. If there is not enough memory for a copy of the block,
/// it has none. While it is empty, it can be passed to functions that fill an AM_MEDIA_TYPE.
class CMediaType : public AM_MEDIA_TYPE {
public:
    CMediaType() = default;
    explicit CMediaType(const AM_MEDIA_TYPE& type);
    CMediaType(const CMediaType& other) : CMediaType(static_cast<const AM_MEDIA_TYPE&>(other)) {}
    ~CMediaType();
    CMediaType& operator=(CMediaType other);

    void SetFormat(const WAVEFORMATEX& format);
    /// Passes ownership of the format block to the caller.
    AM_MEDIA_TYPE Detach();

private:
    void CopyFormat(const void* format, ULONG size);
};
