#pragma once

#include <algorithm>
#include <chrono>
#include <vector>

#include <benchmark/benchmark.h>

/// Runs both in turns, so that a busy machine slows them alike, and reports the middle times in
/// microseconds and their ratio. One run of each should take at least some microseconds. What
/// `prepare` does before each turn does not count.
template <class TOurs, class TTheirs, class TPrepare>
void Compare(benchmark::State& state, TOurs ours, TTheirs theirs, TPrepare prepare) {
    const auto measure = [](auto& run) {
        const auto start = std::chrono::steady_clock::now();
        run();
        const std::chrono::duration<double, std::micro> time =
            std::chrono::steady_clock::now() - start;
        return time.count();
    };
    const auto getMiddle = [](std::vector<double>& times) {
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
    const double our = getMiddle(ourTimes);
    const double their = getMiddle(theirTimes);
    state.counters["ours"] = our;
    state.counters["theirs"] = their;
    state.counters["ratio"] = our / their;
}

template <class TOurs, class TTheirs>
void Compare(benchmark::State& state, TOurs ours, TTheirs theirs) {
    Compare(state, ours, theirs, [] {});
}
