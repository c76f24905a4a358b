#pragma once

#include "core/CharString.h"
#include "platform/Types.h"

namespace Orvel::System {

/// Creates every missing folder of the path; true when the path is a folder afterwards.
bool CreateFolder(const char* path);
/// Whether there is a file or a folder.
bool FileExists(const char* path);
bool IsFolder(const char* path);
/// True when there was such a file; folders stay.
bool DeleteFile(const char* path);

// The user's folders, created when missing. Those that cannot be created have a path, too.
HRESULT GetDocumentsFolder(Core::CCharString& path);
HRESULT GetApplicationDataFolder(Core::CCharString& path);

/// Opens a document or a web address with the user's program for it.
bool ShellOpen(const char* target);

}  // namespace Orvel::System
