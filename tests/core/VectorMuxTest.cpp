/*
 * Tests containers that present the elements of others: a mux that joins two vectors, an adapter
 * that shows a whole vector or a window of it, and value vectors that hold texts, owned clones or
 * borrowed pointers. Muxes and adapters look up their sources at each access, so the tests change
 * a source and read the view again, or write through the view and find the change in the joined
 * result. Read copies a vector's elements out for comparison.
 */
#include "core/Collection.h"
#include "core/ValueVector.h"
#include "core/VectorAdapter.h"
#include "core/VectorMux.h"

#include <gmock/gmock.h>

#include <vector>

using namespace Orvel::Containers;
using namespace Orvel::Core;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using CStorage = TDynamicVector<int, CStepGrowthStrategy, TEqualOperatorCopier>;
using CNumbers = Orvel::CoreUtilities::TDynamicCollection<int, int, IVector<int>, CStorage>;

CNumbers Make(const std::vector<int>& values) {
    CNumbers numbers;
    numbers.GetStorage().Assign(static_cast<int>(values.size()), values.data());
    return numbers;
}

std::vector<int> Read(const IConstVector<int>& vector) {
    std::vector<int> values;
    for (int i = 0; i < vector.GetCount(); ++i) values.push_back(vector.GetAt(i));
    return values;
}

}  // namespace

TEST(VectorMux, CombinesTheCurrentElementsOfItsSources) {
    CNumbers first;
    CNumbers second = Make({3, 4});
    // The first source is still empty here, so index 0 is the first element of the second.
    TVectorMux<int> mux(first, second);
    const TConstVectorMux<int> constMux(first, second);
    EXPECT_THAT(Read(mux), ElementsAre(3, 4));

    first = Make({1, 2});
    // The first source has two elements now, so index 3 is element 3 - 2 = 1 of the second, and
    // its 4 becomes 5.
    mux.GetAt(3) = 5;
    EXPECT_THAT(Read(mux), ElementsAre(1, 2, 3, 5));
    // Swaps the order for this mux only; constMux goes on reading the first source before the
    // second. Index 0 now falls into the second source, whose 3 becomes 6.
    mux.SwapSources();
    mux.GetAt(0) = 6;
    EXPECT_THAT(Read(mux), ElementsAre(6, 5, 1, 2));
    EXPECT_THAT(Read(constMux), ElementsAre(1, 2, 6, 5));
}

TEST(VectorMux, JoinsValues) {
    TValueVector<const char*, CCharString> first;
    TValueVector<const char*, CCharString> second;
    first.SetCount(1);
    second.SetCount(2);
    first.SetValueAt(0, "a");
    second.SetValueAt(0, nullptr);
    second.SetValueAt(1, "c");
    const TConstValueVectorMux<const char*> mux(first, second);
    // The counts add up to 1 + 2 = 3, so index 2 is element 2 - 1 = 1 of the second source.
    ASSERT_EQ(mux.GetCount(), 3);
    EXPECT_STREQ(mux.GetValueAt(0), "a");
    EXPECT_STREQ(mux.GetValueAt(1), "");
    EXPECT_STREQ(mux.GetValueAt(2), "c");
}

TEST(VectorAdapter, FollowsItsSource) {
    CNumbers source = Make({1, 2, 3});
    TVectorAdapter<int, int> whole(source);
    // The window begins at index 1 and spans 2 elements. The adapter made without a range follows
    // the size of its source instead, from 3 to 4 elements and then to none.
    const TVectorAdapter<int, int> window(source, 1, 2);
    EXPECT_THAT(Read(window), ElementsAre(2, 3));
    source.SetSize(4, false);
    whole.GetAt(3) = 9;
    EXPECT_THAT(Read(whole), ElementsAre(1, 2, 3, 9));
    source.SetSize(0, false);
    EXPECT_THAT(Read(whole), IsEmpty());
}

namespace {

/// Counts its instances.
struct CShape {
    explicit CShape(int sides) : sides(sides) { ++alive; }
    // Delegates to the counting constructor, so that copies are counted too and match the
    // decrement in the destructor.
    CShape(const CShape& other) : CShape(other.sides) {}
    virtual ~CShape() { --alive; }
    std::unique_ptr<CShape> Clone() const { return std::make_unique<CShape>(*this); }

    int sides;
    static inline int alive = 0;
};

}  // namespace

TEST(ValueVector, OwnsClonesOfObjects) {
    {
        TOwnedPointersValueVector<CShape> shapes;
        shapes.SetCount(3);
        shapes.SetValueAt(0, CShape(3));
        shapes.SetValueAt(2, CShape(4));
        // Sets an element to itself, so the clone must be made before the old shape is deleted.
        // Index 1 was never set, which leaves two shapes alive.
        shapes.SetValueAt(2, shapes.GetValueAt(2));
        EXPECT_EQ(shapes.GetValueAt(2).sides, 4);
        EXPECT_EQ(CShape::alive, 2);

        // Shrinking deletes the shape at index 2. Growing again does not bring it back, so that
        // index is set anew before it is read.
        shapes.SetCount(1);
        EXPECT_EQ(CShape::alive, 1);
        shapes.SetCount(3);
        shapes.SetValueAt(2, shapes.GetValueAt(0));
        EXPECT_EQ(shapes.GetValueAt(2).sides, 3);
    }
    EXPECT_EQ(CShape::alive, 0);
}

TEST(ValueVector, ShowsBorrowedObjects) {
    const CShape shape(5);
    TPointersValueVector<const CShape> shapes(1);
    // The bare pointer goes into the storage without a clone, so the vector returns a reference to
    // this very object, which has to outlive its use there.
    shapes.GetStorage()[0] = &shape;
    const IConstValueVector<const CShape&>& values = shapes;
    EXPECT_EQ(&values.GetValueAt(0), &shape);
}
