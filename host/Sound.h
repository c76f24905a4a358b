#pragma once

#include "platform/media/MediaTypes.h"

#include <memory>
#include <string>

/// Stereo sound to play.
class ISound {
public:
    virtual ~ISound() = default;

    virtual const WAVEFORMATEX& GetFormat() const = 0;
    virtual long long GetLength() const = 0;
    /// False when that is only a claim: a pipe may hold far less.
    virtual bool IsLengthKnown() const { return true; }
    /// Fills up to that many frames; returns less only at the end.
    virtual int Read(BYTE* data, int framesCount) = 0;
    /// Begins anew.
    virtual void Rewind() = 0;
    /// Whether it ended before its end, since the rest cannot be read.
    virtual bool IsDamaged() const { return false; }
};

/// What libsndfile reads, a mono file on both channels. Without bits, files of 8 and 16 bits keep
/// theirs, to the bit, and all others become 32-bit floats. Throws `CInputError`.
std::unique_ptr<ISound> OpenSoundFile(const std::string& path, int bits);

/// Two seconds of 1 kHz on the left and 3 kHz on the right.
std::unique_ptr<ISound> MakeTestSound(int bits);

/// Writes bytes of the format as they are into a WAV file.
class CSoundWriter {
public:
    /// The file becomes RF64 if so many frames are more than a WAV header can tell; 0 when nobody
    /// knows how many will come. Throws `CInputError`.
    CSoundWriter(const std::string& path, const WAVEFORMATEX& format, long long framesCount);
    ~CSoundWriter();

    CSoundWriter(const CSoundWriter&) = delete;
    CSoundWriter& operator=(const CSoundWriter&) = delete;

    /// Throws `CInputError` when no more fits.
    void Write(const BYTE* data, int size);

private:
    struct CFile;
    const std::unique_ptr<CFile> file_;
    /// In bytes.
    long long room_;
};
