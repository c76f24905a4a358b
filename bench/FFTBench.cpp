/*
 * Compares the forward transform of `TFFT` with that of FFTW for each power of two from 32 to
 * 16384. Both read the same array of zeros.
 */
#include "bench/Compare.h"
#include "dsp/FFT.h"

#include <algorithm>
#include <memory>

#include <fftw3.h>

namespace {

void Transform(benchmark::State& state) {
    const auto n = static_cast<int>(state.range(0));
    const auto allocate = [](int count) {
        // Memory from `fftw_alloc_real` must go back through `fftw_free`, so the pointer carries
        // that deleter.
        double* const numbers = fftw_alloc_real(count);
        std::fill_n(numbers, count, 0.0);
        return std::unique_ptr<double, void (*)(void*)>(numbers, fftw_free);
    };
    const auto samples = allocate(n);
    // A real transform of n samples gives n / 2 + 1 complex numbers, which are n + 2 doubles.
    const auto spectrum = allocate(n + 2);
    const fftw_plan plan = fftw_plan_dft_r2c_1d(
        n, samples.get(), reinterpret_cast<fftw_complex*>(spectrum.get()), FFTW_MEASURE);
    Orvel::Audio::DSP::Algorithm::TFFT<double> transform;
    transform.SetCount(n);

    // Short transforms are repeated to make the time measurable: 1024 times for n = 32, but twice
    // for 16384.
    const int repeats = std::max(1, 32768 / n);
    const auto repeat = [repeats](auto run) {
        return [=] {
            for (int i = 0; i < repeats; ++i) run();
        };
    };
    std::fill_n(samples.get(), n, 0.0);  // planning has overwritten the samples
    Compare(state, repeat([&] { transform.Forward(samples.get()); }),
            repeat([plan] { fftw_execute(plan); }));
    fftw_destroy_plan(plan);
}
BENCHMARK(Transform)->RangeMultiplier(2)->Range(32, 16384);

}  // namespace
