#pragma once

#include "core/Buffer.h"

#include <cstdint>

namespace Orvel::Audio::MIDI {

/// The bytes of one short MIDI message, beginning with the status byte, and its time.
class IConstMIDIEvent : public virtual Core::IConstBuffer {
public:
    virtual uint32_t GetTime() const = 0;
};

class IMIDIEvent : public virtual IConstMIDIEvent, public virtual Core::IBuffer {
public:
    virtual void SetTime(uint32_t time) = 0;
};

class CMIDIEvent : public Core::CBuffer, public virtual IMIDIEvent {
public:
    uint32_t GetTime() const override { return time_; }
    void SetTime(uint32_t time) override { time_ = time; }

private:
    uint32_t time_ = 0;
};

enum EEventType { kNoteOff, kNoteOn, kControlChange, kProgramChange, kOtherEvent };

// An event may have too few bytes. The getters return -1 for a missing byte, and the setters ignore
// it.

EEventType GetEventType(const IConstMIDIEvent& event);
/// Returns 0 to 15.
int GetEventChannel(const IConstMIDIEvent& event);
int GetEventData1(const IConstMIDIEvent& event);
int GetEventData2(const IConstMIDIEvent& event);
void SetControlChangeStatus(IMIDIEvent& event);
void SetEventChannel(IMIDIEvent& event, int channel);
void SetEventData1(IMIDIEvent& event, int value);
void SetEventData2(IMIDIEvent& event, int value);

}  // namespace Orvel::Audio::MIDI
