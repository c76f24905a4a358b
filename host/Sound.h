#pragma once

#include "platform/media/MediaTypes.h"

#include <memory>
#include <string>

/// A stereo sound to play.
class ISound {
public:
    virtual ~ISound() = default;

    virtual const WAVEFORMATEX& GetFormat() const = 0;
    /// Returns the number of frames.
    virtual long long GetLength() const = 0;
    /// Returns false if `GetLength` may be wrong: a program that writes to a pipe often does not
    /// know the length when it writes the header.
    virtual bool IsLengthKnown() const { return true; }
    /// Follows the file, which another program may write again while it plays. Returns false if its
    /// new content must play from the start: call `Rewind`.
    virtual bool Update() { return true; }
    /// Waits until that many frames can be read at once, or the sound ends. Returns false if this
    /// takes longer than a moment, because another program has not sent them yet.
    virtual bool WaitFor(int /*framesCount*/) { return true; }
    /// Returns true if the sound is live, and should play faster to show what is heard now.
    virtual bool IsLate() const { return false; }
    /// Returns true if the sound repeats without a click.
    virtual bool IsSeamless() const { return false; }
    /// Returns the number of frames that were read. After `WaitFor`, it is less than requested only
    /// at the end.
    virtual int Read(BYTE* data, int framesCount) = 0;
    /// Continues at the start. If the file has new content, this can also change the format. A long
    /// sound from a pipe cannot be read again, and stays at its end.
    virtual void Rewind() = 0;
    /// Returns true if a part of the sound could not be read.
    virtual bool IsDamaged() const { return false; }
};

/// Opens any file that libsndfile can read. Mono files play on both channels. If `bits` is 0,
/// samples of 8 and 16 bits are passed on without any change, and all others as 32-bit floats.
/// Throws `CInputError` if the file cannot be read or has more than two channels.
std::unique_ptr<ISound> OpenSoundFile(const std::string& path, int bits);

/// Two seconds with a tone of 1 kHz on the left and 3 kHz on the right, and a soft drum twice a
/// second. The sound is always the same, and repeats without a click.
std::unique_ptr<ISound> MakeTestSound(int bits);

/// Writes a WAV file, without converting the samples.
class CSoundWriter {
public:
    /// `framesCount` is the expected length, or 0 if that is unknown. A sound that is too long for
    /// a WAV file becomes an RF64 file. Throws `CInputError` if the file cannot be created.
    CSoundWriter(const std::string& path, const WAVEFORMATEX& format, long long framesCount);
    ~CSoundWriter();

    CSoundWriter(const CSoundWriter&) = delete;
    CSoundWriter& operator=(const CSoundWriter&) = delete;

    /// Throws `CInputError` if the disk or the file is full.
    void Write(const BYTE* data, int size);

private:
    struct CFile;
    const std::unique_ptr<CFile> file_;
    /// How many more bytes fit into the file.
    long long room_;
};
