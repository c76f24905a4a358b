#include "graphics/FontManager.h"

namespace Orvel::Graphics {

CFontManager& CFontManager::GetInstance() {
    static CFontManager manager;
    return manager;
}

HFONT CFontManager::AcquireFont(const IFontDescription& description) {
    const Core::CAutoLock lock(&lock_);
    CEntry& entry = fonts_[CFontFields(description)];
    // This is fast, although it holds the lock: the font's file is only opened when it is first
    // used.
    if (entry.users++ == 0) entry.font = TGdiHandle<Platform::CGdiFont>(CreateGDIFont(description));
    return entry.font.Get();
}

void CFontManager::ReleaseFont(const IFontDescription& description) {
    const Core::CAutoLock lock(&lock_);
    const auto entry = fonts_.find(CFontFields(description));
    if (entry != fonts_.end() && --entry->second.users == 0) fonts_.erase(entry);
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
    static const auto font = [] {
        const CFont platformFont(static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT)),
                                 Core::kBorrowed);
        auto shared = std::make_unique<CSharedFont>(CFontManager::GetInstance(), platformFont);
        // Create the handle now, since several threads may use this font later.
        shared->GetHandle();
        return shared;
    }();
    return *font;
}

IFontDescription& GetDefaultFontDescription() { return GetDefaultFont(); }

}  // namespace Orvel::Graphics
