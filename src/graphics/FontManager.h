#pragma once

#include "core/system/CriticalSection.h"
#include "graphics/GdiFont.h"
#include "graphics/GdiHandle.h"

#include <optional>
#include <unordered_map>

namespace Orvel::Graphics {

/// Shares one platform font between all fonts with equal descriptions. Can be used on any thread.
class CFontManager {
public:
    static CFontManager& GetInstance();

    using CFontHandle = TGdiHandle<Platform::CGdiFont>;

    /// Returns a new handle after a font file has been added: the old font may be a substitute for
    /// a face that is available now.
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
