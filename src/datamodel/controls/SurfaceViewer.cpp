/*
 * Connects the generic function viewer to a surface and its three axes, and computes heights in
 * view positions. Positions are turned into parameter values, the surface is evaluated there, and
 * the result is turned back into a position.
 */
#include "datamodel/controls/SurfaceViewer.h"

#include "datamodel/objects/SurfaceInfo.h"

namespace Orvel::DataModel::Controls {

namespace {

// The order must match the indexes 0, 1 and 2 used by the class's axis getters.
std::array<const Objects::IConstParamInfo*, 3> GetAxesInfo(const Objects::IConstSurfaceInfo& info) {
    return {&info.GetXInfo(), &info.GetYInfo(), &info.GetZInfo()};
}

}  // namespace

CSurfaceViewer::CSurfaceViewer(IConstCaptureSurface& surface)
    : TFunctionViewer(surface, GetAxesInfo(surface.GetInfo())) {}

void CSurfaceViewer::Connect(IConstCaptureSurface& surface) {
    Bind(surface, GetAxesInfo(surface.GetInfo()));
}

double CSurfaceViewer::GetZPosition(double xPosition, double yPosition, bool clip) const {
    const double z = GetSurface().GetValue().GetValue(GetXConfig().ViewPositionToValue(xPosition),
                                                      GetYConfig().ViewPositionToValue(yPosition));
    // `clip` affects only z; x and y are converted without it.
    return GetZConfig().ValueToViewPosition(z, clip);
}

}  // namespace Orvel::DataModel::Controls
