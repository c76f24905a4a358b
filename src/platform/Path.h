#pragma once

#include <string>
#include <string_view>

namespace Platform {

// The system uses paths like 'C:\folder\file'. These functions convert them to Linux paths and
// back. Every file access uses them.

/// Converts 'C:\data\a.xml' to /data/a.xml, and 'a\b' to a/b. If a name does not exist, but one
/// that differs only in case does, that one is used. Returns "" for other drives and for network
/// paths, so that every access to them fails.
std::string ToNativePath(const char* path);
std::string FromNativePath(std::string path);

/// Compares names like `strcmp`, but ignores the case of A to Z.
int CompareNames(std::string_view a, std::string_view b);

}  // namespace Platform
