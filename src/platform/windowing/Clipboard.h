#pragma once

#include <string>

namespace Platform {

// The text in the clipboard, in UTF-8.

/// Returns the text that was copied last. Returns "" if the clipboard holds none, or if the program
/// that owns it does not answer in time.
std::string GetClipboardText();
void SetClipboardText(std::string text);

}  // namespace Platform
