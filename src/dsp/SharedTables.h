#pragma once

#include <bit>
#include <memory>
#include <mutex>

namespace Orvel::Audio::DSP::Algorithm {

/// Tables that depend only on a number of samples, which must be a power of two. All objects and
/// threads of the process share one `TTable(count)` for each `count`.
///
/// Each class that reads tables has a member of this type. A table is destroyed with the last
/// member that uses it, and not before: audio may still be processed while the process exits.
template <class TTable>
class TSharedTables {
public:
    /// Creates the tables for up to `count` samples. Call this before the audio starts, since `Get`
    /// waits and allocates memory when it needs a new table.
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
