#pragma once

#include "core/CharString.h"

// The text of paths. Nothing here looks at a file.

namespace Orvel::CoreUtilities {

/// Whether the path begins with a drive or a server and names something there: 'C:\a', '\\x', but
/// not 'C:\'.
bool IsAbsolutePath(const Core::CCharString& path);

/// Makes every separator a single backslash; a network path keeps its two at the beginning.
void NormalizePath(Core::CCharString& path);
/// An empty path stays empty.
void AddTrailingSeparator(Core::CCharString& path);
void AppendToPath(Core::CCharString& path, const char* name);

/// Puts the folder before a path that is not absolute; false when it is.
bool MakeAbsolutePath(Core::CCharString& path, const char* folder);
/// Normalizes the path. When it lies in the folder, in whatever letter case, takes the folder off
/// and returns true.
bool MakeRelativePath(Core::CCharString& path, const char* folder);

/// From the last point of the whole path on; a separator after it does not count.
Core::CCharString GetFileExtension(const Core::CCharString& path);
/// Up to the last separator, which is included.
Core::CCharString GetFolderPath(const Core::CCharString& path);
/// The last name, also before separators at the end.
Core::CCharString GetLastPathComponent(const Core::CCharString& path);
/// The last name without its extension.
Core::CCharString GetFileTitle(const Core::CCharString& path);

}  // namespace Orvel::CoreUtilities
