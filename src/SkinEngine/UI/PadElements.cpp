/*
 * Builds the pads and the joystick that control several parameters at once. Every axis starts on
 * the model's fallback parameter, and `ReadAxes` connects those axes that have a "param_id"
 * attribute under their prefix. The openers then add what is special to their widget, such as a
 * colour, pixel ranges or thumb pictures, and move it into `CreateSizedWidget`. Failures are
 * collected along the way, so the widget is created in any case.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/UI/ImageAttributes.h"
#include "SkinEngine/UI/PublishWidgetProperty.h"
#include "SkinEngine/UI/UIElements.h"
#include "SkinEngine/UI/WidgetAttributes.h"
#include "SkinEngine/UI/WidgetBinding.h"
#include "datamodel/widgets/ImageParamJoystick.h"
#include "datamodel/widgets/XYZoomSelector.h"

namespace Orvel::SkinEngine {

using namespace DataModel;
using namespace DataModel::GUIWidgets;
using Containers::IConstNamedAttributes;

namespace {

// Pairs a control with the prefix of its attributes: "x_zoom_" leads to "x_zoom_param_id". The
// control is held by reference and belongs to the widget, so an axis must not be used after the
// widget is gone.
struct CAxis {
    bool IsBound(const IConstNamedAttributes& attributes) const {
        return attributes.GetValue((std::string(prefix) + "param_id").c_str());
    }

    const char* prefix;
    Controls::CParamControl& control;
};

/// Binds each axis whose parameter is given in the attributes. If there is no such axis, logs
/// `warning`, unless it is null.
bool ReadAxes(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes,
              std::initializer_list<CAxis> axes, const char* warning = nullptr) {
    bool succeeded = true;
    bool isAnyBound = false;
    for (const CAxis& axis : axes) {
        if (axis.IsBound(attributes)) {
            ConnectParam(handler, axis.control, attributes, axis.prefix);
            isAnyBound = true;
        }
        // This runs for unbound axes too, so their other attributes still take effect on the
        // fallback parameter. A bound axis is connected first.
        succeeded &= ReadControlAttributes(handler, axis.control, attributes, axis.prefix);
    }
    // One bound axis is enough to prevent the warning.
    if (!isAnyBound && warning) {
        LogWarning(handler.GetMessageLog(), {handler.GetParser().GetElementName(), warning});
    }
    return succeeded;
}

// The text begins with a comma because the log message puts it after the name of the element.
constexpr char kNoXYZ[] = ", not connected to any parameter (x, y or z)";

bool OpenCoordinatesPad(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    ICaptureParam& param = handler.GetModel().GetFallbackParam();
    auto pad = std::make_unique<CGUIParamMouseCoordinates>(param, param);
    const bool succeeded =
        ReadAxes(handler, attributes, {{"x_", pad->GetXControl()}, {"y_", pad->GetYControl()}},
                 ", not connected to any parameter (x or y)");
    return CreateSizedWidget(handler, std::move(pad), attributes, true) && succeeded;
}

bool OpenZoomPad(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    ICaptureParam& param = handler.GetModel().GetFallbackParam();
    auto pad = std::make_unique<CGUIXYZoomSelector>(param, param, param, param, param, param);
    CZoomAxis& x = pad->GetXAxis();
    CZoomAxis& y = pad->GetYAxis();
    // No warning is passed, so a zoom pad without any parameter is not reported.
    const bool succeeded = ReadAxes(handler, attributes,
                                    {{"x_", x.axis},
                                     {"y_", y.axis},
                                     {"x_zoom_", x.zoom},
                                     {"y_zoom_", y.zoom},
                                     {"x_offset_", x.offset},
                                     {"y_offset_", y.offset}});
    // White is set first, as the colour to use if `ParseColor` does not change it.
    Graphics::CColor color(255, 255, 255);
    ParseColor(color, attributes.GetValue("color"));
    pad->GetGraphics()->SetColor(color);
    return CreateSizedWidget(handler, std::move(pad), attributes, true) && succeeded;
}

// Reads and publishes the pixel range of one axis. The member pointers choose the axis, so the
// getter and setter have to belong to the same one as `name`.
bool ReadPixelRange(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes,
                    const char* name, CPadWidget& pad, int (CPadWidget::*get)() const,
                    void (CPadWidget::*set)(int)) {
    constexpr int kNone = -1;
    const int range = ReadIntAttribute(attributes, name, kNone);
    // Without the attribute, or with an explicit -1, the pad keeps its own range. The property is
    // published either way.
    if (range != kNone) (pad.*set)(range);
    return PublishWidgetProperty(handler, attributes, name,
                                 {.type = Objects::kInteger, .max = 2147483647.0}, pad, get, set);
}

bool OpenScratchPad(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    ICaptureParam& param = handler.GetModel().GetFallbackParam();
    auto pad = std::make_unique<CParamScratchPad>(param, param, param);
    CPadAxes& axes = pad->GetAxes();
    const CAxis z{"z_", axes.z.control};
    // Fine editing is turned off if no parameter is given for the z axis.
    if (!z.IsBound(attributes)) pad->DisableFineEdit();
    bool succeeded =
        ReadAxes(handler, attributes, {{"x_", axes.x.control}, {"y_", axes.y.control}, z}, kNoXYZ);
    // `&=` makes sure that all three ranges are read, even if one of them could not be published.
    succeeded &= ReadPixelRange(handler, attributes, "x_pixel_range", *pad,
                                &CPadWidget::GetXPixelRange, &CPadWidget::SetXPixelRange);
    succeeded &= ReadPixelRange(handler, attributes, "y_pixel_range", *pad,
                                &CPadWidget::GetYPixelRange, &CPadWidget::SetYPixelRange);
    succeeded &= ReadPixelRange(handler, attributes, "z_pixel_range", *pad,
                                &CPadWidget::GetZPixelRange, &CPadWidget::SetZPixelRange);
    return CreateSizedWidget(handler, std::move(pad), attributes, true) && succeeded;
}

bool OpenJoystick(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    ICaptureParam& param = handler.GetModel().GetFallbackParam();
    auto joystick = std::make_unique<CGUIImageParamJoystick>(param, param, param);
    CPadAxes& axes = joystick->GetAxes();
    // The code below finds the z axis by its index 2, so the order matters.
    const CAxis all[] = {{"x_", axes.x.control}, {"y_", axes.y.control}, {"z_", axes.z.control}};
    if (!all[2].IsBound(attributes)) joystick->DisableFineEdit();
    bool succeeded = true;
    // Unlike the scratch pad, the joystick disables axes without a parameter. With only
    // "x_param_id" given, y and z are disabled, and x follows its own attributes.
    for (const CAxis& axis : all) {
        if (axis.IsBound(attributes)) {
            succeeded &= ReadEnabledAttribute(handler.GetModelFactory(), axis.control, attributes,
                                              axis.prefix);
        } else {
            axis.control.SetEnabled(false);
        }
    }
    // The axes are listed one by one because an array does not convert to the
    // `std::initializer_list` that `ReadAxes` takes.
    succeeded &= ReadAxes(handler, attributes, {all[0], all[1], all[2]}, kNoXYZ);

    CImageJoystickGraphics& graphics = *joystick->GetGraphics();
    // Only the thumb has pictures for the states. The size of the joystick is therefore not fitted
    // to them, but left to `CreateSizedWidget`.
    LoadStateImages(handler, graphics.GetCatalog(), attributes, {"thumb_image"},
                    PushableWidget::kStatesCount);
    graphics.SetHMargin(ReadIntAttribute(attributes, "h_margin", 0));
    graphics.SetVMargin(ReadIntAttribute(attributes, "v_margin", 0));
    succeeded &= PublishPushedState(handler, joystick->GetPushableState(), attributes);
    return CreateSizedWidget(handler, std::move(joystick), attributes, true) && succeeded;
}

constexpr CUIElement kElements[] = {
    {"XY_PARAM_PAD", OpenCoordinatesPad, {"x_param_id", "y_param_id", "z_param_id"}},
    {"XY_ZOOM_SELECT_PAD",
     OpenZoomPad,
     {"x_param_id", "y_param_id", "x_zoom_param_id", "y_zoom_param_id", "x_offset_param_id",
      "y_offset_param_id"}},
    {"XYZ_PARAM_SCRATCH_PAD", OpenScratchPad, {"x_param_id", "y_param_id", "z_param_id"}},
    {"XYZ_IMAGE_PARAM_JOYSTICK", OpenJoystick, {"x_param_id", "y_param_id", "z_param_id"}}};

}  // namespace

std::span<const CUIElement> GetPadElements() { return kElements; }

}  // namespace Orvel::SkinEngine
