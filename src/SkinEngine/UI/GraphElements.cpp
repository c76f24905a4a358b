#include "SkinEngine/UI/UIElements.h"

namespace Orvel::SkinEngine {

std::span<const CUIElement> GetGraphElements() { return {}; }

}  // namespace Orvel::SkinEngine
