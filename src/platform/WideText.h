#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Texts inside the system are UTF-8, those that cross COM interfaces are UTF-16. What is malformed
// becomes U+FFFD.

std::u16string MultiByteToWideChar(std::string_view text);
std::string WideCharToMultiByte(std::u16string_view text);

namespace Platform {

/// Cuts the first character off a text that has one.
char32_t TakeCharacter(std::string_view& text);

/// Copies what fits into a buffer of that many units and always ends it; no character is cut in
/// two.
void CopyText(std::u16string_view text, char16_t* buffer, std::size_t size);

}  // namespace Platform
