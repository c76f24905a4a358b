#pragma once

#include "platform/windowing/Windows.h"

struct OPENFILENAMEA {
    /// Disabled meanwhile; may be null.
    HWND hwndOwner;
    /// Pairs of description and patterns such as "*.xml;*.txt", each with a final 0, and one more 0
    /// at the end. Null shows all files.
    const char* lpstrFilter;
    /// The filter that counts first, from 1 on.
    DWORD nFilterIndex;
    /// The first name or path, and then the result.
    char* lpstrFile;
    DWORD nMaxFile;
    const char* lpstrInitialDir;
    /// Null leaves the title to the system.
    const char* lpstrTitle;
    DWORD Flags;
    /// Appended unless the name ends in it or in that of a filter; may be null.
    const char* lpstrDefExt;
};

/// Asks before it takes the name of an existing file.
constexpr DWORD OFN_OVERWRITEPROMPT = 0x00000002;
// These two hide what the dialogs here do not have.
constexpr DWORD OFN_HIDEREADONLY = 0x00000004;
constexpr DWORD OFN_DONTADDTORECENT = 0x02000000;
constexpr DWORD OFN_FILEMUSTEXIST = 0x00001000;

/// Let the user choose a file, whose path has the form C:\folder\file. False when there is none, or
/// when the path is too long for the caller.
BOOL GetOpenFileNameA(OPENFILENAMEA* dialog);
BOOL GetSaveFileNameA(OPENFILENAMEA* dialog);
