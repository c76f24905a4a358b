/*
 * Provides file access for paths that ToNativePath converts first. A folder search reads and sorts
 * all entries at its start; its handle is a CSearch on the heap, which FindNextFileA steps through
 * and FindClose deletes.
 */
#include "platform/Files.h"

#include "platform/Path.h"

#include <algorithm>
#include <filesystem>
#include <vector>

#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

struct CSearch {
    std::vector<WIN32_FIND_DATAA> entries;
    std::size_t next = 0;
};

// Names that CompareNames treats as equal are ordered by their bytes, so the result does not
// depend on the order in which the folder lists them.
bool ComesBefore(const WIN32_FIND_DATAA& a, const WIN32_FIND_DATAA& b) {
    const int order = Platform::CompareNames(a.cFileName, b.cFileName);
    return order != 0 ? order < 0 : a.cFileName < b.cFileName;
}

}  // namespace

int _access(const char* path, int mode) {
    return access(Platform::ToNativePath(path).c_str(), mode);
}

int _stat(const char* path, struct _stat* status) {
    struct stat native;
    if (stat(Platform::ToNativePath(path).c_str(), &native) != 0) return -1;
    status->st_mode = S_ISDIR(native.st_mode) ? _S_IFDIR : 0;
    return 0;
}

BOOL DeleteFileA(const char* path) { return unlink(Platform::ToNativePath(path).c_str()) == 0; }

HANDLE FindFirstFileA(const char* pattern, WIN32_FIND_DATAA* entry) {
    std::string folder = pattern;
    // Without a separator, npos + 1 wraps to 0, so a lone '*' becomes '.', the current folder.
    const std::size_t nameStart = folder.find_last_of("\\/") + 1;
    if (folder.substr(nameStart) != "*") return INVALID_HANDLE_VALUE;
    folder[nameStart] = '.';

    std::error_code error;
    fs::directory_iterator file(Platform::ToNativePath(folder.c_str()), error);
    if (error) return INVALID_HANDLE_VALUE;

    auto* const search =
        new CSearch{{{FILE_ATTRIBUTE_DIRECTORY, "."}, {FILE_ATTRIBUTE_DIRECTORY, ".."}}};
    for (; !error && file != fs::directory_iterator(); file.increment(error)) {
        // Kept apart from `error`, so that an entry of unknown type, such as a broken link, counts
        // as a file and does not end the loop. A link to a folder counts as a folder.
        std::error_code unknown;
        const bool isFolder = file->is_directory(unknown);
        search->entries.push_back(
            {isFolder ? FILE_ATTRIBUTE_DIRECTORY : 0, file->path().filename()});
    }
    std::sort(search->entries.begin() + 2, search->entries.end(), ComesBefore);
    // Always finds an entry, because '.' is there even for an empty folder.
    FindNextFileA(search, entry);
    return search;
}

BOOL FindNextFileA(HANDLE handle, WIN32_FIND_DATAA* entry) {
    auto& search = *static_cast<CSearch*>(handle);
    if (search.next == search.entries.size()) return FALSE;
    *entry = search.entries[search.next++];
    return TRUE;
}

BOOL FindClose(HANDLE search) {
    delete static_cast<CSearch*>(search);
    return TRUE;
}

std::string Platform::ResolveLinks(const char* path) {
    std::error_code error;
    const fs::path resolved = fs::canonical(ToNativePath(path), error);
    return error ? "" : FromNativePath(resolved);
}

std::FILE* Platform::OpenFile(const char* path, const char* mode) {
    const std::string native = ToNativePath(path);
    std::error_code error;
    // On some systems fopen opens folders for reading. A path that does not exist passes this
    // check, so writing can still create the file.
    return fs::is_directory(native, error) ? nullptr : std::fopen(native.c_str(), mode);
}
