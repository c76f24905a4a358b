/*
 * Checks when TDynamicVector and TNCDynamicVector reallocate and what their elements hold
 * afterwards. The growth strategy is first tested alone with plain numbers. The vectors are then
 * resized, reserved, copied and made to fail, while size, capacity and elements are compared.
 */
#include "core/CharString.h"
#include "core/DynamicVector.h"

#include <gmock/gmock.h>

#include <stdexcept>

using namespace Orvel::Core;
using testing::ElementsAre;

namespace {

using CKeepingVector = TDynamicVector<int, CStepGrowthStrategy, TMemoryCopier>;
using CLosingVector = TNCDynamicVector<int, CStepGrowthStrategy>;
using CStringVector = TDynamicVector<CCharString, CStepGrowthStrategy, TEqualOperatorCopier>;

constexpr int kValues[] = {1, 2, 3};

}  // namespace

TEST(DynamicVector, FreesMemoryBelowTwoThirds) {
    const CExpGrowthStrategy strategy;
    // The columns are capacity, requested size and expected capacity. Two thirds of 12 is 8, so 8
    // keeps the memory, while 7 is rounded up to a multiple of 4. Integer division makes two
    // thirds of 100 equal 66 and of 1 equal 0, so those stay too. The last case would overflow an
    // int if the capacity were doubled.
    const int cases[][3] = {{12, 8, 12},    {12, 7, 8}, {12, 1, 4},
                            {12, 0, 0},     {4, 1, 4},  {48, 32, 48},
                            {100, 66, 100}, {1, 0, 1},  {1 << 30, 1 << 30, 1 << 30}};
    for (const auto& [capacity, request, expected] : cases) {
        EXPECT_EQ(strategy.ComputeCapacity(capacity, request), expected) << capacity << request;
    }
}

TEST(DynamicVector, KeepsItsElementsWhenItReallocates) {
    CKeepingVector vector(3, kValues);
    // The columns are size, permission to shrink and expected capacity. At capacity 10, size 9
    // keeps the memory but size 8 reduces it; size 2 then keeps 8, because shrinking is not
    // allowed.
    const int steps[][3] = {
        {4, false, 4}, {10, false, 10}, {9, true, 10}, {8, true, 8}, {2, false, 8}};
    for (const auto& [size, allowShrink, capacity] : steps) {
        vector.SetSize(size, allowShrink);
        EXPECT_EQ(vector.GetSize(), size);
        EXPECT_EQ(vector.GetCapacity(), capacity);
    }
    // Size 2 had only hidden the 3, since the buffer stayed the same.
    vector.SetSize(5, false);
    EXPECT_THAT(vector, ElementsAre(1, 2, 3, 0, 0));  // old elements reappear

    // A negative size counts as 0, and with shrinking allowed the buffer is freed.
    vector.SetSize(-1, true);
    EXPECT_EQ(vector.GetSize(), 0);
    EXPECT_EQ(vector.GetBuffer(), nullptr);
}

TEST(DynamicVector, HoldsDefaultsWhenItLosesItsElements) {
    CLosingVector vector(2);
    vector.GetBuffer()[0] = 7;
    vector.SetSize(1, true);
    EXPECT_THAT(vector, ElementsAre(7));
    // This needs a new buffer, and this kind of vector doesn't carry its elements over, so even
    // the 7 is lost.
    vector.SetSize(3, false);
    EXPECT_THAT(vector, ElementsAre(0, 0, 0));
}

TEST(DynamicVector, KeepsReservedMemory) {
    CKeepingVector vector(2, kValues);
    vector.Reserve(4);
    EXPECT_THAT(vector, ElementsAre(1, 2));
    const int* buffer = vector.GetBuffer();
    vector.SetSize(4, true);
    // Reserved memory stays even though shrinking is allowed, and the assignment below fills the
    // same buffer.
    vector.SetSize(0, true);
    vector = CKeepingVector(3, kValues);
    EXPECT_EQ(vector.GetBuffer(), buffer);
    EXPECT_THAT(vector, ElementsAre(1, 2, 3));
}

TEST(DynamicVector, Copies) {
    CStringVector vector(2);
    vector.GetBuffer()[0] = "a";
    vector.GetBuffer()[1] = "b";
    vector = *&vector;
    CStringVector copy(vector);
    vector.GetBuffer()[0] = "c";
    EXPECT_THAT(copy, ElementsAre("a", "b"));
    copy = vector;
    EXPECT_THAT(copy, ElementsAre("c", "b"));
    copy = CStringVector();
    EXPECT_EQ(copy.GetSize(), 0);

    CKeepingVector numbers;
    numbers.Assign(3, kValues);
    // With a null source just the size changes, and the elements already there remain.
    numbers.Assign(2, nullptr);
    EXPECT_THAT(numbers, ElementsAre(1, 2));
}

TEST(DynamicVector, StaysValidIfAnElementCannotBeCreated) {
    // Static, because a local class can't use the test's automatic variables. It is reset below in
    // case the test runs again in the same process.
    static int made;
    made = 0;
    struct CScarce {
        CScarce() {
            if (++made > 4) throw std::runtime_error("no more");
        }
    };
    TNCDynamicVector<CScarce, CStepGrowthStrategy> vector(2);
    // The vector has made two elements. The new buffer needs three more, and the third of them,
    // the fifth in all, throws. The old buffer must still be in place then.
    EXPECT_THROW(vector.SetSize(3, false), std::runtime_error);
    EXPECT_EQ(vector.GetSize(), 2);
    EXPECT_EQ(vector.GetCapacity(), 2);
}
