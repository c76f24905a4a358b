/*
 * Turns the plain functions of the library into objects with a class id. Each listed name gets its
 * id and a TCreatable instantiation, and most also get a getter that returns one shared instance.
 * Sharing works because the objects have no state.
 */
#include "math/FunctionsLibrary.h"

#include "runtime/ClassIds.h"
#include "runtime/StaticFactory.h"

namespace Orvel {

namespace {

/// Holds a function that is never destroyed, since the audio thread may still use it while the
/// process exits.
template <class T>
union TLasting {
    // The initializer makes this member the live one as soon as the union is created. The empty
    // destructor is required if T has a nontrivial one, and since a union does not destroy its
    // members, the function outlives static destruction.
    T function{};
    ~TLasting() {}
};

}  // namespace

// KIND is Function or BinaryFunction.

#define ORVEL_CREATABLE(KIND, NAME)                                                   \
    template <>                                                                       \
    const char* const Math::T##KIND<&Math::FunctionsLibrary::NAME>::kClassId =        \
        Runtime::ClassIds::k##KIND##NAME;                                             \
    template struct Runtime::TCreatable<Math::T##KIND<&Math::FunctionsLibrary::NAME>, \
                                        Math::I##KIND>;

// The local static is built on the first call, and C++ guarantees that this happens once even if
// several threads call at the same time. Later calls return the same address.
#define ORVEL_SHARED(KIND, NAME)                                                \
    ORVEL_CREATABLE(KIND, NAME)                                                 \
    Math::I##KIND* Math::FunctionsLibrary::Get##NAME##Function() {              \
        static TLasting<Math::T##KIND<&Math::FunctionsLibrary::NAME>> instance; \
        return &instance.function;                                              \
    }

// The names are pasted into identifiers: Function and Identity give kFunctionIdentity and
// GetIdentityFunction. So a new entry needs a library function, an id in ClassIds and, if it is
// shared, a getter declared in the header.
ORVEL_SHARED(Function, Identity)
ORVEL_SHARED(Function, Negate)
ORVEL_SHARED(Function, Abs)
ORVEL_SHARED(Function, Square)
ORVEL_SHARED(Function, SquareRoot)
ORVEL_SHARED(Function, Exp)
ORVEL_SHARED(Function, Log)
ORVEL_CREATABLE(Function, TodB)
ORVEL_CREATABLE(Function, FromdB)
ORVEL_SHARED(Function, Not)
ORVEL_SHARED(Function, Cos)
ORVEL_SHARED(Function, Sin)
ORVEL_SHARED(Function, Tan)
ORVEL_SHARED(Function, Cosh)
ORVEL_SHARED(Function, Sinh)
ORVEL_SHARED(Function, Tanh)
ORVEL_SHARED(Function, NormExp)
ORVEL_SHARED(Function, NormLog)
ORVEL_SHARED(Function, NormExp1)
ORVEL_SHARED(Function, NormLog1)
ORVEL_SHARED(Function, NormExp2)
ORVEL_SHARED(Function, NormLog2)
ORVEL_SHARED(Function, NormExp3)
ORVEL_SHARED(Function, NormLog3)
ORVEL_SHARED(Function, Floor)
ORVEL_SHARED(Function, Ceil)
ORVEL_SHARED(Function, Round)

ORVEL_SHARED(BinaryFunction, Average)
ORVEL_SHARED(BinaryFunction, Max)
ORVEL_SHARED(BinaryFunction, Min)
ORVEL_SHARED(BinaryFunction, Sum)
ORVEL_SHARED(BinaryFunction, Difference)
ORVEL_SHARED(BinaryFunction, Product)
ORVEL_SHARED(BinaryFunction, Power)
ORVEL_SHARED(BinaryFunction, Division)
ORVEL_CREATABLE(BinaryFunction, Module)
ORVEL_CREATABLE(BinaryFunction, Distance)
ORVEL_SHARED(BinaryFunction, Equality)
ORVEL_SHARED(BinaryFunction, NotEqual)
ORVEL_SHARED(BinaryFunction, LowerThan)
ORVEL_SHARED(BinaryFunction, LowerThanEqual)
ORVEL_SHARED(BinaryFunction, GreaterThan)
ORVEL_SHARED(BinaryFunction, GreaterThanEqual)
ORVEL_SHARED(BinaryFunction, And)
ORVEL_SHARED(BinaryFunction, Or)
ORVEL_SHARED(BinaryFunction, X)
ORVEL_SHARED(BinaryFunction, Y)

}  // namespace Orvel
