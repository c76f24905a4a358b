#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/ImageAttributes.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "SkinEngine/UI/UIElements.h"
#include "gui/StandardLightWidgets.h"

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

namespace {

bool OpenImage(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto widget = std::make_unique<GUI::LightWidgets::CBitmapLightWidget>();
    Graphics::CImageGraphics& picture = widget->image;
    const CSkinImage loaded = LoadImageAttribute(handler, attributes, {"image"});
    if (loaded.image && loaded.hasAlpha) {
        picture.SetAlphaImage(*loaded.image, loaded.mouseMask.get());
    } else if (loaded.image) {
        picture.SetImage(*loaded.image, loaded.mouseMask.get());
    }
    const bool isRepeated = AttributeEquals(attributes, "repeat", "true");
    if (isRepeated) picture.SetMode(Graphics::CImageGraphics::kRepeat);
    if (AttributeEquals(attributes, "stretch", "true")) {
        picture.SetMode(Graphics::CImageGraphics::kStretch);
    }
    picture.AdjustSizeToImage();

    CWidgetSize size = ReadWidgetSize(attributes, widget->GetSize());
    size.autoWidth &= isRepeated;
    size.autoHeight &= isRepeated;
    return handler.CreateWidget(std::move(widget), attributes, size, false);
}

constexpr CUIElement kElements[] = {{"IMAGE", OpenImage}};

}  // namespace

std::span<const CUIElement> GetImageElements() { return kElements; }

}  // namespace Orvel::SkinEngine
