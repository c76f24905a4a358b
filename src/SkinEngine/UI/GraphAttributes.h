/*
 * Helpers that read colour attributes and publish the extra pixels of a graph, shared by elements
 * that draw curves and colour maps. The readers supply defaults, and the publisher reports whether
 * both properties were accepted.
 */
#pragma once

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/PublishWidgetProperty.h"
#include "datamodel/widgets/ExtraPixels.h"

namespace Orvel::SkinEngine {

inline Graphics::CColor ReadColor(const Containers::IConstNamedAttributes& attributes,
                                  const char* name, Graphics::CColor defaultColor) {
    // The by-value parameter serves as both default and output: whatever it holds after parsing is
    // returned, and the parse result is not checked.
    ParseColor(defaultColor, attributes.GetValue(name));
    return defaultColor;
}

/// Reads the colours for both ends of a scale, "low_color" and "high_color".
template <class TGraphics>
void ReadColorRange(TGraphics& graphics, const Containers::IConstNamedAttributes& attributes) {
    graphics.SetLowColor(ReadColor(attributes, "low_color", {0, 0, 0}));
    graphics.SetHighColor(ReadColor(attributes, "high_color", {255, 255, 255}));
}

/// Publishes "id.x_extra_pixels" and "id.y_extra_pixels".
inline bool PublishExtraPixels(CSkinUIElementsHandler& handler,
                               DataModel::GUIWidgets::CExtraPixels& pixels,
                               const Containers::IConstNamedAttributes& attributes) {
    using DataModel::GUIWidgets::CExtraPixels;
    // Passes null in place of a setter, and the change event of the pixels as the owner's event.
    const auto publish = [&](const char* name, double (CExtraPixels::*get)() const) {
        return PublishWidgetProperty(
            handler, attributes, name, {.type = DataModel::Objects::kInteger, .max = 2147483647.0},
            pixels, get, nullptr, DataModel::COwnerEvents{&pixels.GetChangedEventProvider()});
    };
    const bool succeeded = publish("x_extra_pixels", &CExtraPixels::GetX);
    // The call stands before `&&` so that the second property is published even if the first one
    // failed.
    return publish("y_extra_pixels", &CExtraPixels::GetY) && succeeded;
}

}  // namespace Orvel::SkinEngine
