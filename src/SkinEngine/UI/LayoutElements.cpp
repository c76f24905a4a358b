#include "SkinEngine/UI/UIElements.h"

namespace Orvel::SkinEngine {

std::span<const CUIElement> GetLayoutElements() { return {}; }

}  // namespace Orvel::SkinEngine
