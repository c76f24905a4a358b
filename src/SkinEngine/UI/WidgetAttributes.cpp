/*
 * Applies the attributes that widgets have in common, such as cursor, visibility, opacity and
 * buffering, and publishes widget properties to the model. Light widgets and system widgets share
 * one template, and overloads of `ReadBuffering` cover the part where they differ. Further
 * functions publish the value of a control and the pushed state of a button. Errors in a cursor
 * only cause a warning, while a failure to publish is returned to the caller.
 */
#include "SkinEngine/UI/WidgetAttributes.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/UI/PublishWidgetProperty.h"
#include "datamodel/controls/ParamControl.h"
#include "datamodel/widgets/KnobWidget.h"
#include "datamodel/widgets/WidgetState.h"
#include "gui/Cursor.h"
#include "platform/Path.h"

#include <cstring>

namespace Orvel::SkinEngine {

using namespace DataModel;
using Containers::IConstNamedAttributes;
using GUI::ECursorKind;

namespace {

// Names must match exactly, including case, as in "Ibeam". An unknown name is logged and gives
// null, which makes `ReadAttributes` leave the widget's cursor alone.
std::unique_ptr<GUI::ICursor> CreateNamedCursor(CSkinUIElementsHandler& handler, const char* name) {
    static constexpr std::pair<std::string_view, ECursorKind> kCursors[] = {
        {"normal", ECursorKind::kArrow},
        {"hand", ECursorKind::kHand},
        {"cross", ECursorKind::kCross},
        {"wait", ECursorKind::kWait},
        {"up", ECursorKind::kUpArrow},
        {"size", ECursorKind::kSizeAll},
        {"size_h", ECursorKind::kSizeHorizontal},
        {"size_v", ECursorKind::kSizeVertical},
        {"size_up_left", ECursorKind::kSizeUpLeft},
        {"size_up_right", ECursorKind::kSizeUpRight},
        {"no", ECursorKind::kNo},
        {"working", ECursorKind::kWorking},
        {"Ibeam", ECursorKind::kIBeam},
        {"open_hand", ECursorKind::kOpenHand}};
    for (const auto& [cursor, kind] : kCursors) {
        if (cursor == name) return GUI::CreateSystemCursor(kind);
    }
    LogWarning(handler.GetMessageLog(),
               {"'", name, "': unknown system cursor. Using default cursor instead."});
    return nullptr;
}

// Treats an empty value like a missing attribute.
bool IsGiven(const IConstNamedAttributes& attributes, const char* name) {
    const char* const value = attributes.GetValue(name);
    return value && *value;
}

void ReadBuffering(CSkinUIElementsHandler&, GUI::ILightWidget& widget,
                   const IConstNamedAttributes& attributes) {
    // `buffered` wins whenever it is present, and `anti_flicker` counts only without it. If
    // neither is given, the light widget is not buffered.
    const char* const name = attributes.GetValue("buffered") ? "buffered" : "anti_flicker";
    widget.SetBuffered(AttributeEquals(attributes, name, "true"));
}

void ReadBuffering(CSkinUIElementsHandler& handler, GUI::IWidget& widget,
                   const IConstNamedAttributes& attributes) {
    // A missing attribute does not count as off, but any value other than "true" does. Buffering
    // is therefore on by default here, unlike for light widgets.
    const auto isOff = [&](const char* name) {
        return attributes.GetValue(name) && !AttributeEquals(attributes, name, "true");
    };
    auto mode = GUI::IWidget::kBitmapBuffer;
    if (AttributeEquals(attributes, "offscreen_type", "card")) {
        mode = GUI::IWidget::kDeviceBuffer;
    }
    // This test comes last so that turning buffering off overrides the type: `offscreen_type`
    // "card" together with `buffered` "false" gives `kDirect`.
    if (AttributeEquals(attributes, "offscreen_type", "none") || isOff("anti_flicker") ||
        isOff("buffered")) {
        mode = GUI::IWidget::kDirect;
    }
    widget.SetBufferingMode(mode);
    if (handler.GetSkinUI().GetRefreshPriority() > ISkinUI::kNormal) {
        widget.SetImmediateUpdate(true);
    }
}

// Works for both kinds of widget; the type of `widget` selects the overloads that are called.
template <class TWidget>
bool ReadAttributes(CSkinUIElementsHandler& handler, TWidget& widget,
                    const IConstNamedAttributes& attributes) {
    if (const auto cursor = ReadCursor(handler, attributes)) widget.SetCursor(cursor.get());
    // Visibility and automatic focus change only if the skin mentions them, and then any value
    // except "false" turns them on. Opacity differs: without the attribute, it is set to 1.
    if (attributes.GetValue("visible")) {
        widget.Show(!AttributeEquals(attributes, "visible", "false"));
    }
    if (attributes.GetValue("auto_focus")) {
        widget.SetAutoFocus(!AttributeEquals(attributes, "auto_focus", "false"));
    }
    // The result is kept for the end, so that a failure here does not stop the remaining
    // attributes from being applied.
    const bool succeeded = ReadEnabledAttribute(handler.GetModelFactory(), widget, attributes);
    widget.SetOpacity(static_cast<float>(ReadShareAttribute(attributes, "opacity", 1.0)));
    ReadBuffering(handler, widget, attributes);

    // Publishing through the common base lets the same member pointers serve both kinds of widget.
    GUI::IWidgetBase& published = widget;
    const auto publish = [&](const char* key, int type, auto... access) {
        return PublishWidgetProperty(handler, attributes, key, {.type = type}, published,
                                     access...);
    };
    // The chain stops at the first property that fails to publish. `succeeded` stands last, so an
    // earlier failure still lets all three be tried. `mouse_over` has null in place of a setter,
    // since the skin can only observe it.
    return publish("mouse_over", Objects::kBoolean, &GUI::IWidgetBase::IsMouseOver, nullptr,
                   COwnerEvents{&widget.GetMouseOverChangedEventProvider()}) &&
           publish("focus", Objects::kBoolean, &GUI::IObject::HasFocus, &GUI::IObject::SetFocus,
                   COwnerEvents{&widget.GetFocusChangedEventProvider()}) &&
           publish("opacity", Objects::kContinuous, &GUI::IObject::GetOpacity,
                   &GUI::IObject::SetOpacity,
                   COwnerEvents{&widget.GetOpacityChangedEventProvider()}) &&
           succeeded;
}

}  // namespace

std::unique_ptr<GUI::ICursor> ReadCursor(CSkinUIElementsHandler& handler,
                                         const IConstNamedAttributes& attributes) {
    // An empty value means no cursor, so it returns before any file is looked up and without a
    // warning.
    if (!IsGiven(attributes, "cursor")) return nullptr;
    const Core::CCharString path = *handler.GetParser().FindFile(attributes, "cursor");
    static constexpr char kSystem[] = "system::";
    // The marker may stand anywhere in the path, so a folder in front of it does not matter:
    // "skin/system::hand" gives the name "hand". Everything else is loaded as a file.
    if (const char* const found = std::strstr(path.GetString(), kSystem)) {
        return CreateNamedCursor(handler, found + std::strlen(kSystem));
    }
    auto cursor = GUI::CreateCursorFromFile(path.GetString());
    if (!cursor) {
        // A file that cannot be loaded is only logged. The null cursor is returned, and the widget
        // keeps the one it has.
        LogWarning(handler.GetMessageLog(),
                   {"'", Platform::ToShownPath(path.GetString()).c_str(),
                    "': could not load cursor. Using default cursor instead."});
    }
    return cursor;
}

bool ReadWidgetAttributes(CSkinUIElementsHandler& handler, GUI::ILightWidget& widget,
                          const IConstNamedAttributes& attributes) {
    return ReadAttributes(handler, widget, attributes);
}

bool ReadWidgetAttributes(CSkinUIElementsHandler& handler, GUI::IWidget& widget,
                          const IConstNamedAttributes& attributes) {
    return ReadAttributes(handler, widget, attributes);
}

// The prefix distinguishes several controls in one element: "x_" publishes under the key
// "x_value", and an empty prefix under "value".
bool PublishControlValue(CSkinUIElementsHandler& handler, Controls::CParamControl& control,
                         const IConstNamedAttributes& attributes, const char* prefix) {
    using CControl = Controls::CParamControl;
    Core::IConstCapture& capture = control.GetParamCapture();
    // The start and end of a capture are passed along with changes of position, and the property
    // can itself begin and end a capture. This lets a drag be followed as one gesture and not as
    // separate changes.
    return PublishWidgetProperty(handler, attributes, std::string(prefix) + "value", {}, control,
                                 &CControl::GetPosition, &CControl::SetPosition,
                                 COwnerEvents{&control.GetPositionChangedEventProvider(),
                                              &capture.GetBeginCaptureEventProvider(),
                                              &capture.GetEndCaptureEventProvider()},
                                 &CControl::BeginCapture, &CControl::EndCapture);
}

// The state has no setter here, so it can be observed but not changed through the property.
bool PublishPushedState(CSkinUIElementsHandler& handler, GUIWidgets::CPushableWidgetState& state,
                        const IConstNamedAttributes& attributes) {
    return PublishWidgetProperty(handler, attributes, "pushed",
                                 {.type = Objects::kBoolean, .name = "Pushed", .names = "up;down"},
                                 state, &GUIWidgets::CPushableWidgetState::IsPushed, nullptr,
                                 COwnerEvents{&state.GetValueChangedEventProvider()});
}

void ReadPixelRange(GUIWidgets::CKnobWidget& knob, const IConstNamedAttributes& attributes) {
    constexpr int kNone = -1;
    const int range = ReadIntAttribute(attributes, "pixel_range", kNone);
    // Without the attribute, the knob keeps its own range. An explicit -1 has the same effect, as
    // it equals the default.
    if (range != kNone) knob.SetPixelRange(range);
}

}  // namespace Orvel::SkinEngine
