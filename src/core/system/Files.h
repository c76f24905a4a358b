#pragma once

#include "core/CharString.h"
#include "platform/Types.h"

namespace Orvel::System {

/// Creates all missing folders of the path. Returns whether the path is a folder afterwards.
bool CreateFolder(const char* path);
/// Returns whether the path is an existing file or folder.
bool FileExists(const char* path);
bool IsFolder(const char* path);
/// Deletes a file, but not a folder. Returns whether that succeeded.
bool DeleteFile(const char* path);

// These functions get the path of a user's folder, and create the folder if it is missing. The path
// is set even if that fails.
HRESULT GetDocumentsFolder(Core::CCharString& path);
HRESULT GetApplicationDataFolder(Core::CCharString& path);

/// Opens a document or a web address with the user's default program.
bool ShellOpen(const char* target);

}  // namespace Orvel::System
