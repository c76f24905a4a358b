/*
 * Reads and writes the fields of short MIDI messages through two helpers, which check the size and
 * mask the bits. The status byte holds the type in its upper four bits and the channel in its
 * lower four: 0x93 is a "note on" for channel 3, counted from 0.
 */
#include "plugin/MIDIEvent.h"

namespace Orvel::Audio::MIDI {

namespace {

int GetByte(const IConstMIDIEvent& event, int index, int mask) {
    return index < event.GetSize() ? event.GetData()[index] & mask : -1;
}

/// Sets only the bits that are in the mask.
void SetByte(IMIDIEvent& event, int index, int mask, int value) {
    if (index >= event.GetSize()) return;
    unsigned char& byte = event.GetData()[index];
    byte = static_cast<unsigned char>((byte & ~mask) | (value & mask));
}

}  // namespace

EEventType GetEventType(const IConstMIDIEvent& event) {
    // A missing status byte gives -1, which matches no case and so becomes `kOtherEvent`.
    switch (GetByte(event, 0, 0xF0)) {
        case 0x80:
            return kNoteOff;
        case 0x90:
            return kNoteOn;
        case 0xB0:
            return kControlChange;
        case 0xC0:
            return kProgramChange;
        default:
            return kOtherEvent;
    }
}

int GetEventChannel(const IConstMIDIEvent& event) { return GetByte(event, 0, 0x0F); }
int GetEventData1(const IConstMIDIEvent& event) { return GetByte(event, 1, 0x7F); }
int GetEventData2(const IConstMIDIEvent& event) { return GetByte(event, 2, 0x7F); }

// Keeps the channel: 0x93 becomes 0xB3.
void SetControlChangeStatus(IMIDIEvent& event) { SetByte(event, 0, 0xF0, 0xB0); }
void SetEventChannel(IMIDIEvent& event, int channel) { SetByte(event, 0, 0x0F, channel); }
// The mask 0xFF also clears the top bit, which marks status bytes. A value of 200 is stored as 72.
void SetEventData1(IMIDIEvent& event, int value) { SetByte(event, 1, 0xFF, value & 0x7F); }
void SetEventData2(IMIDIEvent& event, int value) { SetByte(event, 2, 0xFF, value & 0x7F); }

}  // namespace Orvel::Audio::MIDI
