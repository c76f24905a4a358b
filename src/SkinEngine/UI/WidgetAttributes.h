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

// False means that the model refused a property.

/// Null without a cursor.
std::unique_ptr<GUI::ICursor> ReadCursor(CSkinUIElementsHandler& handler,
                                         const Containers::IConstNamedAttributes& attributes);

/// What all widgets have in common. `CSkinUIElementsHandler::CreateWidget` reads it.
bool ReadWidgetAttributes(CSkinUIElementsHandler& handler, GUI::ILightWidget& widget,
                          const Containers::IConstNamedAttributes& attributes);
bool ReadWidgetAttributes(CSkinUIElementsHandler& handler, GUI::IWidget& widget,
                          const Containers::IConstNamedAttributes& attributes);

/// "id.value": where the control stands. `ReadControlAttributes` publishes it.
bool PublishControlValue(CSkinUIElementsHandler& handler,
                         DataModel::Controls::CParamControl& control,
                         const Containers::IConstNamedAttributes& attributes,
                         const char* prefix = "");
/// "id.pushed"
bool PublishPushedState(CSkinUIElementsHandler& handler,
                        DataModel::GUIWidgets::CPushableWidgetState& state,
                        const Containers::IConstNamedAttributes& attributes);
/// "pixel_range", where -1 leaves the knob's own.
void ReadPixelRange(DataModel::GUIWidgets::CKnobWidget& knob,
                    const Containers::IConstNamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
