#pragma once

#include "platform/Unknown.h"
#include "platform/gdi/Gdi.h"

struct MSG;

// The interfaces that let an object show its own settings in a window of the host.

struct CAUUID {
    ULONG cElems;
    /// In task memory.
    GUID* pElems;
};

struct ISpecifyPropertyPages : IUnknown {
    static constexpr IID kId = "{D59CFE09-FC5C-49A1-ACE9-F037EBECD1D0}"_guid;

    /// Returns the class ids of the object's pages.
    virtual HRESULT GetPages(CAUUID* pages) = 0;
};

constexpr DWORD PROPPAGESTATUS_DIRTY = 1;
constexpr DWORD PROPPAGESTATUS_CLEAN = 4;

struct IPropertyPageSite : IUnknown {
    static constexpr IID kId = "{24509F7D-E33F-4685-8E79-48514EDE4468}"_guid;

    virtual HRESULT OnStatusChange(DWORD status) = 0;
};

/// The texts are in task memory, or null.
struct PROPPAGEINFO {
    WCHAR* pszTitle;
    SIZE size;
    WCHAR* pszDocString;
    WCHAR* pszHelpFile;
    DWORD dwHelpContext;
};

struct IPropertyPage : IUnknown {
    static constexpr IID kId = "{313C1974-C743-4F45-938E-B4F3EB691EA6}"_guid;

    virtual HRESULT SetPageSite(IPropertyPageSite* site) = 0;
    virtual HRESULT Activate(HWND parent, const RECT* rectangle, BOOL isModal) = 0;
    virtual HRESULT Deactivate() = 0;
    virtual HRESULT GetPageInfo(PROPPAGEINFO* info) = 0;
    /// Sets the objects whose settings the page shows.
    virtual HRESULT SetObjects(ULONG count, IUnknown** objects) = 0;
    virtual HRESULT Show(UINT command) = 0;
    virtual HRESULT Move(const RECT* rectangle) = 0;
    virtual HRESULT IsPageDirty() = 0;
    virtual HRESULT Apply() = 0;
    virtual HRESULT Help(const WCHAR* folder) = 0;
    virtual HRESULT TranslateAccelerator(MSG* message) = 0;
};
