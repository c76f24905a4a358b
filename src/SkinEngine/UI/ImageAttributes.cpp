#include "SkinEngine/UI/ImageAttributes.h"

#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "datamodel/widgets/PushableWidgets.h"
#include "graphics/ImageCatalog.h"
#include "gui/ResourcesManager.h"

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;
using DataModel::GUIWidgets::PushableWidget;

CSkinImage LoadImageAttribute(CSkinUIElementsHandler& handler,
                              const IConstNamedAttributes& attributes,
                              const CSkinParser::CNameParts& parts) {
    const CSkinParser& parser = handler.GetParser();
    Graphics::CGraphicResourcesManager& resources = handler.GetResources().GetGraphicResources();
    const auto path = parser.FindImageFile(attributes, parts);
    if (!path) return {};

    CSkinImage loaded;
    const auto mask = parser.FindImageFileWithSuffixes(attributes, parts, {"_mask"});
    loaded.image = mask ? resources.GetImage(path->GetString(), mask->GetString(), &loaded.hasAlpha)
                        : resources.GetImage(path->GetString(), &loaded.hasAlpha);
    const auto mouseMask = parser.FindImageFileWithSuffixes(attributes, parts, {"_mouse", "_mask"});
    if (mouseMask) {
        loaded.mouseMask = resources.GetMonochromeBitmap(mouseMask->GetString());
    } else if (loaded.hasAlpha) {
        loaded.mouseMask = resources.GetAlphaMaskBitmap(path->GetString());
    }
    return loaded;
}

bool LoadCatalogImage(CSkinUIElementsHandler& handler, Graphics::CImageCatalog& catalog, int index,
                      const IConstNamedAttributes& attributes,
                      const CSkinParser::CNameParts& parts) {
    const CSkinImage loaded = LoadImageAttribute(handler, attributes, parts);
    if (!loaded.image) return false;
    if (loaded.hasAlpha) {
        catalog.SetAlphaImage(index, *loaded.image, loaded.mouseMask.get());
    } else {
        catalog.SetImage(index, *loaded.image, loaded.mouseMask.get());
    }
    return true;
}

void LoadStateImages(CSkinUIElementsHandler& handler, Graphics::CImageCatalog& catalog,
                     const IConstNamedAttributes& attributes) {
    LoadCatalogImage(handler, catalog, PushableWidget::kNormal, attributes, {"image"});
    static constexpr std::pair<const char*, int> kStates[] = {
        {"_disabled", PushableWidget::kDisabled},
        {"_hover", PushableWidget::kMouseOver},
        {"_focus", PushableWidget::kFocused},
        {"_pushed", PushableWidget::kPushed}};
    for (const auto& [suffix, state] : kStates) {
        LoadCatalogImage(handler, catalog, state, attributes, {"image", suffix});
    }
}

void ReadStateImages(CSkinUIElementsHandler& handler,
                     DataModel::GUIWidgets::CPushableImageWidgetGraphics& graphics,
                     const IConstNamedAttributes& attributes) {
    LoadStateImages(handler, graphics.GetCatalog(), attributes);
    graphics.FitSizeToImages();
}

}  // namespace Orvel::SkinEngine
