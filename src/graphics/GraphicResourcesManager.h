#pragma once

#include "core/CharString.h"
#include "core/system/CriticalSection.h"
#include "graphics/Bitmap.h"
#include "graphics/Image.h"

#include <future>
#include <memory>
#include <unordered_map>

namespace Orvel::Graphics {

/// Loads each picture once, also one that cannot be loaded, and keeps it until it is released. Any
/// thread may ask.
/// Paths are told apart by every letter. What callers get shares the bitmap, and is null when there
/// is no picture. The flag tells whether some of it is transparent.
class CGraphicResourcesManager {
public:
    CGraphicResourcesManager() = default;
    CGraphicResourcesManager(const CGraphicResourcesManager&) = delete;
    CGraphicResourcesManager& operator=(const CGraphicResourcesManager&) = delete;
    virtual ~CGraphicResourcesManager() = default;

    std::unique_ptr<ISharedImage> GetImage(const char* path, bool* hasAlpha);
    /// It is as transparent as the mask is dark. A mask that is missing changes nothing.
    std::unique_ptr<ISharedImage> GetImage(const char* path, const char* maskPath, bool* hasAlpha);
    /// The picture in black and white, as a mask for the mouse.
    std::unique_ptr<ISharedBitmap> GetMonochromeBitmap(const char* path);
    /// White where the picture is opaque; null when all of it is.
    std::unique_ptr<ISharedBitmap> GetAlphaMaskBitmap(const char* path);

    /// Lets go of the pictures that nobody else uses, or of everything, so that files are loaded
    /// again, also those that were missing.
    void ReleaseResources(bool all);

    /// Uses no cache.
    static std::unique_ptr<ISharedImage> LoadImageFile(const char* path, bool* hasAlpha);

private:
    struct CImageEntry {
        std::unique_ptr<ISharedImage> object;
        bool hasAlpha = false;
    };
    struct CBitmapEntry {
        std::unique_ptr<ISharedBitmap> object;
    };
    /// Whoever comes first makes the entry, without the lock, and others wait for it.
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
