#pragma once

#include "platform/gdi/FontGlyphs.h"

#include <memory>
#include <mutex>

namespace Platform {

class CFontObject : public CGdiFont {
public:
    explicit CFontObject(const LOGFONTA& description) : description(description) {}

    /// Needs the font's lock, since several threads may draw with the same font. The faces are only
    /// loaded on the first call: a font may never be drawn with, or may be created before its file
    /// is added.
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
