#pragma once

#include "platform/Types.h"

#include <string>

constexpr int ERROR_SUCCESS = 0;
constexpr int ERROR_PATH_NOT_FOUND = 3;
constexpr int ERROR_ALREADY_EXISTS = 183;

/// Creates every missing folder of the path. Returns `ERROR_ALREADY_EXISTS` if none was missing.
int SHCreateDirectoryExA(const char* path);

constexpr int CSIDL_PERSONAL = 0x0005;  // the user's documents
constexpr int CSIDL_APPDATA = 0x001A;   // the user's settings
constexpr int CSIDL_PROFILE = 0x0028;   // the user's home
/// Gets the path of one of the folders above, and creates the folder if it does not exist. If that
/// fails, `errno` is the reason. The path is returned even then, so that saving files there fails,
/// too, instead of using another folder.
HRESULT SHGetFolderPathA(int folder, std::string& path);

/// Opens a document, or an address such as https://..., with the desktop's program for it. Does not
/// wait for the program. Returns false if the document or the desktop's opener does not exist.
BOOL ShellExecuteA(const char* target);
