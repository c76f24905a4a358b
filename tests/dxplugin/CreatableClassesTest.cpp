/*
 * Creates an object for each listed class id through the objects factory and checks that it
 * reports the same id. The ids are grouped in lists by the interface that is asked for, and one
 * test goes through all the lists. A class that cannot be created fails the test with its id in
 * the message.
 */
#include "datamodel/objects/DynamicPropertyValue.h"
#include "math/Function.h"
#include "runtime/ClassIds.h"
#include "runtime/ObjectsFactory.h"

#include <gtest/gtest.h>

using namespace Orvel::Runtime::ClassIds;

namespace {

// `T` is the interface through which the object is requested, so an id must stand in the list of
// the interface that its class implements.
template <class T>
void ExpectCreatable(std::initializer_list<const char*> classIds) {
    for (const char* id : classIds) {
        const auto object = Orvel::Runtime::CreateObject<T>(id);
        // Ends only this call, not the test. The other lists are still checked, but the ids after
        // the failing one are not.
        ASSERT_TRUE(object) << id;
        // Finds an id that is registered for the wrong class: an object would exist, but would
        // name another id.
        EXPECT_STREQ(object->GetClassId(), id);
    }
}

// Functions of one variable. When a class is added that saved files can refer to, add its id here,
// or its absence from the module goes unnoticed.
constexpr std::initializer_list<const char*> kFunctions = {
    kFunctionIdentity,
    kFunctionNegate,
    kFunctionSquare,
    kFunctionSquareRoot,
    kFunctionExp,
    kFunctionLog,
    kFunctionNormExp,
    kFunctionNormLog,
    kFunctionNormExp1,
    kFunctionNormLog1,
    kFunctionNormExp2,
    kFunctionNormLog2,
    kFunctionNormExp3,
    kFunctionNormLog3,
    kFunctionTodB,
    kFunctionFromdB,
    kFunctionNot,
    kFunctionCos,
    kFunctionSin,
    kFunctionTan,
    kFunctionCosh,
    kFunctionSinh,
    kFunctionTanh,
    kFunctionFloor,
    kFunctionCeil,
    kFunctionRound,
    kFunctionAbs,
    kFunctionsCombination,
    kLUTFunctionFloatNearest,
    kLUTFunctionFloatLinear,
    kLUTFunctionFloatSpline,
    kCircularLUTFunctionFloatSpline,
    kDeprecatedCircularLUTFunctionFloatSpline,
    kLUTFunctionDoubleNearest,
    kLUTFunctionDoubleLinear,
    kLUTFunctionDoubleSpline,
    kCircularLUTFunctionDoubleSpline,
    kConstantFunction,
    kFunctionsOperationDivision,
    kFunctionsOperationSum,
    kFunctionsOperationDifference,
    kFunctionsOperationProduct,
    kFunctionProxy,
    kFunctionsComposition,
    kFilterCascadeGainResponse,
    kBiquadGain,
    kBiquadPhaseShift,
    kTodBFunction,
    kSweptValues,
    kMonoQuadGain,
    kMonoQuadPhaseShift};
// Functions of two variables, requested through an interface of their own.
constexpr std::initializer_list<const char*> kBinaryFunctions = {
    kBinaryFunctionAverage,     kBinaryFunctionMax,
    kBinaryFunctionMin,         kBinaryFunctionSum,
    kBinaryFunctionDifference,  kBinaryFunctionProduct,
    kBinaryFunctionPower,       kBinaryFunctionDivision,
    kBinaryFunctionModule,      kBinaryFunctionDistance,
    kBinaryFunctionEquality,    kBinaryFunctionNotEqual,
    kBinaryFunctionLowerThan,   kBinaryFunctionLowerThanEqual,
    kBinaryFunctionGreaterThan, kBinaryFunctionGreaterThanEqual,
    kBinaryFunctionAnd,         kBinaryFunctionOr,
    kBinaryFunctionX,           kBinaryFunctionY,
    kConstantBinaryFunction,    kBinaryFunctionComposition,
    kBinaryFunctionProxy,       kBinaryFunctionsCombination,
    kSweptCurvesFunction};
constexpr std::initializer_list<const char*> kConstants = {kConstant, kConstantsCombination,
                                                           kConstantComposition};

}  // namespace

/// Saved files refer to these classes by id. A class is registered only if its object file is
/// linked into the module.
TEST(CreatableClasses, AreAllLinkedIntoTheModule) {
    ExpectCreatable<Orvel::Math::IFunction>(kFunctions);
    ExpectCreatable<Orvel::Math::IBinaryFunction>(kBinaryFunctions);
    ExpectCreatable<Orvel::Math::IConstant>(kConstants);
    // A single id, so it is given in place instead of in a named list.
    ExpectCreatable<Orvel::DataModel::Objects::IDynamicPropertyValue>(
        {kDefaultDynamicPropertyValue});
}
