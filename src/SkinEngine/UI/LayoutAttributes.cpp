#include "SkinEngine/UI/LayoutAttributes.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "gui/WidgetLayoutCell.h"

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

int ReadLayoutType(const IConstNamedAttributes& attributes) {
    if (AttributeEquals(attributes, "layout_type", "row")) return Layout::CGroupLayoutCell::kRow;
    return AttributeEquals(attributes, "layout_type", "layer_stack")
               ? Layout::CGroupLayoutCell::kStack
               : Layout::CGroupLayoutCell::kColumn;
}

namespace {

/// Of "left", "center" and "right", or of those for the vertical.
int ReadAlign(const IConstNamedAttributes& attributes, const char* name, const char* first,
              const char* last) {
    if (AttributeEquals(attributes, name, first)) return Core::Align::kLeft;
    return AttributeEquals(attributes, name, last) ? Core::Align::kRight : Core::Align::kHCenter;
}

}  // namespace

bool ReadLayoutOptions(CSkinUIElementsHandler&, Layout::ILayoutOptions*,
                       const IConstNamedAttributes&) {
    return true;
}

bool ReadGroupCellAttributes(CSkinUIElementsHandler&, Layout::IGroupLayoutCell& cell,
                             const IConstNamedAttributes& attributes) {
    cell.SetInternalHAlign(ReadAlign(attributes, "internal_h_align", "left", "right"));
    cell.SetInternalVAlign(ReadAlign(attributes, "internal_v_align", "top", "bottom"));
    return true;
}

bool ReadLayoutAttributes(CSkinUIElementsHandler& handler, Layout::CGroupLayoutCell& cell,
                          const IConstNamedAttributes& attributes) {
    return ReadGroupCellAttributes(handler, cell, attributes);
}

bool AddToParentCell(CSkinUIElementsHandler& handler,
                     std::unique_ptr<Layout::IGroupLayoutCell> cell,
                     const IConstNamedAttributes& attributes) {
    return ReadLayoutOptions(handler, handler.AddLayoutCell(std::move(cell)), attributes);
}

namespace {

template <class TCell, class TWidget>
bool AddCell(CSkinUIElementsHandler& handler, TWidget& widget,
             const IConstNamedAttributes& attributes, const CWidgetSize& size) {
    const int margin = ReadIntAttribute(attributes, "margin", 0);
    auto cell = std::make_unique<TCell>(widget, ReadIntAttribute(attributes, "h_margin", margin),
                                        ReadIntAttribute(attributes, "v_margin", margin),
                                        ReadIntAttribute(attributes, "spacing", 0),
                                        ReadLayoutType(attributes));
    cell->SetAutoWidth(size.autoWidth);
    cell->SetAutoHeight(size.autoHeight);
    if (size.isApplied && !(size.autoWidth && size.autoHeight)) cell->SetExplicitSize(size.size);
    if constexpr (std::is_same_v<TCell, GUI::CWidgetLayoutCell>) {
        cell->SetReferenceWidget(handler.GetState().parents.light);
    }
    const bool succeeded = ReadLayoutAttributes(handler, *cell, attributes);
    return AddToParentCell(handler, std::move(cell), attributes) && succeeded;
}

}  // namespace

bool AddWidgetCell(CSkinUIElementsHandler& handler, GUI::ILightWidget& widget,
                   const IConstNamedAttributes& attributes, const CWidgetSize& size) {
    return AddCell<GUI::CLightWidgetLayoutCell>(handler, widget, attributes, size);
}

bool AddWidgetCell(CSkinUIElementsHandler& handler, GUI::IWidget& widget,
                   const IConstNamedAttributes& attributes, const CWidgetSize& size) {
    return AddCell<GUI::CWidgetLayoutCell>(handler, widget, attributes, size);
}

}  // namespace Orvel::SkinEngine
