#include "SkinEngine/UI/UIElements.h"

namespace Orvel::SkinEngine {

std::span<const CUIElement> GetScaleElements() { return {}; }

}  // namespace Orvel::SkinEngine
