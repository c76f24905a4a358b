#pragma once

#include "platform/Types.h"

#include <string>
#include <string_view>

// Keys with text values that all programs of the user share, kept in one file among the user's
// settings. Keys are named by paths with backslashes; letter case does not count.

/// A key that was found. It needs no closing.
struct HKEY {
    std::string path;
};

inline const HKEY HKEY_CLASSES_ROOT{};

constexpr LONG ERROR_FILE_NOT_FOUND = 2;
constexpr LONG ERROR_ACCESS_DENIED = 5;
constexpr LONG ERROR_NO_MORE_ITEMS = 259;

// They answer ERROR_SUCCESS, or why they did nothing.

LONG RegOpenKeyExA(const HKEY& parent, std::string_view name, HKEY* key);
/// The name of the subkey with that index; ERROR_NO_MORE_ITEMS after the last one.
LONG RegEnumKeyExA(const HKEY& key, DWORD index, std::string* name);
/// Deletes the key with everything below it.
LONG RegDeleteTreeA(const HKEY& parent, std::string_view name);

/// Creates the key when it is missing, and keeps exactly the given bytes. A key's default value has
/// the name "".
LONG RegSetKeyValueA(const HKEY& parent, std::string_view key, std::string_view name,
                     std::string_view value);
LONG RegGetValueA(const HKEY& parent, std::string_view key, std::string_view name,
                  std::string* value);

namespace Platform {

/// The file that this thread could not write last, and why; "" when there was none.
std::string GetRegistryError();
/// Uses another file from now on. Call it before other threads use the registry.
void SetRegistryFile(std::string_view path);

}  // namespace Platform
