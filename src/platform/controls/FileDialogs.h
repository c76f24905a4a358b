#pragma once

#include "platform/windowing/Windows.h"

struct OPENFILENAMEA {
    /// Disabled while the dialog is open; may be null.
    HWND hwndOwner;
    /// Pairs of a description and patterns such as "*.xml;*.txt", each with a terminating zero, and
    /// one more zero at the end. Null shows all files.
    const char* lpstrFilter;
    /// The filter that is selected at the start, counted from 1.
    DWORD nFilterIndex;
    /// The initial name or path, which is replaced by the result.
    char* lpstrFile;
    DWORD nMaxFile;
    const char* lpstrInitialDir;
    /// Null for the default title.
    const char* lpstrTitle;
    DWORD Flags;
    /// The extension that is appended, unless the name has that or an extension of the filters; may
    /// be null.
    const char* lpstrDefExt;
};

/// Asks the user whether to replace an existing file.
constexpr DWORD OFN_OVERWRITEPROMPT = 0x00000002;
// These two have no effect: they hide features that the dialogs do not have.
constexpr DWORD OFN_HIDEREADONLY = 0x00000004;
constexpr DWORD OFN_DONTADDTORECENT = 0x02000000;
constexpr DWORD OFN_FILEMUSTEXIST = 0x00001000;

/// Let the user choose a file, and return its path in the form C:\folder\file. Return false if the
/// user cancels, or if the path is too long for `lpstrFile`.
BOOL GetOpenFileNameA(OPENFILENAMEA* dialog);
BOOL GetSaveFileNameA(OPENFILENAMEA* dialog);
