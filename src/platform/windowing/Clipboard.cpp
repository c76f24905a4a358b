/*
 * Reads and replaces the text that the locked system keeps; a display is asked before reading, and
 * told only after the new text is stored.
 */
#include "platform/windowing/Clipboard.h"

#include "platform/windowing/WindowSystem.h"

#include <utility>

using namespace Platform;

std::string Platform::GetClipboardText() {
    CLockedSystem system;
    if (system->display) system->display->FetchClipboard(system.GetLock());
    return system->clipboard;
}

void Platform::SetClipboardText(std::string text) {
    const CLockedSystem system;
    system->clipboard = std::move(text);
    if (system->display) system->display->OfferClipboard();
}
