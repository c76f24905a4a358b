/*
 * Builds the knob, slider and two kinds of meter that show a parameter as pictures. Each opener
 * starts the widget on the model's fallback parameter, connects it to the one in the attributes,
 * reads pictures and behaviour, and then moves the widget into `CreateFittingWidget`. Controls go
 * through `ConnectParam` and `ReadControlAttributes`, while meters use `ConnectConstParam` and
 * `ReadMeterAttributes`. The slider and the linear meter share `ReadTrack`, which needs the
 * orientation to be set beforehand.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/ImageAttributes.h"
#include "SkinEngine/UI/ScaleAttributes.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "SkinEngine/UI/UIElements.h"
#include "SkinEngine/UI/WidgetAttributes.h"
#include "SkinEngine/UI/WidgetBinding.h"
#include "datamodel/widgets/ImageParamKnob.h"
#include "datamodel/widgets/ImageParamMeters.h"
#include "datamodel/widgets/LinearParamSlider.h"

namespace Orvel::SkinEngine {

using namespace DataModel::GUIWidgets;
using Containers::IConstNamedAttributes;

namespace {

constexpr int kNone = -1;

bool IsHorizontal(const IConstNamedAttributes& attributes) {
    return AttributeEquals(attributes, "orientation", "horizontal");
}

bool OpenKnob(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto knob = std::make_unique<CGUIImageParamKnob>(handler.GetModel().GetFallbackParam());
    ConnectParam(handler, knob->GetControl(), attributes);
    // The static type of the graphics selects the overload of `ReadStateImages`, and so whether
    // "images_count" is read. A change of the graphics class can silently select another one.
    ReadStateImages(handler, *knob->GetGraphics(), attributes);
    // A failure is remembered and not returned at once, so the rest of the knob is still set up.
    bool succeeded = ReadControlAttributes(handler, knob->GetControl(), attributes);
    ReadPixelRange(*knob, attributes);
    knob->SetHorizontal(IsHorizontal(attributes));
    succeeded &= PublishPushedState(handler, knob->GetPushableState(), attributes);
    // The creation stands on the left of `&&` so that it runs even if `succeeded` is false. With
    // the operands swapped, a failed attribute would leave the skin without the knob.
    return CreateFittingWidget(handler, std::move(knob), attributes, true) && succeeded;
}

bool OpenMeter(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto meter = std::make_unique<CGUIImageParamMeter>(handler.GetModel().GetFallbackParam());
    ConnectConstParam(handler, meter->GetViewer(), attributes);
    ReadStateImages(handler, *meter->GetGraphics(), attributes);
    const bool succeeded = ReadMeterAttributes(handler, meter->GetViewer(), attributes);
    return CreateFittingWidget(handler, std::move(meter), attributes, false) && succeeded;
}

/// Reads the margins, pictures and size of a track with a thumb. Set the track's orientation first.
void ReadTrack(CSkinUIElementsHandler& handler, CLinearGraphics& graphics, int statesCount,
               const IConstNamedAttributes& attributes) {
    CMultiBitmapLinearDrawer& track = graphics.GetTrack();
    track.SetMarginBefore(ReadIntAttribute(attributes, "margin_before", 0));
    track.SetMarginAfter(ReadIntAttribute(attributes, "margin_after", 0));

    // `statesCount` applies to all three catalogs, so track, selected part and thumb have pictures
    // for the same states.
    const auto load = [&](Graphics::CImageCatalog& images, CSkinParser::CNameParts name) {
        LoadStateImages(handler, images, attributes, std::move(name), statesCount);
    };
    load(track.GetTrackImages(), {"image"});
    load(track.GetSelectedImages(), {"image", "_selected"});
    load(graphics.GetThumb().GetCatalog(), {"thumb_image"});
    // Fitting needs the loaded pictures, and its result is the default for the size read next.
    // Explicit numbers in the attributes therefore override the size of the pictures.
    graphics.FitSizeToImages();
    graphics.SetSize(ReadWidgetSize(attributes, graphics.GetSize()).size);
}

bool OpenSlider(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto slider = std::make_unique<CSkinLinearParamSlider>(handler.GetModel().GetFallbackParam());
    ConnectParam(handler, slider->GetControl(), attributes);
    slider->GetControl().SetPositionsCount(ReadIntAttribute(attributes, "positions_count", kNone));
    // `ReadTrack` below relies on this orientation.
    slider->SetHorizontal(IsHorizontal(attributes));
    const bool succeeded = ReadControlAttributes(handler, slider->GetControl(), attributes);

    CLinearGraphics& graphics = *slider->GetGraphics();
    // Each coordinate has its own default. With only "h_center" set to 12, the anchor is {12, -1}.
    graphics.SetTrackAnchor({ReadIntAttribute(attributes, "h_center", -1),
                             ReadIntAttribute(attributes, "v_center", -1)});
    graphics.SetThumbAnchor({ReadIntAttribute(attributes, "thumb_h_center", -1),
                             ReadIntAttribute(attributes, "thumb_v_center", -1)});
    // Four states mean the plain picture, "_disabled", "_hover" and "_focus". A "_pushed" picture
    // is not loaded for a slider.
    ReadTrack(handler, graphics, 4, attributes);
    ReadPixelRange(*slider, attributes);
    return CreateFittingWidget(handler, std::move(slider), attributes, true) && succeeded;
}

bool OpenLinearMeter(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto meter = std::make_unique<CGUIImageParamLinearMeter>(handler.GetModel().GetFallbackParam());
    ConnectConstParam(handler, meter->GetViewer(), attributes);
    meter->GetGraphics()->GetTrack().SetHorizontal(IsHorizontal(attributes));
    const bool succeeded = ReadMeterAttributes(handler, meter->GetViewer(), attributes);
    // Two states mean the plain picture and "_disabled", since a meter does not react to the
    // mouse.
    ReadTrack(handler, *meter->GetGraphics(), 2, attributes);
    return CreateFittingWidget(handler, std::move(meter), attributes, false) && succeeded;
}

constexpr CUIElement kElements[] = {{"IMAGE_PARAM_KNOB", OpenKnob, {"param_id"}},
                                    {"IMAGE_PARAM_SLIDER", OpenSlider, {"param_id"}},
                                    {"IMAGE_PARAM_METER", OpenMeter, {"param_id"}},
                                    {"IMAGE_PARAM_LINEAR_METER", OpenLinearMeter, {"param_id"}}};

}  // namespace

std::span<const CUIElement> GetKnobElements() { return kElements; }

}  // namespace Orvel::SkinEngine
