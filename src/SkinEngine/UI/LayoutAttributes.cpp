/*
 * Turns layout attributes into settings of layout cells and publishes many of these settings as
 * properties that can be read and changed later. A cell first gets its own attributes, then goes
 * to the handler, which returns the options for its place in the parent group, and
 * `ReadLayoutOptions` fills these in. `AddCell` runs this whole path for widgets, while groups and
 * tables use the same steps from outside. Values are applied before they are published, and a
 * chain of publishing calls stops at the first failure.
 */
#include "SkinEngine/UI/LayoutAttributes.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/PublishWidgetProperty.h"
#include "gui/WidgetLayoutCell.h"

#include <cstring>

namespace Orvel::SkinEngine {

using namespace DataModel;
using Containers::IConstNamedAttributes;
using Core::C2DSize;
using Core::C2DVector;
using Layout::CGroupLayoutCell;
using Layout::IGroupLayoutCell;
using Layout::ILayoutCell;
using Layout::ILayoutOptions;

namespace {

// The order of the names has to match the numbers from `ReadAlign`: 0 for left or top, 1 for
// center, 2 for right or bottom.
constexpr char kHorizontalNames[] = "left;center;right";
constexpr char kVerticalNames[] = "top;center;bottom";

/// Returns 0 for the first name, 2 for the last one, and otherwise 1 for the middle.
int ReadAlign(const IConstNamedAttributes& attributes, const char* name, const char* first,
              const char* last) {
    // Any other text, such as a misspelt name, counts as the middle and is not reported.
    if (AttributeEquals(attributes, name, first)) return 0;
    return AttributeEquals(attributes, name, last) ? 2 : 1;
}

/// Returns 0.5 for "50%", and nothing for a number of pixels.
std::optional<float> ReadPart(const IConstNamedAttributes& attributes, const char* name) {
    const Core::CCharString text(attributes.GetValue(name));
    if (!std::string_view(text.GetString()).ends_with('%')) return {};
    // A default far outside any sensible percentage tells an unreadable number from a real one, so
    // that "0%" can still give 0.
    constexpr double kNone = -1e300;
    const double percentage = ReadDoubleAttribute(attributes, name, kNone);
    if (percentage == kNone) return {};
    // For "25%" this is 25 * 0.01 = 0.25. For "0%" the result holds 0, which callers must not
    // confuse with an empty result.
    return static_cast<float>(percentage * 0.01);
}

CPropertyInfo MakeAlignInfo(const char* name, const char* names) {
    // The maximum of 2 fits lists of exactly three names, numbered from 0. The layout types below
    // use it too.
    return {.type = Objects::kInteger, .max = 2.0, .name = name, .names = names};
}

/// Describes a length. For the key "spacing", its limits are in the attributes "min_spacing" and
/// "max_spacing".
CPropertyInfo MakeLengthInfo(const IConstNamedAttributes& attributes, const std::string& key,
                             const char* name) {
    // Multiplying by 1.0 makes the limits `double`, since braces do not allow an `int` variable to
    // be narrowed to a floating-point member. Without the attributes, the limits are -100 and 100.
    return {.type = Objects::kInteger,
            .min = ReadIntAttribute(attributes, ("min_" + key).c_str(), -100) * 1.0,
            .max = ReadIntAttribute(attributes, ("max_" + key).c_str(), 100) * 1.0,
            .name = name,
            .format = "%.0f"};
}

CPropertyInfo MakePlaceInfo(const char* name) {
    // The largest 32-bit `int`, so that the limits of an offset or a side do not exceed what an
    // integer property can hold.
    constexpr double kMax = 2147483647.0;
    return {.type = Objects::kInteger, .min = -kMax, .max = kMax, .name = name, .format = "%.0f"};
}

/// Describes the width or height of a cell. The default is the number of pixels in the attribute,
/// or -1 if the layout computes the length.
CPropertyInfo MakeSideInfo(const IConstNamedAttributes& attributes, const char* key,
                           const char* name) {
    constexpr int kLaidOut = -1;
    CPropertyInfo info = MakePlaceInfo(name);
    info.min = 0.0;
    // The mere presence of "flex" is enough: with width="120" and flex="1" the default is -1, not
    // 120. With width="120" alone it is 120. The value -1 lies below the minimum of 0, so it
    // cannot be mistaken for a length.
    info.defaultValue = ReadPart(attributes, key) || attributes.GetValue("flex")
                            ? kLaidOut
                            : ReadIntAttribute(attributes, key, kLaidOut);
    return info;
}

}  // namespace

bool ReadLayoutOptions(CSkinUIElementsHandler& handler, ILayoutOptions* options,
                       const IConstNamedAttributes& attributes) {
    if (!options) return true;
    options->SetHAlign(ReadAlign(attributes, "h_align", "left", "right"));
    options->SetVAlign(ReadAlign(attributes, "v_align", "top", "bottom"));
    // A position is set only if its attribute exists. Without it the options keep their own state,
    // which a position of 0 would overwrite.
    if (attributes.GetValue("h_position")) {
        options->SetHPosition(ReadIntAttribute(attributes, "h_position", 0));
    }
    if (attributes.GetValue("v_position")) {
        options->SetVPosition(ReadIntAttribute(attributes, "v_position", 0));
    }
    // Only percentages are handled here, as parts of the group. A length in pixels belongs to the
    // cell itself, and its caller sets it.
    if (const auto width = ReadPart(attributes, "width")) options->SetWidth(*width);
    if (const auto height = ReadPart(attributes, "height")) options->SetHeight(*height);
    options->SetFlex(ReadFloatAttribute(attributes, "flex", 0.0f));

    const auto publish = [&](const char* key, const CPropertyInfo& info, auto get, auto set) {
        return PublishWidgetProperty(handler, attributes, key, info, *options, get, set);
    };
    // If "h_align" cannot be published, "v_align" and "flex" are not tried, though their values
    // are already set above.
    return publish("h_align", MakeAlignInfo("H Align", kHorizontalNames),
                   &ILayoutOptions::GetHAlign, &ILayoutOptions::SetHAlign) &&
           publish("v_align", MakeAlignInfo("V Align", kVerticalNames), &ILayoutOptions::GetVAlign,
                   &ILayoutOptions::SetVAlign) &&
           publish("flex", {.max = 100.0, .name = "Flex", .format = "%.0f"},
                   &ILayoutOptions::GetFlex, &ILayoutOptions::SetFlex);
}

bool ReadGroupCellAttributes(CSkinUIElementsHandler& handler, IGroupLayoutCell& cell,
                             const IConstNamedAttributes& attributes) {
    // The casts rely on the enumerators having the same order as the numbers from `ReadAlign`.
    cell.SetInternalAlign({static_cast<Core::Align::EHAlign>(
                               ReadAlign(attributes, "internal_h_align", "left", "right")),
                           static_cast<Core::Align::EVAlign>(
                               ReadAlign(attributes, "internal_v_align", "top", "bottom"))});
    // Only the exact text "false" hides the cell. A cell without the attribute is visible.
    cell.SetVisible(!AttributeEquals(attributes, "display", "false"));
    cell.SetPosition(
        {ReadIntAttribute(attributes, "h_offset", 0), ReadIntAttribute(attributes, "v_offset", 0)});

    // `access` takes a getter and a setter, and for some properties also the events that announce
    // a change.
    const auto publish = [&](const char* key, const CPropertyInfo& info, auto... access) {
        return PublishWidgetProperty(handler, attributes, key, info, cell, access...);
    };
    // The layout can change the size without the setters of "width" and "height", so these two
    // properties also get the event of the size.
    const COwnerEvents sizeChanged{&cell.GetSizeChangedEventProvider()};
    // The margins are only published here. Their starting values went into the constructor of the
    // cell, so whoever creates a cell has to read them with `ReadMargins` first.
    return publish("h_margin", MakeLengthInfo(attributes, "h_margin", "H Margin"),
                   &IGroupLayoutCell::GetHMargin, &IGroupLayoutCell::SetHMargin) &&
           publish("v_margin", MakeLengthInfo(attributes, "v_margin", "V Margin"),
                   &IGroupLayoutCell::GetVMargin, &IGroupLayoutCell::SetVMargin) &&
           publish("internal_h_align", MakeAlignInfo("Internal H-Align", kHorizontalNames),
                   &IGroupLayoutCell::GetInternalHAlign, &IGroupLayoutCell::SetInternalHAlign) &&
           publish("internal_v_align", MakeAlignInfo("Internal V-Align", kVerticalNames),
                   &IGroupLayoutCell::GetInternalVAlign, &IGroupLayoutCell::SetInternalVAlign) &&
           publish("display", {.type = Objects::kBoolean, .name = "Display", .names = "false;true"},
                   &ILayoutCell::IsVisible, &ILayoutCell::SetVisible) &&
           publish(
               "width", MakeSideInfo(attributes, "width", "Width"),
               GetMember(&ILayoutCell::GetSize, &C2DSize::GetWidth),
               SetMember(&ILayoutCell::GetSize, &ILayoutCell::SetFixedWidth, &C2DSize::SetWidth),
               sizeChanged) &&
           publish(
               "height", MakeSideInfo(attributes, "height", "Height"),
               GetMember(&ILayoutCell::GetSize, &C2DSize::GetHeight),
               SetMember(&ILayoutCell::GetSize, &ILayoutCell::SetFixedHeight, &C2DSize::SetHeight),
               sizeChanged) &&
           publish(
               "h_offset", MakePlaceInfo("Horizontal Offset"),
               GetMember(&ILayoutCell::GetPosition, &C2DVector::GetX),
               SetMember(&ILayoutCell::GetPosition, &ILayoutCell::SetPosition, &C2DVector::SetX)) &&
           publish(
               "v_offset", MakePlaceInfo("Vertical Offset"),
               GetMember(&ILayoutCell::GetPosition, &C2DVector::GetY),
               SetMember(&ILayoutCell::GetPosition, &ILayoutCell::SetPosition, &C2DVector::SetY));
}

bool ReadLayoutAttributes(CSkinUIElementsHandler& handler, CGroupLayoutCell& cell,
                          const IConstNamedAttributes& attributes) {
    // The type and spacing are also constructor arguments and are only published here. The names
    // have to follow the numbers of the layout types. They differ from the words in the skin,
    // where `ReadLayoutType` expects "row" or "layer_stack".
    return ReadGroupCellAttributes(handler, cell, attributes) &&
           PublishWidgetProperty(handler, attributes, "layout_type",
                                 MakeAlignInfo("Layout", "horizontal;vertical;stack"), cell,
                                 &CGroupLayoutCell::GetLayoutType,
                                 &CGroupLayoutCell::SetLayoutType) &&
           PublishWidgetProperty(handler, attributes, "spacing",
                                 MakeLengthInfo(attributes, "spacing", "Spacing"), cell,
                                 &CGroupLayoutCell::GetSpacing, &CGroupLayoutCell::SetSpacing);
}

int ReadLayoutType(const IConstNamedAttributes& attributes) {
    if (AttributeEquals(attributes, "layout_type", "row")) return CGroupLayoutCell::kRow;
    return AttributeEquals(attributes, "layout_type", "layer_stack") ? CGroupLayoutCell::kStack
                                                                     : CGroupLayoutCell::kColumn;
}

C2DVector ReadMargins(const IConstNamedAttributes& attributes) {
    // With margin="4" and h_margin="10" the result is {10, 4}. Without any of the three attributes
    // it is {0, 0}.
    const int margin = ReadIntAttribute(attributes, "margin", 0);
    return {ReadIntAttribute(attributes, "h_margin", margin),
            ReadIntAttribute(attributes, "v_margin", margin)};
}

bool AddToParentCell(CSkinUIElementsHandler& handler, std::unique_ptr<IGroupLayoutCell> cell,
                     const IConstNamedAttributes& attributes) {
    // The handler takes ownership of the cell. If it returns null instead of options, there is no
    // place to read and the result is true.
    return ReadLayoutOptions(handler, handler.AddLayoutCell(std::move(cell)), attributes);
}

namespace {

template <class TCell, class TWidget>
bool AddCell(CSkinUIElementsHandler& handler, TWidget& widget,
             const IConstNamedAttributes& attributes, const CWidgetSize& size) {
    const C2DVector margins = ReadMargins(attributes);
    auto created = std::make_unique<TCell>(widget, margins.GetX(), margins.GetY(),
                                           ReadIntAttribute(attributes, "spacing", 0),
                                           ReadLayoutType(attributes));
    // The cell is still needed after `created` has been moved to the handler. Moving the pointer
    // does not move the object, so this reference stays usable while the handler keeps the cell.
    TCell& cell = *created;
    cell.SetAutoWidth(size.autoWidth);
    cell.SetAutoHeight(size.autoHeight);
    // The size is set if at least one side is fixed, such as a width of 100 with an automatic
    // height. With two automatic sides there is nothing to set.
    if (size.isApplied && !(size.autoWidth && size.autoHeight)) cell.SetExplicitSize(size.size);
    // The check is made at compile time because `SetReferenceWidget` is called only for cells of
    // native widgets, so the other cell type need not have it.
    if constexpr (std::is_same_v<TCell, GUI::CWidgetLayoutCell>) {
        cell.SetReferenceWidget(handler.GetState().parents.light);
    }
    const bool succeeded = ReadLayoutAttributes(handler, cell, attributes);
    // The cell is added before `succeeded` is checked, so later elements find their group even if
    // a property was refused. "visible" comes last and is published only if everything before it
    // worked. It acts on the widget, while "display" acts on the cell.
    return AddToParentCell(handler, std::move(created), attributes) && succeeded &&
           PublishWidgetProperty(handler, attributes, "visible",
                                 {.type = Objects::kBoolean, .names = "Hide;Show"}, cell,
                                 &TCell::IsWidgetShown, &TCell::ShowWidget);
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
