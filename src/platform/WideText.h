#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Texts are UTF-8 inside the system, but UTF-16 in COM interfaces. Malformed characters become
// U+FFFD.

std::u16string MultiByteToWideChar(std::string_view text);
std::string WideCharToMultiByte(std::u16string_view text);

namespace Platform {

/// Removes the first character from the text and returns it. The text must not be empty.
char32_t TakeCharacter(std::string_view& text);

/// Copies as much of the text as fits into a buffer of `size` units, including the terminating
/// zero. No character is cut in two.
void CopyText(std::u16string_view text, char16_t* buffer, std::size_t size);

}  // namespace Platform
