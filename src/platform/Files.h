#pragma once

#include "platform/Types.h"

#include <cstdio>
#include <string>

// Access to files and folders. For the form of their paths, see Path.h.

/// Returns 0 if the file or folder exists (mode 0), is writable (2) or readable (4), else -1.
int _access(const char* path, int mode);

constexpr int _S_IFDIR = 0x4000;
struct _stat {
    int st_mode;
};
/// Returns 0 if the file or folder exists, else -1. For a folder, `st_mode` contains `_S_IFDIR`.
int _stat(const char* path, struct _stat* status);

constexpr DWORD FILE_ATTRIBUTE_DIRECTORY = 0x10;
struct WIN32_FIND_DATAA {
    DWORD dwFileAttributes = 0;
    std::string cFileName;
};
/// Lists the entries of a folder. The pattern must be 'folder\*'. '.' and '..' come first, then all
/// others by name, ignoring case. Returns `INVALID_HANDLE_VALUE` if the folder cannot be read.
HANDLE FindFirstFileA(const char* pattern, WIN32_FIND_DATAA* entry);
BOOL FindNextFileA(HANDLE search, WIN32_FIND_DATAA* entry);
BOOL FindClose(HANDLE search);

/// Deletes a file. Fails for folders.
BOOL DeleteFileA(const char* path);

namespace Platform {

/// Resolves all symbolic links, so that two paths of the same file or folder become equal. Returns
/// "" if the file or folder does not exist.
std::string ResolveLinks(const char* path);

/// Like `fopen`, but fails for folders. Text mode is the same as binary mode: lines end with LF.
std::FILE* OpenFile(const char* path, const char* mode);

}  // namespace Platform
