#pragma once

#include "core/Buffer.h"

#include <cstdint>

namespace Orvel::Audio::MIDI {

/// The bytes of one short MIDI message, the status first, and when it happens.
class IConstMIDIEvent : public virtual Core::IConstBuffer {
public:
    virtual uint32_t GetTime() const = 0;
};

class IMIDIEvent : public virtual IConstMIDIEvent, public virtual Core::IBuffer {
public:
    virtual void SetTime(uint32_t time) = 0;
};

}  // namespace Orvel::Audio::MIDI
