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

/// A picture that an attribute names, with the mask that tells where it takes the mouse.
struct CSkinImage {
    /// Gives it to anything with `SetImage` and `SetAlphaImage`, whose other arguments come first.
    /// False when there is none.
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
/// The picture of each state of a widget: that of the name, and those with "_disabled", "_hover",
/// "_focus" and "_pushed" behind it, as far as the widget has these states.
void LoadStateImages(CSkinUIElementsHandler& handler, Graphics::CImageCatalog& catalog,
                     const Containers::IConstNamedAttributes& attributes,
                     CSkinParser::CNameParts name, int statesCount);

// All that says what a widget shows, which is then as large as its largest picture.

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
