#pragma once

#include "core/NamedAttributes.h"
#include "gui/interfaces/Cursor.h"

#include <memory>

namespace Orvel::GUI {
class ILightWidget;
class IWidget;
}  // namespace Orvel::GUI
namespace Orvel::DataModel::Controls {
class CParamControl;
}
namespace Orvel::DataModel::GUIWidgets {
class CKnobWidget;
class CPushableWidgetState;
}  // namespace Orvel::DataModel::GUIWidgets

namespace Orvel::SkinEngine {

class CSkinUIElementsHandler;

// Functions that return `bool` return false if a property could not be published, since its name is
// already taken.

/// Returns null if "cursor" is missing or cannot be loaded.
std::unique_ptr<GUI::ICursor> ReadCursor(CSkinUIElementsHandler& handler,
                                         const Containers::IConstNamedAttributes& attributes);

/// Reads the attributes that all widgets have. `CSkinUIElementsHandler::CreateWidget` calls this.
bool ReadWidgetAttributes(CSkinUIElementsHandler& handler, GUI::ILightWidget& widget,
                          const Containers::IConstNamedAttributes& attributes);
bool ReadWidgetAttributes(CSkinUIElementsHandler& handler, GUI::IWidget& widget,
                          const Containers::IConstNamedAttributes& attributes);

/// Publishes the position of the control as "id.value". `ReadControlAttributes` calls this.
bool PublishControlValue(CSkinUIElementsHandler& handler,
                         DataModel::Controls::CParamControl& control,
                         const Containers::IConstNamedAttributes& attributes,
                         const char* prefix = "");
/// Publishes "id.pushed".
bool PublishPushedState(CSkinUIElementsHandler& handler,
                        DataModel::GUIWidgets::CPushableWidgetState& state,
                        const Containers::IConstNamedAttributes& attributes);
/// Reads "pixel_range"; -1 keeps the knob's default.
void ReadPixelRange(DataModel::GUIWidgets::CKnobWidget& knob,
                    const Containers::IConstNamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
