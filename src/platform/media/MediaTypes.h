#pragma once

#include "platform/Guid.h"

/// In units of 100 ns.
using REFERENCE_TIME = LONGLONG;

inline constexpr GUID MEDIATYPE_Audio = "{73647561-0000-0010-8000-00AA00389B71}"_guid;

constexpr WORD WAVE_FORMAT_PCM = 1;
constexpr WORD WAVE_FORMAT_IEEE_FLOAT = 3;
constexpr WORD WAVE_FORMAT_EXTENSIBLE = 0xFFFE;

#pragma pack(push, 1)
/// How sound lies in memory. 8-bit samples are unsigned, wider ones signed or float.
struct WAVEFORMATEX {
    WORD wFormatTag;
    WORD nChannels;
    DWORD nSamplesPerSec;
    DWORD nAvgBytesPerSec;
    /// The bytes of one frame: a sample for each channel.
    WORD nBlockAlign;
    WORD wBitsPerSample;
    /// How many bytes of format follow these 18.
    WORD cbSize;

    friend bool operator==(const WAVEFORMATEX&, const WAVEFORMATEX&) = default;
};
#pragma pack(pop)
static_assert(sizeof(WAVEFORMATEX) == 18);

/// What flows between two pins.
struct AM_MEDIA_TYPE {
    GUID majortype{};
    GUID subtype{};
    BOOL bTemporalCompression = FALSE;
    ULONG cbFormat = 0;
    /// In task memory, for audio a `WAVEFORMATEX`.
    BYTE* pbFormat = nullptr;
};

/// Null unless the format block is large enough for one.
inline const WAVEFORMATEX* GetWaveFormat(const AM_MEDIA_TYPE& type) {
    const bool isThere = type.pbFormat && type.cbFormat >= sizeof(WAVEFORMATEX);
    return isThere ? reinterpret_cast<const WAVEFORMATEX*>(type.pbFormat) : nullptr;
}

/// Owns its format block; without the memory for it there is none. It may be given, still empty, to
/// functions that fill an AM_MEDIA_TYPE.
class CMediaType : public AM_MEDIA_TYPE {
public:
    CMediaType() = default;
    explicit CMediaType(const AM_MEDIA_TYPE& type);
    CMediaType(const CMediaType& other) : CMediaType(static_cast<const AM_MEDIA_TYPE&>(other)) {}
    ~CMediaType();
    CMediaType& operator=(CMediaType other);

    void SetFormat(const WAVEFORMATEX& format);
    /// Gives the format block away.
    AM_MEDIA_TYPE Detach();

private:
    void CopyFormat(const void* format, ULONG size);
};
