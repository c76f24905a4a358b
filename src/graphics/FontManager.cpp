#include "graphics/FontManager.h"

namespace Orvel::Graphics {

CFontManager& CFontManager::GetInstance() {
    static CFontManager manager;
    return manager;
}

HFONT CFontManager::AcquireFont(const IFontDescription& description) {
    std::unique_ptr<Core::CSharedHandle>& font = fonts_[CFontFields(description)];
    if (font) {
        font->ChangeCount(1);
    } else {
        font = std::make_unique<Core::CSharedHandle>(CreateGDIFont(description));
    }
    return static_cast<HFONT>(font->handle);
}

void CFontManager::ReleaseFont(const IFontDescription& description) {
    const auto entry = fonts_.find(CFontFields(description));
    if (entry == fonts_.end()) return;
    Core::CSharedHandle& font = *entry->second;
    font.ChangeCount(-1);
    if (font.count > 0) return;
    DeleteObject(static_cast<HFONT>(font.handle));
    fonts_.erase(entry);
}

void CSharedFont::RenewHandle() const {
    ReleaseHandle();
    handle_ = manager_.AcquireFont(*this);
    acquired_.emplace(*this);
}

void CSharedFont::ReleaseHandle() const {
    if (acquired_) manager_.ReleaseFont(*acquired_);
    acquired_.reset();
}

IFont& GetDefaultFont() {
    static CSharedFont font(CFontManager::GetInstance(),
                            CFont(static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT)), false));
    // The manager keeps the platform's font for it from the start.
    font.GetHandle();
    return font;
}

IFontDescription& GetDefaultFontDescription() { return GetDefaultFont(); }

}  // namespace Orvel::Graphics
