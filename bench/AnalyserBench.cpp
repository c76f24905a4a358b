/*
 * Measures how long the analyser takes for one second of stereo sound, next to plain FFTW
 * transforms of the same length. Global `operator new` is replaced, so that the benchmark can also
 * count allocations. `Analyse` sets up the filter, warms it up with one block, counts the
 * allocations of a full pass, and only then lets `Compare` time both sides.
 */
#include "bench/Compare.h"
#include "dsp/AudioStream.h"
#include "dsp/FilterProperties.h"
#include "dsp/analyser/StereoSpectrel.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <new>
#include <vector>

#include <fftw3.h>

static int allocations = 0;

// If these were inlined, the compiler would warn that `free` does not match `new`.
[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* const block = std::malloc(size)) return block;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* block) noexcept { std::free(block); }
[[gnu::noinline]] void operator delete(void* block, std::size_t) noexcept { std::free(block); }

namespace {

using namespace Orvel::Audio::DSP;
using PluginsFilters::CSpectrel;
using PluginsFilters::CStereoSpectrel;

constexpr int kRate = 44100;
constexpr int kBlock = 441;
constexpr int kBlocksPerUpdate = 2;  // 50 updates per second

/// Compares the analysis of one second of stereo audio, including new curves, with the bare Fourier
/// transforms that it needs. After the first block, the analyser should allocate no memory.
void Analyse(benchmark::State& state) {
    const auto precision = static_cast<int>(state.range(0));
    const auto speed = static_cast<int>(state.range(1));
    CStereoSpectrel filter;
    CFilterSetup setup{.applyDefaults = true};
    filter.SetSampleRate(kRate, setup);
    CFilterProperties properties;
    properties.ResetToDefaults(filter);
    properties.GetParamsValues().SetValueAt(CSpectrel::kPrecision, precision);
    properties.GetParamsValues().SetValueAt(CSpectrel::kSpeed, speed);
    filter.SetProperties(properties);

    // The channels lie one after the other, with 44100 samples each. The last block of the second
    // one starts at 44100 + 99 * 441 = 87759 and ends exactly at the end of the vector, 88200.
    std::vector<float> samples(2 * kRate);
    for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = i * 7919 % 1000 / 1000.0f - 0.5f;
    const auto analyseBlock = [&](int block) {
        CAudioStream streams[2];
        for (int channel = 0; channel < 2; ++channel) {
            streams[channel].data = &samples[channel * kRate + block * kBlock];
            streams[channel].length = kBlock;
        }
        const CAudioStreams inputs(2, streams);
        CAudioStreams outputs(0, nullptr);
        filter.Process({&inputs, &outputs, kBlock});
        // Only blocks with even numbers update the curves, which makes 50 updates in 100 blocks.
        if (block % kBlocksPerUpdate != 0) return;
        filter.UpdateOutputs();
        filter.PublishOutputs();
    };
    const auto analyse = [&] {
        for (int block = 0; block < kRate / kBlock; ++block) analyseBlock(block);
    };
    analyseBlock(0);
    // The count is taken before `Compare` runs, since its growing vectors of times allocate memory
    // too.
    const int allocationsBefore = allocations;
    analyse();
    state.counters["allocations"] = allocations - allocationsBefore;

    const int frameLength = 16 << precision;
    // With the arguments 7 and 100, a frame has 2048 samples and the rounded count is 0, so the
    // minimum of 2 applies: 2 * 2 * 44100 / 2048 gives 86 transforms. With 10 and 200, frames of
    // 16384 samples give a count of 7 and 37 transforms.
    const int frameCount =
        std::max(2, static_cast<int>(frameLength * (speed * 0.095 + 1) / kRate + 0.5));
    const int transforms = 2 * frameCount * kRate / frameLength;
    const std::unique_ptr<double, void (*)(void*)> frame(fftw_alloc_real(frameLength), fftw_free);
    const std::unique_ptr<double, void (*)(void*)> spectrum(fftw_alloc_real(frameLength + 2),
                                                            fftw_free);
    const fftw_plan plan = fftw_plan_dft_r2c_1d(
        frameLength, frame.get(), reinterpret_cast<fftw_complex*>(spectrum.get()), FFTW_MEASURE);
    // `FFTW_MEASURE` overwrites the arrays while planning, so the input is cleared only
    // afterwards.
    std::fill_n(frame.get(), frameLength, 0.0);
    Compare(state, analyse, [plan, transforms] {
        for (int i = 0; i < transforms; ++i) fftw_execute(plan);
    });
    fftw_destroy_plan(plan);
}
BENCHMARK(Analyse)->Args({7, 100})->Args({10, 200});

}  // namespace
