#pragma once

namespace Orvel::DataModel::Objects {

/// The numbers of the response curves in `math/ResponseCurves.h`.
enum EParamValueCurve : int {
    kLog3Curve,
    kLog2Curve,
    kLog1Curve,
    kLog0Curve,
    kSquareRootCurve,
    kLogCurve,
    kLinearCurve,
    kExpCurve,
    kSquareCurve,
    kExp0Curve,
    kExp1Curve,
    kExp2Curve,
    kExp3Curve,
};

}  // namespace Orvel::DataModel::Objects
