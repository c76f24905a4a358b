#include "math/FunctionsLibrary.h"
#include "tests/math/Stored.h"

using namespace Orvel::Math;

/// The square of a number, by a curve that was stored and read; -1 when the module cannot create
/// it.
extern "C" __attribute__((visibility("default"))) double DllGetSquare(double number) {
    const auto square = StoreAndRead<IFunction>(*FunctionsLibrary::GetSquareFunction());
    return square ? square->GetValue(number) : -1;
}
