#include "SkinEngine/UI/UIElements.h"

namespace Orvel::SkinEngine {

std::span<const CUIElement> GetKnobElements() { return {}; }

}  // namespace Orvel::SkinEngine
