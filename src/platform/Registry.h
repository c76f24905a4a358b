#pragma once

#include "platform/Types.h"

#include <string>
#include <string_view>

// Keys with text values, which all programs of the user share. They are stored in a single file in
// the user's settings folder. Keys have paths with backslashes, and their case is ignored.

/// An opened key. It need not be closed.
struct HKEY {
    std::string path;
};

inline const HKEY HKEY_CLASSES_ROOT{};

constexpr LONG ERROR_FILE_NOT_FOUND = 2;
constexpr LONG ERROR_ACCESS_DENIED = 5;
constexpr LONG ERROR_NO_MORE_ITEMS = 259;

// These functions return ERROR_SUCCESS, or the reason why they did nothing.

LONG RegOpenKeyExA(const HKEY& parent, std::string_view name, HKEY* key);
/// Gets the name of the subkey with this index. Returns ERROR_NO_MORE_ITEMS after the last one.
LONG RegEnumKeyExA(const HKEY& key, DWORD index, std::string* name);
/// Deletes the key with everything below it.
LONG RegDeleteTreeA(const HKEY& parent, std::string_view name);

/// Sets a value, which may contain any bytes. Creates the key if it does not exist. A key's default
/// value has the name "".
LONG RegSetKeyValueA(const HKEY& parent, std::string_view key, std::string_view name,
                     std::string_view value);
LONG RegGetValueA(const HKEY& parent, std::string_view key, std::string_view name,
                  std::string* value);

namespace Platform {

/// Returns the registry file that this thread last failed to change, and the reason. Returns "" if
/// it never failed.
std::string GetRegistryError();
/// Uses another file from now on. Call it before other threads use the registry.
void SetRegistryFile(std::string_view path);

}  // namespace Platform
