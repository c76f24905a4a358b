#include "SkinEngine/UI/TextAttributes.h"

#include "SkinEngine/UI/SkinUIElementsHandler.h"

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

void ReadTextColorAndFont(CHandlerState&, const IConstNamedAttributes&) {}

void ReadFont(Graphics::IFontDescription&, const IConstNamedAttributes&) {}

void ReadTextFormat(CSkinUIElementsHandler&, Graphics::CTextDrawer&, const IConstNamedAttributes&) {
}

}  // namespace Orvel::SkinEngine
