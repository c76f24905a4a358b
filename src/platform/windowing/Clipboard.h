#pragma once

#include <string>

namespace Platform {

// The text in the clipboard, in UTF-8.

/// Returns the text that was copied last. If the program that owns it does not answer in time,
/// returns the last text that is known here.
std::string GetClipboardText();
void SetClipboardText(std::string text);

}  // namespace Platform
