/*
 * Both functions hold a temporary CLockedSystem until the text is copied or moved.
 */
#include "platform/Clipboard.h"

#include "platform/WindowSystem.h"

#include <utility>

std::string Platform::GetClipboardText() { return CLockedSystem()->clipboard; }

void Platform::SetClipboardText(std::string text) { CLockedSystem()->clipboard = std::move(text); }
