/*
 * Checks how a list of functions combines its entries into one value, who deletes the entries, and
 * what is left when loading fails. Values are compared before and after a trip through
 * StoreAndRead. The ownership and memory checks rely on the static counter CTestFunction::living,
 * so objects made by one check must be gone before the next one counts.
 */
#include "math/FunctionsAggregate.h"

#include "math/Constants.h"
#include "math/FunctionsLibrary.h"
#include "runtime/StaticFactory.h"
#include "tests/math/Stored.h"
#include "tests/serialization/TestObjects.h"

#include <gtest/gtest.h>

#include <new>
#include <vector>

using namespace Orvel::Math;
using namespace Orvel::Math::FunctionsLibrary;
using enum Orvel::Core::EOwnership;
using Orvel::Serialization::CMemDataObject;
using Orvel::Serialization::CTestFunction;

namespace {

/// Expects the combined functions to return `expected` at x = 2, also after saving and loading.
template <class TAggregate>
void ExpectValue(const std::vector<const IFunction*>& functions, double expected) {
    TAggregate aggregate;
    aggregate.SetCount(functions.size());
    for (int i = 0; i < aggregate.GetCount(); ++i) aggregate.SetFunction(i, functions[i]);
    EXPECT_EQ(aggregate.GetValue(2.0), expected);
    EXPECT_EQ(StoreAndRead<IFunction>(aggregate)->GetValue(2.0), expected);
}

/// Only one instance can be read before the memory runs out.
class CScarceFunction : public CTestFunction {
public:
    static constexpr const char* kClassId = "{Scarce-Function}";

    const char* GetClassId() const override { return kClassId; }
    bool DeSerialize(const Orvel::Serialization::IReadDataStream&) override {
        // The count includes the object being read. The first entry sees 1 and loads, the second
        // sees 2 and throws.
        if (living > 1) throw std::bad_alloc();
        return true;
    }
};

}  // namespace

// Loading creates entries from their class id, so the class must be known to the factory.
// Otherwise loading would fail before it reaches the exception.
template struct Orvel::Runtime::TCreatable<CScarceFunction, IFunction>;

TEST(FunctionsAggregate, CombinesValuesFromLeftToRight) {
    const CConstantFunction a(24), b(4), c(3);
    const IFunction* const negate = GetNegateFunction();
    const IFunction* const square = GetSquareFunction();

    // An empty composition returns x itself, and null entries are skipped. The first entry is
    // applied first: square, then negate gives -(2 * 2) = -4, while the opposite order gives 4.
    ExpectValue<CFunctionsComposition>({}, 2);
    ExpectValue<CFunctionsComposition>({nullptr, nullptr}, 2);
    ExpectValue<CFunctionsComposition>({negate, square}, 4);
    ExpectValue<CFunctionsComposition>({square, nullptr, negate}, -4);

    // Operations fold from the left: (24 - 4) - 3 = 17 and (24 / 4) / 3 = 2. A missing first entry
    // counts as 0, so the product is 0 * 4 = 0, but a later null is skipped: 24 / 4 = 6.
    ExpectValue<TFunctionsOperation<&Sum>>({&a, &b, &c}, 31);
    ExpectValue<TFunctionsOperation<&Difference>>({&a, &b, &c}, 17);
    ExpectValue<TFunctionsOperation<&Division>>({&a, &b, &c}, 2);
    ExpectValue<TFunctionsOperation<&Product>>({&a, &b, &c}, 288);
    ExpectValue<TFunctionsOperation<&Product>>({}, 0);
    ExpectValue<TFunctionsOperation<&Product>>({nullptr, &b}, 0);
    ExpectValue<TFunctionsOperation<&Sum>>({nullptr, &b}, 4);
    ExpectValue<TFunctionsOperation<&Division>>({&a, nullptr, &b}, 6);
}

TEST(FunctionsAggregate, OwnsItsEntriesOrBorrowsThem) {
    {
        CFunctionsComposition owning(3, kOwned);
        for (int i = 0; i < 3; ++i) owning.SetFunction(i, new CTestFunction(i + 2));
        // Shrinking an owning list deletes the two entries cut off. Growing it again adds empty
        // places, which leave the value unchanged.
        owning.SetCount(1);
        EXPECT_EQ(CTestFunction::living, 1);
        owning.SetCount(3);
        // Indices outside 0 to 2 are ignored. If negate were stored, the value below would be -2.
        owning.SetFunction(3, GetNegateFunction());
        owning.SetFunction(-1, GetNegateFunction());
        EXPECT_EQ(owning.GetValue(1.0), 2.0);
        owning.SetFunction(0, new CTestFunction(5));
        EXPECT_EQ(CTestFunction::living, 1);

        CFunctionsComposition borrowing(1, kBorrowed);
        const CTestFunction entry(7);
        borrowing.SetFunction(0, &entry);
        const auto clone = borrowing.Clone();
        owning = borrowing;
        // The three are `entry`, the clone's copy and the copy in `owning`, whose former entry was
        // deleted. Copying a borrowing list therefore duplicates its entries.
        EXPECT_EQ(CTestFunction::living, 3);
        borrowing.SetCount(0);
        EXPECT_EQ(clone->GetValue(1.0), 7.0);
        EXPECT_EQ(owning.GetValue(1.0), 7.0);
    }
    EXPECT_EQ(CTestFunction::living, 0);
}

TEST(FunctionsAggregate, IsEmptyWhenItsListCannotBeRead) {
    const CMemDataObject nothing;
    CMemDataObject unknownClass, hugeCount;
    for (CMemDataObject* stream : {&unknownClass, &hugeCount}) {
        CMemDataObject list;
        const CTestFunction unregistered;
        // The first item is readable and the second has an unknown class, so an entry that was
        // already loaded must be dropped too.
        list.WriteInt("itemCount", stream == &hugeCount ? 2000000000 : 2);
        list.WriteObject("item0", Orvel::Serialization::CTypeSerializer(GetNegateFunction()));
        list.WriteObject("item1", Orvel::Serialization::CTypeSerializer(&unregistered));
        stream->WriteObject("functions", list);
    }
    for (const CMemDataObject* stream :
         {&nothing, &std::as_const(unknownClass), &std::as_const(hugeCount)}) {
        // Starts with one entry, so that a count of 0 shows that the failed loading removed the
        // old content.
        CFunctionsComposition composition(1, kBorrowed);
        composition.SetFunction(0, GetSquareFunction());
        EXPECT_FALSE(composition.DeSerialize(*stream));
        EXPECT_EQ(composition.GetCount(), 0);
    }
}

TEST(FunctionsAggregate, LeaksNothingWhenMemoryRunsOutDuringLoading) {
    CMemDataObject stream;
    {
        // The block destroys the saved objects before loading. Otherwise they would be counted in
        // `living`, and even the first entry would throw.
        CFunctionsComposition composition(2, kOwned);
        for (int i = 0; i < 2; ++i) composition.SetFunction(i, new CScarceFunction);
        ASSERT_TRUE(composition.Serialize(stream));
    }
    EXPECT_THROW(CFunctionsComposition().DeSerialize(stream), std::bad_alloc);
    EXPECT_EQ(CTestFunction::living, 0);
}
