#include "platform/Registry.h"

#include "platform/Path.h"
#include "platform/Results.h"
#include "platform/SaveFile.h"
#include "platform/Shell.h"

#include <cerrno>
#include <cstring>
#include <fstream>
#include <iomanip>
#include <map>
#include <optional>
#include <sstream>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace {

struct CNameOrder {
    bool operator()(std::string_view a, std::string_view b) const {
        return Platform::CompareNames(a, b) < 0;
    }
};

using CValues = std::map<std::string, std::string, CNameOrder>;
/// The values of all keys, by the full paths of the keys.
using CKeys = std::map<std::string, CValues, CNameOrder>;

std::string& GetFile() {
    static std::string file;
    return file;
}

std::string& GetError() {
    thread_local std::string error;
    return error;
}

/// Returns the path of the registry file. Its folder may not exist; then writing fails.
std::string FindFile() {
    if (!GetFile().empty()) return GetFile();
    std::string folder;
    SHGetFolderPathA(CSIDL_APPDATA, folder);
    return folder + "\\orvel.registry";
}

/// Makes other programs wait before they change the registry, until this object is destroyed.
class CWriteLock {
public:
    explicit CWriteLock(const std::string& file)
        : handle_(open(Platform::ToNativePath((file + ".lock").c_str()).c_str(),
                       O_CREAT | O_RDWR | O_CLOEXEC, 0600)) {
        if (handle_ >= 0) flock(handle_, LOCK_EX);
    }
    ~CWriteLock() {
        if (handle_ >= 0) close(handle_);
    }

    CWriteLock(const CWriteLock&) = delete;
    CWriteLock& operator=(const CWriteLock&) = delete;

private:
    const int handle_;
};

// Each line of the file is a key: its path, the number of its values, and their names and texts.
// All texts are in quotes.

/// Returns an empty map if the file does not exist, but `nullopt` if it cannot be read. In that
/// case the caller must not write the file, since all old keys would be lost.
std::optional<CKeys> Read(const std::string& file) {
    std::ifstream stream(Platform::ToNativePath(file.c_str()), std::ios::binary);
    if (!stream.is_open() && errno != ENOENT) return std::nullopt;
    CKeys keys;
    std::string path, name, value;
    for (std::size_t count; stream >> std::quoted(path) >> count;) {
        CValues& values = keys[path];
        while (count-- > 0 && stream >> std::quoted(name) >> std::quoted(value)) {
            values[name] = value;
        }
    }
    if (stream.bad()) return std::nullopt;
    return keys;
}

bool Write(const std::string& file, const CKeys& keys) {
    std::ostringstream stream;
    for (const auto& [path, values] : keys) {
        stream << std::quoted(path) << ' ' << values.size();
        for (const auto& [name, value] : values) {
            stream << ' ' << std::quoted(name) << ' ' << std::quoted(value);
        }
        stream << '\n';
    }
    return Platform::SaveFile(file.c_str(), stream.str());
}

/// Stores why the file could not be changed: the reason in `errno` or, if the settings folder is
/// missing and cannot be created, the reason for that.
LONG KeepError(const std::string& file) {
    int reason = errno;
    std::string folder;
    if (GetFile().empty() && FAILED(SHGetFolderPathA(CSIDL_APPDATA, folder))) reason = errno;
    GetError() = Platform::ToNativePath(file.c_str()) + ": " + std::strerror(reason);
    return ERROR_ACCESS_DENIED;
}

/// Changes the registry completely or not at all.
template <class F>
LONG ChangeKeys(F change) {
    const std::string file = FindFile();
    const CWriteLock lock(file);
    const std::optional<CKeys> before = Read(file);
    if (!before) return KeepError(file);
    CKeys keys = *before;
    const LONG result = change(keys);
    // Do not write if nothing has changed: the disk may be full, or the file read-only.
    if (result != ERROR_SUCCESS || keys == before) return result;
    return Write(file, keys) ? ERROR_SUCCESS : KeepError(file);
}

std::string Join(const HKEY& parent, std::string_view name) {
    return parent.path.empty() || name.empty() ? parent.path + std::string(name)
                                               : parent.path + '\\' + std::string(name);
}

/// If `path` names a key below `key`, returns the rest of the path after `key`, else "".
std::string_view GetPathBelow(std::string_view key, std::string_view path) {
    if (key.empty()) return path;
    const bool isBelow = path.size() > key.size() && path[key.size()] == '\\' &&
                         Platform::CompareNames(path.substr(0, key.size()), key) == 0;
    return isBelow ? path.substr(key.size() + 1) : "";
}

}  // namespace

LONG RegOpenKeyExA(const HKEY& parent, std::string_view name, HKEY* key) {
    const std::string path = Join(parent, name);
    const std::optional<CKeys> keys = Read(FindFile());
    if (!keys) return ERROR_ACCESS_DENIED;
    if (!keys->contains(path)) return ERROR_FILE_NOT_FOUND;
    key->path = path;
    return ERROR_SUCCESS;
}

LONG RegEnumKeyExA(const HKEY& key, DWORD index, std::string* name) {
    const std::optional<CKeys> keys = Read(FindFile());
    if (!keys) return ERROR_ACCESS_DENIED;
    for (const auto& [path, values] : *keys) {
        const std::string_view below = GetPathBelow(key.path, path);
        if (below.empty() || below.find('\\') != below.npos || index-- > 0) continue;
        *name = below;
        return ERROR_SUCCESS;
    }
    return ERROR_NO_MORE_ITEMS;
}

LONG RegDeleteTreeA(const HKEY& parent, std::string_view name) {
    const std::string root = Join(parent, name);
    return ChangeKeys([&](CKeys& keys) {
        if (keys.erase(root) == 0) return ERROR_FILE_NOT_FOUND;
        std::erase_if(keys,
                      [&](const auto& key) { return !GetPathBelow(root, key.first).empty(); });
        return LONG{ERROR_SUCCESS};
    });
}

LONG RegSetKeyValueA(const HKEY& parent, std::string_view key, std::string_view name,
                     std::string_view value) {
    const std::string path = Join(parent, key);
    return ChangeKeys([&](CKeys& keys) {
        for (std::size_t end = path.find('\\'); end != path.npos; end = path.find('\\', end + 1)) {
            keys[path.substr(0, end)];
        }
        keys[path][std::string(name)] = value;
        return LONG{ERROR_SUCCESS};
    });
}

LONG RegGetValueA(const HKEY& parent, std::string_view key, std::string_view name,
                  std::string* value) {
    const std::optional<CKeys> keys = Read(FindFile());
    if (!keys) return ERROR_ACCESS_DENIED;
    const auto values = keys->find(Join(parent, key));
    if (values == keys->end()) return ERROR_FILE_NOT_FOUND;
    const auto found = values->second.find(std::string(name));
    if (found == values->second.end()) return ERROR_FILE_NOT_FOUND;
    *value = found->second;
    return ERROR_SUCCESS;
}

std::string Platform::GetRegistryError() { return GetError(); }

void Platform::SetRegistryFile(std::string_view path) { GetFile() = path; }
