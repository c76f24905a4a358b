#pragma once

#include "core/NamedAttributes.h"

namespace Orvel::Graphics {
class CTextDrawer;
class IFontDescription;
}  // namespace Orvel::Graphics

namespace Orvel::SkinEngine {

class CSkinUIElementsHandler;
struct CHandlerState;

/// Changes a font as the font attributes say, also in relation to what it was.
void ReadFont(Graphics::IFontDescription& font,
              const Containers::IConstNamedAttributes& attributes);
/// Gives the state a font and text colour of its own. Elements find that done.
void ReadTextColorAndFont(CHandlerState& state,
                          const Containers::IConstNamedAttributes& attributes);

/// Gives a text the current font and colour, and its format.
void ReadTextFormat(CSkinUIElementsHandler& handler, Graphics::CTextDrawer& drawer,
                    const Containers::IConstNamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
