#pragma once

#include "core/NamedAttributes.h"

#include <span>

namespace Orvel::SkinEngine {

class CSkinModelFactory;
class CSkinUIElementsHandler;

/// What a skin's window does with an element. `open` builds it, and changes the handler's state for
/// what the element contains; nothing is to be undone when the element ends. False fails the skin.
///
/// Objects of the model are made only when an element uses them, so each says which it does.
struct CUIElement {
    const char* name;
    bool (*open)(CSkinUIElementsHandler&, const Containers::IConstNamedAttributes&);
    const char* objectNames[6] = {};  // the attributes that name objects
    /// Notes what else it uses.
    void (*recordMore)(CSkinModelFactory&, const Containers::IConstNamedAttributes&) = nullptr;
};

// Each of these has a source file of its own.

std::span<const CUIElement> GetLayoutElements();  // COLUMN, ROW, CELL, LAYER_STACK and TABLE
std::span<const CUIElement> GetFontElements();    // LOAD_FONT
std::span<const CUIElement> GetButtonElements();  // buttons, switches and menu buttons
std::span<const CUIElement> GetKnobElements();    // knobs, sliders and meters
std::span<const CUIElement> GetPadElements();     // pads and the joystick
std::span<const CUIElement> GetTextElements();    // texts, edit boxes and tooltips
std::span<const CUIElement> GetImageElements();   // IMAGE and IMAGE_GROUP_BOX
std::span<const CUIElement> GetGraphElements();   // curve and surface graphs
std::span<const CUIElement> GetScaleElements();   // grids, rulers and scales
std::span<const CUIElement> GetSceneElements();   // VIEW_3D and what stands in it

}  // namespace Orvel::SkinEngine
