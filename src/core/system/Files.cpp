#include "core/system/Files.h"

#include "core/CharString.h"
#include "platform/Files.h"
#include "platform/Shell.h"

namespace Orvel::System {

namespace {

HRESULT GetUserFolder(int folder, char*& out) {
    std::string path;
    const HRESULT result = SHGetFolderPathA(folder, path);
    out = Core::CCharString(path.c_str()).Duplicate();
    return result;
}

}  // namespace

bool CreateFolder(const char* path) {
    SHCreateDirectoryExA(path);
    return IsFolder(path);
}

bool FileExists(const char* path) { return _access(path, 0) == 0; }

bool IsFolder(const char* path) {
    struct _stat status;
    return _stat(path, &status) == 0 && (status.st_mode & _S_IFDIR);
}

bool DeleteFile(const char* path) { return DeleteFileA(path); }

HRESULT GetDocumentsFolder(char*& out) { return GetUserFolder(CSIDL_PERSONAL, out); }

HRESULT GetApplicationDataFolder(char*& out) { return GetUserFolder(CSIDL_APPDATA, out); }

bool ShellOpen(const char* target) { return target && ShellExecuteA(target); }

}  // namespace Orvel::System
