#pragma once

#include "platform/Types.h"

#include <cstdio>
#include <string>

// Files and folders, by the system's own paths.

/// 0 when the file or folder exists (mode 0), may be written (2) or read (4), else -1.
int _access(const char* path, int mode);

constexpr int _S_IFDIR = 0x4000;
struct _stat {
    int st_mode;
};
/// 0 when there is such a file or folder, else -1. The mode of a folder has `_S_IFDIR`.
int _stat(const char* path, struct _stat* status);

constexpr DWORD FILE_ATTRIBUTE_DIRECTORY = 0x10;
struct WIN32_FIND_DATAA {
    DWORD dwFileAttributes = 0;
    std::string cFileName;
};
/// Searches 'folder\*': every entry, '.' and '..' first, the rest by name without regard to letter
/// case. `INVALID_HANDLE_VALUE` for a missing folder.
HANDLE FindFirstFileA(const char* pattern, WIN32_FIND_DATAA* entry);
BOOL FindNextFileA(HANDLE search, WIN32_FIND_DATAA* entry);
BOOL FindClose(HANDLE search);

/// Deletes a file, but no folder.
BOOL DeleteFileA(const char* path);

namespace Platform {

/// The one path, without links, by which a file or folder is the same as another; "" when there is
/// none.
std::string ResolveLinks(const char* path);

/// `fopen`, which opens no folders. Text and binary modes are alike: lines end with a plain LF.
std::FILE* OpenFile(const char* path, const char* mode);

}  // namespace Platform
