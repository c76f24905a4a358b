/*
 * Decides what a file dialog shows and which path a typed name means, without any window. The
 * constructor reads the filters and picks a starting folder; later, `EnterFolder` alone changes
 * `folder_`. `List` reads that folder, and `Resolve` interprets relative names against it.
 * `Complete` then adds or corrects the extension, using the patterns of the filters.
 */
#include "platform/controls/FileChoice.h"

#include "platform/Files.h"
#include "platform/Path.h"
#include "platform/Shell.h"

#include <algorithm>
#include <sstream>

namespace Platform {

namespace {

bool EndsWith(const std::string& name, std::string_view end) {
    return name.size() >= end.size() &&
           CompareNames(std::string_view(name).substr(name.size() - end.size()), end) == 0;
}

/// The only wildcard is a star at the beginning.
bool FitsPattern(const std::string& name, std::string_view pattern) {
    // "*.*" also fits names without a dot, whereas "*." below fits only those.
    if (pattern == "*" || pattern == "*.*") return true;
    if (pattern == "*.") return name.find('.') == name.npos;
    if (pattern.starts_with('*')) return EndsWith(name, pattern.substr(1));
    return CompareNames(name, pattern) == 0;
}

std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    // Text that is empty gives no parts, so a filter with an empty pattern string fits every name.
    for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
    return parts;
}

std::vector<CFileFilter> ReadFilters(const char* text) {
    std::vector<CFileFilter> filters;
    // The text is a sequence of zero-terminated pairs, closed by an empty string.
    // "XML\0*.xml;*.txt\0\0" gives one filter with two patterns; each `+ 1` steps over a
    // terminator.
    while (text && *text) {
        const std::string description = text;
        text += description.size() + 1;
        const std::string patterns = text;
        text += patterns.size() + 1;
        filters.push_back({description, Split(patterns, ';')});
    }
    return filters;
}

// "C:\a\b" gives "C:\a", while "C:\a" gives "C:\", as at least three characters are kept.
std::string GetParentFolder(const std::string& path) {
    const std::size_t end = path.rfind('\\');
    // The root keeps its separator.
    return end == path.npos ? path : path.substr(0, std::max<std::size_t>(end, 3));
}

}  // namespace

bool CFileFilter::Fits(const std::string& name) const {
    return patterns.empty() || std::ranges::any_of(patterns, [&name](const std::string& pattern) {
               return FitsPattern(name, pattern);
           });
}

CFileChoice::CFileChoice(const OPENFILENAMEA& dialog)
    : filters_(ReadFilters(dialog.lpstrFilter)),
      extension_(dialog.lpstrDefExt ? dialog.lpstrDefExt : "") {
    // Later choices override earlier ones: the personal folder, the initial one, then that of the
    // given file. `Resolve` reads `folder_`, so it must be set before the first call.
    if (SHGetFolderPathA(CSIDL_PERSONAL, folder_) != S_OK) folder_ = "C:\\";
    if (dialog.lpstrInitialDir) {
        const std::string initial = Resolve(dialog.lpstrInitialDir);
        if (IsFolder(initial)) folder_ = initial;
    }
    const std::string folder = GetParentFolder(Resolve(dialog.lpstrFile));
    if (*dialog.lpstrFile && IsFolder(folder)) folder_ = folder;
}

bool CFileChoice::EnterFolder(const std::string& path) {
    constexpr int kReadable = 4;
    if (_access(path.c_str(), kReadable) != 0) return false;
    folder_ = path;
    return true;
}

std::vector<CFolderEntry> CFileChoice::List(std::size_t filter) const {
    std::vector<CFolderEntry> entries;
    WIN32_FIND_DATAA found;
    const HANDLE search = FindFirstFileA((folder_ + "\\*").c_str(), &found);
    if (search == INVALID_HANDLE_VALUE) return entries;
    do {
        const std::string& name = found.cFileName;
        // Skip hidden files, and names with a backslash, which would separate folders in a path.
        const bool isUp = name == "..";
        // "." is skipped like a hidden file, but ".." stays as the way up. `continue` still runs
        // the loop condition, which fetches the next entry.
        if ((name.starts_with('.') && !isUp) || name.find('\\') != name.npos) continue;
        const bool isFolder = isUp || IsFolder(folder_ + '\\' + name);
        // An index beyond the filters means that every file fits.
        const bool fits = isFolder || filter >= filters_.size() || filters_[filter].Fits(name);
        if (fits) entries.push_back({name, isFolder});
    } while (FindNextFileA(search, &found));
    FindClose(search);
    // The partition is stable, so folders and files each keep the order in which they were found.
    std::ranges::stable_partition(entries, &CFolderEntry::isFolder);
    return entries;
}

std::string CFileChoice::Resolve(const std::string& typed) const {
    std::string path = FromNativePath(typed);
    if (!HasDrive(path)) path = (path.starts_with('\\') ? "C:" : folder_ + '\\') + path;
    std::vector<std::string> names;
    // In the folder "C:\a\b", the typed "..\c" leaves the names "a" and "c", thus "C:\a\c". Empty
    // names from doubled separators are dropped, and ".." at the root has no effect.
    for (const std::string& name : Split(path.substr(2), '\\')) {
        if (name == "..") {
            if (!names.empty()) names.pop_back();
        } else if (!name.empty() && name != ".") {
            names.push_back(name);
        }
    }
    std::string resolved = path.substr(0, 2);
    for (const std::string& name : names) resolved += '\\' + name;
    return names.empty() ? resolved + '\\' : resolved;
}

std::string CFileChoice::Complete(const std::string& path) const {
    if (extension_.empty()) return path;
    std::vector<std::string> extensions{'.' + extension_};
    for (const CFileFilter& filter : filters_) {
        for (const std::string& pattern : filter.patterns) {
            const bool hasExtension =
                pattern.starts_with("*.") && pattern.size() > 2 && pattern != "*.*";
            if (hasExtension) extensions.push_back(pattern.substr(1));
        }
    }
    // With the default "xml", "a" becomes "a.xml", "a.XML" becomes "a.xml", and "a.txt" becomes
    // "a.txt.xml" unless a filter lists "*.txt".
    for (const std::string& extension : extensions) {
        if (EndsWith(path, extension)) {
            return path.substr(0, path.size() - extension.size()) + extension;
        }
    }
    return path + extensions.front();
}

bool CFileChoice::IsFolder(const std::string& path) {
    struct _stat status;
    // A path that does not exist makes `_stat` fail, and so is no folder.
    return _stat(path.c_str(), &status) == 0 && status.st_mode & _S_IFDIR;
}

bool CFileChoice::Exists(const std::string& path) { return _access(path.c_str(), 0) == 0; }

}  // namespace Platform
