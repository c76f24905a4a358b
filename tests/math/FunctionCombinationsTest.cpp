/*
 * Checks the classes that build functions and constants out of other ones: their default parts,
 * their values, storing, and who deletes the parts. Parts are either owned, and deleted with the
 * combination, or borrowed, and then have to outlive it. The shared functions of the library are
 * borrowed directly or cloned where an owner is needed. CTestFunction counts its living instances,
 * which makes leaks and early deletions visible.
 */
#include "math/FunctionCombinations.h"

#include "math/Constants.h"
#include "math/FunctionsAggregate.h"
#include "math/FunctionsLibrary.h"
#include "runtime/ObjectsFactory.h"
#include "tests/math/Stored.h"
#include "tests/serialization/TestObjects.h"

#include <array>

#include <gtest/gtest.h>

#include <new>

using namespace Orvel::Math;
using namespace Orvel::Math::FunctionsLibrary;
using enum Orvel::Core::EOwnership;
using Orvel::Serialization::CMemDataObject;
using Orvel::Serialization::CTestFunction;
using Orvel::Serialization::CTypeSerializer;
using Orvel::Serialization::CWriter;
using Orvel::Serialization::IWriteDataStream;

namespace {

/// x - x * x, with borrowed parts.
CFunctionsCombination MakeCombination() {
    // The third function combines the results of the first two. At 3 this gives 3 - 9 = -6, the
    // value that later tests compare with.
    return {GetIdentityFunction(), GetSquareFunction(), GetDifferenceFunction(), kBorrowed};
}

}  // namespace

TEST(FunctionCombinations, HaveNeutralPartsAtFirst) {
    EXPECT_EQ(
        Orvel::Runtime::CreateObject<IFunction>(CFunctionsCombination::kClassId)->GetValue(-2.5),
        -2.5);
    EXPECT_EQ(Orvel::Runtime::CreateObject<IFunction>(CFunctionProxy::kClassId)->GetValue(-2.5),
              -2.5);
    for (const char* classId :
         {CBinaryFunctionsCombination::kClassId, CBinaryFunctionComposition::kClassId,
          CBinaryFunctionProxy::kClassId}) {
        // The neutral result of two arguments is their mean: (2 + 5) / 2 = 3.5.
        EXPECT_EQ(Orvel::Runtime::CreateObject<IBinaryFunction>(classId)->GetValue(2.0, 5.0), 3.5)
            << classId;
    }
    for (const char* classId : {CConstantsCombination::kClassId, CConstantComposition::kClassId}) {
        EXPECT_EQ(Orvel::Runtime::CreateObject<IConstant>(classId)->GetValue(), 0.0) << classId;
    }
}

TEST(FunctionCombinations, ReadManyValuesAtOnce) {
    const double x[] = {0.0, 3.0, -1.0};
    double values[3];
    MakeCombination().GetValues(x, values);
    // 0 - 0, 3 - 9 and -1 - 1.
    EXPECT_EQ(std::to_array(values), (std::array{0.0, -6.0, -2.0}));
}

TEST(FunctionCombinations, AreStoredWithTheirParts) {
    EXPECT_EQ(StoreAndRead<IFunction>(MakeCombination())->GetValue(3.0), -6.0);
    EXPECT_EQ(
        StoreAndRead<IFunction>(CFunctionProxy(GetSquareFunction(), kBorrowed))->GetValue(3.0),
        9.0);

    // This is x to the power of y. The composition below borrows it and the proxy borrows the
    // composition, so the order of the declarations keeps every part alive long enough.
    const CBinaryFunctionsCombination surface(GetXFunction(), GetYFunction(), GetPowerFunction(),
                                              kBorrowed);
    EXPECT_EQ(StoreAndRead<IBinaryFunction>(surface)->GetValue(2.0, 3.0), 8.0);
    const CBinaryFunctionComposition composition(GetNegateFunction(), &surface, kBorrowed);
    EXPECT_EQ(StoreAndRead<IBinaryFunction>(composition)->GetValue(2.0, 3.0), -8.0);
    const CBinaryFunctionProxy proxy(&composition, kBorrowed);
    // The arguments are swapped here, which gives -(3 * 3) instead of -(2 * 2 * 2).
    EXPECT_EQ(StoreAndRead<IBinaryFunction>(proxy)->GetValue(3.0, 2.0), -9.0);

    // With kOwned the combination deletes all three parts. The division function belongs to the
    // library, so a clone is handed over instead.
    const CConstantsCombination constants(new CConstant(7.0), new CConstant(2.0),
                                          GetDivisionFunction()->Clone().release(), kOwned);
    EXPECT_EQ(StoreAndRead<IConstant>(constants)->GetValue(), 3.5);
    const CConstantComposition constant(GetFloorFunction()->Clone(), constants.Clone());
    EXPECT_EQ(StoreAndRead<IConstant>(constant)->GetValue(), 3.0);
}

TEST(FunctionCombinations, DefaultsReplaceUnreadableParts) {
    // Looks like a stored object that is not null, but names a type that cannot be created.
    const CWriter unknown([](IWriteDataStream& stream) {
        return stream.WriteBool("isNull", false) && stream.WriteString("type", "{unknown}");
    });
    const CTypeSerializer none;
    // The values follow from the defaults. Without func2 the identity takes its place, so 3 - 3 =
    // 0; without combineFunction the mean does, so (3 + 9) / 2 = 6. The default of func1 equals
    // the stored identity, so there only the result of DeSerialize reveals the missing part.
    const struct {
        const char* name;
        const Orvel::Serialization::ISerialize* stored;
        double valueAtThree;
    } kCases[] = {
        {"func1", nullptr, -6.0},           {"func2", nullptr, 0.0},
        {"combineFunction", nullptr, 6.0},  {"func2", &unknown, 0.0},
        {"combineFunction", &unknown, 6.0}, {"func2", &none, 0.0},
        {"combineFunction", &none, 6.0},
    };
    for (const auto& [name, stored, valueAtThree] : kCases) {
        SCOPED_TRACE(name);
        CMemDataObject stream;
        MakeCombination().Serialize(stream);
        // The intact entry has to go first, so that the name stands only for the unreadable one.
        stream.Remove(name);
        if (stored) stream.WriteObject(name, *stored);
        CFunctionsCombination combination;
        // Reading reports the failure, yet the combination stays usable with the parts that could
        // be read.
        EXPECT_FALSE(combination.DeSerialize(stream));
        EXPECT_EQ(combination.GetValue(3.0), valueAtThree);
    }

    CConstantComposition constant(GetExpFunction()->Clone(), std::make_unique<CConstant>(5.0));
    EXPECT_FALSE(constant.DeSerialize(CMemDataObject()));
    // Unlike a plain constant, which keeps its value when reading fails, a composition gives up
    // its old parts for the defaults; exp(5) is gone.
    EXPECT_EQ(constant.GetValue(), 0.0);
    CBinaryFunctionProxy proxy(GetXFunction(), kBorrowed);
    EXPECT_FALSE(proxy.DeSerialize(CMemDataObject()));
    EXPECT_EQ(proxy.GetValue(2.0, 5.0), 3.5);
}

TEST(FunctionCombinations, OwnTheirPartsOrBorrowThem) {
    const CTestFunction borrowed(2.0);
    {
        CFunctionsCombination combination(new CTestFunction(3.0), new CTestFunction(4.0),
                                          GetSumFunction()->Clone().release(), kOwned);
        // The borrowed function and the two owned ones.
        EXPECT_EQ(CTestFunction::living, 3);
        // Replacing the parts deletes the owned ones. The same borrowed function may serve as both
        // parts.
        combination.SetFunctions(&borrowed, &borrowed, GetSumFunction());
        EXPECT_EQ(CTestFunction::living, 1);
        // A clone has its own copies even of borrowed parts, so the count rises by two.
        const auto clone = combination.Clone();
        EXPECT_EQ(CTestFunction::living, 3);
        combination.SetFunctions(GetIdentityFunction(), GetIdentityFunction(), GetSumFunction());
        // The clone keeps the old parts although the original has new ones: 2 * 1 + 2 * 1 = 4.
        EXPECT_EQ(clone->GetValue(1.0), 4.0);
    }
    EXPECT_EQ(CTestFunction::living, 1);
    {
        CFunctionProxy proxy;
        proxy.SetFunction(new CTestFunction(3.0), kOwned);
        EXPECT_EQ(proxy.GetValue(2.0), 6.0);
        proxy.SetFunction(&borrowed, kBorrowed);
        // The owned function was deleted when the borrowed one replaced it.
        EXPECT_EQ(CTestFunction::living, 1);
        EXPECT_EQ(proxy.GetValue(2.0), 4.0);
        // Left in place on purpose, so that the destructor of the proxy has an owned part to
        // delete.
        proxy.SetFunction(new CTestFunction(5.0), kOwned);
    }
    EXPECT_EQ(CTestFunction::living, 1);
}

TEST(FunctionCombinations, AreNotCopiedWithoutMemoryForAllParts) {
    struct CUncopied : CTestFunction {
        // Returning null stands for a copy that failed for lack of memory.
        std::unique_ptr<IFunction> Clone() const override { return nullptr; }
    };
    const CUncopied uncopied;
    const CTestFunction copied;
    const int living = CTestFunction::living;

    const CFunctionsCombination combination(&copied, &uncopied, GetSumFunction(), kBorrowed);
    // The first part can be copied and the second cannot. The finished copy must be deleted before
    // the exception leaves, or the count below would be higher than before.
    EXPECT_THROW(combination.Clone(), std::bad_alloc);
    CFunctionsComposition composition(2, kBorrowed);
    composition.SetFunction(0, &copied);
    composition.SetFunction(1, &uncopied);
    EXPECT_THROW(composition.Clone(), std::bad_alloc);
    EXPECT_EQ(CTestFunction::living, living);

    CFunctionProxy proxy(GetSquareFunction());
    // The copy is made before the old part is given up, so after a failed assignment the proxy
    // still squares its argument.
    EXPECT_THROW(proxy = CFunctionProxy(&uncopied), std::bad_alloc);
    EXPECT_EQ(proxy.GetValue(3.0), 9.0);
}
