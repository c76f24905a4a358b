#include "core/Paths.h"

namespace Orvel::CoreUtilities {

using Core::CCharString;

namespace {

/// Returns the characters [first, last] of a path.
CCharString Copy(const CCharString& path, int first, int last) {
    CCharString part;
    part.AssignSubString(path, first, last);
    return part;
}

}  // namespace

bool IsAbsolutePath(const CCharString& path) {
    const char* const text = path.GetString();
    const int length = path.GetLength();
    return (length >= 3 && text[0] == '\\' && text[1] == '\\') ||
           (length >= 4 && text[1] == ':' && text[2] == '\\');
}

void NormalizePath(CCharString& path) {
    path.Replace("/", "\\");
    int length = 0;
    for (int i = 0; i < path.GetLength(); ++i) {
        const char c = *path.GetAt(i);
        // Keep two separators at the beginning: they mark a network path.
        if (length > 1 && c == '\\' && *path.GetAt(length - 1) == '\\') continue;
        *path.GetAt(length++) = c;
    }
    path.Truncate(length, true);
}

void AddTrailingSeparator(CCharString& path) {
    const int length = path.GetLength();
    if (length > 0 && *path.GetAt(length - 1) != '\\') path.Append("\\", true);
}

void AppendToPath(CCharString& path, const char* name) {
    AddTrailingSeparator(path);
    path.Append(name, true);
}

bool MakeAbsolutePath(CCharString& path, const char* folder) {
    if (IsAbsolutePath(path)) return false;
    CCharString absolute(folder);
    NormalizePath(absolute);
    AppendToPath(absolute, path.GetString());
    path = absolute;
    return true;
}

bool MakeRelativePath(CCharString& path, const char* folder) {
    NormalizePath(path);
    CCharString start(folder);
    if (start.GetLength() == 0) return false;
    start.Append("\\", true);
    start.ToLower();
    NormalizePath(start);

    CCharString lowerPath(path);
    lowerPath.ToLower();
    lowerPath.Truncate(start.GetLength(), true);
    if (!(lowerPath == start)) return false;
    path.Assign(path.GetString() + start.GetLength(), true);
    return true;
}

CCharString GetFileExtension(const CCharString& path) {
    const int point = path.ReverseFind('.', -1);
    return Copy(path, point < 0 ? path.GetLength() : point, path.GetLength());
}

CCharString GetFolderPath(const CCharString& path) {
    return Copy(path, 0, path.ReverseFind('\\', -1));
}

CCharString GetLastPathComponent(const CCharString& path) {
    int last = path.GetLength() - 1;
    while (last >= 0 && *path.GetAt(last) == '\\') --last;
    if (last < 0) return {};
    return Copy(path, path.ReverseFind('\\', last) + 1, last);
}

CCharString GetFileTitle(const CCharString& path) {
    const CCharString name = GetLastPathComponent(path);
    const int point = name.ReverseFind('.', -1);
    return point < 0 ? name : Copy(name, 0, point - 1);
}

}  // namespace Orvel::CoreUtilities
