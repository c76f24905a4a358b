#include "SkinEngine/UI/ScaleAttributes.h"

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

bool ReadScaleAttributes(CSkinUIElementsHandler&, DataModel::Controls::IParamViewerConfig&,
                         const IConstNamedAttributes&, const char*) {
    return true;
}

bool ReadXYZScaleAttributes(CSkinUIElementsHandler&, DataModel::Controls::ISurfaceViewer&,
                            const IConstNamedAttributes&) {
    return true;
}

bool ReadCurveViewerAttributes(CSkinUIElementsHandler&, DataModel::Controls::ICurveViewer&,
                               const IConstNamedAttributes&, const char*) {
    return true;
}

bool ReadMeterAttributes(CSkinUIElementsHandler&, DataModel::Controls::IParamViewer&,
                         const IConstNamedAttributes&) {
    return true;
}

}  // namespace Orvel::SkinEngine
