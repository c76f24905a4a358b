/*
 * Handles the element that loads a font from a file for use by the skin. A missing file name and a
 * font that cannot be loaded are both logged and make the element fail.
 */
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "SkinEngine/UI/UIElements.h"
#include "graphics/GdiFont.h"
#include "platform/Path.h"

namespace Orvel::SkinEngine {

namespace {

bool LoadFont(CSkinUIElementsHandler& handler,
              const Containers::IConstNamedAttributes& attributes) {
    const auto path = handler.GetParser().FindFile(attributes, "file");
    if (!path) {
        LogError(handler.GetMessageLog(), {"Cannot load font. \"file\" attribute missing."});
        return false;
    }
    auto font = Graphics::AddPrivateFont(path->GetString());
    if (!font) {
        LogError(handler.GetMessageLog(),
                 {"Could not load font ", Platform::ToShownPath(path->GetString()).c_str()});
        return false;
    }
    // Hands the font over, since a local owner would release it when this function returns.
    handler.GetSkinUI().AddFont(std::move(font));
    return true;
}

constexpr CUIElement kElements[] = {{"LOAD_FONT", LoadFont}};

}  // namespace

std::span<const CUIElement> GetFontElements() { return kElements; }

}  // namespace Orvel::SkinEngine
