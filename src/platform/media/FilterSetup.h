#pragma once

#include "platform/Guid.h"

// What the registry tells of a filter before anybody creates it.

struct AMOVIESETUP_MEDIATYPE {
    const GUID* majorType;
    const GUID* subType;
};

struct AMOVIESETUP_PIN {
    const WCHAR* name;
    BOOL isRendered;
    BOOL isOutput;
    /// Whether the filter may have none of these pins, or several.
    BOOL mayBeNone;
    BOOL mayBeMany;
    const CLSID* connectsToFilter;
    const WCHAR* connectsToPin;
    UINT mediaTypeCount;
    const AMOVIESETUP_MEDIATYPE* mediaTypes;
};

struct AMOVIESETUP_FILTER {
    const CLSID* classId;
    const WCHAR* name;
    DWORD merit;
    UINT pinCount;
    const AMOVIESETUP_PIN* pins;
};

/// Writes the record below "Filter\" and its class id, or takes it away.
HRESULT RegisterFilter(const AMOVIESETUP_FILTER& setup);
HRESULT UnregisterFilter(const AMOVIESETUP_FILTER& setup);
