#pragma once

#include "core/Geometry.h"
#include "core/NamedAttributes.h"

#include <memory>

namespace Orvel::GUI {
class ILightWidget;
class IWidget;
}  // namespace Orvel::GUI
namespace Orvel::Layout {
class CGroupLayoutCell;
class IGroupLayoutCell;
class ILayoutOptions;
}  // namespace Orvel::Layout

namespace Orvel::SkinEngine {

class CSkinUIElementsHandler;
struct CWidgetSize;

// False means that the model refused a property, which takes nothing back.

/// The place of a cell in its group; nothing for null.
bool ReadLayoutOptions(CSkinUIElementsHandler& handler, Layout::ILayoutOptions* options,
                       const Containers::IConstNamedAttributes& attributes);
/// What groups and tables have in common.
bool ReadGroupCellAttributes(CSkinUIElementsHandler& handler, Layout::IGroupLayoutCell& cell,
                             const Containers::IConstNamedAttributes& attributes);
/// The same, and what only groups have.
bool ReadLayoutAttributes(CSkinUIElementsHandler& handler, Layout::CGroupLayoutCell& cell,
                          const Containers::IConstNamedAttributes& attributes);

/// "layout_type", a column by default.
int ReadLayoutType(const Containers::IConstNamedAttributes& attributes);
/// "h_margin" and "v_margin", by default both as "margin".
Core::C2DVector ReadMargins(const Containers::IConstNamedAttributes& attributes);

/// Adds the cell to the current group, with its options there, and makes it the current one.
bool AddToParentCell(CSkinUIElementsHandler& handler,
                     std::unique_ptr<Layout::IGroupLayoutCell> cell,
                     const Containers::IConstNamedAttributes& attributes);

/// Makes the layout cell of a widget, which is the current group from then on, also after false.
/// The place of a native widget counts from the current light parent.
bool AddWidgetCell(CSkinUIElementsHandler& handler, GUI::ILightWidget& widget,
                   const Containers::IConstNamedAttributes& attributes, const CWidgetSize& size);
bool AddWidgetCell(CSkinUIElementsHandler& handler, GUI::IWidget& widget,
                   const Containers::IConstNamedAttributes& attributes, const CWidgetSize& size);

}  // namespace Orvel::SkinEngine
