/*
 * Checks that constants ignore their arguments, even NaN, that clones are independent, and that
 * values survive storing.
 */
#include "math/Constants.h"

#include "tests/math/Stored.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Orvel::Math;

TEST(Constants, HaveTheSameValueEverywhere) {
    EXPECT_EQ(CConstant().GetValue(), 0.0);
    // Any arithmetic with the argument would turn the result into NaN.
    EXPECT_EQ(CConstantFunction(3.0).GetValue(std::nan("")), 3.0);
    EXPECT_EQ(CConstantBinaryFunction(3.0).GetValue(-1e300, 2.0), 3.0);
}

TEST(Constants, ChangeInPlaceButNotInTheirClones) {
    CConstantFunction function(0.1);
    const auto clone = function.Clone();
    function.SetValue(2.0);
    EXPECT_EQ(function.GetValue(0.0), 2.0);
    EXPECT_EQ(clone->GetValue(0.0), 0.1);
}

TEST(Constants, AreStoredWithTheirValue) {
    EXPECT_EQ(StoreAndRead<IConstant>(CConstant(0.1))->GetValue(), 0.1);
    EXPECT_EQ(StoreAndRead<IFunction>(CConstantFunction(0.1))->GetValue(5.0), 0.1);
    EXPECT_EQ(StoreAndRead<IBinaryFunction>(CConstantBinaryFunction(0.1))->GetValue(5.0, 6.0), 0.1);

    CConstant constant(7.0);
    // An empty object has no value to read, so reading fails and must leave the old value
    // untouched.
    EXPECT_FALSE(constant.DeSerialize(Orvel::Serialization::CMemDataObject()));
    EXPECT_EQ(constant.GetValue(), 7.0);
}
