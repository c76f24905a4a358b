#pragma once

#include "core/Connect.h"
#include "core/NamedAttributes.h"
#include "datamodel/capture/CaptureObject.h"

namespace Orvel::DataModel::Objects {
class IConstAction;
}
namespace Orvel::DataModel::Controls {
class CParamControl;
class CParamViewerConfig;
}  // namespace Orvel::DataModel::Controls

namespace Orvel::SkinEngine {

class CSkinUIElementsHandler;

// Each binds a widget to the object that an attribute names, as soon as all objects exist, and back
// to the model's fallback when the object or the skin goes. Without the attribute that fails, like
// with any other name that no object has. A prefix, such as "x_", goes before the attribute's name.

/// "param_id"
void ConnectParam(CSkinUIElementsHandler& handler,
                  Core::TIConnect<DataModel::ICaptureParam>& target,
                  const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
void ConnectConstParam(CSkinUIElementsHandler& handler,
                       Core::TIConnect<DataModel::IConstCaptureParam>& target,
                       const Containers::IConstNamedAttributes& attributes,
                       const char* prefix = "");
/// "param_info_id"
void ConnectParamInfo(CSkinUIElementsHandler& handler,
                      DataModel::Controls::CParamViewerConfig& target,
                      const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
/// "curve_id"
void ConnectCurve(CSkinUIElementsHandler& handler,
                  Core::TIConnect<DataModel::IConstCaptureCurve>& target,
                  const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
/// "surface_id"
void ConnectSurface(CSkinUIElementsHandler& handler,
                    Core::TIConnect<DataModel::IConstCaptureSurface>& target,
                    const Containers::IConstNamedAttributes& attributes);
/// "string_id"
void ConnectString(CSkinUIElementsHandler& handler,
                   Core::TIConnect<DataModel::ICaptureString>& target,
                   const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
void ConnectConstString(CSkinUIElementsHandler& handler,
                        Core::TIConnect<DataModel::IConstCaptureString>& target,
                        const Containers::IConstNamedAttributes& attributes,
                        const char* prefix = "");
/// "action", or else "action_id"
void ConnectAction(CSkinUIElementsHandler& handler,
                   Core::TIConnect<DataModel::Objects::IConstAction>& target,
                   const Containers::IConstNamedAttributes& attributes);

/// What all controls of parameters read: their scale and "fine_ratio". Their value is published,
/// and their gestures become gestures on the skin.
bool ReadControlAttributes(CSkinUIElementsHandler& handler,
                           DataModel::Controls::CParamControl& control,
                           const Containers::IConstNamedAttributes& attributes,
                           const char* prefix = "");

}  // namespace Orvel::SkinEngine
