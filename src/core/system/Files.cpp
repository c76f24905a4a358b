/*
 * Reduces platform calls for files and the shell to yes or no, while the lookups of user folders
 * pass on the `HRESULT`.
 */
#include "core/system/Files.h"

#include "platform/Files.h"
#include "platform/Shell.h"

namespace Orvel::System {

namespace {

HRESULT GetUserFolder(int folder, Core::CCharString& path) {
    std::string found;
    const HRESULT result = SHGetFolderPathA(folder, found);
    path = found.c_str();
    return result;
}

}  // namespace

bool CreateFolder(const char* path) {
    // The result is ignored because it also reports an error for a folder that already exists; the
    // check below decides.
    SHCreateDirectoryExA(path);
    return IsFolder(path);
}

bool FileExists(const char* path) { return _access(path, 0) == 0; }

bool IsFolder(const char* path) {
    struct _stat status;
    return _stat(path, &status) == 0 && (status.st_mode & _S_IFDIR);
}

bool DeleteFile(const char* path) { return DeleteFileA(path); }

HRESULT GetDocumentsFolder(Core::CCharString& path) { return GetUserFolder(CSIDL_PERSONAL, path); }

HRESULT GetApplicationDataFolder(Core::CCharString& path) {
    return GetUserFolder(CSIDL_APPDATA, path);
}

// A null target gives false without reaching the shell.
bool ShellOpen(const char* target) { return target && ShellExecuteA(target); }

}  // namespace Orvel::System
