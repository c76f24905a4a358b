#include "SkinEngine/UI/UIElements.h"

namespace Orvel::SkinEngine {

std::span<const CUIElement> GetPadElements() { return {}; }

}  // namespace Orvel::SkinEngine
