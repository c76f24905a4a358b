/*
 * Translates between Windows paths and native ones, and finds files whose names differ in case
 * from those asked for. Convert handles the drive and the slashes, and ToNativePath then matches
 * the result against the disk.
 */
#include "platform/Path.h"

#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

// Changes ASCII letters only, whatever the locale, so the bytes of other UTF-8 characters stay
// intact.
char ToUpper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }

bool Exists(const fs::path& path) {
    std::error_code error;
    // Links are not followed, so a link with a missing target exists too. An error counts as
    // missing.
    return fs::exists(fs::symlink_status(path, error));
}

/// Returns the first name in the folder that differs from `name` only in case, or `name` if there
/// is none.
fs::path FindName(const fs::path& folder, const fs::path& name) {
    fs::path found;
    std::error_code error;
    for (fs::directory_iterator entry(folder.empty() ? "." : folder, error), end;
         !error && entry != end; entry.increment(error)) {
        const fs::path candidate = entry->path().filename();
        if (Platform::CompareNames(candidate.native(), name.native()) != 0) continue;
        // The smallest name wins, so the result does not depend on the order in which the folder
        // lists its entries.
        if (found.empty() || candidate < found) found = candidate;
    }
    return found.empty() ? name : found;
}

/// Converts backslashes, and removes the drive C:. Returns "" for other drives and for network
/// paths.
std::string Convert(std::string path) {
    std::replace(path.begin(), path.end(), '\\', '/');
    if (path.starts_with("//")) return "";
    if (Platform::HasDrive(path)) {
        if (ToUpper(path[0]) != 'C') return "";
        // "C:\Games" becomes "/Games", while "C:" alone becomes the current folder.
        path.erase(0, 2);
        if (path.empty()) path = ".";
    }
    return path;
}

}  // namespace

std::string Platform::ToNativePath(const char* path) {
    const std::string native = Convert(path ? path : "");
    if (Exists(native)) return native;

    fs::path found;
    for (const fs::path& name : fs::path(native)) {
        // A name that is nowhere on the disk is kept as given, so paths of files yet to be created
        // work too.
        found /= Exists(found / name) ? name : FindName(found, name);
    }
    return found;
}

std::string Platform::FromNativePath(std::string path) {
    if (path.starts_with('/')) path.insert(0, "C:");
    std::replace(path.begin(), path.end(), '/', '\\');
    if (HasDrive(path)) path[0] = ToUpper(path[0]);
    return path;
}

std::string Platform::ToShownPath(std::string path) {
    const std::string shown = Convert(path);
    // Paths that Convert rejects, such as "D:\a", are shown unchanged.
    return shown.empty() ? path : shown;
}

bool Platform::HasDrive(std::string_view path) {
    return path.size() >= 2 && path[1] == ':' &&
           (path.size() == 2 || path[2] == '\\' || path[2] == '/');
}

int Platform::CompareNames(std::string_view a, std::string_view b) {
    const auto [inA, inB] = std::mismatch(a.begin(), a.end(), b.begin(), b.end(),
                                          [](char x, char y) { return ToUpper(x) == ToUpper(y); });
    // One name is the start of the other, and the shorter comes first: "map" against "Maps" gives
    // 0 - 1 = -1. Equal names give 0.
    if (inA == a.end() || inB == b.end()) return (inA != a.end()) - (inB != b.end());
    return static_cast<unsigned char>(ToUpper(*inA)) - static_cast<unsigned char>(ToUpper(*inB));
}
