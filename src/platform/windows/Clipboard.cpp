/*
 * Keeps the clipboard's text in the window system, and exchanges it with other programs through
 * the display, if there is one.
 */
#include "platform/windows/Clipboard.h"

#include "platform/windows/WindowSystem.h"

#include <utility>

using namespace Platform;

std::string Platform::GetClipboardText() {
    CLockedSystem system;
    // Passes the lock on, since the display releases it while waiting for an answer.
    if (system->display) system->display->FetchClipboard(system.GetLock());
    return system->clipboard;
}

void Platform::SetClipboardText(std::string text) {
    const CLockedSystem system;
    system->clipboard = std::move(text);
    if (system->display) system->display->OfferClipboard();
}
