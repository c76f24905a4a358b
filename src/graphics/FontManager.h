#pragma once

#include "core/system/CriticalSection.h"
#include "graphics/GdiFont.h"
#include "graphics/GdiHandle.h"

#include <optional>
#include <unordered_map>

namespace Orvel::Graphics {

/// Lets all fonts with equal descriptions share one font of the platform, on any thread.
class CFontManager {
public:
    static CFontManager& GetInstance();

    using CFontHandle = TGdiHandle<Platform::CGdiFont>;

    /// After a font file was added, returns another handle than before, since the old one may use a
    /// substitute for the added face.
    CFontHandle AcquireFont(const IFontDescription& description);
    /// Call this once for each `AcquireFont`, with an equal description.
    void ReleaseFont(const IFontDescription& description);

private:
    struct CFaceNameHash {
        std::size_t operator()(const CFontFields& fields) const {
            return CoreUtilities::CCharStringHash()(fields.faceName);
        }
    };

    struct CEntry {
        CFontHandle font;
        int users = 0;
        int readFontFiles = 0;
    };

    System::CCriticalSection lock_;
    std::unordered_map<CFontFields, CEntry, CFaceNameHash> fonts_;
};

/// A font whose handle belongs to the font manager.
class CSharedFont : public CLazyFont {
public:
    explicit CSharedFont(CFontManager& manager) : manager_(manager) {}
    CSharedFont(CFontManager& manager, const IFontDescription& description)
        : CLazyFont(description), manager_(manager) {}
    CSharedFont(const CSharedFont& other) : CLazyFont(other), manager_(other.manager_) {}
    ~CSharedFont() override { ReleaseHandle(); }

    std::unique_ptr<IFont> Clone() const override { return std::make_unique<CSharedFont>(*this); }

private:
    void RenewHandle() const override;
    void ReleaseHandle() const;

    CFontManager& manager_;
    /// The description that was used to acquire the handle. Empty if there is no handle.
    mutable std::optional<CFontDescription> acquired_;
    mutable CFontManager::CFontHandle shared_;
};

/// The default font of all texts. It looks like the platform's font for user interfaces.
IFont& GetDefaultFont();
IFontDescription& GetDefaultFontDescription();

}  // namespace Orvel::Graphics
