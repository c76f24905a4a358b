/*
 * Builds the elements that only arrange others: groups laid out as a column, row or stack, and
 * tables. Each opener creates a cell from margins and spacing, applies the attributes and the
 * size, and passes the cell to `AddToParentCell`, which makes it the current group for the
 * elements that follow. Settings therefore have to be complete before the cell is moved there.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/LayoutAttributes.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "SkinEngine/UI/UIElements.h"

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;
using Layout::CGroupLayoutCell;

namespace {

constexpr int kNone = -1;

/// Reads the width and height of the cell. A side without a number adapts to the content.
void ReadSize(Layout::IGroupLayoutCell& cell, const IConstNamedAttributes& attributes) {
    const CWidgetSize size = ReadWidgetSize(attributes, {kNone, kNone});
    cell.SetAutoWidth(size.autoWidth);
    cell.SetAutoHeight(size.autoHeight);
    cell.SetExplicitSize(size.size);
}

bool OpenGroup(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes,
               int layoutType) {
    const Core::C2DVector margins = ReadMargins(attributes);
    auto cell =
        std::make_unique<CGroupLayoutCell>(0, 0, margins.GetX(), margins.GetY(),
                                           ReadIntAttribute(attributes, "spacing", 0), layoutType);
    const bool succeeded = ReadLayoutAttributes(handler, *cell, attributes);
    ReadSize(*cell, attributes);
    // Adding comes first in the condition, so the group exists for its children even if a property
    // could not be published.
    return AddToParentCell(handler, std::move(cell), attributes) && succeeded;
}

// The element table holds functions that take only a handler and attributes. This template makes
// one such function for each fixed layout type.
template <CGroupLayoutCell::ELayoutType layoutType>
bool OpenGroupOfType(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    return OpenGroup(handler, attributes, layoutType);
}

bool OpenCell(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    // Only this element takes its starting type from "layout_type". The others pass a fixed one.
    return OpenGroup(handler, attributes, ReadLayoutType(attributes));
}

bool OpenTable(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    const Core::C2DVector margins = ReadMargins(attributes);
    const int spacing = ReadIntAttribute(attributes, "spacing", 0);
    const auto readSpacing = [&](const char* name) {
        const int value = ReadIntAttribute(attributes, name, kNone);
        // With spacing="4" and h_spacing="10", the table gets 10 horizontally and 4 vertically. An
        // explicit -1 counts as missing.
        return value == kNone ? spacing : value;
    };
    auto table = std::make_unique<Layout::CTableLayoutCell>(
        0, 0, margins.GetX(), margins.GetY(), readSpacing("h_spacing"), readSpacing("v_spacing"));
    // This pointer does not own the table. It is taken before the move below, which empties
    // `table` but leaves the object where it is.
    handler.GetState().table = table.get();
    // The result is ignored, so a table does not fail if the name of a published property is
    // already taken.
    ReadGroupCellAttributes(handler, *table, attributes);
    ReadSize(*table, attributes);
    return AddToParentCell(handler, std::move(table), attributes);
}

constexpr CUIElement kElements[] = {{"COLUMN", OpenGroupOfType<CGroupLayoutCell::kColumn>},
                                    {"ROW", OpenGroupOfType<CGroupLayoutCell::kRow>},
                                    {"CELL", OpenCell},
                                    {"LAYER_STACK", OpenGroupOfType<CGroupLayoutCell::kStack>},
                                    {"TABLE", OpenTable}};

}  // namespace

std::span<const CUIElement> GetLayoutElements() { return kElements; }

}  // namespace Orvel::SkinEngine
