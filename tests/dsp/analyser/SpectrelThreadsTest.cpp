/*
 * Creates analysers on eight threads at once, and reads the curves of one analyser while its
 * sample rate changes. A barrier in each test lets the threads start together, so that their work
 * overlaps. Failures may depend on timing, so a race can also pass unnoticed in a single run.
 */
#include "dsp/analyser/Product.h"
#include "dsp/analyser/StereoSpectrel.h"

#include <gtest/gtest.h>

#include <barrier>
#include <memory>
#include <thread>
#include <vector>

using namespace PluginsFilters;

// A host may create several plug-ins at the same time.
TEST(SpectrelThreads, SeveralAreCreatedAtTheSameTime) {
    constexpr int kThreads = 8;
    std::barrier start(kThreads);
    std::vector<std::vector<const void*>> shared(kThreads);
    std::vector<std::thread> threads;
    for (int i = 0; i < kThreads; ++i) {
        threads.emplace_back([&start, &found = shared[i]] {
            start.arrive_and_wait();
            const CSpectrel mono;
            const CStereoSpectrel stereo;
            // Each thread fills its own element, so no lock is needed. The addresses are compared
            // only after all threads have been joined.
            found = {&mono.GetProductInfo(),   &mono.GetProcessInfo(),
                     &stereo.GetProductInfo(), &stereo.GetLegacyPresets(),
                     &GetPluginProductInfo(),  &mono.GetOutputParamsValues()};
            stereo.GetOutputCurvesInfo().GetAt(4).GetDefaultCurve();
        });
    }
    for (std::thread& thread : threads) thread.join();
    for (const auto& found : shared) EXPECT_EQ(found, shared[0]);
}

// Curves may be read during any call except `PublishOutputs`.
TEST(SpectrelThreads, CurvesMayBeReadWhileTheRateChanges) {
    CStereoSpectrel filter;
    std::barrier start(2);
    // Declared after the filter and the barrier, so it is joined before they are destroyed.
    const std::jthread reader([&filter, &start] {
        start.arrive_and_wait();
        const DSP::IConstCurvesValues& curves = filter.GetOutputCurvesValues();
        for (int i = 0; i < 100 * curves.GetCount(); ++i) {
            const std::unique_ptr<Orvel::Math::IFunction> copy(
                curves.GetValueAt(i % curves.GetCount()).Clone());
            EXPECT_EQ(copy->GetValue(1000), -200);
        }
    });
    // The barrier counts two threads. Without this call the reader would wait forever.
    start.arrive_and_wait();
    for (const double rate : {96000.0, 44100.0, 22050.0, 8000.0}) {
        DSP::CFilterSetup setup{.applyDefaults = true};
        filter.SetSampleRate(rate, setup);
        filter.UpdateOutputs();
    }
}
