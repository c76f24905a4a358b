/*
 * Finds and loads the pictures that skin attributes name, along with the masks that go with them.
 * `LoadImageAttribute` does the work for one name, `LoadCatalogImage` puts its result into a
 * catalog slot, and `LoadStateImages` repeats that for the states of a pushable widget by adding
 * suffixes to the name. A picture that is not found gives an empty result instead of ending the
 * load.
 */
#include "SkinEngine/UI/ImageAttributes.h"

#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "core/TextUtilities.h"
#include "gui/ResourcesManager.h"
#include "platform/Path.h"

#include <span>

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
    // Report only a path that the attribute itself contains, not one that was derived from another
    // attribute.
    const char* const named = attributes.GetValue(CoreUtilities::Join(parts).GetString());
    // `IsFirstReport` is asked last, so it sees only paths that failed to load and were named by
    // the attribute itself.
    if (!loaded.image && named && *named &&
        parser.GetShared().files->IsFirstReport(path->GetString())) {
        LogInformation(handler.GetMessageLog(), {"No PNG or BMP picture: ",
                                                 Platform::ToShownPath(path->GetString()).c_str()});
    }
    // A mask file for the mouse takes precedence over the picture's alpha channel. With neither,
    // `mouseMask` keeps its initial value.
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
    return LoadImageAttribute(handler, attributes, parts).ApplyTo(catalog, index);
}

void LoadStateImages(CSkinUIElementsHandler& handler, Graphics::CImageCatalog& catalog,
                     const IConstNamedAttributes& attributes, CSkinParser::CNameParts name,
                     int statesCount) {
    // The order matters, because `statesCount` selects a leading part: 2 loads normal and
    // disabled, 3 adds hover. The count must lie between 0 and 5, the length of the table.
    static constexpr std::pair<const char*, int> kStates[] = {
        {"", PushableWidget::kNormal},
        {"_disabled", PushableWidget::kDisabled},
        {"_hover", PushableWidget::kMouseOver},
        {"_focus", PushableWidget::kFocused},
        {"_pushed", PushableWidget::kPushed}};
    for (const auto& [suffix, state] : std::span(kStates).first(statesCount)) {
        // Each state starts from a fresh copy, so suffixes do not pile up: hover looks for "image"
        // with "_hover", without the "_disabled" of the previous round.
        CSkinParser::CNameParts parts = name;
        if (*suffix) parts.push_back(suffix);
        // The result is ignored, so a state without a picture does not stop the others.
        LoadCatalogImage(handler, catalog, state, attributes, parts);
    }
}

void ReadStateImages(CSkinUIElementsHandler& handler,
                     DataModel::GUIWidgets::CPushableImageWidgetGraphics& graphics,
                     const IConstNamedAttributes& attributes) {
    LoadStateImages(handler, graphics.GetCatalog(), attributes, {"image"},
                    PushableWidget::kStatesCount);
    // Comes after the loading, when the catalog has received its pictures.
    graphics.FitSizeToImages();
}

}  // namespace Orvel::SkinEngine
