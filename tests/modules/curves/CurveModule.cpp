#include "math/FunctionsLibrary.h"
#include "tests/math/Stored.h"

using namespace Orvel::Math;

/// Returns the square of `number`, computed by a curve that was saved and loaded again, or -1 if
/// the module cannot create the curve.
extern "C" __attribute__((visibility("default"))) double DllGetSquare(double number) {
    const auto square = StoreAndRead<IFunction>(*FunctionsLibrary::GetSquareFunction());
    return square ? square->GetValue(number) : -1;
}
