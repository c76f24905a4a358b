#pragma once

#include <bit>
#include <memory>
#include <mutex>

namespace Orvel::Audio::DSP::Algorithm {

/// What depends on nothing but a number of samples, which is a power of two: `TTable(count)` is
/// made once in the process, and all threads read that one.
template <class TTable>
const TTable& GetSharedTable(int count) {
    static std::once_flag made[32];
    static std::unique_ptr<const TTable> tables[32];
    const int index = std::countr_zero(static_cast<unsigned>(count));
    std::call_once(made[index], [&] { tables[index] = std::make_unique<const TTable>(count); });
    return *tables[index];
}

/// Makes those for `count` samples and less now, outside the audio.
template <class TTable>
void MakeSharedTables(int count) {
    for (; count > 1; count /= 2) GetSharedTable<TTable>(count);
}

}  // namespace Orvel::Audio::DSP::Algorithm
