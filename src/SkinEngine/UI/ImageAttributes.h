#pragma once

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/SkinParser.h"
#include "datamodel/widgets/PushableWidgets.h"

#include <memory>

namespace Orvel::DataModel::GUIWidgets {
class CPushableImageWidgetGraphics;
}

namespace Orvel::SkinEngine {

class CSkinUIElementsHandler;

/// A picture that an attribute names, and a mask of the pixels that react to the mouse.
struct CSkinImage {
    /// Passes the picture to the target's `SetImage` or `SetAlphaImage`, after the arguments in
    /// `place`. Returns false if there is no picture.
    template <class TTarget, class... TPlace>
    bool ApplyTo(TTarget& target, TPlace... place) const {
        if (!image) return false;
        if (hasAlpha) {
            target.SetAlphaImage(place..., *image, mouseMask.get());
        } else {
            target.SetImage(place..., *image, mouseMask.get());
        }
        return true;
    }

    std::unique_ptr<Graphics::ISharedImage> image;  // null if there is no picture
    std::unique_ptr<Graphics::ISharedBitmap> mouseMask;
    bool hasAlpha = false;
};

/// Loads the picture that `CSkinParser::FindImageFile` finds for these parts of an attribute's
/// name.
CSkinImage LoadImageAttribute(CSkinUIElementsHandler& handler,
                              const Containers::IConstNamedAttributes& attributes,
                              const CSkinParser::CNameParts& parts);
/// Loads a picture as `LoadImageAttribute` does, and puts it into a catalog. If there is no
/// picture, returns false and does not change the catalog.
bool LoadCatalogImage(CSkinUIElementsHandler& handler, Graphics::CImageCatalog& catalog, int index,
                      const Containers::IConstNamedAttributes& attributes,
                      const CSkinParser::CNameParts& parts);
/// Loads the pictures for the first `statesCount` states of a widget: from the attribute `name`,
/// then from those with "_disabled", "_hover", "_focus" and "_pushed" after this name.
void LoadStateImages(CSkinUIElementsHandler& handler, Graphics::CImageCatalog& catalog,
                     const Containers::IConstNamedAttributes& attributes,
                     CSkinParser::CNameParts name, int statesCount);

// These functions read all pictures of a widget, and give it the size of the largest one.

inline void ReadStateImages(CSkinUIElementsHandler&, Graphics::C2DEmptyGraphics&,
                            const Containers::IConstNamedAttributes&) {}
void ReadStateImages(CSkinUIElementsHandler& handler,
                     DataModel::GUIWidgets::CPushableImageWidgetGraphics& graphics,
                     const Containers::IConstNamedAttributes& attributes);
/// Each picture is a strip of "images_count" frames.
template <class TState>
void ReadStateImages(CSkinUIElementsHandler& handler,
                     DataModel::GUIWidgets::TParamFramesGraphics<TState>& graphics,
                     const Containers::IConstNamedAttributes& attributes) {
    graphics.SetImagesCount(ReadIntAttribute(attributes, "images_count", 2));
    if (AttributeEquals(attributes, "image_orientation", "horizontal")) {
        graphics.SetStripHorizontal();
    }
    LoadStateImages(handler, graphics.GetCatalog(), attributes, {"image"}, TState::kStatesCount);
    graphics.FitSizeToImages();
}

}  // namespace Orvel::SkinEngine
