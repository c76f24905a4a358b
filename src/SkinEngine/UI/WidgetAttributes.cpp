#include "SkinEngine/UI/WidgetAttributes.h"

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

std::unique_ptr<GUI::ICursor> ReadCursor(CSkinUIElementsHandler&, const IConstNamedAttributes&) {
    return nullptr;
}

bool ReadWidgetAttributes(CSkinUIElementsHandler&, GUI::ILightWidget&,
                          const IConstNamedAttributes&) {
    return true;
}

bool ReadWidgetAttributes(CSkinUIElementsHandler&, GUI::IWidget&, const IConstNamedAttributes&) {
    return true;
}

bool PublishControlValue(CSkinUIElementsHandler&, DataModel::Controls::CParamControl&,
                         const IConstNamedAttributes&, const char*) {
    return true;
}

bool PublishPushedState(CSkinUIElementsHandler&, DataModel::GUIWidgets::CPushableWidgetState&,
                        const IConstNamedAttributes&) {
    return true;
}

}  // namespace Orvel::SkinEngine
