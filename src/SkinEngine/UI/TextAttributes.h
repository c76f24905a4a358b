#pragma once

#include "core/NamedAttributes.h"

namespace Orvel::Graphics {
class CTextDrawer;
class IFontDescription;
}  // namespace Orvel::Graphics

namespace Orvel::SkinEngine {

class CSkinUIElementsHandler;
struct CHandlerState;

/// Applies the font attributes, some of which may be relative to the font's current size.
void ReadFont(Graphics::IFontDescription& font,
              const Containers::IConstNamedAttributes& attributes);
/// Reads an element's font and text colour into its state. Attributes that are missing keep the
/// values of the element around it.
void ReadTextColorAndFont(CHandlerState& state,
                          const Containers::IConstNamedAttributes& attributes);

/// Sets the current font and text colour, and reads the alignment and the line breaks.
void ReadTextFormat(CSkinUIElementsHandler& handler, Graphics::CTextDrawer& drawer,
                    const Containers::IConstNamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
