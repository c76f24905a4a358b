#pragma once

#include <string>

namespace Platform {

// The text in the clipboard, in UTF-8.

/// Returns the text that was copied last, or "" if the clipboard holds none. If another program
/// owns it and does not answer in time, returns the last text that this process copied or received.
std::string GetClipboardText();
void SetClipboardText(std::string text);

}  // namespace Platform
