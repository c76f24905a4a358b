/*
 * Instantiates the writable curve and surface templates once, matching the header's extern
 * declarations.
 */
#include "datamodel/capture/CaptureFunction.h"

namespace Orvel::DataModel::Objects {

template class TCaptureFunction<Math::IFunction, IConstCurveInfo, CCurveInfo>;
template class TCaptureFunction<Math::IBinaryFunction, IConstSurfaceInfo, CSurfaceInfo>;

}  // namespace Orvel::DataModel::Objects
