/*
 * Builds the text, edit box and tooltip elements of a skin. The table at the end ties each element
 * name to the function that opens it. An opener creates its widget on a fallback object of the
 * model, connects it to the object that the attributes name, applies the formatting, and gives the
 * widget to the handler. Text widgets must be formatted before they are created in the handler,
 * because their size may be measured from the formatted text.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/UI/GraphAttributes.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "SkinEngine/UI/TextAttributes.h"
#include "SkinEngine/UI/UIElements.h"
#include "SkinEngine/UI/WidgetAttributes.h"
#include "SkinEngine/UI/WidgetBinding.h"
#include "datamodel/widgets/EditBoxes.h"
#include "datamodel/widgets/SystemWidgets.h"
#include "datamodel/widgets/TextWidgets.h"
#include "gui/StandardLightWidgets.h"
#include "platform/windowing/Painting.h"

namespace Orvel::SkinEngine {

using namespace DataModel::GUIWidgets;
using Containers::IConstNamedAttributes;

namespace {

// Stands for a tooltip time that the skin does not give.
constexpr int kNone = -1;

/// A side without a number adapts to the text. Lines wrap only if the width is given.
bool CreateTextWidget(CSkinUIElementsHandler& handler, std::unique_ptr<GUI::ILightWidget> widget,
                      Graphics::CTextDrawer& drawer, const IConstNamedAttributes& attributes,
                      bool isMouseSensitive) {
    CWidgetSize size = ReadWidgetSize(attributes);
    // Without a width there is nothing to wrap at, so word breaks are turned off, even if the skin
    // asked for them. This has to happen before the text is measured.
    if (size.autoWidth) {
        Graphics::CTextFormat format = drawer.GetTextFormat();
        format.wordBreak = false;
        drawer.SetTextFormat(format);
    }
    drawer.SetAutoSize(size.autoWidth, size.autoHeight);
    // A given width is passed on, so that the height can follow the wrapped lines. With a width of
    // 200 and no height, the text is measured at 200, and only the height is taken from the
    // result.
    const Core::C2DSize natural = drawer.ComputeTextSize(size.autoWidth ? 0 : size.size.GetWidth());
    if (size.autoWidth) size.size.SetWidth(natural.GetWidth());
    if (size.autoHeight) size.size.SetHeight(natural.GetHeight());
    widget->SetSize(size.size);
    // The size counts as applied only if the skin gave both sides; one measured side is enough to
    // clear the flag.
    return handler.CreateWidget(
        std::move(widget), attributes,
        {.size = size.size, .isApplied = !size.autoWidth && !size.autoHeight}, isMouseSensitive);
}

// With `string_id`, the text shows a string of the model; without it, the fixed text in `value`.
// Neither reacts to the mouse.
bool OpenText(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    if (attributes.GetValue("string_id")) {
        auto text = std::make_unique<CGUIStringViewer>(handler.GetModel().GetFallbackString());
        ConnectConstString(handler, text->GetText(), attributes);
        // The reference is taken before `text` is moved into the call below. Moving the pointer
        // leaves the widget where it is, so the reference stays valid, whereas reading it from
        // `text` among the call's arguments could find an empty pointer.
        Graphics::CTextDrawer& drawer = *text->GetGraphics();
        ReadTextFormat(handler, drawer, attributes);
        return CreateTextWidget(handler, std::move(text), drawer, attributes, false);
    }
    auto text = std::make_unique<GUI::LightWidgets::CTextLightWidget>(true);
    text->text.SetValue(attributes.GetValue("value"));
    Graphics::CTextDrawer& drawer = text->drawer;
    ReadTextFormat(handler, drawer, attributes);
    return CreateTextWidget(handler, std::move(text), drawer, attributes, false);
}

// Unlike `OpenText`, this connects the string for editing. The control is therefore also added as
// a capture source, and the widget is sensitive to the mouse.
bool OpenTextField(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto text = std::make_unique<CGUIStringEditableViewer>(handler.GetModel().GetFallbackString());
    ConnectString(handler, text->GetControl(), attributes);
    handler.GetSkinUI().AddCaptureSource(text->GetControl());
    Graphics::CTextDrawer& drawer = *text->GetGraphics();
    ReadTextFormat(handler, drawer, attributes);
    return CreateTextWidget(handler, std::move(text), drawer, attributes, true);
}

bool OpenParamText(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto text = std::make_unique<CGUIParamTextWidget>(handler.GetModel().GetFallbackParam());
    ConnectConstParam(handler, text->GetText(), attributes);
    Graphics::CTextDrawer& drawer = *text->GetGraphics();
    ReadTextFormat(handler, drawer, attributes);
    // The value format shapes the text that is shown, so it is read before `CreateTextWidget`
    // measures that text.
    ReadValueFormat(handler.GetModelFactory(), text->GetText().GetConverter(), attributes);
    return CreateTextWidget(handler, std::move(text), drawer, attributes, false);
}

/// States without a colour use the colour of another state: "disabled" and "hover" that of the
/// normal state, "focus" that of "hover", and "pushed" that of "focus".
void ReadStateColors(CTextControlGraphics& graphics, const Graphics::CColor& normal,
                     const IConstNamedAttributes& attributes) {
    graphics.SetStateColor(PushableWidget::kNormal, normal);
    graphics.SetStateColor(PushableWidget::kDisabled,
                           ReadColor(attributes, "text_color_disabled", normal));
    // Each colour is the default of the next, so hover must be read before focus, and focus before
    // pushed. If only `text_color_hover` is given, the hover, focused and pushed states all use
    // it, while normal and disabled keep the normal colour.
    const Graphics::CColor hover = ReadColor(attributes, "text_color_hover", normal);
    const Graphics::CColor focus = ReadColor(attributes, "text_color_focus", hover);
    graphics.SetStateColor(PushableWidget::kMouseOver, hover);
    graphics.SetStateColor(PushableWidget::kFocused, focus);
    graphics.SetStateColor(PushableWidget::kPushed,
                           ReadColor(attributes, "text_color_pushed", focus));
}

// Combines a parameter's text with a control that can change it. The text colour of the state
// becomes the normal colour, from which the other states derive theirs.
bool OpenParamTextControl(CSkinUIElementsHandler& handler,
                          const IConstNamedAttributes& attributes) {
    auto text = std::make_unique<CGUIParamTextControl>(handler.GetModel().GetFallbackParam(), true);
    ConnectParam(handler, *text, attributes);
    CTextControlGraphics& graphics = *text->GetGraphics();
    ReadTextFormat(handler, graphics, attributes);
    ReadValueFormat(handler.GetModelFactory(), text->GetText().GetConverter(), attributes);
    ReadStateColors(graphics, handler.GetState().textColor, attributes);
    ReadPixelRange(*text, attributes);
    text->SetHorizontal(AttributeEquals(attributes, "orientation", "horizontal"));
    // The attributes are read while `text` still owns the widget, and a failure is only
    // remembered. The widget is created first in the expression below, since testing `succeeded`
    // first would skip its creation.
    const bool succeeded = ReadControlAttributes(handler, text->GetControl(), attributes);
    return CreateTextWidget(handler, std::move(text), graphics, attributes, true) && succeeded;
}

// Completes both kinds of edit box; the callers have already connected the box to its string or
// parameter. The size comes from the attributes or is 100 by 20, and is never fitted to the text
// as in `CreateTextWidget`.
bool CreateEditBox(CSkinUIElementsHandler& handler,
                   std::unique_ptr<GUI::Widgets::CTextEditBoxBase> box,
                   const IConstNamedAttributes& attributes) {
    // The background falls back to the system's window colour, and then serves as the default for
    // the background of the text itself. A skin that sets only `background_color` thus gets one
    // even colour.
    const Graphics::CColor background = ReadColor(
        attributes, "background_color", Graphics::FromColorRef(GetSysColor(COLOR_WINDOW)));
    box->SetTextColor(handler.GetState().textColor);
    box->SetBackgroundColor(background);
    box->SetTextBackgroundColor(ReadColor(attributes, "background_edit_color", background));
    // The two switches have opposite defaults: edges are shown unless the value is "false", and
    // updates while typing need an explicit "true".
    box->SetClientEdge(!AttributeEquals(attributes, "show_edges", "false"));
    box->SetUpdateWhileTyping(AttributeEquals(attributes, "change_on_type", "true"));
    box->SetFont(*handler.GetState().font);
    const Core::C2DSize size(ReadIntAttribute(attributes, "width", 100),
                             ReadIntAttribute(attributes, "height", 20));
    // This must come before the move below, which leaves `box` empty. As in
    // `OpenParamTextControl`, the box is created even if this fails, and the failure is returned
    // afterwards.
    const bool succeeded = ReadWidgetAttributes(handler, *box, attributes);
    return handler.CreateSystemWidget(std::move(box), attributes, {.size = size}) && succeeded;
}

bool OpenTextEditBox(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto box = std::make_unique<CGUISysStringEditBox>(handler.GetModel().GetFallbackString());
    ConnectString(handler, *box, attributes);
    handler.GetSkinUI().AddCaptureSource(box->GetControl());
    return CreateEditBox(handler, std::move(box), attributes);
}

// Differs from `OpenTextEditBox` in that the box shows a parameter, so it also needs a value
// format to convert between the number and the text.
bool OpenParamTextEditBox(CSkinUIElementsHandler& handler,
                          const IConstNamedAttributes& attributes) {
    auto box = std::make_unique<CGUISysParamTextEditBox>(handler.GetModel().GetFallbackParam());
    ConnectParam(handler, *box, attributes);
    ReadValueFormat(handler.GetModelFactory(), box->GetControl().GetConverter(), attributes);
    handler.GetSkinUI().AddCaptureSource(box->GetControl());
    return CreateEditBox(handler, std::move(box), attributes);
}

// Tooltips do not use the font and colours of the handler's state. Missing colours come from the
// system's tooltip colours, and the font starts from the one that the tooltip already has.
void ReadTooltip(GUI::Widgets::CTooltipBase& tip, const IConstNamedAttributes& attributes) {
    const auto readColor = [&](const char* name, int systemColor) {
        return ReadColor(attributes, name, Graphics::FromColorRef(GetSysColor(systemColor)));
    };
    const auto readTime = [&](const char* name) {
        // A missing time is passed as 65535, which is what -1 becomes in 16 bits.
        return static_cast<std::uint16_t>(ReadIntAttribute(attributes, name, kNone));
    };
    tip.SetBackgroundColor(readColor("background_color", COLOR_INFOBK));
    tip.SetTextColor(readColor("text_color", COLOR_INFOTEXT));
    tip.SetInitialDelay(readTime("delay_ms"));
    tip.SetAutoPopDelay(readTime("show_time_ms"));
    tip.SetActiveWhilePressed(AttributeEquals(attributes, "show_on_click", "true"));
    // The attributes are applied to a clone, which is then set as a whole. Relative sizes refer to
    // the tooltip's own font: "150%" is one and a half times its height, not that of the
    // surrounding text.
    const auto font = tip.GetFont().Clone();
    ReadFont(*font, attributes);
    tip.SetFont(*font);
}

// Any value other than "balloon", or none, gives the plain style.
GUI::Widgets::CTooltipBase::EStyle ReadTipStyle(const IConstNamedAttributes& attributes) {
    return AttributeEquals(attributes, "tip_style", "balloon")
               ? GUI::Widgets::CTooltipBase::kBalloon
               : GUI::Widgets::CTooltipBase::kPlain;
}

// As in `OpenText`, `string_id` chooses between a string of the model and a fixed text, which is
// in `text` here and not in `value`. Tooltips go through `CreateTooltip` because they take no
// place in the layout as widgets do.
bool OpenTooltip(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    if (attributes.GetValue("string_id")) {
        auto tip = std::make_unique<CGUISysStringTooltip>(handler.GetModel().GetFallbackString());
        ConnectConstString(handler, tip->GetViewer(), attributes);
        ReadTooltip(*tip, attributes);
        handler.CreateTooltip(std::move(tip));
        return true;
    }
    auto tip = std::make_unique<GUI::Widgets::CTooltip>(ReadTipStyle(attributes));
    tip->GetText().SetValue(attributes.GetValue("text"));
    ReadTooltip(*tip, attributes);
    handler.CreateTooltip(std::move(tip));
    return true;
}

bool OpenParamTooltip(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto tip = std::make_unique<CGUISysParamTooltip>(handler.GetModel().GetFallbackParam(),
                                                     ReadTipStyle(attributes));
    // The viewer inside the tooltip is what gets connected, and its converter takes the value
    // format below.
    ConnectConstParam(handler, tip->GetViewer(), attributes);
    ReadTooltip(*tip, attributes);
    ReadValueFormat(handler.GetModelFactory(), tip->GetViewer().GetConverter(), attributes);
    handler.CreateTooltip(std::move(tip));
    return true;
}

// The last column must match the attributes that each opener connects through. `kUsedNames` in
// UsedNames.cpp holds the same pairs for the first pass, so a change to one list needs the same
// change in the other.
constexpr CUIElement kElements[] = {{"TEXT", OpenText, {"string_id"}},
                                    {"TEXT_FIELD", OpenTextField, {"string_id"}},
                                    {"PARAM_TEXT", OpenParamText, {"param_id"}},
                                    {"PARAM_TEXT_CONTROL", OpenParamTextControl, {"param_id"}},
                                    {"TEXT_EDIT_BOX", OpenTextEditBox, {"string_id"}},
                                    {"PARAM_TEXT_EDIT_BOX", OpenParamTextEditBox, {"param_id"}},
                                    {"TOOLTIP", OpenTooltip, {"string_id"}},
                                    {"PARAM_TOOLTIP", OpenParamTooltip, {"param_id"}}};

}  // namespace

// The table has static storage, so the span stays valid for the whole run of the program.
std::span<const CUIElement> GetTextElements() { return kElements; }

}  // namespace Orvel::SkinEngine
