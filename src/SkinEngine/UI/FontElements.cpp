#include "SkinEngine/UI/UIElements.h"

namespace Orvel::SkinEngine {

std::span<const CUIElement> GetFontElements() { return {}; }

}  // namespace Orvel::SkinEngine
