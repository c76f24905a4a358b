#pragma once

#include "core/Geometry.h"
#include "core/SharedHandle.h"
#include "platform/gdi/Gdi.h"

namespace Orvel::Graphics {

/// A shared handle to a drawing object of the platform. The last copy of the handle deletes the
/// object.
template <class TObject>
using TGdiHandle = Core::TSharedHandle<TObject, DeleteObject>;

using CBitmapHandle = TGdiHandle<Platform::CGdiBitmap>;

/// Returns only zeros for a null bitmap.
inline BITMAP DescribeBitmap(HBITMAP bitmap) {
    BITMAP description{};
    GetObject(bitmap, &description);
    return description;
}

inline Core::C2DSize GetBitmapSize(HBITMAP bitmap) {
    const BITMAP description = DescribeBitmap(bitmap);
    return {description.bmWidth, description.bmHeight};
}

}  // namespace Orvel::Graphics
