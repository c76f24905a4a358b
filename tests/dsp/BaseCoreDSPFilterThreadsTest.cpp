#include "dsp/LegacyPresets.h"
#include "tests/dsp/DoublingFilter.h"

#include <gtest/gtest.h>

#include <array>
#include <barrier>
#include <thread>

using namespace Orvel::Audio::DSP;

TEST(BaseCoreDSPFilterThreads, ShareEmptyOutputs) {
    constexpr int kThreads = 8;
    std::array<std::vector<const void*>, kThreads> shared;
    std::barrier start(kThreads);
    std::vector<std::jthread> threads;
    for (std::vector<const void*>& own : shared) {
        threads.emplace_back([&own, &start] {
            CDoublingFilter filter;
            start.arrive_and_wait();
            own = {
                &filter.GetOutputParamsValues(),          &filter.GetOutputStringsValues(),
                &filter.GetOutputStringsDirty(),          &filter.GetOutputCurvesValues(),
                &filter.GetOutputCurvesDirty(),           &filter.GetOutputSurfacesValues(),
                &filter.GetOutputSurfacesDirty(),         &filter.GetOutputCustomPropertiesValues(),
                &filter.GetOutputCustomPropertiesDirty(), &filter.GetLegacyPresets()};
            EXPECT_EQ(filter.GetOutputParamsValues().GetCount(), 0);
            EXPECT_EQ(filter.GetOutputCurvesDirty().GetCount(), 0);
            EXPECT_EQ(filter.GetLegacyPresets().GetCount(), 0);
        });
    }
    threads.clear();
    for (const std::vector<const void*>& own : shared) EXPECT_EQ(own, shared[0]);
}
