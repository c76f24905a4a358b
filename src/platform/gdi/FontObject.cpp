/*
 * Creates font objects and returns their descriptions, and forwards font files to the shared
 * `CFontLibrary`. Adding and removing convert the path in the same way, since the library
 * recognises a file by it.
 */
#include "platform/gdi/FontObject.h"

#include "platform/Path.h"

using namespace Platform;

HFONT CreateFontIndirectA(const LOGFONTA* font) {
    return font ? ToHandle(std::make_shared<CFontObject>(*font)) : nullptr;
}

BOOL GetObject(HGDIOBJ object, LOGFONTA* font) {
    // Null for a null handle as well as for other kinds of objects. `font` is then left unchanged.
    const auto* const described = dynamic_cast<const CFontObject*>(object);
    if (described) *font = described->description;
    return described != nullptr;
}

int AddFontResourceExA(const char* path) {
    return CFontLibrary::Get()->AddFile(ToNativePath(path));
}

int Platform::CountReadFontFiles() { return CFontLibrary::Get()->CountReadFiles(); }

BOOL RemoveFontResourceExA(const char* path) {
    return CFontLibrary::Get()->RemoveFile(ToNativePath(path));
}
