/*
 * Checks that a filter's descriptive record tells its listeners about real changes and replaces
 * missing texts, and that a preset list keeps the values it was built with.
 */
#include "dsp/FilterProductInfo.h"
#include "dsp/LegacyPresets.h"

#include <gtest/gtest.h>

using namespace Orvel;
using namespace Orvel::Audio::DSP;

namespace {

struct CCounter : public Core::INotify {
    void Notify() override { ++count; }
    int count = 0;
};

}  // namespace

TEST(FilterProductInfo, NotifiesListenersOfChanges) {
    const CFilterProductInfo source("Name", "2.0", nullptr, "Comment", 7, nullptr);
    EXPECT_STREQ(source.GetDisplayName(), "Name");
    EXPECT_STREQ(source.GetLegalNotice(), "");

    CFilterProductInfo copy(source);
    CCounter changes;
    copy.GetInfoChangedEventProvider().AddListener(changes);
    copy.SetVersion("2.0");
    // The version is already "2.0", so setting it again changes nothing and must not notify.
    EXPECT_EQ(changes.count, 0);
    copy.Assign(source);
    // Assigning copies the whole record but notifies once, not once per field.
    EXPECT_EQ(changes.count, 1);
    EXPECT_EQ(copy.GetKind(), 7);

    // The source has no display name, so the copy uses the source's name as its own display name.
    copy.SetName("Other");
    EXPECT_STREQ(copy.GetDisplayName(), "Name");
    EXPECT_EQ(changes.count, 2);
    copy.SetDisplayName(nullptr);
    EXPECT_STREQ(copy.GetDisplayName(), "Other");
}

TEST(LegacyPresets, KeepTheirValues) {
    CDynamicParamsValues values;
    values.SetCount(3);
    for (int i = 0; i < 3; ++i) values.SetValueAt(i, i + 0.5);
    const CLegacyPresets presets({CLegacyPreset(1, "Random", nullptr, values)}, 4);
    // The presets already exist here, so this write must not reach them: index 2 still reads 2.5
    // below.
    values.SetValueAt(2, 0);

    ASSERT_EQ(presets.GetCount(), 1);
    EXPECT_EQ(presets.GetAuxValue(), 4);
    const ILegacyPreset& preset = *presets.GetAt(0);
    EXPECT_EQ(preset.GetType(), 1);
    EXPECT_STREQ(preset.GetName(), "Random");
    EXPECT_STREQ(preset.GetAuxText(), "");
    // Indices -1 and 3 lie just outside the three values and read as 0 instead of failing.
    for (const auto& [index, value] : {std::pair(-1, 0.0), {0, 0.5}, {2, 2.5}, {3, 0.0}}) {
        EXPECT_EQ(preset.GetParamsValues().GetValueAt(index), value) << index;
    }
}
