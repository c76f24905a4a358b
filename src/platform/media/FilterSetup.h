#pragma once

#include "platform/Guid.h"

// The description of a filter in the registry, which programs can read without creating the filter.

struct AMOVIESETUP_MEDIATYPE {
    const GUID* majorType;
    const GUID* subType;
};

struct AMOVIESETUP_PIN {
    const WCHAR* name;
    BOOL isRendered;
    BOOL isOutput;
    /// Whether the filter may have no such pin, and whether it may have several.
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

/// These functions write the description to the filter's registry key, and delete it again.
HRESULT RegisterFilter(const AMOVIESETUP_FILTER& setup);
HRESULT UnregisterFilter(const AMOVIESETUP_FILTER& setup);
