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

// A widget starts with the model's fallback object. These functions bind it to the object that an
// attribute names, as soon as all objects exist, and back to the fallback object when the named
// object or the skin is removed. A missing attribute is an error, like an unknown name. A prefix,
// such as "x_", is put before the attribute's name.

/// Reads "param_id".
void ConnectParam(CSkinUIElementsHandler& handler,
                  Core::TIConnect<DataModel::ICaptureParam>& target,
                  const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
void ConnectConstParam(CSkinUIElementsHandler& handler,
                       Core::TIConnect<DataModel::IConstCaptureParam>& target,
                       const Containers::IConstNamedAttributes& attributes,
                       const char* prefix = "");
/// Reads "param_info_id".
void ConnectParamInfo(CSkinUIElementsHandler& handler,
                      DataModel::Controls::CParamViewerConfig& target,
                      const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
/// Reads "curve_id".
void ConnectCurve(CSkinUIElementsHandler& handler,
                  Core::TIConnect<DataModel::IConstCaptureCurve>& target,
                  const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
/// Reads "surface_id".
void ConnectSurface(CSkinUIElementsHandler& handler,
                    Core::TIConnect<DataModel::IConstCaptureSurface>& target,
                    const Containers::IConstNamedAttributes& attributes);
/// Reads "string_id".
void ConnectString(CSkinUIElementsHandler& handler,
                   Core::TIConnect<DataModel::ICaptureString>& target,
                   const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
void ConnectConstString(CSkinUIElementsHandler& handler,
                        Core::TIConnect<DataModel::IConstCaptureString>& target,
                        const Containers::IConstNamedAttributes& attributes,
                        const char* prefix = "");
/// Reads "action", or else "action_id".
void ConnectAction(CSkinUIElementsHandler& handler,
                   Core::TIConnect<DataModel::Objects::IConstAction>& target,
                   const Containers::IConstNamedAttributes& attributes);

/// Reads the attributes that all controls of parameters have: their scale and "fine_ratio".
/// Publishes the control's value. Gestures on the control then count as gestures on the skin.
bool ReadControlAttributes(CSkinUIElementsHandler& handler,
                           DataModel::Controls::CParamControl& control,
                           const Containers::IConstNamedAttributes& attributes,
                           const char* prefix = "");

}  // namespace Orvel::SkinEngine
