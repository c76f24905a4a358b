#include "platform/SaveFile.h"

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <string>

#include <sys/stat.h>
#include <unistd.h>

#include "platform/Path.h"

namespace fs = std::filesystem;

namespace {

bool WriteAndClose(std::FILE* file, std::string_view content) {
    bool written = std::fwrite(content.data(), 1, content.size(), file) == content.size();
    written = std::fflush(file) == 0 && written;
    // Pipes and the like cannot be synchronised, and say so with EINVAL.
    written = (fsync(fileno(file)) == 0 || errno == EINVAL) && written;
    return std::fclose(file) == 0 && written;
}

/// Of a name that no list of presets or skins shows.
std::FILE* CreateFileIn(const fs::path& folder, fs::path& created) {
    for (int i = 0;; ++i) {
        created = folder / (".saving" + std::to_string(i));
        std::FILE* const file = std::fopen(created.c_str(), "wx");
        if (file || errno != EEXIST) return file;
    }
}

}  // namespace

bool Platform::SaveFile(const char* path, std::string_view content) {
    fs::path target = ToNativePath(path);
    if (target.empty()) return false;

    struct stat old;
    const bool exists = stat(target.c_str(), &old) == 0;
    if (exists && !S_ISREG(old.st_mode)) {
        std::FILE* const file = std::fopen(target.c_str(), "w");
        return file && WriteAndClose(file, content);
    }
    if (exists) {
        // Renaming asks only for the folder's rights, and would replace a link itself.
        std::error_code error;
        target = fs::canonical(target, error);
        if (error || access(target.c_str(), W_OK) != 0) return false;
    }

    fs::path created;
    std::FILE* const file = CreateFileIn(target.parent_path(), created);
    if (!file) return false;
    if (exists) fchmod(fileno(file), old.st_mode);
    if (WriteAndClose(file, content) && std::rename(created.c_str(), target.c_str()) == 0) {
        return true;
    }
    std::remove(created.c_str());
    return false;
}
