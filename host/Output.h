#pragma once

#include <string>
#include <string_view>

// What the user gets. All of it arrives, or a `CInputError` is thrown.

/// Replaces the file as a whole or not at all. The kind names it in the error.
void SaveFile(const std::string& kind, const std::string& path, std::string_view content);

/// Call it first: a file that is opened later never takes the place of a closed standard output.
void KeepStandardFiles();
/// Whatever was printed so far.
void FlushOutput();
