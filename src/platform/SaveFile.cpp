#include "platform/SaveFile.h"

#include "platform/Path.h"

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <string>
#include <system_error>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

using CFile = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;

bool Write(std::FILE* file, std::string_view content) {
    const bool written = std::fwrite(content.data(), 1, content.size(), file) == content.size();
    // Pipes and similar files cannot be synchronised: `fsync` fails with EINVAL.
    return std::fflush(file) == 0 && (fsync(fileno(file)) == 0 || errno == EINVAL) && written;
}

// New content is first written to a temporary file, which lists of presets or skins do not show. It
// is locked until it replaces the old file. If the process crashes, the lock ends, and the next
// save deletes the temporary file.

constexpr std::string_view kPrefix = ".saving";

bool IsFileOfPath(int file, const fs::path& path) {
    struct stat opened, present;
    return fstat(file, &opened) == 0 && stat(path.c_str(), &present) == 0 &&
           opened.st_ino == present.st_ino;
}

void RemoveIfAbandoned(const fs::path& path) {
    const int file = open(path.c_str(), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (file < 0) return;
    if (flock(file, LOCK_EX | LOCK_NB) == 0 && IsFileOfPath(file, path)) unlink(path.c_str());
    close(file);
}

void RemoveAbandonedFiles(const fs::path& folder) {
    std::error_code error;
    for (fs::directory_iterator i(folder, error), end; !error && i != end; i.increment(error)) {
        const std::string name = i->path().filename();
        if (name.starts_with(kPrefix) &&
            name.find_first_not_of("0123456789", kPrefix.size()) == name.npos) {
            RemoveIfAbandoned(i->path());
        }
    }
}

CFile CreateFileIn(const fs::path& folder, fs::path& created) {
    for (int i = 0;; ++i) {
        created = folder / (std::string(kPrefix) + std::to_string(i));
        CFile file(std::fopen(created.c_str(), "wxe"), std::fclose);
        if (!file && errno != EEXIST) return file;
        // Before the file was locked, another save may have deleted it as abandoned.
        if (file) flock(fileno(file.get()), LOCK_EX);
        if (file && IsFileOfPath(fileno(file.get()), created)) return file;
    }
}

}  // namespace

bool Platform::SaveFile(const char* path, std::string_view content) {
    return SaveNativeFile(ToNativePath(path), content);
}

bool Platform::SaveNativeFile(fs::path target, std::string_view content) {
    if (target.empty()) return false;

    struct stat old;
    const bool exists = stat(target.c_str(), &old) == 0;
    if (exists && !S_ISREG(old.st_mode)) {
        const CFile file(std::fopen(target.c_str(), "we"), std::fclose);
        return file && Write(file.get(), content);
    }
    if (exists) {
        // Renaming only needs write access to the folder, and would replace a link instead of its
        // target. So find the target, and check whether it may be written.
        std::error_code error;
        target = fs::canonical(target, error);
        if (error || access(target.c_str(), W_OK) != 0) return false;
    }

    const fs::path folder = target.has_parent_path() ? target.parent_path() : ".";
    RemoveAbandonedFiles(folder);
    fs::path created;
    const CFile file = CreateFileIn(folder, created);
    if (!file) return false;
    if (exists) fchmod(fileno(file.get()), old.st_mode);
    if (Write(file.get(), content) && std::rename(created.c_str(), target.c_str()) == 0) {
        return true;
    }
    std::remove(created.c_str());
    return false;
}
