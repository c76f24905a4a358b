#include "SkinEngine/UI/UIElements.h"

namespace Orvel::SkinEngine {

std::span<const CUIElement> GetTextElements() { return {}; }

}  // namespace Orvel::SkinEngine
