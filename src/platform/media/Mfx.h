#pragma once

#include "platform/Unknown.h"

// The interfaces that connect a plug-in to a host's transport, MIDI and instrument names. Times are
// in the host's own unit, which only its time converters can convert.

#pragma pack(push, 1)
/// An event on the host's time line.
struct MFX_EVENT {
    LONG time;
    BYTE port;
    BYTE channel;
    /// The type of the event, which determines the meaning of the following bytes.
    LONG type;
    BYTE number;
    BYTE value;
    BYTE rest[6];
};
#pragma pack(pop)
static_assert(sizeof(MFX_EVENT) == 18);

constexpr LONG MFX_CONTROLLER = 2;

/// A short MIDI event with its time.
struct MFX_DATA {
    LONG time;
    BYTE status;
    BYTE number;
    BYTE value;
    BYTE unused;
};
static_assert(sizeof(MFX_DATA) == 8);

struct IMfxEventQueue : IUnknown {
    static constexpr IID kId = "{8ABB2416-9632-4807-B327-075CC7A51BBB}"_guid;

    virtual HRESULT GetCount(LONG* count) = 0;
    virtual HRESULT GetAt(LONG index, MFX_EVENT* event) = 0;
};

struct IMfxDataQueue : IUnknown {
    static constexpr IID kId = "{CF62C7AE-B8D1-4610-A3EC-255B34B1BA74}"_guid;

    virtual HRESULT Add(MFX_DATA data) = 0;
    virtual HRESULT GetCount(LONG* count) = 0;
    virtual HRESULT GetAt(LONG index, MFX_DATA* data) = 0;
};

struct IMfxTimeConverter : IUnknown {
    static constexpr IID kId = "{FF76F7C3-F166-11D1-A8E0-0000A0090DAF}"_guid;

    virtual HRESULT TimeToMilliseconds(LONG time, LONG* milliseconds) = 0;
    virtual HRESULT MillisecondsToTime(LONG milliseconds, LONG* time) = 0;
};

enum MFX_TIME_KIND : LONG { MFX_TIME_SAMPLES = 2, MFX_TIME_HOST = 3 };

struct MFX_TIME {
    MFX_TIME_KIND kind;
    LONGLONG value;
};

struct IMfxTimeConverter2 : IUnknown {
    static constexpr IID kId = "{FF94ABA0-4DF9-4120-947D-5E303E49B81F}"_guid;

    virtual HRESULT ConvertTime(const MFX_TIME* from, MFX_TIME_KIND kind, MFX_TIME* to) = 0;
};

struct IMfxInputPort;

/// Receives the MIDI events that a plug-in sends.
struct IMfxEventSink : IUnknown {
    static constexpr IID kId = "{FA1B1A27-8B1E-4C4C-9EAE-F8C60E05381D}"_guid;

    virtual HRESULT OnEvent(IMfxInputPort* sender, const MFX_EVENT* event) = 0;
};

struct IMfxInputPort : IUnknown {
    static constexpr IID kId = "{49C2EE08-7DCA-4DF3-9A41-35CFDB44F12E}"_guid;

    virtual HRESULT SetEventSink(IMfxEventSink* sink) = 0;
    virtual HRESULT GetEventSink(IMfxEventSink** sink) = 0;
};

/// A list of names for numbers from 0 up to a limit. Some numbers may have no name. Sizes include
/// the terminating zero.
struct IMfxNameList : IUnknown {
    static constexpr IID kId = "{857F3281-02A9-11D2-A8E0-0000A0090B97}"_guid;

    virtual HRESULT GetTitle(char* title, LONG size) = 0;
    virtual HRESULT GetLimit(DWORD* limit) = 0;
    virtual HRESULT GetAt(LONG index, char* name, LONG size) = 0;
};

struct IMfxNameList2 : IMfxNameList {
    static constexpr IID kId = "{BADA6CF9-77A5-4F48-B6FA-66154E4B163B}"_guid;

    virtual HRESULT GetCount(LONG* count) = 0;
    /// Positions are opaque to the caller.
    virtual HRESULT GetStartPosition(void** position) = 0;
    /// Moves to the next position. Returns S_FALSE at the end.
    virtual HRESULT GetNext(void** position, LONG* index, char* name, LONG size) = 0;
    virtual HRESULT Lookup(LONG index, char* name, LONG size) = 0;
};

struct IMfxInstrument : IUnknown {
    static constexpr IID kId = "{2AC171DF-81E3-496C-BA7A-92EF10B417D9}"_guid;

    virtual HRESULT GetName(char* name, LONG size) = 0;
    /// Returns the numbers of the banks in task memory.
    virtual HRESULT GetBanks(LONG** banks, LONG* count) = 0;
    virtual HRESULT QueryPatchFlag(LONG bank, LONG patch) = 0;
    virtual HRESULT ValidatePatch(LONG bank, LONG patch) = 0;
    virtual HRESULT GetPatchNames(LONG bank, IMfxNameList** names) = 0;
    virtual HRESULT GetNoteNames(LONG bank, LONG patch, IMfxNameList** names) = 0;
    virtual HRESULT GetControllerNames(IMfxNameList** names) = 0;
    virtual HRESULT GetRPNNames(IMfxNameList** names) = 0;
    virtual HRESULT GetNRPNNames(IMfxNameList** names) = 0;
};

struct IMfxSoftSynth : IUnknown {
    static constexpr IID kId = "{5BBDF239-3046-4DAA-8ADD-3B9373545B74}"_guid;

    /// `context` belongs to the host. It can be queried for an event sink and for time converters.
    virtual HRESULT Connect(IUnknown* context) = 0;
    virtual HRESULT Disconnect() = 0;
    /// Playback starts at this time.
    virtual HRESULT SetStartTime(LONG time) = 0;
    /// Playback has reached the end of a loop, and continues at its start.
    virtual HRESULT ApplyLoop(LONG start, LONG end) = 0;
    virtual HRESULT NotifyStop() = 0;
    /// Passes the events between two times, for one port. The meaning of the flags depends on the
    /// host.
    virtual HRESULT QueueEvents(LONG from, LONG to, LONG port, DWORD flags,
                                IMfxEventQueue* events) = 0;
    virtual HRESULT ReceiveMIDI(LONG time, IMfxDataQueue* queue) = 0;

    // The same functions as in `IMfxInstrument`.
    virtual HRESULT GetBanks(LONG** banks, LONG* count) = 0;
    virtual HRESULT QueryPatchFlag(LONG bank, LONG patch) = 0;
    virtual HRESULT ValidatePatch(LONG bank, LONG patch) = 0;
    virtual HRESULT GetPatchNames(LONG bank, IMfxNameList** names) = 0;
    virtual HRESULT GetNoteNames(LONG bank, LONG patch, IMfxNameList** names) = 0;
    virtual HRESULT GetControllerNames(IMfxNameList** names) = 0;
    virtual HRESULT GetRPNNames(IMfxNameList** names) = 0;
    virtual HRESULT GetNRPNNames(IMfxNameList** names) = 0;
};
