#pragma once

#include <string>

namespace Platform {

// The text that programs hand to each other, in UTF-8.

/// Empty when there is none, or when its owner does not answer in time.
std::string GetClipboardText();
void SetClipboardText(std::string text);

}  // namespace Platform
