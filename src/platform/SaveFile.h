#pragma once

#include <filesystem>
#include <string_view>

namespace Platform {

/// Replaces the content of a file completely or not at all. If this fails, the old file is
/// unchanged, and `errno` is the reason. Anything that is not a regular file, such as a pipe, is
/// written directly.
bool SaveFile(const char* path, std::string_view content);

/// The same for a Linux path, which is used exactly as it is.
bool SaveNativeFile(std::filesystem::path target, std::string_view content);

}  // namespace Platform
