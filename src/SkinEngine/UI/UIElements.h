#pragma once

#include "core/NamedAttributes.h"

#include <span>

namespace Orvel::SkinEngine {

class CSkinModelFactory;
class CSkinUIElementsHandler;

/// An element of a skin's window. `open` builds the element, and changes the handler's state for
/// its content. The handler restores the state at the end of the element. If `open` returns false,
/// the skin fails to load.
///
/// The model creates only the objects that are used, so each element lists the objects that it
/// uses.
struct CUIElement {
    const char* name;
    bool (*open)(CSkinUIElementsHandler&, const Containers::IConstNamedAttributes&);
    const char* objectNames[6] = {};  // the attributes that name objects
    /// Records further names that the element uses.
    void (*recordMore)(CSkinModelFactory&, const Containers::IConstNamedAttributes&) = nullptr;
};

// Each of these groups has its own source file.

std::span<const CUIElement> GetLayoutElements();  // COLUMN, ROW, CELL, LAYER_STACK and TABLE
std::span<const CUIElement> GetFontElements();    // LOAD_FONT
std::span<const CUIElement> GetButtonElements();  // buttons, switches and menu buttons
std::span<const CUIElement> GetKnobElements();    // knobs, sliders and meters
std::span<const CUIElement> GetPadElements();     // pads and the joystick
std::span<const CUIElement> GetTextElements();    // texts, edit boxes and tooltips
std::span<const CUIElement> GetImageElements();   // IMAGE and IMAGE_GROUP_BOX
std::span<const CUIElement> GetGraphElements();   // curve and surface graphs
std::span<const CUIElement> GetScaleElements();   // grids, rulers and scales
std::span<const CUIElement> GetSceneElements();   // VIEW_3D and the objects in it

}  // namespace Orvel::SkinEngine
