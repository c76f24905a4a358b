#pragma once

#include <algorithm>
#include <chrono>
#include <vector>

#include <benchmark/benchmark.h>

/// Runs both functions alternately, so that a busy machine slows both, and reports their median
/// times in microseconds and the ratio. Each run should take at least a few microseconds. `prepare`
/// runs before each pair, and is not measured.
template <class TOurs, class TTheirs, class TPrepare>
void Compare(benchmark::State& state, TOurs ours, TTheirs theirs, TPrepare prepare) {
    const auto measure = [](auto& run) {
        const auto start = std::chrono::steady_clock::now();
        run();
        const std::chrono::duration<double, std::micro> time =
            std::chrono::steady_clock::now() - start;
        return time.count();
    };
    const auto getMedian = [](std::vector<double>& times) {
        const auto middle = times.begin() + times.size() / 2;
        std::nth_element(times.begin(), middle, times.end());
        return *middle;
    };

    std::vector<double> ourTimes;
    std::vector<double> theirTimes;
    for (auto _ : state) {
        prepare();
        ourTimes.push_back(measure(ours));
        theirTimes.push_back(measure(theirs));
    }
    const double our = getMedian(ourTimes);
    const double their = getMedian(theirTimes);
    state.counters["ours"] = our;
    state.counters["theirs"] = their;
    state.counters["ratio"] = our / their;
}

template <class TOurs, class TTheirs>
void Compare(benchmark::State& state, TOurs ours, TTheirs theirs) {
    Compare(state, ours, theirs, [] {});
}
