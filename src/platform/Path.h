#pragma once

#include <string>
#include <string_view>

namespace Platform {

// The plug-in and its files use paths like 'C:\folder\file'. Users see and write /folder/file.
// Convert each path that comes from or goes to Linux, a user, or a file that users may edit.

/// For file access: converts 'C:\data\a.xml' to /data/a.xml, and 'a\b' to a/b. If a name does not
/// exist, but one that differs only in case does, that one is used. Returns "" for drives other
/// than C: and for network paths, so that every access to them fails.
std::string ToNativePath(const char* path);
/// Converts a Linux path, or one that a user has written in either form. The drive becomes a
/// capital letter, so that the result can be compared with other paths.
std::string FromNativePath(std::string path);
/// For texts that users read: converts like `ToNativePath`, but does not look for files. Other
/// drives and network paths stay as they are.
std::string ToShownPath(std::string path);

/// Whether the path begins with a drive: 'C:\a' and 'C:' do, but 'C: a' is the name of a file.
bool HasDrive(std::string_view path);

/// Compares names like `strcmp`, but ignores the case of A to Z.
int CompareNames(std::string_view a, std::string_view b);

}  // namespace Platform
