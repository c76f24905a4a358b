#include "platform/Path.h"

#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

char ToUpper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }

bool Exists(const fs::path& path) {
    std::error_code error;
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
        if (found.empty() || candidate < found) found = candidate;
    }
    return found.empty() ? name : found;
}

}  // namespace

std::string Platform::ToNativePath(const char* path) {
    std::string native = path ? path : "";
    std::replace(native.begin(), native.end(), '\\', '/');
    if (native.starts_with("//")) return "";
    if (native.size() >= 2 && native[1] == ':') {
        if (ToUpper(native[0]) != 'C') return "";
        native.erase(0, 2);
        if (native.empty()) native = ".";
    }
    if (Exists(native)) return native;

    fs::path found;
    for (const fs::path& name : fs::path(native)) {
        found /= Exists(found / name) ? name : FindName(found, name);
    }
    return found;
}

std::string Platform::FromNativePath(std::string path) {
    std::replace(path.begin(), path.end(), '/', '\\');
    return path.starts_with('\\') ? "C:" + path : path;
}

int Platform::CompareNames(std::string_view a, std::string_view b) {
    const auto [inA, inB] = std::mismatch(a.begin(), a.end(), b.begin(), b.end(),
                                          [](char x, char y) { return ToUpper(x) == ToUpper(y); });
    if (inA == a.end() || inB == b.end()) return (inA != a.end()) - (inB != b.end());
    return static_cast<unsigned char>(ToUpper(*inA)) - static_cast<unsigned char>(ToUpper(*inB));
}
