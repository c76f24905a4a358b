#include "dsp/analyser/Product.h"
#include "dsp/analyser/StereoSpectrel.h"

#include <gtest/gtest.h>

#include <barrier>
#include <thread>
#include <vector>

using namespace PluginsFilters;

// A host may make two plug-ins at once.
TEST(SpectrelThreads, SeveralAreMadeTogether) {
    constexpr int kThreads = 8;
    std::barrier start(kThreads);
    std::vector<std::vector<const void*>> shared(kThreads);
    std::vector<std::thread> threads;
    for (int i = 0; i < kThreads; ++i) {
        threads.emplace_back([&start, &found = shared[i]] {
            start.arrive_and_wait();
            const CSpectrel mono;
            const CStereoSpectrel stereo;
            found = {&mono.GetProductInfo(),   &mono.GetProcessInfo(),
                     &stereo.GetProductInfo(), &stereo.GetLegacyPresets(),
                     &GetPluginProductInfo(),  &mono.GetOutputParamsValues()};
            stereo.GetOutputCurvesInfo().GetAt(4).GetDefaultCurve();
        });
    }
    for (std::thread& thread : threads) thread.join();
    for (const auto& found : shared) EXPECT_EQ(found, shared[0]);
}
