#include "SkinEngine/UI/UIElements.h"

namespace Orvel::SkinEngine {

std::span<const CUIElement> GetImageElements() { return {}; }

}  // namespace Orvel::SkinEngine
