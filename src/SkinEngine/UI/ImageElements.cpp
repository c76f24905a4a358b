/*
 * Builds the skin elements for a single picture and for a frame put together from up to nine
 * pictures. Both openers create a widget, load pictures into its graphics through
 * `LoadImageAttribute`, choose how the picture fills the area, and finish by moving the widget
 * into a call that creates it in the skin. The widget pointer is empty after that move, so all
 * settings have to come before it.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/ImageAttributes.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "SkinEngine/UI/UIElements.h"
#include "datamodel/widgets/ImageGroupBox.h"
#include "gui/StandardLightWidgets.h"

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

namespace {

bool OpenImage(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto widget = std::make_unique<GUI::LightWidgets::CBitmapLightWidget>();
    Graphics::CImageGraphics& picture = widget->image;
    LoadImageAttribute(handler, attributes, {"image"}).ApplyTo(picture);
    // If both "repeat" and "stretch" are "true", the later call wins and the mode is stretch, but
    // `isRepeated` still affects the size below.
    const bool isRepeated = AttributeEquals(attributes, "repeat", "true");
    if (isRepeated) picture.SetMode(Graphics::CImageGraphics::kRepeat);
    if (AttributeEquals(attributes, "stretch", "true")) {
        picture.SetMode(Graphics::CImageGraphics::kStretch);
    }
    // This has to come before `ReadWidgetSize`, which takes the widget's current size as its
    // default.
    picture.AdjustSizeToImage();

    CWidgetSize size = ReadWidgetSize(attributes, widget->GetSize());
    // A side may be automatic only for a repeated picture. Otherwise the flag is cleared and the
    // side keeps the length in `size.size`.
    size.autoWidth &= isRepeated;
    size.autoHeight &= isRepeated;
    return handler.CreateWidget(std::move(widget), attributes, size, false);
}

bool OpenGroupBox(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    using CBox = DataModel::GUIWidgets::CImageGroupBoxGraphics;
    static constexpr std::pair<const char*, int> kPieces[] = {{"_top_left", CBox::kTopLeft},
                                                              {"_top_right", CBox::kTopRight},
                                                              {"_bottom_left", CBox::kBottomLeft},
                                                              {"_bottom_right", CBox::kBottomRight},
                                                              {"_top", CBox::kTop},
                                                              {"_left", CBox::kLeft},
                                                              {"_right", CBox::kRight},
                                                              {"_bottom", CBox::kBottom},
                                                              {"_center", CBox::kCenter}};
    auto widget = std::make_unique<DataModel::GUIWidgets::CGUIImageGroupBox>();
    CBox& box = *widget->GetGraphics();
    bool isEmpty = true;
    for (const auto& [suffix, piece] : kPieces) {
        // `&=` does not short-circuit, so the remaining pieces are still loaded after one is found
        // or missing.
        isEmpty &= !LoadImageAttribute(handler, attributes, {"image", suffix}).ApplyTo(box, piece);
    }
    // If no piece exists, this reports the missing file. Otherwise "image" is only the common part
    // of the pieces' names, and need not be a picture itself.
    if (isEmpty) LoadImageAttribute(handler, attributes, {"image"});
    if (AttributeEquals(attributes, "stretch", "true")) {
        box.SetFillMode(Graphics::CImageGraphics::kStretch);
    }
    return CreateSizedWidget(handler, std::move(widget), attributes, false);
}

// The array has static storage, so the span returned below stays valid.
constexpr CUIElement kElements[] = {{"IMAGE", OpenImage}, {"IMAGE_GROUP_BOX", OpenGroupBox}};

}  // namespace

std::span<const CUIElement> GetImageElements() { return kElements; }

}  // namespace Orvel::SkinEngine
