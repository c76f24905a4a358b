#pragma once

#include <string_view>

namespace Platform {

/// Replaces the content of a file, as a whole or not at all: after a failure the old file is as it
/// was, and `errno` says why. What is no regular file, like a pipe, is written directly.
bool SaveFile(const char* path, std::string_view content);

}  // namespace Platform
