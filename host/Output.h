#pragma once

#include <string>
#include <string_view>

// Output for the user. If it cannot be written completely, these functions throw `CInputError`.

/// Throws if `SaveFile` would fail because of a missing folder or missing permissions. Call this
/// before the user does any work that would then be lost.
void CheckSaving(const std::string& kind, const std::string& path);

/// Replaces the whole file, or leaves it as it is. `kind` names the content in the error.
void SaveFile(const std::string& kind, const std::string& path, std::string_view content);

/// Opens /dev/null in place of closed standard files. Call this first: otherwise the next file that
/// is opened would become the standard output.
void KeepStandardFiles();
/// Writes everything that was printed so far.
void FlushOutput();
