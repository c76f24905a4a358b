/*
 * Checks the counter that decides when a filter should refresh its displayed outputs. It counts
 * processed samples and reports an update once one refresh interval has passed, until it is reset.
 * The mux joins the counters of two filters and forwards rates, queries and resets to those that
 * have one.
 */
#include "dsp/OutputDataSync.h"

#include "tests/dsp/DoublingFilter.h"

#include <gtest/gtest.h>

using namespace Orvel::Audio::DSP;

namespace {

class CPacedFilter : public CDoublingFilter {
public:
    IOutputDataSync* GetOutputDataSync() override { return &sync; }

    COutputDataSync sync;
};

}  // namespace

TEST(OutputDataSync, CountsSamples) {
    COutputDataSync sync;
    EXPECT_TRUE(sync.IsTimeToUpdate());
    sync.SetRefreshRate(30);
    sync.SetSampleRate(44100);
    EXPECT_TRUE(sync.IsTimeToUpdate());
    sync.ResetCounter();
    // 44100 / 30 = 1470 samples make one interval, so 1469 are one too few.
    sync.CountSamples(1469);
    EXPECT_FALSE(sync.IsTimeToUpdate());
    sync.CountSamples(1);
    EXPECT_TRUE(sync.IsTimeToUpdate());

    // With an offset, only the next update comes early.
    sync.SetSampleRate(44100, 0.5);
    // The offset of 0.5 halves the first interval to 735 samples, and the second has its full
    // length again.
    for (const int length : {735, 1470}) {
        EXPECT_TRUE(sync.IsTimeToUpdate());
        sync.ResetCounter();
        sync.CountSamples(length - 1);
        EXPECT_FALSE(sync.IsTimeToUpdate());
        sync.CountSamples(1);
    }

    sync.ResetCounter();
    sync.SetRefreshRate(0);
    EXPECT_TRUE(sync.IsTimeToUpdate());
}

TEST(OutputDataSync, CombinesTwoFilters) {
    CDoublingFilter unpaced;
    COutputDataSyncMux nothing(&unpaced, &unpaced);
    nothing.SetRefreshRate(30);
    EXPECT_EQ(nothing.GetOutputDataSync(), nullptr);
    EXPECT_FALSE(nothing.IsTimeToUpdate());
    EXPECT_EQ(nothing.GetRefreshRate(), 0);

    CPacedFilter paced;
    COutputDataSyncMux one(&unpaced, &paced);
    EXPECT_EQ(one.GetOutputDataSync(), &one);
    paced.sync.SetSampleRate(100);
    one.SetRefreshRate(50);
    EXPECT_EQ(one.GetRefreshRate(), 50);
    // The refresh rate is set after the sample rate here, and no update is due at once. It takes
    // 100 / 50 = 2 samples.
    EXPECT_FALSE(one.IsTimeToUpdate());
    paced.sync.CountSamples(2);
    EXPECT_TRUE(one.IsTimeToUpdate());
    one.ResetCounter();
    EXPECT_FALSE(one.IsTimeToUpdate());
}
