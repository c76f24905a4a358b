/*
 * Creates the button widgets of a skin from their elements. The table maps each element name to
 * one of three function templates, for actions, parameters and menus, instantiated with the widget
 * class. Each of them makes the button with a fallback model, connects it by the attributes, reads
 * its images and passes it to `CreateButton`, which hands the finished widget over.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/UI/ImageAttributes.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "SkinEngine/UI/UIElements.h"
#include "SkinEngine/UI/WidgetAttributes.h"
#include "SkinEngine/UI/WidgetBinding.h"
#include "datamodel/widgets/DropDownLists.h"

namespace Orvel::SkinEngine {

using namespace DataModel::GUIWidgets;
using Containers::IConstNamedAttributes;

namespace {

/// Buttons with pictures have the size of the pictures. Invisible buttons have the size in "width"
/// and "height".
template <class TButton>
bool CreateButton(CSkinUIElementsHandler& handler, std::unique_ptr<TButton> button,
                  const IConstNamedAttributes& attributes) {
    // Must come before the button is moved away below.
    const bool succeeded = PublishPushedState(handler, button->GetPushableState(), attributes);
    // The type of the graphics decides at compile time: a button with empty graphics has no
    // picture to take its size from.
    const auto create = std::is_same_v<decltype(button->GetGraphics()), Graphics::C2DEmptyGraphics*>
                            ? CreateSizedWidget
                            : CreateFittingWidget;
    // The creation stands before `succeeded`, since `&&` would otherwise skip it after an earlier
    // failure. The element then still fails, but its widget has been created.
    return create(handler, std::move(button), attributes, true) && succeeded;
}

template <class TButton>
bool OpenActionButton(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    // The button needs an action from the start, so it begins with the fallback one, before
    // `ConnectAction` looks at the attributes.
    auto button = std::make_unique<TButton>(handler.GetModel().GetFallbackAction());
    ConnectAction(handler, button->GetModel(), attributes);
    ReadStateImages(handler, *button->GetGraphics(), attributes);
    return CreateButton(handler, std::move(button), attributes);
}

template <class TButton>
bool OpenParamButton(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto button = std::make_unique<TButton>(handler.GetModel().GetFallbackParam());
    ConnectParam(handler, button->GetModel(), attributes);
    ReadStateImages(handler, *button->GetGraphics(), attributes);
    // Lets one function serve all parameter buttons: the block is compiled only for classes whose
    // user control has `SetLoop`. Only "false" turns looping off; another text, such as "no",
    // leaves it on.
    if constexpr (requires { button->GetUserControl().SetLoop(true); }) {
        button->GetUserControl().SetLoop(!AttributeEquals(attributes, "loop", "false"));
    }
    const bool succeeded = ReadControlAttributes(handler, button->GetModel(), attributes);
    return CreateButton(handler, std::move(button), attributes) && succeeded;
}

// Here the parameter belongs to the action of the button, not to the button itself, so the
// connection, the control attributes and the value format all go to the action. `action` refers
// into the button and must not be used after `CreateButton` has taken it.
template <class TButton>
bool OpenMenuButton(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto button = std::make_unique<TButton>(handler.GetModel().GetFallbackParam());
    CDropDownListButtonAction& action = button->GetAction();
    ConnectParam(handler, action.GetControl(), attributes);
    const bool succeeded = ReadControlAttributes(handler, action.GetControl(), attributes);
    // Has no influence on the result, unlike the control attributes.
    ReadValueFormat(handler.GetModelFactory(), action.GetConverter(), attributes);
    ReadStateImages(handler, *button->GetGraphics(), attributes);
    return CreateButton(handler, std::move(button), attributes) && succeeded;
}

// An invisible button and its image counterpart share a function and differ only in the widget
// class.
constexpr CUIElement kElements[] = {
    {"INVISIBLE_ACTION_BUTTON",
     OpenActionButton<CGUIInvisibleActionButton>,
     {"action_id", "action"}},
    {"IMAGE_ACTION_BUTTON", OpenActionButton<CGUIImageActionButton>, {"action_id", "action"}},
    {"INVISIBLE_PARAM_BUTTON", OpenParamButton<CGUIInvisibleParamButton>, {"param_id"}},
    {"IMAGE_PARAM_BUTTON", OpenParamButton<CGUIImageParamButton>, {"param_id"}},
    {"INVISIBLE_PARAM_TOGGLE_SWITCH",
     OpenParamButton<CGUIInvisibleParamToggleSwitch>,
     {"param_id"}},
    {"IMAGE_PARAM_TOGGLE_SWITCH", OpenParamButton<CGUIImageParamToggleSwitch>, {"param_id"}},
    {"INVISIBLE_PARAM_MENU_BUTTON", OpenMenuButton<CGUIInvisibleParamDropDownList>, {"param_id"}},
    {"IMAGE_PARAM_MENU_BUTTON", OpenMenuButton<CGUIImageParamDropDownList>, {"param_id"}}};

}  // namespace

// The table has static storage, so the span stays valid after the call.
std::span<const CUIElement> GetButtonElements() { return kElements; }

}  // namespace Orvel::SkinEngine
