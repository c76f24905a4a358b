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

// These functions read how values are mapped to positions. A prefix, such as "x_", is put before
// the names of the attributes and of the published properties. The result is false if the name of a
// published property is already taken.

bool ReadScaleAttributes(CSkinUIElementsHandler& handler,
                         DataModel::Controls::IParamViewerConfig& config,
                         const Containers::IConstNamedAttributes& attributes,
                         const char* prefix = "");
/// Reads the axes of a surface, with the prefixes "x_", "y_" and "z_".
bool ReadXYZScaleAttributes(CSkinUIElementsHandler& handler,
                            DataModel::Controls::ISurfaceViewer& viewer,
                            const Containers::IConstNamedAttributes& attributes);
/// Reads both axes of a curve, with "x_" and "y_" after the prefix, and "orientation".
bool ReadCurveViewerAttributes(CSkinUIElementsHandler& handler,
                               DataModel::Controls::ICurveViewer& viewer,
                               const Containers::IConstNamedAttributes& attributes,
                               const char* prefix = "");
/// Reads the scale of a meter, and publishes the position of the value on this scale as "id.value".
bool ReadMeterAttributes(CSkinUIElementsHandler& handler, DataModel::Controls::IParamViewer& viewer,
                         const Containers::IConstNamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
