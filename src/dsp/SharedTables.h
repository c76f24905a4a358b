#pragma once

#include <bit>
#include <memory>
#include <mutex>

namespace Orvel::Audio::DSP::Algorithm {

/// What depends on nothing but a number of samples, which is a power of two: `TTable(count)` is
/// made once in the process, and all threads read that one.
///
/// Whoever reads tables holds them by such a member. They go with the last one, so that the audio
/// may play on while the process exits.
template <class TTable>
class TSharedTables {
public:
    /// Takes those for `count` samples and less now, outside the audio.
    void Reserve(int count) {
        for (; count > 1; count /= 2) Get(count);
    }
    const TTable& Get(int count) {
        const int index = std::countr_zero(static_cast<unsigned>(count));
        if (!held_[index]) held_[index] = Share(index);
        return *held_[index];
    }

private:
    static std::shared_ptr<const TTable> Share(int index) {
        static std::mutex lock;
        static std::weak_ptr<const TTable> tables[32];
        std::lock_guard guard(lock);
        std::shared_ptr<const TTable> table = tables[index].lock();
        if (!table) tables[index] = table = std::make_shared<const TTable>(1 << index);
        return table;
    }

    std::shared_ptr<const TTable> held_[32];
};

}  // namespace Orvel::Audio::DSP::Algorithm
