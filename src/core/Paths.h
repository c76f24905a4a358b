#pragma once

#include "core/CharString.h"

// These functions only process the text of paths. They never access files.

namespace Orvel::CoreUtilities {

/// Whether the path begins with a drive or a server and names something there: 'C:\a', '\\x', but
/// not 'C:\'.
bool IsAbsolutePath(const Core::CCharString& path);

/// Makes every separator a single backslash; a network path keeps its two at the beginning.
void NormalizePath(Core::CCharString& path);
/// An empty path stays empty.
void AddTrailingSeparator(Core::CCharString& path);
void AppendToPath(Core::CCharString& path, const char* name);

/// Puts `folder` before a relative path. Returns false if the path is already absolute.
bool MakeAbsolutePath(Core::CCharString& path, const char* folder);
/// Normalizes the path. If it is in the folder, ignoring case, removes the folder from it and
/// returns true.
bool MakeRelativePath(Core::CCharString& path, const char* folder);

/// Returns the text from the last dot of the whole path to its end, even if there is a separator
/// after that dot.
Core::CCharString GetFileExtension(const Core::CCharString& path);
/// Returns the path up to and including its last separator.
Core::CCharString GetFolderPath(const Core::CCharString& path);
/// Returns the last name, ignoring separators at the end.
Core::CCharString GetLastPathComponent(const Core::CCharString& path);
/// The last name without its extension.
Core::CCharString GetFileTitle(const Core::CCharString& path);

}  // namespace Orvel::CoreUtilities
