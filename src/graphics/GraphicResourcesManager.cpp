#include "graphics/GraphicResourcesManager.h"

#include "core/TextUtilities.h"
#include "graphics/GdiBitmap.h"
#include "graphics/GdiImage.h"
#include "graphics/ImageFile.h"
#include "graphics/ImageUtilities.h"

namespace Orvel::Graphics {

namespace {

template <class TEntry>
bool IsUnused(const TEntry& entry) {
    return entry.second.object && entry.second.object->GetReferenceCount() == 1;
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

const CGraphicResourcesManager::CImageEntry& CGraphicResourcesManager::GetImageEntry(
    const char* path) {
    static const CImageEntry none;
    if (CoreUtilities::StringLength(path) == 0) return none;
    const auto [place, isNew] = images_.try_emplace(path);
    CImageEntry& entry = place->second;
    if (isNew) {
        entry.object = LoadImageFile(path, &entry.hasAlpha);
        if (!entry.object) entry.hasAlpha = false;
    }
    return entry;
}

std::unique_ptr<ISharedImage> CGraphicResourcesManager::GetImage(const char* path, bool* hasAlpha) {
    return GetImage(path, nullptr, hasAlpha);
}

std::unique_ptr<ISharedImage> CGraphicResourcesManager::GetImage(const char* path,
                                                                 const char* maskPath,
                                                                 bool* hasAlpha) {
    const CImageEntry& entry = GetMaskedEntry(path, maskPath);
    if (hasAlpha) *hasAlpha = entry.hasAlpha;
    return entry.object ? entry.object->Clone() : nullptr;
}

const CGraphicResourcesManager::CImageEntry& CGraphicResourcesManager::GetMaskedEntry(
    const char* path, const char* maskPath) {
    if (CoreUtilities::StringLength(maskPath) == 0) return GetImageEntry(path);
    Core::CCharString key(path);
    key.Append("<+>", false);
    key.Append(maskPath, false);
    const auto found = images_.find(key);
    if (found != images_.end()) return found->second;

    const CImageEntry& image = GetImageEntry(path);
    const CImageEntry& mask = GetImageEntry(image.object ? maskPath : nullptr);
    if (!mask.object) return image;
    CImageEntry masked;
    masked.object = ApplyLuminanceMask(*image.object, *mask.object);
    masked.hasAlpha = masked.object != nullptr;
    return images_.try_emplace(key, std::move(masked)).first->second;
}

template <class TCreate>
std::unique_ptr<ISharedBitmap> CGraphicResourcesManager::GetBitmap(const Core::CCharString& key,
                                                                   TCreate create) {
    const auto found = bitmaps_.find(key);
    if (found != bitmaps_.end()) return found->second.object->Clone();
    std::unique_ptr<ISharedBitmap> bitmap = create();
    if (!bitmap) return nullptr;
    return bitmaps_.try_emplace(key, std::move(bitmap)).first->second.object->Clone();
}

std::unique_ptr<ISharedBitmap> CGraphicResourcesManager::GetMonochromeBitmap(const char* path) {
    return GetBitmap(path, [this, path] {
        const CImageEntry& image = GetImageEntry(path);
        return image.object ? CreateMonochrome(*image.object) : nullptr;
    });
}

std::unique_ptr<ISharedBitmap> CGraphicResourcesManager::GetAlphaMaskBitmap(const char* path) {
    Core::CCharString key(path);
    key.Append(":alpha", false);
    return GetBitmap(key, [this, path] {
        const CImageEntry& image = GetImageEntry(path);
        return image.hasAlpha ? CreateAlphaMask(*image.object) : nullptr;
    });
}

void CGraphicResourcesManager::ReleaseResources(bool all) {
    std::erase_if(images_, [all](const auto& entry) { return all || IsUnused(entry); });
    std::erase_if(bitmaps_, [all](const auto& entry) { return all || IsUnused(entry); });
}

}  // namespace Orvel::Graphics
