/*
 * Applies the attributes of a skin element to the objects that map values to positions, and
 * publishes settings that can change later as properties of that element. `ReadScaleAttributes`
 * handles one axis; the functions for surfaces, curves and meters call it for their axes and
 * extend the prefix to keep the names apart. Initial values are set before the matching properties
 * are published. A failed publication is remembered in the result but does not stop the steps
 * after it.
 */
#include "SkinEngine/UI/ScaleAttributes.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/UI/PublishWidgetProperty.h"
#include "datamodel/controls/CurveViewer.h"
#include "datamodel/controls/ParamViewer.h"
#include "datamodel/controls/SurfaceViewer.h"
#include "math/ResponseCurves.h"

namespace Orvel::SkinEngine {

using namespace DataModel;
using Containers::IConstNamedAttributes;
using Controls::IParamViewerConfig;

namespace {

// Builds each name from the prefix, so "x_" gives "x_zoom" and "x_offset". The results are joined
// with `&=`, which does not short-circuit, so one taken name does not keep the other properties
// from being published.
bool PublishScale(CSkinUIElementsHandler& handler, IParamViewerConfig& config,
                  const IConstNamedAttributes& attributes, const std::string& prefix) {
    bool succeeded = PublishWidgetProperty(
        handler, attributes, prefix + "positions_count", {.type = Objects::kInteger}, config,
        &IParamViewerConfig::GetPositionsCount, &IParamViewerConfig::SetPositionsCount);
    // Limits only the published property: without the attribute, "zoom" ranges from 1 to 10.
    const float maxZoom = ReadFloatAttribute(attributes, (prefix + "max_zoom").c_str(), 10.0f);
    succeeded &=
        PublishWidgetProperty(handler, attributes, prefix + "zoom", {.min = 1.0, .max = maxZoom},
                              config, &IParamViewerConfig::GetZoom, &IParamViewerConfig::SetZoom,
                              COwnerEvents{&config.GetZoomChangedEventProvider()});
    succeeded &= PublishWidgetProperty(
        handler, attributes, prefix + "offset", {}, config, &IParamViewerConfig::GetOffset,
        &IParamViewerConfig::SetOffset, COwnerEvents{&config.GetOffsetChangedEventProvider()});
    return succeeded;
}

}  // namespace

bool ReadScaleAttributes(CSkinUIElementsHandler& handler, IParamViewerConfig& config,
                         const IConstNamedAttributes& attributes, const char* prefix) {
    const std::string start = prefix;
    // Here -1 means that the attribute is absent, and the config then keeps the count it already
    // has.
    const int count = ReadIntAttribute(attributes, (start + "positions_count").c_str(), -1);
    if (count != -1) config.SetPositionsCount(count);
    config.SetResponseCurve(
        Math::ParseResponseCurveName(attributes.GetValue((start + "response_curve").c_str())));
    // Kept for the return value instead of returning at once, so that a failure here still leaves
    // the axis fully configured and published.
    const bool succeeded =
        ReadReverseAttribute(handler.GetModelFactory(), config, attributes, prefix);
    config.SetZoom(ReadFloatAttribute(attributes, (start + "zoom").c_str(), 1.0f));
    config.SetOffset(ReadFloatAttribute(attributes, (start + "offset").c_str(), 0.0f));
    // On by default: only "false" turns it off. The log scale below is the opposite, off unless
    // "scale" is "log".
    config.SetZoomPositions(
        !AttributeEquals(attributes, (start + "zoom_positions").c_str(), "false"));
    config.SetLogScale(AttributeEquals(attributes, (start + "scale").c_str(), "log"));
    config.SetUseParameterCurve(
        !AttributeEquals(attributes, (start + "use_parameter_curve").c_str(), "false"));
    // The call stands before `succeeded`, since `&&` would otherwise skip the publication after an
    // earlier failure.
    return PublishScale(handler, config, attributes, start) && succeeded;
}

bool ReadXYZScaleAttributes(CSkinUIElementsHandler& handler, Controls::ISurfaceViewer& viewer,
                            const IConstNamedAttributes& attributes) {
    bool succeeded = ReadScaleAttributes(handler, viewer.GetXConfig(), attributes, "x_");
    succeeded &= ReadScaleAttributes(handler, viewer.GetYConfig(), attributes, "y_");
    succeeded &= ReadScaleAttributes(handler, viewer.GetZConfig(), attributes, "z_");
    return succeeded;
}

// The axis letter follows the caller's prefix: with "x_curve.", the y axis of that curve reads
// "x_curve.y_zoom".
bool ReadCurveViewerAttributes(CSkinUIElementsHandler& handler, Controls::ICurveViewer& viewer,
                               const IConstNamedAttributes& attributes, const char* prefix) {
    const std::string start = prefix;
    bool succeeded =
        ReadScaleAttributes(handler, viewer.GetXConfig(), attributes, (start + "x_").c_str());
    succeeded &=
        ReadScaleAttributes(handler, viewer.GetYConfig(), attributes, (start + "y_").c_str());
    // Without the prefix, since both curves of a graph have the same orientation.
    viewer.SetVertical(AttributeEquals(attributes, "orientation", "vertical"));
    // The property does take the prefix, because two curves of one element would otherwise publish
    // the same name. The names follow the boolean: false is "horizontal", true is "vertical".
    succeeded &= PublishWidgetProperty(handler, attributes, start + "orientation",
                                       {.type = Objects::kBoolean, .names = "horizontal;vertical"},
                                       viewer, &Controls::ICurveViewer::IsVertical,
                                       &Controls::ICurveViewer::SetVertical);
    return succeeded;
}

// The viewer is also the config of its own scale, so it is passed on directly, with the default
// empty prefix.
bool ReadMeterAttributes(CSkinUIElementsHandler& handler, Controls::IParamViewer& viewer,
                         const IConstNamedAttributes& attributes) {
    const bool succeeded = ReadScaleAttributes(handler, viewer, attributes);
    Core::IConstCapture& capture = viewer.GetParamCapture();
    // No setter is given, so the position can be read but not set through the property. The
    // capture events are passed along with the change event, so that the start and end of a
    // gesture are reported too.
    return PublishWidgetProperty(handler, attributes, "value", {}, viewer,
                                 &Controls::IParamViewer::GetPosition, nullptr,
                                 COwnerEvents{&viewer.GetPositionChangedEventProvider(),
                                              &capture.GetBeginCaptureEventProvider(),
                                              &capture.GetEndCaptureEventProvider()}) &&
           succeeded;
}

}  // namespace Orvel::SkinEngine
