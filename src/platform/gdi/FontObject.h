#pragma once

#include "platform/gdi/FontGlyphs.h"

#include <memory>
#include <mutex>

namespace Platform {

class CFontObject : public CGdiFont {
public:
    explicit CFontObject(const LOGFONTA& description) : description(description) {}

    /// The caller holds the font's lock, as several threads may draw with one font. They are looked
    /// for on first use: a font may only be read, or be made before its file is added.
    CFontGlyphs& GetGlyphs() {
        if (!glyphs_) glyphs_ = std::make_unique<CFontGlyphs>(description);
        return *glyphs_;
    }

    std::mutex lock;

    const LOGFONTA description;

private:
    std::unique_ptr<CFontGlyphs> glyphs_;
};

}  // namespace Platform
