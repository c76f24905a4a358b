#include "host/Output.h"

#include "host/Options.h"
#include "platform/SaveFile.h"

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <system_error>

#include <fcntl.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

/// Returns the `errno` with which saving the file would fail, or 0 if nothing prevents it.
int FindObstacle(const std::string& path) {
    std::error_code error;
    const fs::file_status file = fs::status(path, error);
    const bool exists = fs::exists(file);
    if (fs::is_directory(file)) return EISDIR;
    if (exists && access(path.c_str(), W_OK) != 0) return errno;
    // Regular files are replaced, which needs a writable folder. Pipes and devices are not
    // replaced.
    if (exists && !fs::is_regular_file(file)) return 0;
    const fs::path target = exists ? fs::canonical(path, error) : fs::path(path);
    const fs::path folder = target.has_parent_path() ? target.parent_path() : ".";
    return access(folder.c_str(), W_OK | X_OK) == 0 ? 0 : errno;
}

}  // namespace

void CheckSaving(const std::string& kind, const std::string& path) {
    if (const int error = FindObstacle(path)) {
        throw CInputError("Cannot save the " + kind + " '" + path + "': " + std::strerror(error));
    }
}

void SaveFile(const std::string& kind, const std::string& path, std::string_view content) {
    if (!Platform::SaveNativeFile(path, content)) {
        throw CInputError("Cannot save the " + kind + " '" + path + "'");
    }
}

void KeepStandardFiles() {
    for (const int file : {0, 1, 2}) {
        // `open` returns the lowest free number, which is that of the closed file. O_RDONLY,
        // because writing to a closed output must still fail.
        if (fcntl(file, F_GETFD) < 0) open("/dev/null", O_RDONLY);
    }
}

void FlushOutput() {
    if (std::fflush(stdout) != 0 || std::ferror(stdout)) {
        throw CInputError("Cannot write to the standard output");
    }
}
