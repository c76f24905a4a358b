#pragma once

#include "SkinEngine/SkinParser.h"
#include "graphics/Bitmap.h"
#include "graphics/Image.h"

#include <memory>

namespace Orvel::Graphics {
class CImageCatalog;
}
namespace Orvel::DataModel::GUIWidgets {
class CPushableImageWidgetGraphics;
}

namespace Orvel::SkinEngine {

class CSkinUIElementsHandler;

/// A picture that an attribute names, with the mask that tells where it takes the mouse.
struct CSkinImage {
    std::unique_ptr<Graphics::ISharedImage> image;  // null when there is none
    std::unique_ptr<Graphics::ISharedBitmap> mouseMask;
    bool hasAlpha = false;
};

/// The parts of the attribute's name are as in `CSkinParser::FindImageFile`.
CSkinImage LoadImageAttribute(CSkinUIElementsHandler& handler,
                              const Containers::IConstNamedAttributes& attributes,
                              const CSkinParser::CNameParts& parts);
/// Puts the picture into a catalog. Without one the catalog keeps what it has, and the result is
/// false.
bool LoadCatalogImage(CSkinUIElementsHandler& handler, Graphics::CImageCatalog& catalog, int index,
                      const Containers::IConstNamedAttributes& attributes,
                      const CSkinParser::CNameParts& parts);
/// The picture of each state of a widget: "image", "image_disabled" and so on.
void LoadStateImages(CSkinUIElementsHandler& handler, Graphics::CImageCatalog& catalog,
                     const Containers::IConstNamedAttributes& attributes);
/// The same, after which the graphics is as large as its largest picture.
void ReadStateImages(CSkinUIElementsHandler& handler,
                     DataModel::GUIWidgets::CPushableImageWidgetGraphics& graphics,
                     const Containers::IConstNamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
