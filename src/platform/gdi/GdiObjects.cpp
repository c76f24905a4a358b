#include "platform/gdi/GdiObjects.h"

#include "platform/gdi/GdiPixels.h"
#include "platform/gdi/GdiText.h"

#include <algorithm>
#include <atomic>
#include <cstring>

using namespace Platform;

namespace {

std::atomic<int> objectCount{0};

constexpr LONGLONG kMaxPixels = LONGLONG{1} << 26;

constexpr bool IsDepth(int bitsPerPixel) {
    return bitsPerPixel == 1 || bitsPerPixel == 8 || bitsPerPixel == 16 || bitsPerPixel == 24 ||
           bitsPerPixel == 32;
}

std::vector<DWORD> ReadColors(const BITMAPINFO& info) {
    std::vector<DWORD> colors;
    if (info.biBitCount > 8) return colors;
    for (int index = 0; index < 1 << info.biBitCount; ++index) {
        const RGBQUAD& color = info.bmiColors[index];
        colors.push_back(ToWord(RGB(color.rgbRed, color.rgbGreen, color.rgbBlue)));
    }
    return colors;
}

bool AreGreyLevels(const std::vector<DWORD>& colors) {
    DWORD level = 0;
    return colors.size() == 256 && std::ranges::all_of(colors, [&level](DWORD color) {
               return color == (0xFF000000 | 0x010101 * level++);
           });
}

std::shared_ptr<CGdiObject> CreateDefaultFont() {
    LOGFONTA font{};
    font.lfHeight = -11;
    font.lfWeight = 400;
    std::strcpy(font.lfFaceName, "sans-serif");
    const auto object = CreateFontIndirectA(&font)->shared_from_this();
    object->ReleaseSelf();
    return object;
}

}  // namespace

CObjectCounter::CObjectCounter() { ++objectCount; }

CObjectCounter::~CObjectCounter() { --objectCount; }

int CObjectCounter::Get() { return objectCount; }

std::shared_ptr<CBitmapObject> CBitmapObject::Create(const BITMAPINFO& info) {
    if (info.biWidth < 1 || info.biHeight < 1 || !IsDepth(info.biBitCount) ||
        LONGLONG{info.biWidth} * info.biHeight > kMaxPixels) {
        return nullptr;
    }
    const auto bitmap = std::make_shared<CBitmapObject>();
    bitmap->width_ = info.biWidth;
    bitmap->height_ = info.biHeight;
    bitmap->bitsPerPixel_ = info.biBitCount;
    bitmap->rowBytes_ = static_cast<int>((LONGLONG{info.biWidth} * info.biBitCount + 31) / 32 * 4);
    bitmap->colors_ = ReadColors(info);
    bitmap->hasGreyLevels_ = AreGreyLevels(bitmap->colors_);
    bitmap->pixels_.reset(
        static_cast<BYTE*>(std::calloc(bitmap->height_, std::size_t(bitmap->rowBytes_))));
    return bitmap->pixels_ ? bitmap : nullptr;
}

HBITMAP CreateDIBSection(const BITMAPINFO* info) { return ToHandle(CBitmapObject::Create(*info)); }

HBITMAP CreateCompatibleBitmap(HDC, int width, int height) {
    const auto bitmap = CBitmapObject::Create({width, height, 32, {}});
    if (bitmap) bitmap->hidesPixels = true;
    return ToHandle(bitmap);
}

HPEN CreatePenIndirect(const LOGPEN* pen) { return ToHandle(std::make_shared<CPenObject>(*pen)); }

HBRUSH CreateBrushIndirect(const LOGBRUSH* brush) {
    return ToHandle(std::make_shared<CBrushObject>(brush->lbColor));
}

BOOL GetObject(HGDIOBJ object, BITMAP* description) {
    auto* const bitmap = dynamic_cast<CBitmapObject*>(object);
    if (!bitmap) return FALSE;
    const bool showsPixels = !bitmap->hidesPixels && bitmap->GetHeight() > 0;
    *description = {bitmap->GetWidth(), bitmap->GetHeight(), bitmap->GetRowBytes(),
                    static_cast<WORD>(bitmap->GetBitsPerPixel()),
                    showsPixels ? bitmap->GetRow(bitmap->GetHeight() - 1) : nullptr};
    return TRUE;
}

BOOL GetObject(HGDIOBJ object, LOGPEN* description) {
    const auto* const pen = dynamic_cast<const CPenObject*>(object);
    if (!pen) return FALSE;
    *description = pen->description;
    return TRUE;
}

BOOL DeleteObject(HGDIOBJ object) {
    if (!object) return FALSE;
    object->ReleaseSelf();
    return TRUE;
}

HGDIOBJ GetStockObject(int object) {
    // DeleteObject has no effect on stock objects, because their handles do not own them.
    static const auto nullBrush = std::make_shared<CBrushObject>(std::nullopt);
    switch (object) {
        case NULL_BRUSH:
            return nullBrush.get();
        case DEFAULT_GUI_FONT: {
            static const auto font = CreateDefaultFont();
            return font.get();
        }
        default:
            return nullptr;
    }
}
