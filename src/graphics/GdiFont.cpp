/*
 * Converts between font descriptions and platform fonts, and keeps a font's handle in step with
 * its description. A changed description only marks the handle as stale; the next `GetHandle`
 * calls `RenewHandle`, which in `CFont` creates a new platform font and deletes the old one if it
 * was owned. `Attach` goes the other way and fills the description from a given handle.
 */
#include "graphics/GdiFont.h"

#include "core/Numbers.h"
#include "platform/gdi/GdiText.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <iterator>
#include <string>
#include <utility>

namespace Orvel::Graphics {

namespace {

constexpr BYTE kQualities[] = {DEFAULT_QUALITY, ANTIALIASED_QUALITY, CLEARTYPE_QUALITY,
                               NONANTIALIASED_QUALITY};

BYTE ToPlatformQuality(int quality) {
    return quality >= 0 && quality < std::ssize(kQualities) ? kQualities[quality] : DEFAULT_QUALITY;
}

// A quality that is not in the table, such as DRAFT_QUALITY, becomes 0.
int FromPlatformQuality(BYTE quality) {
    const auto* const found = std::ranges::find(kQualities, quality);
    return found == std::end(kQualities) ? 0 : static_cast<int>(found - kQualities);
}

/// Copies the name. If it is too long, it is cut between two UTF-8 characters.
template <std::size_t size>
void CopyName(const char* name, char (&target)[size]) {
    std::size_t length = std::strlen(name);
    if (length >= size) {
        // `name[length]` is the first byte that is dropped. With 32 bytes of space, `length`
        // starts at 31; if byte 31 continues a character that began at byte 30, the loop steps
        // back to 30 and drops the whole character.
        length = size - 1;
        while (length > 0 && (name[length] & 0xC0) == 0x80) --length;
    }
    std::memcpy(target, name, length);
    target[length] = '\0';
}

}  // namespace

HFONT CreateGDIFont(const IFontDescription& description) {
    LOGFONTA font{};
    CopyName(description.GetFaceName(), font.lfFaceName);
    font.lfWidth = description.GetWidth();
    font.lfHeight = description.GetHeight();
    font.lfQuality = ToPlatformQuality(description.GetQuality());
    font.lfWeight = description.GetWeight();
    font.lfItalic = description.IsItalic();
    font.lfUnderline = description.IsUnderline();
    font.lfStrikeOut = description.IsStrikeOut();
    // The platform counts in tenths of a degree: 12.34 degrees become 123, which is read back as
    // 12.3.
    font.lfEscapement = Core::ToInt(std::round(description.GetEscapement() * 10.0));
    return CreateFontIndirectA(&font);
}

void ReadFontDescription(HFONT handle, IFontDescription& description) {
    LOGFONTA font;
    if (!GetObject(handle, &font)) return;
    description.SetFaceName(font.lfFaceName);
    description.SetWidth(font.lfWidth);
    description.SetHeight(font.lfHeight);
    description.SetQuality(FromPlatformQuality(font.lfQuality));
    description.SetWeight(font.lfWeight);
    description.SetItalic(font.lfItalic == 1);
    description.SetUnderline(font.lfUnderline == 1);
    description.SetStrikeOut(font.lfStrikeOut == 1);
    description.SetEscapement(static_cast<float>(font.lfEscapement * 0.1));
}

std::shared_ptr<void> AddPrivateFont(const char* path) {
    struct CPrivateFont {
        ~CPrivateFont() { RemoveFontResourceExA(path.c_str()); }
        const std::string path;
    };
    if (AddFontResourceExA(path) == 0) return nullptr;
    // The pointer remembers the real type behind `void`, so its last copy runs `~CPrivateFont`,
    // which needs its own copy of the path.
    return std::make_shared<CPrivateFont>(path);
}

HFONT CLazyFont::GetHandle() const {
    if (isStale_) {
        RenewHandle();
        isStale_ = false;
    }
    return handle_;
}

void CFont::Attach(HFONT handle, Core::EOwnership ownership) {
    SetHandle(handle, ownership);
    if (handle) {
        ReadFontDescription(handle, *this);
    } else {
        Assign(CFontDescription());
    }
    // This must come last: filling the description can mark the handle as stale, and `GetHandle`
    // would then replace the attached font.
    isStale_ = false;
}

HFONT CFont::Detach() {
    // Creates the font first if it is missing or stale, so the caller gets one that matches the
    // description.
    GetHandle();
    return std::exchange(handle_, nullptr);
}

void CFont::RenewHandle() const { SetHandle(CreateGDIFont(*this), Core::kOwned); }

void CFont::SetHandle(HFONT handle, Core::EOwnership ownership) const {
    // Setting the same handle again must not delete it; only the ownership changes then.
    if (ownership_ == Core::kOwned && handle_ != handle) DeleteObject(handle_);
    handle_ = handle;
    ownership_ = ownership;
}

}  // namespace Orvel::Graphics
