#include "graphics/GraphicResourcesManager.h"

#include "core/TextUtilities.h"
#include "graphics/GdiBitmap.h"
#include "graphics/GdiImage.h"
#include "graphics/ImageFile.h"
#include "graphics/ImageUtilities.h"

#include <chrono>

namespace Orvel::Graphics {

namespace {

/// Returns the number of owners of the entry's object, including the cache, or 0 if there is no
/// object. An object that is still being created counts as in use.
template <class TEntry>
int CountOwners(const std::shared_future<TEntry>& entry) {
    if (entry.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return 2;
    const auto& object = entry.get().object;
    return object ? object->GetReferenceCount() : 0;
}

std::unique_ptr<ISharedBitmap> CreateMonochrome(const IImage& image) {
    auto bitmap = std::make_unique<CDIBBitmap>(image.GetSize(), 1);
    if (!bitmap->GetBits()) return nullptr;
    DrawImageIntoBitmap(image, *bitmap, {0, 0});
    return bitmap;
}

}  // namespace

std::unique_ptr<ISharedImage> CGraphicResourcesManager::LoadImageFile(const char* path,
                                                                      bool* hasAlpha) {
    const HBITMAP bitmap = LoadBitmapFile(path, hasAlpha);
    return bitmap ? std::make_unique<CSharedImage>(bitmap) : nullptr;
}

template <class TEntry, class TMake>
std::shared_future<TEntry> CGraphicResourcesManager::GetEntry(CCache<TEntry>& cache,
                                                              const Core::CCharString& key,
                                                              TMake make) {
    std::shared_future<TEntry> entry;
    {
        const Core::CAutoLock lock(&lock_);
        const auto [place, isNew] = cache.try_emplace(key);
        if (isNew) place->second = std::async(std::launch::deferred, make).share();
        entry = place->second;
    }
    entry.wait();
    return entry;
}

std::shared_future<CGraphicResourcesManager::CImageEntry> CGraphicResourcesManager::GetImageEntry(
    const char* path) {
    return GetEntry(images_, path, [path] {
        CImageEntry entry;
        entry.object = LoadImageFile(path, &entry.hasAlpha);
        if (!entry.object) entry.hasAlpha = false;
        return entry;
    });
}

std::unique_ptr<ISharedImage> CGraphicResourcesManager::GetImage(const char* path, bool* hasAlpha) {
    return GetImage(path, nullptr, hasAlpha);
}

std::unique_ptr<ISharedImage> CGraphicResourcesManager::GetImage(const char* path,
                                                                 const char* maskPath,
                                                                 bool* hasAlpha) {
    const std::shared_future<CImageEntry> entry = GetMaskedEntry(path, maskPath);
    const auto& [object, objectHasAlpha] = entry.get();
    if (hasAlpha) *hasAlpha = objectHasAlpha;
    return object ? object->Clone() : nullptr;
}

std::shared_future<CGraphicResourcesManager::CImageEntry> CGraphicResourcesManager::GetMaskedEntry(
    const char* path, const char* maskPath) {
    if (CoreUtilities::StringLength(maskPath) == 0) return GetImageEntry(path);
    Core::CCharString key(path);
    key.Append("<+>", false);
    key.Append(maskPath, false);
    const auto masked = GetEntry(images_, key, [this, path, maskPath] {
        const auto image = GetImageEntry(path);
        const auto mask = GetImageEntry(image.get().object ? maskPath : nullptr);
        if (!mask.get().object) return CImageEntry();
        return CImageEntry{ApplyLuminanceMask(*image.get().object, *mask.get().object), true};
    });
    return masked.get().object ? masked : GetImageEntry(path);
}

template <class TCreate>
std::unique_ptr<ISharedBitmap> CGraphicResourcesManager::GetBitmap(const Core::CCharString& key,
                                                                   TCreate create) {
    const auto entry = GetEntry(bitmaps_, key, [create] { return CBitmapEntry{create()}; });
    return entry.get().object ? entry.get().object->Clone() : nullptr;
}

std::unique_ptr<ISharedBitmap> CGraphicResourcesManager::GetMonochromeBitmap(const char* path) {
    return GetBitmap(path, [this, path] {
        const auto image = GetImageEntry(path);
        return image.get().object ? CreateMonochrome(*image.get().object) : nullptr;
    });
}

std::unique_ptr<ISharedBitmap> CGraphicResourcesManager::GetAlphaMaskBitmap(const char* path) {
    Core::CCharString key(path);
    key.Append(":alpha", false);
    return GetBitmap(key, [this, path] {
        const auto image = GetImageEntry(path);
        return image.get().hasAlpha ? CreateAlphaMask(*image.get().object) : nullptr;
    });
}

void CGraphicResourcesManager::ReleaseResources(bool all) {
    const auto isReleased = [all](const auto& entry) {
        return all || CountOwners(entry.second) <= 1;
    };
    const Core::CAutoLock lock(&lock_);
    std::erase_if(images_, isReleased);
    std::erase_if(bitmaps_, isReleased);
}

}  // namespace Orvel::Graphics
