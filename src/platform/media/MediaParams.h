#pragma once

#include "platform/Unknown.h"
#include "platform/media/MediaTypes.h"

// Parameters that a host shows, sets, and automates with curves over time.

enum MP_TYPE : DWORD { MPT_INT = 0, MPT_FLOAT = 1, MPT_BOOL = 2 };

/// The shapes of automation curves. `mopCaps` combines those that a parameter supports.
enum MP_CURVE_TYPE : DWORD {
    MP_CURVE_JUMP = 1,
    MP_CURVE_LINEAR = 2,
    MP_CURVE_SQUARE = 4,
    MP_CURVE_INVSQUARE = 8,
    MP_CURVE_SINE = 16,
};

struct MP_PARAMINFO {
    MP_TYPE mpType;
    DWORD mopCaps;
    float mpdMinValue;
    float mpdMaxValue;
    float mpdNeutralValue;
    WCHAR szUnitText[32];
    WCHAR szLabel[32];
};

/// One piece of a curve, from a start time to an end time.
struct MP_ENVELOPE_SEGMENT {
    REFERENCE_TIME rtStart;
    REFERENCE_TIME rtEnd;
    float valStart;
    float valEnd;
    MP_CURVE_TYPE iCurve;
    DWORD flags;

    friend bool operator==(const MP_ENVELOPE_SEGMENT&, const MP_ENVELOPE_SEGMENT&) = default;
};
static_assert(sizeof(MP_ENVELOPE_SEGMENT) == 32);

/// Used instead of an index, this means all parameters.
constexpr DWORD DWORD_ALLPARAMS = 0xFFFFFFFF;

/// The time format with the unit of `REFERENCE_TIME`.
inline constexpr GUID GUID_TIME_REFERENCE = "{93AD712B-DAA0-4FFE-BC81-B0CE500FCDD9}"_guid;

struct IMediaParams : IUnknown {
    static constexpr IID kId = "{37D60165-3692-4D9D-AEB2-D23AFE178E99}"_guid;

    virtual HRESULT GetParam(DWORD index, float* value) = 0;
    virtual HRESULT SetParam(DWORD index, float value) = 0;
    virtual HRESULT AddEnvelope(DWORD index, DWORD count, MP_ENVELOPE_SEGMENT* segments) = 0;
    virtual HRESULT FlushEnvelope(DWORD index, REFERENCE_TIME start, REFERENCE_TIME end) = 0;
    virtual HRESULT SetTimeFormat(GUID format, DWORD timeData) = 0;
};

struct IMediaParamInfo : IUnknown {
    static constexpr IID kId = "{062EB017-47EE-4112-A745-5CF6413E62A2}"_guid;

    virtual HRESULT GetParamCount(DWORD* count) = 0;
    virtual HRESULT GetParamInfo(DWORD index, MP_PARAMINFO* info) = 0;
    /// Returns the label, the unit and the names of the values, one text after the other, each
    /// ending with a zero. The caller must free this task memory.
    virtual HRESULT GetParamText(DWORD index, WCHAR** text) = 0;
    virtual HRESULT GetNumTimeFormats(DWORD* count) = 0;
    virtual HRESULT GetSupportedTimeFormat(DWORD index, GUID* format) = 0;
    virtual HRESULT GetCurrentTimeFormat(GUID* format, DWORD* timeData) = 0;
};

/// The host implements this to be notified of changes by the user in the plug-in's own window.
struct IMediaParamsUICallback : IUnknown {
    static constexpr IID kId = "{721799DD-4258-4E11-81CA-7BDF92F94574}"_guid;

    virtual HRESULT ParamsBeginCapture(DWORD* indices, DWORD count) = 0;
    virtual HRESULT ParamsChanged(DWORD* indices, DWORD count, float* values) = 0;
    virtual HRESULT ParamsEndCapture(DWORD* indices, DWORD count) = 0;
};

struct IMediaParamsSetUICallback : IUnknown {
    static constexpr IID kId = "{56D2BC46-A901-420C-B982-8C35C42031C8}"_guid;

    virtual HRESULT SetUICallback(IMediaParamsUICallback* callback) = 0;
};
