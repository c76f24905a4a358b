#pragma once

#include "core/Numbers.h"
#include "math/FunctionObject.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

/// The elementary functions. Skins and stored curves depend on the last bit of their results, so do
/// not rearrange these formulas.
namespace Orvel::Math::FunctionsLibrary {

// One variable.

inline double Identity(double x) { return x; }
inline double Negate(double x) { return -x; }
inline double Abs(double x) { return std::fabs(x); }
inline double Square(double x) { return x * x; }
inline double SquareRoot(double x) { return x > 0.0 ? std::sqrt(x) : 0.0; }
inline double Exp(double x) { return std::exp(x); }
inline double Log(double x) { return std::log(x); }
inline double TodB(double x) { return 20.0 * std::log10(x); }
inline double FromdB(double x) { return std::pow(10.0, x * 0.05); }
inline double Not(double x) { return x == 0.0 ? 1.0 : 0.0; }

inline double Cos(double x) { return std::cos(x); }
inline double Sin(double x) { return std::sin(x); }
inline double Tan(double x) { return std::tan(x); }
inline double Cosh(double x) { return std::cosh(x); }
inline double Sinh(double x) { return std::sinh(x); }
inline double Tanh(double x) { return std::tanh(x); }

// These curves map [0, 1] to [0, 1]. The higher their number, the more they bend. Each NormLog is
// the inverse of the NormExp with the same number.
inline double NormExp(double x) { return std::exp(std::log(2.0) * x) - 1.0; }
inline double NormLog(double x) { return std::log(x + 1.0) / std::log(2.0); }
inline double NormExp1(double x) { return (std::exp(std::log(11.0) * x) - 1.0) * 0.1; }
inline double NormLog1(double x) { return std::log(10.0 * x + 1.0) / std::log(11.0); }
inline double NormExp2(double x) { return (std::exp(std::log(101.0) * x) - 1.0) * 0.01; }
inline double NormLog2(double x) { return std::log(100.0 * x + 1.0) / std::log(101.0); }
inline double NormExp3(double x) { return (std::exp(std::log(1001.0) * x) - 1.0) * 0.001; }
inline double NormLog3(double x) { return std::log(1000.0 * x + 1.0) / std::log(1001.0); }

/// Returns x if it is an integer, else its integer part plus `step`.
inline double RoundFraction(double x, int step) {
    if (!(std::fabs(x) < 0x1p63)) return x;
    const auto whole = static_cast<std::int64_t>(x);
    return whole == x ? x : whole + step;
}
inline double Floor(double x) { return RoundFraction(x, std::signbit(x) ? -1 : 0); }
inline double Ceil(double x) { return RoundFraction(x, std::signbit(x) ? 0 : 1); }
/// Rounds halves away from zero. Returns the smallest int if the result does not fit into an int.
inline double Round(double x) { return Core::ToInt(x > 0.0 ? x + 0.5 : x - 0.5); }

// Two variables.

inline double Average(double x, double y) { return (x + y) * 0.5; }
inline double Max(double x, double y) { return std::max(x, y); }
inline double Min(double x, double y) { return std::min(x, y); }
inline double Sum(double x, double y) { return x + y; }
inline double Difference(double x, double y) { return x - y; }
inline double Product(double x, double y) { return x * y; }
inline double Power(double x, double y) { return std::pow(x, y); }
inline double Division(double x, double y) { return x / y; }
inline double Module(double x, double y) { return std::sqrt(x * x + y * y); }
inline double Distance(double x, double y) { return std::fabs(x - y); }
inline double Equality(double x, double y) { return x == y ? 1.0 : 0.0; }
inline double NotEqual(double x, double y) { return x != y ? 1.0 : 0.0; }
inline double LowerThan(double x, double y) { return x < y ? 1.0 : 0.0; }
inline double LowerThanEqual(double x, double y) { return x <= y ? 1.0 : 0.0; }
inline double GreaterThan(double x, double y) { return x > y ? 1.0 : 0.0; }
inline double GreaterThanEqual(double x, double y) { return x >= y ? 1.0 : 0.0; }
inline double And(double x, double y) { return x != 0.0 && y != 0.0 ? 1.0 : 0.0; }
inline double Or(double x, double y) { return x != 0.0 || y != 0.0 ? 1.0 : 0.0; }
inline double X(double x, double /*y*/) { return x; }
inline double Y(double /*x*/, double y) { return y; }

// Interpolation between a and b.

/// Returns a for t = 0 and b for t = 1.
inline double Lerp(double t, double a, double b) { return (b - a) * t + a; }
/// The inverse of `Lerp`: returns 0 for x = a and 1 for x = b. If a equals b, returns the distance
/// of x from a.
inline double Normalize(double x, double a, double b) { return a == b ? x - a : (x - a) / (b - a); }

// These functions return shared objects, which must not be deleted: borrow or clone them.

IFunction* GetIdentityFunction();
IFunction* GetNegateFunction();
IFunction* GetAbsFunction();
IFunction* GetSquareFunction();
IFunction* GetSquareRootFunction();
IFunction* GetExpFunction();
IFunction* GetLogFunction();
IFunction* GetNotFunction();
IFunction* GetCosFunction();
IFunction* GetSinFunction();
IFunction* GetTanFunction();
IFunction* GetCoshFunction();
IFunction* GetSinhFunction();
IFunction* GetTanhFunction();
IFunction* GetNormExpFunction();
IFunction* GetNormLogFunction();
IFunction* GetNormExp1Function();
IFunction* GetNormLog1Function();
IFunction* GetNormExp2Function();
IFunction* GetNormLog2Function();
IFunction* GetNormExp3Function();
IFunction* GetNormLog3Function();
IFunction* GetFloorFunction();
IFunction* GetCeilFunction();
IFunction* GetRoundFunction();

IBinaryFunction* GetAverageFunction();
IBinaryFunction* GetMaxFunction();
IBinaryFunction* GetMinFunction();
IBinaryFunction* GetSumFunction();
IBinaryFunction* GetDifferenceFunction();
IBinaryFunction* GetProductFunction();
IBinaryFunction* GetPowerFunction();
IBinaryFunction* GetDivisionFunction();
IBinaryFunction* GetEqualityFunction();
IBinaryFunction* GetNotEqualFunction();
IBinaryFunction* GetLowerThanFunction();
IBinaryFunction* GetLowerThanEqualFunction();
IBinaryFunction* GetGreaterThanFunction();
IBinaryFunction* GetGreaterThanEqualFunction();
IBinaryFunction* GetAndFunction();
IBinaryFunction* GetOrFunction();
IBinaryFunction* GetXFunction();
IBinaryFunction* GetYFunction();

}  // namespace Orvel::Math::FunctionsLibrary

namespace Orvel::Math {

/// A function of the library as an object. It has no state, so only its class id is stored.
template <double (*F)(double)>
class TFunction : public TFunctionObject<TFunction<F>, IFunction> {
public:
    static const char* const kClassId;

    double GetValue(double x) const override { return F(x); }
    bool Serialize(Serialization::IWriteDataStream&) const override { return true; }
    bool DeSerialize(const Serialization::IReadDataStream&) override { return true; }
};

template <double (*F)(double, double)>
class TBinaryFunction : public TFunctionObject<TBinaryFunction<F>, IBinaryFunction> {
public:
    static const char* const kClassId;

    double GetValue(double x, double y) const override { return F(x, y); }
    bool Serialize(Serialization::IWriteDataStream&) const override { return true; }
    bool DeSerialize(const Serialization::IReadDataStream&) override { return true; }
};

}  // namespace Orvel::Math
