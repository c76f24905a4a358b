#include "SkinEngine/UI/UIElements.h"

namespace Orvel::SkinEngine {

std::span<const CUIElement> GetButtonElements() { return {}; }

}  // namespace Orvel::SkinEngine
