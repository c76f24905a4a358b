/*
 * Builds the graph widgets of a skin from their attributes. The table at the end pairs each
 * element name with the function that opens it. Such a function creates a viewer on a fallback
 * object of the model, connects it to the curves or surface of the skin, reads scales and drawing
 * style, and finally gives the widget away to `CreateSizedWidget`. Failures are collected in a
 * flag instead of ending the function, so the remaining attributes are still read and the widget
 * is still passed on.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/GraphAttributes.h"
#include "SkinEngine/UI/PublishWidgetProperty.h"
#include "SkinEngine/UI/ScaleAttributes.h"
#include "SkinEngine/UI/UIElements.h"
#include "SkinEngine/UI/WidgetBinding.h"
#include "datamodel/widgets/ColorMapGraphics.h"
#include "datamodel/widgets/CurveGraphics.h"
#include "datamodel/widgets/XYCurvesGraphics.h"

namespace Orvel::SkinEngine {

using namespace DataModel;
using namespace DataModel::GUIWidgets;
using Containers::IConstNamedAttributes;

namespace {

/// Reads the attributes of the line, which both kinds of curve graphs have.
template <class TGraphics>
bool ReadLine(CSkinUIElementsHandler& handler, TGraphics& graphics,
              const IConstNamedAttributes& attributes) {
    // Without a colour of its own, the line takes the text colour in the handler's current state.
    graphics.SetColor(ReadColor(attributes, "color", handler.GetState().textColor));
    graphics.SetPenStyle(ParsePenStyle(attributes.GetValue("pen_style")));
    // Only the value "false" turns this off.
    graphics.SetAntiAliased(!AttributeEquals(attributes, "anti_alias", "false"));
    // The single `&` evaluates both operands. With `&&`, a failure to publish the extra pixels
    // would leave "anti_alias" unpublished.
    return PublishExtraPixels(handler, graphics.GetExtraPixels(), attributes) &
           PublishWidgetProperty(handler, attributes, "anti_alias",
                                 {.type = Objects::kBoolean, .names = "Off;On"}, graphics,
                                 &TGraphics::IsAntiAliased, &TGraphics::SetAntiAliased);
}

bool OpenCurveGraph(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    // The constructor needs a curve at once, so the viewer starts on the fallback before
    // `ConnectCurve` runs.
    auto graph = std::make_unique<CGUICurveViewer>(handler.GetModel().GetFallbackCurve());
    ConnectCurve(handler, graph->GetControl(), attributes);
    bool succeeded = ReadCurveViewerAttributes(handler, graph->GetControl(), attributes);
    // This reference is reached through `graph`, so finish using it before `graph` is moved into
    // `CreateSizedWidget`.
    CCurveGraphics& graphics = *graph->GetGraphics();
    graphics.SetGraphStyle(AttributeEquals(attributes, "graph_style", "bargraph")
                               ? CCurveGraphics::kBarGraph
                               : CCurveGraphics::kCurve);
    graphics.SetSampleRate(ReadFloatAttribute(attributes, "sample_rate", 1.0f));
    succeeded &= ReadLine(handler, graphics, attributes);
    // The widget is created first and the flag tested second. In the reverse order, an earlier
    // failure would skip the creation.
    return CreateSizedWidget(handler, std::move(graph), attributes, false) && succeeded;
}

bool OpenXYGraph(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    ICaptureCurve& curve = handler.GetModel().GetFallbackCurve();
    // Both axes start on the same fallback curve and are then connected separately.
    auto graph = std::make_unique<CXYCurvesViewer>(curve, curve);
    CXYCurves& curves = graph->GetControl();
    ConnectCurve(handler, curves.x, attributes, "x_");
    ConnectCurve(handler, curves.y, attributes, "y_");
    // The prefixes keep the attributes of the two axes apart, since both calls read from the same
    // set.
    bool succeeded = ReadCurveViewerAttributes(handler, curves.x, attributes, "x_curve.");
    succeeded &= ReadCurveViewerAttributes(handler, curves.y, attributes, "y_curve.");

    CXYCurvesGraphics& graphics = *graph->GetGraphics();
    // Dots are the default here, unlike in `OpenCurveGraph`, where anything but "bargraph" gives a
    // curve.
    graphics.SetGraphStyle(AttributeEquals(attributes, "graph_style", "curve")
                               ? CXYCurvesGraphics::kCurve
                               : CXYCurvesGraphics::kDots);
    graphics.SetPositionsCount(ReadIntAttribute(attributes, "positions_count", 1024));
    succeeded &= ReadLine(handler, graphics, attributes);
    succeeded &= PublishWidgetProperty(
        handler, attributes, "graph_style", {.type = Objects::kInteger, .names = "Dots;Curve"},
        graphics, &CXYCurvesGraphics::GetGraphStyle, &CXYCurvesGraphics::SetGraphStyle);
    succeeded &= PublishWidgetProperty(
        handler, attributes, "positions_count", {.type = Objects::kInteger, .max = 2147483647.0},
        graphics, &CXYCurvesGraphics::GetPositionsCount, &CXYCurvesGraphics::SetPositionsCount);
    return CreateSizedWidget(handler, std::move(graph), attributes, false) && succeeded;
}

// Follows the same steps as the curve graphs, but with a surface, three scales and a colour range
// in place of `ReadLine`.
bool OpenColorMap(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto map = std::make_unique<CGUISurfaceColorMap>(handler.GetModel().GetFallbackSurface());
    ConnectSurface(handler, map->GetControl(), attributes);
    bool succeeded = ReadXYZScaleAttributes(handler, map->GetControl(), attributes);
    ReadColorRange(*map->GetGraphics(), attributes);
    map->GetGraphics()->SetSampleRate(ReadFloatAttribute(attributes, "sample_rate", 1.0f));
    succeeded &= PublishExtraPixels(handler, map->GetGraphics()->GetExtraPixels(), attributes);
    return CreateSizedWidget(handler, std::move(map), attributes, false) && succeeded;
}

constexpr CUIElement kElements[] = {
    {"CURVE_GRAPH", OpenCurveGraph, {"curve_id"}},
    {"XY_CURVES_GRAPH", OpenXYGraph, {"curve_id", "x_curve_id", "y_curve_id"}},
    {"SURFACE_COLORMAP_2DPLOT", OpenColorMap, {"surface_id"}}};

}  // namespace

// The span refers to a constant array with static storage, so callers may keep it.
std::span<const CUIElement> GetGraphElements() { return kElements; }

}  // namespace Orvel::SkinEngine
