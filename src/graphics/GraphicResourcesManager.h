#pragma once

#include "core/CharString.h"
#include "core/system/CriticalSection.h"
#include "graphics/Bitmap.h"
#include "graphics/Image.h"

#include <future>
#include <memory>
#include <unordered_map>

namespace Orvel::Graphics {

/// Caches pictures until `ReleaseResources`. Until then, each file is loaded only once, even if
/// that fails. All functions can be called on any thread, and return null if the picture cannot be
/// loaded. Paths are case-sensitive. Objects that are returned for equal arguments share one
/// bitmap. `hasAlpha`, which may be null, receives whether parts of the picture may be transparent.
class CGraphicResourcesManager {
public:
    CGraphicResourcesManager() = default;
    CGraphicResourcesManager(const CGraphicResourcesManager&) = delete;
    CGraphicResourcesManager& operator=(const CGraphicResourcesManager&) = delete;
    virtual ~CGraphicResourcesManager() = default;

    std::unique_ptr<ISharedImage> GetImage(const char* path, bool* hasAlpha);
    /// Uses the luminance of the mask as the picture's alpha. A mask that cannot be loaded is
    /// ignored.
    std::unique_ptr<ISharedImage> GetImage(const char* path, const char* maskPath, bool* hasAlpha);
    /// Returns the picture in black and white, as a mask for the mouse.
    std::unique_ptr<ISharedBitmap> GetMonochromeBitmap(const char* path);
    /// Returns a mask that is white where the picture is at least half opaque, or null if the
    /// picture has no alpha.
    std::unique_ptr<ISharedBitmap> GetAlphaMaskBitmap(const char* path);

    /// Empties the cache or, if `all` is false, removes only pictures that are not in use and files
    /// that could not be loaded. Removed files are loaded again when needed.
    void ReleaseResources(bool all);

    /// Loads the picture without using the cache.
    static std::unique_ptr<ISharedImage> LoadImageFile(const char* path, bool* hasAlpha);

private:
    struct CImageEntry {
        std::unique_ptr<ISharedImage> object;
        bool hasAlpha = false;
    };
    struct CBitmapEntry {
        std::unique_ptr<ISharedBitmap> object;
    };
    /// The first thread that needs an entry creates it, without holding the lock. Other threads
    /// wait for the result.
    template <class TEntry>
    using CCache =
        std::unordered_map<Core::CCharString, std::shared_future<TEntry>,
                           CoreUtilities::CCharStringHash, CoreUtilities::CCharStringEquals>;

    template <class TEntry, class TMake>
    std::shared_future<TEntry> GetEntry(CCache<TEntry>& cache, const Core::CCharString& key,
                                        TMake make);
    std::shared_future<CImageEntry> GetImageEntry(const char* path);
    std::shared_future<CImageEntry> GetMaskedEntry(const char* path, const char* maskPath);
    template <class TCreate>
    std::unique_ptr<ISharedBitmap> GetBitmap(const Core::CCharString& key, TCreate create);

    System::CCriticalSection lock_;
    CCache<CImageEntry> images_;
    CCache<CBitmapEntry> bitmaps_;
};

}  // namespace Orvel::Graphics
