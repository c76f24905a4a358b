#include "SkinEngine/UI/ImageAttributes.h"

#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "graphics/ImageCatalog.h"
#include "gui/ResourcesManager.h"

namespace Orvel::SkinEngine {

CSkinImage LoadImageAttribute(CSkinUIElementsHandler& handler,
                              const Containers::IConstNamedAttributes& attributes,
                              const CSkinParser::CNameParts& parts) {
    CSkinImage result;
    const auto path = handler.GetParser().FindImageFile(attributes, parts);
    if (path) {
        result.image = handler.GetResources().GetGraphicResources().GetImage(path->GetString(),
                                                                             &result.hasAlpha);
    }
    return result;
}

bool LoadCatalogImage(CSkinUIElementsHandler& handler, Graphics::CImageCatalog& catalog, int index,
                      const Containers::IConstNamedAttributes& attributes,
                      const CSkinParser::CNameParts& parts) {
    const CSkinImage loaded = LoadImageAttribute(handler, attributes, parts);
    if (loaded.image) catalog.SetImage(index, *loaded.image, loaded.mouseMask.get());
    return loaded.image != nullptr;
}

void LoadStateImages(CSkinUIElementsHandler&, Graphics::CImageCatalog&,
                     const Containers::IConstNamedAttributes&) {}

void ReadStateImages(CSkinUIElementsHandler&, DataModel::GUIWidgets::CPushableImageWidgetGraphics&,
                     const Containers::IConstNamedAttributes&) {}

}  // namespace Orvel::SkinEngine
