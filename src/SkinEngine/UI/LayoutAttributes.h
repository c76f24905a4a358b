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

// Functions that return `bool` return false if a property could not be published, since its name is
// already taken. The attributes themselves are applied all the same.

/// Reads the place of a cell in its group. Does nothing if `options` is null.
bool ReadLayoutOptions(CSkinUIElementsHandler& handler, Layout::ILayoutOptions* options,
                       const Containers::IConstNamedAttributes& attributes);
/// Reads the attributes that groups and tables have.
bool ReadGroupCellAttributes(CSkinUIElementsHandler& handler, Layout::IGroupLayoutCell& cell,
                             const Containers::IConstNamedAttributes& attributes);
/// Like `ReadGroupCellAttributes`, but also reads the attributes that only groups have.
bool ReadLayoutAttributes(CSkinUIElementsHandler& handler, Layout::CGroupLayoutCell& cell,
                          const Containers::IConstNamedAttributes& attributes);

/// Reads "layout_type". The default is a column.
int ReadLayoutType(const Containers::IConstNamedAttributes& attributes);
/// Reads "h_margin" and "v_margin". The default for both is "margin".
Core::C2DVector ReadMargins(const Containers::IConstNamedAttributes& attributes);

/// Adds the cell to the current group, at the place given by the attributes, and makes the cell the
/// current group.
bool AddToParentCell(CSkinUIElementsHandler& handler,
                     std::unique_ptr<Layout::IGroupLayoutCell> cell,
                     const Containers::IConstNamedAttributes& attributes);

/// Adds the layout cell of a widget and makes this cell the current group, even on failure. Native
/// widgets are placed relative to the current light parent.
bool AddWidgetCell(CSkinUIElementsHandler& handler, GUI::ILightWidget& widget,
                   const Containers::IConstNamedAttributes& attributes, const CWidgetSize& size);
bool AddWidgetCell(CSkinUIElementsHandler& handler, GUI::IWidget& widget,
                   const Containers::IConstNamedAttributes& attributes, const CWidgetSize& size);

}  // namespace Orvel::SkinEngine
