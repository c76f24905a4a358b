#include "graphics/FontManager.h"

#include "platform/gdi/GdiText.h"

namespace Orvel::Graphics {

CFontManager& CFontManager::GetInstance() {
    static CFontManager manager;
    return manager;
}

CFontManager::CFontHandle CFontManager::AcquireFont(const IFontDescription& description) {
    const Core::CAutoLock lock(&lock_);
    CEntry& entry = fonts_[CFontFields(description)];
    // Creating a font is fast, so the lock can be held: the font's file is opened only when the
    // font is first used.
    const int readFontFiles = Platform::CountReadFontFiles();
    if (entry.users++ == 0 || entry.readFontFiles != readFontFiles) {
        entry.font = CFontHandle(CreateGDIFont(description));
        entry.readFontFiles = readFontFiles;
    }
    return entry.font;
}

void CFontManager::ReleaseFont(const IFontDescription& description) {
    const Core::CAutoLock lock(&lock_);
    const auto entry = fonts_.find(CFontFields(description));
    if (entry != fonts_.end() && --entry->second.users == 0) fonts_.erase(entry);
}

void CSharedFont::RenewHandle() const {
    ReleaseHandle();
    shared_ = manager_.AcquireFont(*this);
    handle_ = shared_.Get();
    acquired_.emplace(*this);
}

void CSharedFont::ReleaseHandle() const {
    if (acquired_) manager_.ReleaseFont(*acquired_);
    acquired_.reset();
    shared_ = {};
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
