#pragma once

#include "core/NamedAttributes.h"

namespace Orvel::DataModel::Controls {
class ICurveViewer;
class IParamViewer;
class IParamViewerConfig;
class ISurfaceViewer;
}  // namespace Orvel::DataModel::Controls

namespace Orvel::SkinEngine {

class CSkinUIElementsHandler;

// How values become positions. With a prefix, such as "x_", the names of the attributes and of the
// published properties begin with it. False means that the model refused a property.

bool ReadScaleAttributes(CSkinUIElementsHandler& handler,
                         DataModel::Controls::IParamViewerConfig& config,
                         const Containers::IConstNamedAttributes& attributes,
                         const char* prefix = "");
/// The axes of a surface, with "x_", "y_" and "z_".
bool ReadXYZScaleAttributes(CSkinUIElementsHandler& handler,
                            DataModel::Controls::ISurfaceViewer& viewer,
                            const Containers::IConstNamedAttributes& attributes);
/// Both axes, with "x_" and "y_" behind the prefix, and "orientation".
bool ReadCurveViewerAttributes(CSkinUIElementsHandler& handler,
                               DataModel::Controls::ICurveViewer& viewer,
                               const Containers::IConstNamedAttributes& attributes,
                               const char* prefix = "");
/// The scale of a meter, whose position is published as "id.value".
bool ReadMeterAttributes(CSkinUIElementsHandler& handler, DataModel::Controls::IParamViewer& viewer,
                         const Containers::IConstNamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
