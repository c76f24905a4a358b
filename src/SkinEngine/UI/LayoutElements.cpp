#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/LayoutAttributes.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "SkinEngine/UI/UIElements.h"

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;
using Layout::CGroupLayoutCell;

namespace {

/// The size is that of the content, but for sides that are given.
void ReadCellSize(Layout::IGroupLayoutCell& cell, const IConstNamedAttributes& attributes) {
    const CWidgetSize size = ReadWidgetSize(attributes, {-1, -1});
    cell.SetAutoWidth(size.autoWidth);
    cell.SetAutoHeight(size.autoHeight);
    cell.SetExplicitSize(size.size);
}

bool OpenGroup(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes,
               int layoutType) {
    const int margin = ReadIntAttribute(attributes, "margin", 0);
    auto cell =
        std::make_unique<CGroupLayoutCell>(0, 0, ReadIntAttribute(attributes, "h_margin", margin),
                                           ReadIntAttribute(attributes, "v_margin", margin),
                                           ReadIntAttribute(attributes, "spacing", 0), layoutType);
    const bool succeeded = ReadLayoutAttributes(handler, *cell, attributes);
    ReadCellSize(*cell, attributes);
    return AddToParentCell(handler, std::move(cell), attributes) && succeeded;
}

template <CGroupLayoutCell::ELayoutType kType>
bool OpenGroupOf(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    return OpenGroup(handler, attributes, kType);
}

bool OpenCell(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    return OpenGroup(handler, attributes, ReadLayoutType(attributes));
}

bool OpenTable(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    const int margin = ReadIntAttribute(attributes, "margin", 0);
    const auto readSpacing = [&](const char* name) {
        const int spacing = ReadIntAttribute(attributes, name, -1);
        return spacing == -1 ? ReadIntAttribute(attributes, "spacing", 0) : spacing;
    };
    auto table = std::make_unique<Layout::CTableLayoutCell>(
        0, 0, ReadIntAttribute(attributes, "h_margin", margin),
        ReadIntAttribute(attributes, "v_margin", margin), readSpacing("h_spacing"),
        readSpacing("v_spacing"));
    handler.GetState().table = table.get();
    ReadGroupCellAttributes(handler, *table, attributes);
    ReadCellSize(*table, attributes);
    return AddToParentCell(handler, std::move(table), attributes);
}

constexpr CUIElement kElements[] = {
    {"COLUMN", OpenGroupOf<CGroupLayoutCell::kColumn>},
    {"ROW", OpenGroupOf<CGroupLayoutCell::kRow>},
    {"LAYER_STACK", OpenGroupOf<CGroupLayoutCell::kStack>},
    {"CELL", OpenCell},
    {"TABLE", OpenTable},
};

}  // namespace

std::span<const CUIElement> GetLayoutElements() { return kElements; }

}  // namespace Orvel::SkinEngine
