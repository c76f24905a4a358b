#pragma once

namespace Orvel::DataModel::Objects {

/// The response curves of `math/ResponseCurves.h`, by their numbers.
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
