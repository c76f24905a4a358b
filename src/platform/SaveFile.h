#pragma once

#include <filesystem>
#include <string_view>

namespace Platform {

/// Replaces the content of a file, as a whole or not at all: after a failure the old file is as it
/// was, and `errno` says why. What is no regular file, like a pipe, is written directly.
bool SaveFile(const char* path, std::string_view content);

/// The same for a file by its name on this machine, letter for letter.
bool SaveNativeFile(std::filesystem::path target, std::string_view content);

}  // namespace Platform
