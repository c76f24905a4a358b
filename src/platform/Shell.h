#pragma once

#include "platform/Types.h"

#include <string>

constexpr int ERROR_SUCCESS = 0;
constexpr int ERROR_PATH_NOT_FOUND = 3;
constexpr int ERROR_ALREADY_EXISTS = 183;

/// Creates every missing folder of the path. `ERROR_ALREADY_EXISTS` when none was missing.
int SHCreateDirectoryExA(const char* path);

constexpr int CSIDL_PERSONAL = 0x0005;  // the user's documents
constexpr int CSIDL_APPDATA = 0x001A;   // the user's settings
constexpr int CSIDL_PROFILE = 0x0028;   // the user's home
/// Finds one of the folders above and creates it when it is missing. Where that fails, `errno` says
/// why, and what is saved there fails too, and not somewhere else: the path is given all the same.
HRESULT SHGetFolderPathA(int folder, std::string& path);

/// Opens a document, or an address such as https://..., with the program that the desktop has for
/// it. Returns at once; true when there is such a document and an opener.
BOOL ShellExecuteA(const char* target);
