#pragma once

#include "core/SharedHandle.h"
#include "platform/Gdi.h"

namespace Orvel::Graphics {

/// An object of the platform, which its last owner deletes.
template <class TObject>
using TGdiHandle = Core::TSharedHandle<TObject, DeleteObject>;

using CBitmapHandle = TGdiHandle<Platform::CGdiBitmap>;

}  // namespace Orvel::Graphics
