/*
 * Checks how changes of filter properties are described over one block of samples. A test writes
 * new values into the target properties and flags them as dirty, and ComputeVariations then turns
 * the distance from the current values into a change per sample. ApplyChanges ends the cycle: the
 * target becomes the current set, the other set catches up with it, and the flags are cleared. The
 * block has to be computed before the changes are applied, because afterwards there is no
 * difference left to describe.
 */
#include "dsp/FilterPropertiesVariations.h"

#include "datamodel/objects/CurveInfo.h"
#include "math/Function.h"
#include "tests/AllocationCount.h"
#include "tests/dsp/DoublingFilter.h"

#include <gmock/gmock.h>

using namespace Orvel::Audio::DSP;
using testing::ElementsAre;

namespace {

class FilterPropertiesVariations : public testing::Test {
protected:
    // Applying the changes right after the preparation leaves no flags set, so a test sees just
    // the changes it makes itself.
    FilterPropertiesVariations() {
        variations.Prepare(filter);
        variations.ApplyChanges();
    }

    void SetParam(int index, double value) {
        variations.GetTargetProperties()->GetParamsValues().SetValueAt(index, value);
        variations.GetTargetProperties()->SetDirty(kParams, index);
    }

    // The outer index is the order of the coefficient, where 0 is the linear change per sample,
    // and the inner one is the parameter. A kind without changes gives an empty list.
    std::vector<std::vector<double>> Read(int kind) const {
        std::vector<std::vector<double>> lines;
        for (int i = 0; i < variations.GetVariations(kind).GetCount(); ++i) {
            const IConstParamsValues& values = variations.GetVariations(kind).GetAt(i);
            lines.emplace_back();
            for (int j = 0; j < values.GetCount(); ++j) lines[i].push_back(values.GetValueAt(j));
        }
        return lines;
    }

    const CDoublingFilter filter;
    CFilterPropertiesVariations variations;
};

}  // namespace

TEST_F(FilterPropertiesVariations, DescribeABlock) {
    SetParam(2, 0.75);
    variations.ComputeVariations(512);
    // Parameter 2 starts at 0.25, so the step to 0.75 is 0.5, spread over 512 samples.
    EXPECT_THAT(Read(kParams), ElementsAre(ElementsAre(0, 0, 0.5 / 512)));
    EXPECT_THAT(Read(kStrings), ElementsAre());

    // A block without samples gives a slope of 0 instead of a division by zero.
    variations.ComputeVariations(0);
    EXPECT_THAT(Read(kParams), ElementsAre(ElementsAre(0, 0, 0)));
    variations.ApplyChanges();

    // Texts have no numeric distance, so a set flag alone counts as a change of 1, which gives 1 /
    // 4 per sample.
    variations.GetTargetProperties()->SetDirty(kStrings, 1);
    variations.ComputeVariations(4);
    EXPECT_THAT(Read(kParams), ElementsAre());
    EXPECT_THAT(Read(kStrings), ElementsAre(ElementsAre(0, 0.25)));
}

TEST_F(FilterPropertiesVariations, DescribeCurvedChanges) {
    SetParam(2, 1.25);
    variations.ComputeVariations(2);
    variations.SetParamsOrder(2);
    variations.SetParamCoefficient(1, 0, 7);
    EXPECT_THAT(Read(kParams), ElementsAre(ElementsAre(0, 0, 0.5), ElementsAre(7, 0, 0)));

    // Lowering the order and raising it again must bring back a cleared second line, not the 7
    // stored before.
    variations.SetParamsOrder(1);
    variations.SetParamsOrder(2);
    EXPECT_THAT(Read(kParams), ElementsAre(ElementsAre(0, 0, 0.5), ElementsAre(0, 0, 0)));
}

TEST_F(FilterPropertiesVariations, ApplyChangesWithoutAllocating) {
    CFilterProperties* const target = variations.GetTargetProperties();
    const int allocations = CountAllocations([&] {
        SetParam(1, 3);
        variations.ComputeVariations(64);
        variations.SetParamsOrder(2);
        variations.ApplyChanges();
    });
    EXPECT_EQ(allocations, 0);
    // The two property sets trade places, which is why the former target is now the current set.
    // Pointers fetched before ApplyChanges therefore change their role.
    EXPECT_EQ(variations.GetCurrentProperties(), target);
    for (CFilterProperties* properties : {target, variations.GetTargetProperties()}) {
        EXPECT_EQ(properties->GetParamsValues().GetValueAt(1), 3);
        EXPECT_FALSE(properties->GetDirty(kParams).GetAt(1).IsDirty());
    }
    EXPECT_THAT(Read(kParams), ElementsAre());
}

TEST_F(FilterPropertiesVariations, StoreCopiesOfObjects) {
    CFilterProperties& target = *variations.GetTargetProperties();
    const auto& curve = filter.GetCurvesInfo().GetAt(0).GetDefaultCurve();
    target.GetStringsValues().SetValueAt(0, "text");
    target.GetCurvesValues().SetValueAt(0, curve);
    target.SetDirty(kStrings, 0);
    target.SetDirty(kCurves, 0);
    variations.ApplyChanges();

    const CFilterProperties& copy = *variations.GetTargetProperties();
    EXPECT_STREQ(copy.GetStringsValues().GetValueAt(0), "text");
    // Curves are objects, so both sets need their own copy. A shared one would tie the two sets
    // together.
    EXPECT_NE(&copy.GetCurvesValues().GetValueAt(0), &target.GetCurvesValues().GetValueAt(0));
    EXPECT_NE(&copy.GetCurvesValues().GetValueAt(0), &curve);
}

TEST_F(FilterPropertiesVariations, WorkWithoutPreparation) {
    CFilterPropertiesVariations fresh;
    fresh.GetCurrentProperties()->ResetToDefaults(filter);
    fresh.GetTargetProperties()->ResetToDefaults(filter);
    fresh.ComputeVariations(10);
    EXPECT_EQ(fresh.GetVariations(kParams).GetAt(0).GetCount(), 3);
}
