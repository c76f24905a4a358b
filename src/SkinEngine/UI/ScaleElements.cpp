/*
 * Creates the flat widgets that show a scale: grids, rulers and color scales. Each open function
 * builds its widget on a fallback object of the model, connects it to the object that the
 * attributes name, and then reads the scale and the look. The finished widget is moved to the
 * handler last, so everything that needs access to it comes before that. `kElements` ties the
 * element names to these functions, and `GetScaleElements` hands out the table.
 */
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/UI/GraphAttributes.h"
#include "SkinEngine/UI/ScaleAttributes.h"
#include "SkinEngine/UI/UIElements.h"
#include "SkinEngine/UI/WidgetBinding.h"
#include "datamodel/widgets/ColorMapGraphics.h"
#include "datamodel/widgets/GridGraphics.h"
#include "datamodel/widgets/RulerGraphics.h"

namespace Orvel::SkinEngine {

using namespace DataModel;
using namespace DataModel::GUIWidgets;
using Containers::IConstNamedAttributes;

namespace {

// Gives the constructors valid parameter information to refer to before a connection is made, or
// if none is made.
const Objects::IConstParamInfo& GetFallbackInfo(CSkinUIElementsHandler& handler) {
    return handler.GetModel().GetFallbackParam().GetInfo();
}

// Colors fall back in steps: subdivisions use "color", which uses the current text color, while
// the origin goes straight to the text color. With only "color" set to red, the lines and
// subdivisions are red and the origin keeps the text color.
bool ReadGrid(CSkinUIElementsHandler& handler, CGridGraphics& grid,
              const IConstNamedAttributes& attributes) {
    const auto readPen = [&](const char* name) { return ParsePenStyle(attributes.GetValue(name)); };
    const Graphics::CColor textColor = handler.GetState().textColor;
    const Graphics::CColor color = ReadColor(attributes, "color", textColor);
    grid.SetOriginColor(ReadColor(attributes, "origin_color", textColor));
    grid.SetOriginPenStyle(readPen("origin_pen_style"));
    grid.SetColor(color);
    grid.SetPenStyle(readPen("pen_style"));
    grid.SetSubdivColor(ReadColor(attributes, "subdiv_color", color));
    grid.SetSubdivPenStyle(readPen("subdiv_pen_style"));
    grid.SetXSubdivCount(ReadIntAttribute(attributes, "x_subdiv_count", 0));
    grid.SetYSubdivCount(ReadIntAttribute(attributes, "y_subdiv_count", 0));
    return PublishExtraPixels(handler, grid.GetExtraPixels(), attributes);
}

// The two axes are bound independently, so a grid may have lines for x, for y or for both.
bool OpenGrid(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto grid = std::make_unique<CGUIGrid>(GetFallbackInfo(handler), GetFallbackInfo(handler));
    const auto bind = [&](Controls::CParamViewerConfig& axis, const char* prefix) {
        // Without an id the axis is skipped entirely: its other attributes are not read and its
        // properties, such as "x_zoom", are not published.
        if (!attributes.GetValue((std::string(prefix) + "param_info_id").c_str())) return false;
        ConnectParamInfo(handler, axis, attributes, prefix);
        ReadScaleAttributes(handler, axis, attributes, prefix);
        return true;
    };
    // Both results are stored first, since each axis must be bound whether or not the other one
    // is.
    const bool isXBound = bind(grid->GetControl().x, "x_");
    const bool isYBound = bind(grid->GetControl().y, "y_");
    // An unbound axis still refers to the fallback information, whose lines would mean nothing to
    // the user.
    if (!isXBound) grid->GetGraphics()->HideXLines();
    if (!isYBound) grid->GetGraphics()->HideYLines();
    // Only a warning: the grid is still created, with both sets of lines hidden, and the result
    // does not change.
    if (!isXBound && !isYBound) {
        LogWarning(handler.GetMessageLog(),
                   {handler.GetParser().GetElementName(),
                    ", not connected to any parameter information (x or y)"});
    }
    const bool succeeded = ReadGrid(handler, *grid->GetGraphics(), attributes);
    return CreateSizedWidget(handler, std::move(grid), attributes, false) && succeeded;
}

// A single "curve_id" serves both axes, so there is no separate binding per axis as in `OpenGrid`.
bool OpenCurveGrid(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto grid = std::make_unique<CGUICurveGridViewer>(handler.GetModel().GetFallbackCurve());
    ConnectCurve(handler, grid->GetControl(), attributes);
    bool succeeded = ReadCurveViewerAttributes(handler, grid->GetControl(), attributes);
    succeeded &= ReadGrid(handler, *grid->GetGraphics(), attributes);
    return CreateSizedWidget(handler, std::move(grid), attributes, false) && succeeded;
}

/// Reads the attributes of the labels. Their margin and alignment apply along the ruler.
void ReadLabels(CSkinUIElementsHandler& handler, CGUIRulerGraphics& ruler, bool isVertical,
                int defaultMargin, const IConstNamedAttributes& attributes) {
    ReadValueFormat(handler.GetModelFactory(), ruler.GetConverter(), attributes);
    ruler.SetTextColor(ReadColor(attributes, "color", handler.GetState().textColor));
    ruler.SetVertical(isVertical);
    // The attribute for the ruler's direction wins over the default. With a default of 4 and
    // "h_margin" of 8, a horizontal ruler gets 8 and a vertical one without "v_margin" gets 4.
    ruler.SetMargin(
        ReadIntAttribute(attributes, isVertical ? "v_margin" : "h_margin", defaultMargin));
    ruler.SetCenterText(
        AttributeEquals(attributes, isVertical ? "text_v_align" : "text_h_align", "center"));
    // The font is the one in the state when the element opens, so it must already be set by then.
    ruler.SetTextFont(*handler.GetState().font);
}

bool OpenRuler(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto ruler = std::make_unique<CGUIRuler>(GetFallbackInfo(handler));
    ConnectParamInfo(handler, ruler->GetControl(), attributes);
    const bool succeeded = ReadScaleAttributes(handler, ruler->GetControl(), attributes);
    // "margin" is only the default for "h_margin" or "v_margin", which `ReadLabels` reads
    // according to the orientation.
    ReadLabels(handler, *ruler->GetGraphics(),
               AttributeEquals(attributes, "orientation", "vertical"),
               ReadIntAttribute(attributes, "margin", 0), attributes);
    // Must follow `ReadLabels`, which sets the font that the text height depends on, and precede
    // `ReadWidgetSize`, which takes the ruler's size as its default.
    ruler->GetGraphics()->FitHeightToText();

    CWidgetSize size = ReadWidgetSize(attributes, ruler->GetSize());
    size.autoHeight = false;
    ruler->SetSize(size.size);
    return handler.CreateWidget(std::move(ruler), attributes, size, false) && succeeded;
}

// The direction of the labels is fixed by the template argument, not by "orientation", which here
// only concerns the curve. The default margin is 0, as "margin" is not read.
template <class TRuler, bool isVertical>
bool OpenCurveRuler(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto ruler = std::make_unique<TRuler>(handler.GetModel().GetFallbackCurve());
    ConnectCurve(handler, ruler->GetControl(), attributes);
    const bool succeeded = ReadCurveViewerAttributes(handler, ruler->GetControl(), attributes);
    ReadLabels(handler, *ruler->GetGraphics(), isVertical, 0, attributes);
    return CreateSizedWidget(handler, std::move(ruler), attributes, false) && succeeded;
}

bool OpenColorScale(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto scale = std::make_unique<CGUIColorScaleViewer>(GetFallbackInfo(handler));
    ConnectParamInfo(handler, scale->GetControl(), attributes);
    const bool succeeded = ReadScaleAttributes(handler, scale->GetControl(), attributes);
    ReadColorRange(*scale->GetGraphics(), attributes);
    // `SetVertical` takes no argument, so with any other value the graphics keep their initial
    // orientation.
    if (AttributeEquals(attributes, "orientation", "vertical")) scale->GetGraphics()->SetVertical();
    return CreateSizedWidget(handler, std::move(scale), attributes, false) && succeeded;
}

// The names in braces are attributes that hold ids of objects in the model. Both curve rulers
// share one template, which differs in the ruler class and the direction of the labels.
constexpr CUIElement kElements[] = {
    {"GRID", OpenGrid, {"x_param_info_id", "y_param_info_id", "z_param_info_id"}},
    {"CURVE_GRID", OpenCurveGrid, {"curve_id"}},
    {"RULER", OpenRuler, {"param_info_id"}},
    {"CURVE_XSCALE", OpenCurveRuler<CGUIXCurveRuler, false>, {"curve_id"}},
    {"CURVE_YSCALE", OpenCurveRuler<CGUIYCurveRuler, true>, {"curve_id"}},
    {"COLOR_SCALE", OpenColorScale, {"param_info_id"}}};

}  // namespace

// The table has static storage, so the span stays valid for the life of the program.
std::span<const CUIElement> GetScaleElements() { return kElements; }

}  // namespace Orvel::SkinEngine
